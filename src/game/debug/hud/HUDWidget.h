#pragma once
#include "base/Callback.h"
#include "game/debug/hud/HUDNode.h"
#include "game/debug/hud/ToolKit.h"
#include "platform/ui/Button.h"
#include "platform/ui/DropDown.h"
#include "platform/ui/Label.h"
#include "platform/ui/TextInput.h"

namespace Quillmont::Game {

/// What stands on a panel of the tools and what it does. One whose content is texts, fields and buttons alone is a row
/// in the lists of Panels.h instead.
class HUDWidget : public Base::Trackable {
public:
    virtual ~HUDWidget() = default;

    HUDNode* ParentNode = nullptr; ///< that opened it; none for warnings

    virtual void Initialize() = 0; ///< once, when its panel has come
    virtual void Draw() {}         ///< each frame, for those that want it
    virtual void OnDismiss() {}    ///< its panel goes
    virtual bool WantsFrames() const { return false; }

protected:
    static constexpr Platform::Color ON{0, 1, 0, 1}, OFF{1, 1, 1, 1}; ///< of buttons that switch something

    Platform::SceneObject& Panel() const { return *_panel; }
    void SetTitle(std::string_view title) const;
    void SetWidth(float units) const;

    // These come one below the other, or side by side in a row.

    Platform::Transform& AddRow() const;
    Platform::Label& AddText(std::string_view text = {}, Platform::Transform* row = nullptr) const;
    Platform::TextInput& AddField(std::string_view caption, std::string_view text = {},
                                  Platform::Transform* row = nullptr) const;
    Platform::Button& AddButton(std::string_view caption, Base::Action<> onClick, Platform::Transform* row) const;
    Platform::DropDown& AddChoice(std::string_view caption, Platform::Transform* row = nullptr) const;
    Platform::SceneObject& AddPiece(std::string_view piece, Platform::Transform* row = nullptr) const;

    static void Tint(const Platform::Button& button, Platform::Color color);
    static void SetCaption(const Platform::Button& button, std::string_view caption);

    virtual void Close() const { ParentNode->DismissWidgetFromCode(); } ///< its cross does
    void CloseAll() const;                                              ///< the menu too, so that the game can be seen

private:
    friend class HUDPanel;
    Platform::Ref<Platform::SceneObject> _panel;
};

/// Holds a widget in the scene.
class HUDPanel final : public Platform::Component {
    COMPONENT(HUDPanel)
public:
    void Show(std::unique_ptr<HUDWidget> widget, HUDNode* node);
    HUDWidget& Widget() const { return *_widget; }

protected:
    void OnFrame() override { _widget->Draw(); }
    void OnDestroyed() override;

private:
    std::unique_ptr<HUDWidget> _widget;
};

/// By its name; throws when there is none.
std::unique_ptr<HUDWidget> MakeWidget(std::string_view name);

} // namespace Quillmont::Game
