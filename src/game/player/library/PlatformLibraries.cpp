#include "game/player/library/PlatformLibraries.h"

namespace Quillmont::Game {

void AvatarsLibItem::Fields(Base::JsonFields& f) {
    BaseLibItem::Fields(f);
    f("gameName", gameName)("uiBundle", uiBundle)("def", def)("paidSettings", paidSettings)("skin", skin);
}

void FakeMailLibItem::Fields(Base::JsonFields& f) {
    BaseLibItem::Fields(f);
    f("textBody", textBody)("textButton", textButton)("platformAction", platformAction);
}

void PlatformActionLibItem::Fields(Base::JsonFields& f) {
    BaseLibItem::Fields(f);
    f("action", action);
}

void RateUsWindowLibItem::Fields(Base::JsonFields& f) {
    BaseLibItem::Fields(f);
    f("windowType", windowType)("drops", drops)("showTargeting", showTargeting)("showTrigger", showTrigger);
    f("goodRatingAction", goodRatingAction)("badRatingAction", badRatingAction)("order", order);
    f("goodRatingMinValue", goodRatingMinValue)("positiveLink", positiveLink)("negativeLink", negativeLink);
}

} // namespace Quillmont::Game
