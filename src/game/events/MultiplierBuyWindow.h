#pragma once
#include "game/player/library/BankLibraries.h"
#include "game/shell/windows/EventWindows.h"
#include "platform/ui/Label.h"
#include "ui/framework/buttons/TextButtons.h"
#include "ui/framework/windows/TimedWindow.h"

namespace Quillmont::Game {

/// A pack that makes tokens count several times. After a purchase it rests for a while.
class MultiplierBuyItem final : public Platform::Component {
    COMPONENT(MultiplierBuyItem)
public:
    void Load(const BankLibItem* pack); ///< null: there is none in this place
    void SetState();
    Base::Event<const BankLibItem&> OnBuyClick;

protected:
    void OnAwake() override;
    void OnFrame() override;

private:
    Platform::Ref<Platform::Label> _multiplierValue, _duration, _crystallsCount;
    Platform::Ref<Platform::SceneObject> _crystalls, _lockContent;
    Platform::Ref<Ui::SimpleTextButton> _buyBtn;

    const BankLibItem* _pack = nullptr;
    int _shownLock = -1;
};

/// Sells them while the event for furniture runs.
class MultiplierBuyWindow final : public Ui::TimedWindow,
                                  public LoaderOf<OpenBattlePassDecorMultiplierBuyWindow> {
    COMPONENT(MultiplierBuyWindow)
public:
    void Load() override;

protected:
    void AttachListeners() override;
    void OnFrame() override;
    void ShowSecondsLeft(std::int64_t left) override;

private:
    void OnBankBuyClick(const BankLibItem& pack);
    void UpdateItems();

    Platform::Ref<Platform::Label> _timer, _description, _multiplierTimer;
    Platform::Ref<Platform::SceneObject> _multiplierTime; ///< while tokens count three times
    std::vector<Platform::Ref<MultiplierBuyItem>> _buyItems;
    int _shownMultiplierTime = -1;
};

} // namespace Quillmont::Game
