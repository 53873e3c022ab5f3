#pragma once
#include "engine/core/GridCell.h"

/// Every class that the rules speak of, so that headers need no more than this. The rules see the core's names.
namespace Quillmont::Match3Core {
class Level;
class BaseLevelMech;
class LevelRoundTimeLine;
class M3Randomizer;
class M3CountRelation;
struct GridRect;
} // namespace Quillmont::Match3Core

namespace Quillmont::Match3 {
using namespace Match3Core;

class LevelRound;
class MechApi;
class BaseMech;
class BoardMech;
class BoardCell;
class CellSet;
class Tile;
class RoundMechs;
struct MechDescriptor;
struct MechState;
class StateKeeper;
struct InputAction;
struct TurnAction;

class Goal;
class Hit;
class HitWave;
class GotHitTiles;
enum class EHitStrength : std::uint8_t;
struct GravityCell;
class GravityMoveProcess;
struct JetCell;
struct SwapProcess;
class MatchType;
class MatchDetectionData;
class TileGenerationSource;
class BoostEffectOptions;
struct IInputMech;
struct IJetHitCellMarker;
struct IParquetCarryProcess;

} // namespace Quillmont::Match3
