#pragma once
#include "game/player/passes/BattlePass.h"
#include "game/ui/level/ILevelPasses.h"
#include "platform/ui/Image.h"
#include "platform/ui/Label.h"
#include "ui/framework/buttons/BaseButton.h"

namespace Quillmont::Game {

class LevelPasses final : public ILevelPasses {
public:
    Platform::SceneObject* CreateLivesPanel(Platform::Transform& place, Base::Action<> onPurchased) const override;
    void ShowEarnedTickets(Base::Action<> onDone) const override;
    Platform::SceneObject* CreateReminder(Platform::Transform& place, int multiplier) const override;
};

/// A ticket, and how many of them.
class BPTicketLevelItem final : public Platform::Component {
    COMPONENT(BPTicketLevelItem)
public:
    void Load(const BattlePass& pass, int multiplier);

private:
    Platform::Ref<Platform::Image> _ticketImage;
    Platform::Ref<Platform::Label> _count;
};

/// How many tickets a level brings. A bubble tells what for; it is open until the first touch.
class LevelConditionPanelBPReminder final : public Platform::Component {
    COMPONENT(LevelConditionPanelBPReminder)
public:
    void Load(int multiplier);
    void SetBubbleShown(bool isShown);

private:
    void Follow(const BattlePass::PassRef& pass, BPTicketLevelItem& item, int multiplier);

    std::vector<Platform::Ref<BPTicketLevelItem>> _tickets; ///< of the regular pass, and of the short one
    Platform::Ref<Platform::SceneObject> _bubble;
    Platform::Ref<Platform::Label> _bubbleDescription;
    Platform::Ref<Ui::BaseButton> _showBubbleBtn;
    std::vector<Base::Subscription> _updates;
    Base::Subscription _firstTouch;
};

} // namespace Quillmont::Game
