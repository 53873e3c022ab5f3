#pragma once
#include "game/shell/windows/LevelWindows.h"
#include "platform/draw/Canvas.h"
#include "platform/tween/Tween.h"
#include "platform/ui/Image.h"
#include "platform/ui/Label.h"
#include "ui/framework/buttons/TextButtons.h"
#include "ui/framework/overlays/Overlay.h"

/// What tells players how to go on.
namespace Quillmont::Game {

/// Offers a boost that would help now; of one that is missing it sells some.
class BoostUseWindow final : public Ui::Window, public LoaderOf<OpenBoostUseWindow> {
    COMPONENT(BoostUseWindow)
public:
    /// `callback` hears whether it was taken.
    void Load(const BoostLibItem* boost, Base::Action<bool> callback) override;

protected:
    void AttachListeners() override;

private:
    void OnTakeClick(Ui::BaseButton&);

    Platform::Ref<Ui::SimpleTextButton> _takeButton;
    Platform::Ref<Platform::Label> _hint, _description;
    Platform::Ref<Platform::Image> _boostImage;
    const BoostLibItem* _boost = nullptr;
    bool _isTaken = false;
};

/// There is not enough for what the player wants: three steps show where it comes from.
class NotEnoughKeysWindow final : public Ui::Window, public LoaderOf<OpenNotEnoughKeysWindow> {
    COMPONENT(NotEnoughKeysWindow)
public:
    void Load() override;

protected:
    void AttachListeners() override;
    void OnCompleteShowing() override;
    void ClearOnDestroy(bool restart) override;

private:
    void OnPlayClick(Ui::BaseButton&);

    Platform::Ref<Ui::SimpleTextButton> _playButton;
    std::vector<Platform::Ref<Platform::Label>> _descriptions;
    std::vector<Platform::Ref<Platform::Transform>> _slides, _arrows; ///< an arrow between two slides
    Platform::Sequence _steps;
};

/// A boost that comes with a later level.
class BoostLockOverlay final : public Ui::Overlay {
    COMPONENT(BoostLockOverlay)
public:
    void Load();

private:
    Platform::Ref<Platform::Label> _title, _description;
};

} // namespace Quillmont::Game
