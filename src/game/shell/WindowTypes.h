/*
 * Forward declarations are enough here because the window headers hold these types by pointer,
 * reference or shared pointer; whoever reads their members must include the full definitions.
 */
#pragma once
#include <cstdint>

namespace Quillmont::Match3 {
class Replay;
}
namespace Quillmont::Platform {
class Sprite;
}

/// What windows are told about. The catalogue only passes it on.
namespace Quillmont::Game::Save {
struct PlayerData;
}

namespace Quillmont::Game {

struct BankLibItem;
struct BoostLibItem;
struct LevelLibItem;
struct RewardLibItem;
struct Drops;
struct InitControlData;
struct ResponseGame;
struct StartLevelEventData;
class BattlePass;

// With the underlying type fixed, these enums can be passed by value before their enumerators are
// known.
enum class BankType : std::int32_t;
enum class EAdsPlace : std::int32_t;
enum class ESocialService : std::int32_t;
enum class EMysteryCaseState : std::int32_t { Default = 0, AfterFail = 1, AfterQuitWindow = 2, StartWindow = 3 };
enum class ENotesType : std::int32_t { Lives = 0, DailyBonus = 1 };

} // namespace Quillmont::Game
