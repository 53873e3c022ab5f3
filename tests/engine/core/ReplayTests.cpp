/*
 * Checks the text form of a replay at two levels. The first tests write and read single values
 * with BaseReplayDataWriter and BaseReplayDataReader, the later ones pass whole Replay objects
 * through EncodeReplay and TryLoadReplayFromString. GOLDEN and MakeGolden are the same round as
 * text and as object, so a change to either needs the matching change in the other. The error
 * cases are made by overwriting GOLDEN at fixed offsets, which ties them to its layout too.
 */
#include "engine/core/InputActionText.h"
#include "engine/core/ReplayText.h"
#include "engine/rules/MechId.h"

using namespace Quillmont;
using namespace Quillmont::Match3;

namespace {

// After the mark RMPG come the format 02, version 0054 (84), minor version 000A (10), seed
// 00012345 (74565) and the action count 0001. The action follows as time 05DC (1500), id 1, place
// 23 and direction R. A second format number, 03, stands at offset 34, and the text ends with
// level 0039 (57) and library 1.
constexpr std::string_view GOLDEN =
    "RMPG020054000A00012345000105DC123R0300000012C00002EE000000064000000000000000000391";

Replay MakeGolden() {
    Replay replay;
    replay.version = 84;
    replay.minorVersion = 10;
    replay.randomSeed = 74565;
    replay.inputActionLogItems = {{1500, {.id = InputActionId::NEARBY_POS, .pos = {2, 3}, .toPos = {2, 4}}}};
    replay.swapDuration = 300;
    replay.gravityMaxVel = 0.012f;
    replay.gravityAcc = 0.0001f;
    replay.levelId = 57;
    replay.levelLib = 1;
    return replay;
}

// Each call gets a fresh writer, so the result holds just what the callback wrote.
template<class Write>
std::string Written(Write write) {
    BaseReplayDataWriter writer;
    write(writer);
    return writer.GetResult();
}

EDecodeErrorType ErrorOf(std::string_view text) {
    Replay replay;
    return TryLoadReplayFromString(text, replay);
}

// Overwrites as many characters as the field has, so whatever follows keeps its offset. A field
// longer than the one it starts in runs on into the next fields.
std::string With(std::size_t place, std::string_view field) {
    return std::string(GOLDEN).replace(place, field.size(), field);
}

} // namespace

// Small values take a bare fixed width, larger ones a letter that tells how many hex digits
// follow. For a smart byte that is one digit up to 15, then Z and two. For a long it is four
// digits up to 65535, then W, X, Y or Z for five to eight. -1 becomes ZFFFFFFFF because its 32
// bits are written as they are.
TEST(ReplayData, NumbersAnnounceTheirWidth) {
    const std::pair<int, const char*> bytes[] = {{0, "0"}, {15, "F"}, {16, "Z10"}, {200, "ZC8"}};
    for (const auto& [value, text] : bytes) {
        EXPECT_EQ(Written([&](auto& writer) { writer.WriteSmartByte(value); }), text);
        EXPECT_EQ(BaseReplayDataReader(text).ReadSmartByte(), value);
    }
    const std::pair<int, const char*> numbers[] = {
        {0, "0000"},          {15, "000F"},           {65535, "FFFF"},          {65536, "W10000"}, {0x12345, "W12345"},
        {1048576, "X100000"}, {16777216, "Y1000000"}, {268435456, "Z10000000"}, {-1, "ZFFFFFFFF"}};
    for (const auto& [value, text] : numbers) {
        EXPECT_EQ(Written([&](auto& writer) { writer.WriteSmartLongInt(value); }), text);
        EXPECT_EQ(BaseReplayDataReader(text).ReadSmartLongInt(), value);
    }
    for (const int value : {256, -1}) EXPECT_THROW(BaseReplayDataWriter().WriteSmartByte(value), Base::Error);
    EXPECT_THROW(BaseReplayDataWriter().WriteHalfByte(16), Base::Error);
    EXPECT_THROW(BaseReplayDataWriter().WriteByte(256), Base::Error);
    // Lower-case hex digits are accepted when reading, though the writer gives capitals.
    EXPECT_EQ(BaseReplayDataReader("ff").ReadByte(), 255);
    EXPECT_EQ(BaseReplayDataReader("FFFFFFFF").ReadLongInt(), -1);
}

// A float is stored as a whole number of millionths in eight hex digits: 0.012 becomes 12000,
// which is 2EE0, and -0.5 becomes -500000 in two's complement. Halves go to the even neighbour, so
// 2.5 millionths give 2 and 3.5 give 4.
TEST(ReplayData, FloatsKeepMillionths) {
    const std::pair<float, const char*> floats[] = {{0.012f, "00002EE0"},
                                                    {0.0001f, "00000064"},
                                                    {-0.5f, "FFF85EE0"},
                                                    {0.0000025f, "00000002"},
                                                    {0.0000035f, "00000004"}};
    for (const auto& [value, text] : floats) {
        EXPECT_EQ(Written([&](auto& writer) { writer.WriteFloat(value); }), text);
        // What is finer than a millionth is lost in the text, so the value read equals the rounded
        // float and not always the one written.
        EXPECT_EQ(BaseReplayDataReader(text).ReadFloat(), BaseReplayDataWriter::RoundFloat(value));
    }
}

TEST(ReplayData, PlacesOnTheGrid) {
    EXPECT_EQ(Written([](auto& writer) { writer.WriteAdjCellPosPair({2, 3}, {3, 3}); }), "23D");
    EXPECT_THROW(BaseReplayDataWriter().WriteAdjCellPosPair({2, 3}, {3, 4}), Base::Error);
    // Column 17 does not fit one hex digit and becomes Z11. The writer gives D for a vertical
    // edge, while the reader takes U for the same edge as well.
    EXPECT_EQ(Written([](auto& writer) { writer.WriteCellEdge({0, 17, true}); }), "0Z11D");
    EXPECT_EQ(BaseReplayDataReader("0Z11U").ReadCellEdge(), GridEdge(0, 17, true));
    // Sixteen is the first size that one hex digit can't express.
    const std::vector<int> items(16);
    EXPECT_THROW(BaseReplayDataWriter().WriteSmallCollection(items, [](int) {}), Base::Error);
    EXPECT_THROW(BaseReplayDataReader("0").ReadCellDir(false), BaseReplayDataReader::ReadException);
    EXPECT_THROW(BaseReplayDataReader("t").ReadBool(), BaseReplayDataReader::ReadException);
}

TEST(ReplayText, IsTheKnownOne) {
    EXPECT_EQ(EncodeReplay(MakeGolden()), GOLDEN);
    std::string spaced, followed(GOLDEN);
    followed += "XYZ";
    for (const char c : GOLDEN) (spaced += c) += " \t";
    Replay replay;
    // The same Replay object is loaded three times, so loading has to replace the old actions; if
    // it appended them, the second encoding would hold two. Blanks between characters and unknown
    // text after the end are passed over.
    for (const std::string& text : {std::string(GOLDEN), spaced, followed}) {
        ASSERT_EQ(TryLoadReplayFromString(text, replay), EDecodeErrorType::None);
        EXPECT_EQ(EncodeReplay(replay), GOLDEN);
    }
}

TEST(ReplayText, AnswersWhatIsWrong) {
    // Offset 4 holds the format, 14 the seed, 26 the action's time, 30 its id and 34 the second
    // format number. The ABC99 case spoils both project and format, and the project is what gets
    // reported. ZFFFFFFFF as a time is -1, which is refused although it is well-formed hex.
    const struct {
        std::string text;
        EDecodeErrorType error;
    } cases[] = {
        {"", EDecodeErrorType::NotReplay},
        {" \t ", EDecodeErrorType::NotReplay},
        {"r" + std::string(GOLDEN.substr(1)), EDecodeErrorType::NotReplay},
        {With(1, "ABC99"), EDecodeErrorType::UnknownProject},
        {With(4, "03"), EDecodeErrorType::UnknownVersion},
        {With(34, "04"), EDecodeErrorType::UnknownVersion},
        {With(30, "A"), EDecodeErrorType::NotSupportedData},
        {With(26, "ZFFFFFFFF123R"), EDecodeErrorType::ReadError},
        {With(26, "Z7FFFFFFF123R"), EDecodeErrorType::ReadError}, // it would never come
        {With(14, "FFFFFFFF"), EDecodeErrorType::ReadError},      // no round has such a seed
        {With(36, "14"), EDecodeErrorType::NotSupportedData},
        {With(37, "10"), EDecodeErrorType::NotSupportedData},
        {With(37, "14"), EDecodeErrorType::NotSupportedData},
        {With(37, "1122D"), EDecodeErrorType::NotSupportedData},
        {"RMPG01000000010000200010000000", EDecodeErrorType::UnknownVersion},
    };
    for (const auto& [text, error] : cases) EXPECT_EQ(ErrorOf(text), error) << text;
    // Any cut after the first character is a ReadError, even a lone R that does not yet show the
    // whole mark. The loop starts at 1 because empty text counts as NotReplay.
    for (std::size_t length = 1; length < GOLDEN.size(); ++length)
        EXPECT_EQ(ErrorOf(GOLDEN.substr(0, length)), EDecodeErrorType::ReadError) << length;
    EXPECT_EQ(ErrorOf(GOLDEN), EDecodeErrorType::None);
}

TEST(ReplayText, ReadsOlderFormats) {
    Replay replay;
    // Format 01 goes straight from the mark to the seed and carries no version, hence the unknown
    // one in the debug text. Its second format number, 01 or 02 here, decides which fields follow.
    // With 02 they include colour 2 with weight 0064 (100) and the turn count 19 (25), but no swap
    // duration, which stays 0.
    ASSERT_EQ(TryLoadReplayFromString("RMPG01000000050000010000391", replay), EDecodeErrorType::None);
    EXPECT_EQ(replay.randomSeed, 5);
    EXPECT_EQ(replay.levelId, 57);
    EXPECT_EQ(replay.GetDebugInfo().substr(0, 17), "version: unknown\n");
    ASSERT_EQ(TryLoadReplayFromString("RMPG01000000050000020012006419003A2", replay), EDecodeErrorType::None);
    EXPECT_EQ(replay.genColorWeightOverrides.at(0).weightInHundredths, 100);
    EXPECT_EQ(replay.turnCountOverride, 25);
    EXPECT_EQ(replay.swapDuration, 0);
}

TEST(ReplayText, KeepsEveryActionBonusAndException) {
    Replay replay = MakeGolden();
    replay.inputActionLogItems.clear();
    using enum EStartAndFailBoostsType;
    // Id 10 is left out: it is the A that the error cases expect to be unsupported.
    for (const int id : {1, 2, 3, 4, 5, 6, 7, 8, 9, 11, 12, 13, 14, 64, 65, 66, 67, 68, 69, 70, 71, 72, 73}) {
        InputAction action{.id = id};
        // These two actions need a second place next to the first. A pair of cells that do not
        // touch can't be written.
        if (id == InputActionId::NEARBY_POS || id == InputActionId::GLOVE_BOOST) action.toPos = {1, 0};
        if (id == InputActionId::ANSWER_PROLONG) action.accepted = true, action.boostTypes = {Moves, ColorBomb};
        if (id == InputActionId::DBG_SPAWN_BOOST_TILE) action.value = MechId::LINE, action.orient = GridOrient::VER;
        if (id == InputActionId::DBG_CHANGE_TURNS) action.value = -127;
        if (id == InputActionId::DBG_SPAWN_SIMPLE_TILE) action.value = 3, action.pos = {20, 0};
        if (id == InputActionId::DBG_EDGE_HIT) action.edge = {3, 4, false};
        replay.inputActionLogItems.push_back({id * 100000, action});
    }
    replay.startBoostsInfos = {{BombAndRocket, true}};
    replay.winStreakStartBonuses = {StartBonus::BoostTileSpawn(MechId::JET, EStartBonusEventType::Paints, true),
                                    StartBonus::DoubleJet(EStartBonusEventType::Garden, true),
                                    StartBonus::ExtraTurns(2, EStartBonusEventType::Paints, true)};
    replay.genColorWeightOverrides = {{2, 70000}};
    replay.areEventTokensOn = replay.isTutorialOff = true;
    replay.startAllowedTime = 70000;
    replay.magicTimePrices.coins = {10, 20, 30, 400000};

    const std::string text = EncodeReplay(replay);
    // Optional fields are appended after the library digit, where GOLDEN simply stops. W11170 is
    // the start time 70000, and the four coin prices close the text, the last as W61A80 for
    // 400000.
    EXPECT_TRUE(text.ends_with("391TNAW11170P0001000200030004000A0014001EW61A80")) << text;
    Replay read;
    ASSERT_EQ(TryLoadReplayFromString(text, read), EDecodeErrorType::None);
    EXPECT_EQ(EncodeReplay(read), text);
    // Encoding twice can't reveal a field that the writer leaves out, since both texts would lack
    // it. The debug text and the actions are therefore compared with the original object.
    EXPECT_EQ(read.GetDebugInfo(), replay.GetDebugInfo());
    ASSERT_EQ(read.inputActionLogItems.size(), replay.inputActionLogItems.size());
    for (std::size_t i = 0; i < read.inputActionLogItems.size(); ++i)
        EXPECT_EQ(read.inputActionLogItems[i].action, replay.inputActionLogItems[i].action);
    EXPECT_NE(read.GetDebugInfo().find("@6500000: dbg spawn line tile (ver) at (0,0)"), std::string::npos);
}

TEST(ReplayText, KeepsTheFirstActionsOfAVeryLongRound) {
    Replay replay = MakeGolden();
    // The action count has four hex digits, so 65535 is the most it can announce. The surplus of
    // the 70000 actions is dropped from the end and the text stays loadable.
    replay.inputActionLogItems.assign(70000, {5, {.id = InputActionId::ANY_KEY}});
    Replay read;
    ASSERT_EQ(TryLoadReplayFromString(EncodeReplay(replay), read), EDecodeErrorType::None);
    EXPECT_EQ(read.inputActionLogItems.size(), 65535u);
    read.inputActionLogItems = {{0, {}}, {500, {}}, {1000, {}}, {1500, {}}, {2000, {}}};
    // The limit itself is kept: the actions at 0, 500 and 1000 stay.
    read.TruncateTime(1000);
    EXPECT_EQ(read.inputActionLogItems.size(), 3u);
}
