#pragma once
#include "game/events/EventInfoOverlay.h"
#include "game/events/EventSidePanelItem.h"
#include "game/shell/IWindowGame.h"
#include "platform/ui/Label.h"

/// What leads to the closed cases, and what explains them.
namespace Quillmont::Game {

class MysteryCaseEventItem final : public EventSidePanelItem {
    COMPONENT(MysteryCaseEventItem)
public:
    MysteryCaseEventItem() : EventSidePanelItem(EventType::MysteryCase) {}

protected:
    bool HasNews() const override; ///< a run is free
};

class MysteryCaseInfoOverlay final : public EventInfoOverlay {
    COMPONENT(MysteryCaseInfoOverlay)
public:
    static constexpr auto SOURCE = EWindowSource::MysteryCase;
    void Load(Base::Action<> onDone);

private:
    Platform::Ref<Platform::Label> _grandPrizeCount;
};

} // namespace Quillmont::Game
