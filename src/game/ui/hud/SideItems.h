#pragma once
#include "game/ui/hud/SidePanels.h"

/// What stands beside the home and belongs to no event or offer.
namespace Quillmont::Game {

/// Letters from friends.
class MailPanelItem final : public SidePanelItem {
    COMPONENT(MailPanelItem)
public:
    void ActivateAndUpdateVisibilityAtPanel() override;

protected:
    void OnAwake() override;
    void OnClick() override;

private:
    Platform::Ref<Platform::Label> _count;
    Base::Subscription _letters;
};

/// The player could sign in: there is a server, and the library offers it.
class FacebookItem final : public SidePanelItem {
    COMPONENT(FacebookItem)
public:
    void ActivateAndUpdateVisibilityAtPanel() override;

protected:
    void OnClick() override;
};

/// Some systems ask whether the game may follow its player elsewhere; the library may want that explained first.
class AskIDFAItem final : public SidePanelItem {
    COMPONENT(AskIDFAItem)
public:
    void ActivateAndUpdateVisibilityAtPanel() override;

protected:
    void OnClick() override;
};

} // namespace Quillmont::Game
