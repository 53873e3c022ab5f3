/*
 * Checks that a level keeps its mega boost event when the connection is lost after the event has
 * begun. Bees supplies the story, the fixture puts the event answers in place for the length of a
 * test, and one trade object is asked before the event exists, while it is offline and after
 * activation.
 */
#include "game/events/EventAnswers.h"
#include "game/events/OneEventFixture.h"
#include "game/ui/level/ILevelEvents.h"
#include "game/ui/level/IMegaBoostEvent.h"
#include "game/ui/level/MegaBoostTrade.h"

namespace Quillmont::Game {
namespace {

std::string Bees() {
    Base::Json story = Base::Json::Parse(SMALL_STORY);
    story.Set("bundle", Base::Json::Parse(R"([{"id":1,"title":"event-bees"}])"));
    story.Set("event", Base::Json::Parse(R"([{"id":7,"title":"Bees","uiBundle":1,"artBundle":1,"event":{
        "type":"megaBoost","startOnLevel":1,"duration":90000,"iteration":90000,"activeForHard":true}}])"));
    return story.Write();
}

class MegaBoostEventTest : public OneEventTest {
protected:
    MegaBoostEventTest() { EventAnswers::Give(); }
    ~MegaBoostEventTest() override { EventAnswers::TakeBack(); }
};

/// Trains go through tunnels.
TEST_F(MegaBoostEventTest, ALevelGoesOnWithItWithoutAConnection) {
    MegaBoostTrade trade;
    EXPECT_FALSE(ILevelEvents::Get().MegaBoost());
    // Without an event the trade has nobody to ask and must still answer.
    EXPECT_TRUE(trade.Free()); // the last bees arrive when all is over
    Begin(Bees(), EventType::MegaBoost);
    ASSERT_TRUE(ILevelEvents::Get().MegaBoost());
    Platform::Reachability::SetForced(Platform::EReachability::None);
    Run(1);
    ASSERT_TRUE(ILevelEvents::Get().MegaBoost());
    // Offline the event is still there for the level, but no longer offered for showing.
    EXPECT_FALSE(ILevelEvents::Get().MegaBoost()->IsReadyToShow());
    EXPECT_TRUE(trade.Free());
    trade.OnMegaBoostActivated();
    EXPECT_FALSE(trade.Free());
}

} // namespace
} // namespace Quillmont::Game
