/*
 * Checks how WriteTimeline turns the rows of a cutscene script into tracks with clips. One test
 * follows a whole script and compares times, motions and paths in the result; the other feeds one
 * bad row at a time and compares the whole message of the error.
 */
#include "baker/BakerFixture.h"
#include "baker/scenes/CutsceneScript.h"

namespace Quillmont::Bake {

using Base::Json;

// Ann appears at 0 and walks until 2, and "with" lets the joy begin along with the walk, at 0.
// "+0.5" puts the cup at 2.5, half a second after the walk ends. A bare 3 is a time on the clock,
// so Ann leaves then, and the camera's second after it makes the duration 4.
TEST(CutsceneScriptTests, RowsFollowEachOther) {
    const Json timeline = WriteTimeline(
        Json::Parse(R"({"place": "Room", "who": {"Ann": "Characters/Ann/main", "Cup": "Things/Cup"}, "script": [
        {"who": "Ann", "appears": [1, 2]},
        {"who": "Ann", "goes": [3, 2], "for": 2},
        {"who": "Ann", "feels": "joy", "when": "with"},
        {"who": "Cup", "goesTo": "Ann/*hand", "when": "+0.5"},
        {"mark": "here"},
        {"waits": 1},
        {"repeats": "here"},
        {"who": "Ann", "leaves": true, "when": 3},
        {"who": "camera", "size": 4, "for": 1}]})"));
    EXPECT_EQ(timeline["duration"].AsDouble(), 4);
    const auto track = [&](std::string_view type) -> const Json& {
        for (const Json& each : timeline["tracks"].Items())
            if (each["type"].AsText() == type) return each;
        // Static, because the lambda returns a reference that has to outlive the call.
        static const Json NONE;
        return NONE;
    };
    EXPECT_EQ(track("ActivationTrack")["clips"].Write(), R"([{"start":0,"length":3}])");
    // Clip 1 is the walk. Its keys count from the start of the clip, and y has two keys though it
    // stays at 2.
    EXPECT_EQ(
        track("AnimationTrack")["clips"][1].Write(),
        R"({"start":0,"length":2,"motion":{"tracks":{":x":[[0,1,"smooth"],[2,3]],":y":[[0,2,"smooth"],[2,2]]}}})");
    // No row ends the joy, so it lasts as long as the timeline.
    EXPECT_EQ(track("EmotionTrack")["clips"].Write(), R"([{"start":0,"length":4,"emotion":"joy"}])");
    EXPECT_EQ(track("TimelineRetargetTrack")["clips"][0]["start"].AsDouble(), 2.5);
    // The name before the slash is replaced by the path that "who" gives for Ann.
    EXPECT_EQ(track("TimelineRetargetTrack")["clips"][0]["parentObjPath"].AsText(), "Characters/Ann/main/*hand");
    EXPECT_EQ(track("TimeMachineTrack")["clips"][1]["markerToJumpTo"].AsText(), "here");
    EXPECT_EQ(track("SignalTrack")["name"].AsText(), "SkipCutsceneReceiver");
    EXPECT_EQ(track("TimelineInfoTrack")["info"][0].Write(),
              R"({"bindingName":"Ann","bingingObject":"Characters/Ann/main"})");
}

// Rows count from one and the waiting row is the first, so each fault is in row 2.
TEST(CutsceneScriptTests, FaultsNameTheirRow) {
    const auto faultOf = [](const std::string& row) {
        try {
            WriteTimeline(Json::Parse(R"({"who": {"Ann": "A"}, "script": [{"waits": 1}, )" + row + "]}"));
        } catch (const Base::Error& error) {
            return error.Message();
        }
        // Reached when nothing was thrown; no expected fault is empty, so the comparison then
        // fails.
        return std::string();
    };
    for (const auto& [row, fault] : std::initializer_list<std::pair<const char*, const char*>>{
             {R"({"who": "Bob", "appears": [0, 0]})", "row 2: nobody is called \"Bob\""},
             {R"({"who": "Ann", "dances": true})", "row 2: nobody understands \"dances\""},
             {R"({"who": "Ann", "goes": 3})", "row 2: a place [x, y] is expected"},
             {R"({"who": "Ann", "leaves": true})", "row 2: Ann is not there"},
             {R"({"who": "Ann", "plays": "Wave"})", "row 2: it needs a time \"for\" which it lasts"},
             {R"({"appears": true})", "row 2: who \"appears\"?"},
             {R"({"repeats": "start"})", "row 2: there is no mark \"start\" before it"},
             {R"({"when": "soon", "waits": 1})", "row 2: nobody understands when \"soon\" is"},
             {R"({"who": "Ann"})", "row 2: nothing happens in it"}})
        EXPECT_EQ(faultOf(row), fault);
}

} // namespace Quillmont::Bake
