#pragma once
#include "ui/framework/Names.h"

namespace Quillmont::Ui {

/// Moves itself by what the safe area tells it, in place of being moved.
class ISafeAreaMoveHandler {
public:
    virtual ~ISafeAreaMoveHandler() = default;
    virtual void SetOffset(Vec3 offset) = 0;
};

/// Keeps its element clear of the screen's notch, or makes it as large as what is safe, and follows the screen.
class SafeArea final : public Component {
    COMPONENT(SafeArea)
public:
    enum class ESide { None = 0, Top = 1, Bottom = 2 };
    enum class EType { Move = 0, Fill = 1 };

    void SetMoveHandler(ISafeAreaMoveHandler& handler) { _safeAreaMoveHandler = &handler; }
    void Apply();

    /// In pixels; they move elements by as many units. Only upright screens have a notch to look out for, and the side
    /// is that of the picture: 0 for the other one.
    static float GetNotchOffset(ESide side);
    static bool HasNotch(ESide side) { return GetNotchOffset(side) != 0; }
    static float TopOffset(); ///< 0 or less
    static float BottomOffset();
    /// Left bottom, left top, right top, right bottom.
    static std::array<Vec2, 4> GetSafeAreaCorners();

protected:
    void OnAwake() override;
    void OnLateFrame() override;

private:
    void Follow();
    void Fill(UiRect& rect) const;

    ESide _side = ESide::None;
    EType _type = EType::Move;
    Vec2 _initPosition;
    ISafeAreaMoveHandler* _safeAreaMoveHandler = nullptr; ///< stands on the same object
    Base::Subscription _screenChanged;
};

} // namespace Quillmont::Ui
