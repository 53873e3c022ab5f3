#pragma once
#include "game/ui/flights/FlyAnimationHelper.h"
#include "game/ui/quests/QuestItems.h"
#include "ui/framework/panels/Panel.h"

namespace Quillmont::Game {

/// One quest over the place where it plays, with the counters that pay it. What was paid begins when the panel has
/// gone.
class QuestPopupPanel final : public Ui::OverlayPanel {
    COMPONENT(QuestPopupPanel)
public:
    Base::Event<> OnQuestConfirmed, OnDecline; ///< one of them, once

    static QuestPopupPanel* Create(); ///< null without a user interface
    void Load(const QuestLibItem& quest) { _item->Load(quest); }

protected:
    void PerformInit() override;
    void PerformAfterShow() override { SetCounters(true); }
    void PerformBeforeHide() override { SetCounters(false); }
    void PerformAfterHide() override;
    void Close() override;

private:
    static void SetCounters(bool areShown);
    void OnCompleteClick();
    void ShowComplete();

    Platform::Ref<QuestItem> _item;
    Platform::Ref<Ui::BaseButton> _tapAnywhereElse;
    Platform::Ref<FlyAnimationHelper> _coins;
    bool _isPaid = false;
};

} // namespace Quillmont::Game
