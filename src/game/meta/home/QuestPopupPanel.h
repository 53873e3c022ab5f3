#pragma once
#include "game/ui/quests/QuestItems.h"
#include "ui/framework/panels/Panel.h"

namespace Quillmont::Game {

/// One quest over the place where it plays, with the counters that pay it.
class QuestPopupPanel final : public Ui::OverlayPanel {
    COMPONENT(QuestPopupPanel)
public:
    Base::Event<> OnQuestConfirmed, OnDecline;

    static QuestPopupPanel* Create(); ///< null without a user interface
    void Load(const QuestLibItem& quest) { _item->Load(quest); }

protected:
    void PerformInit() override;
    void PerformAfterShow() override { SetCounters(true); }
    void PerformBeforeHide() override { SetCounters(false); }
    void PerformAfterHide() override;
    void Close() override { OnDecline.Raise(); }

private:
    static void SetCounters(bool areShown);

    Platform::Ref<QuestItem> _item;
    Platform::Ref<Ui::BaseButton> _tapAnywhereElse;
};

} // namespace Quillmont::Game
