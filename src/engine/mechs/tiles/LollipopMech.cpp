/*
 * A strong hit destroys a lollipop and counts for the goal, while another hit with a colour starts
 * painting a plain one, unless an affecting mech forbids it at that cell. Painting has two halves:
 * level, target colour and goal step change at once, and the colour itself comes with a scheduled
 * action, which then looks for a match. The instability added in the first half is removed by the
 * second.
 */
#include "engine/mechs/tiles/LollipopMech.h"
#include "engine/core/LevelData.h"

namespace Quillmont::Match3 {
namespace {

/// A colour of 0 is for the painter to choose; one below leaves the lollipop plain.
void Read(ElementTileLevelMech& mech, const LevelBlock& block) {
    mech.Read(block, "lollipops");
    auto element = mech.elements.begin();
    // A "c" of -1 gives level 2, while 0 and 3 both give level 1.
    for (const Base::Json& lollipop : block.List("lollipops"))
        element++->level = LevelBlock::ToInt(lollipop["c"]) < 0 ? 2 : 1;
}

constexpr BlockReader READERS[] = {{35, ReadBlock<Read>, ReadGoalById<AddGoalForAllOrSome<"lollipops">>},
                                   {44, ReadBlock<Read>, ReadGoalByFlag<AddGoalForAllOrSome<"lollipops">>},
                                   {55, ReadBlock<Read>}};

} // namespace

extern const MechKind LOLLIPOP_MECH = MechKindOf<LollipopMech>;
extern const LevelDataKind LOLLIPOP_DATA{MakeLevelMech<ElementTileLevelMech>, READERS};

void LollipopMech::Load(Level& level) {
    ElementTileMech::Load(level);
    _affectMechs = Api().GetMechsOfType<ILollipopAffectMech>();
}

void LollipopMech::ReactOnOwnTileHit(Tile& tile, Hit& hit) {
    if (hit.IsHypo()) return;
    auto& lollipop = static_cast<LollipopTile&>(tile);
    if (hit.IsStrong()) {
        Destroy(lollipop);
        _goal.AddOne();
    } else if (hit.ColorId() != 0 && lollipop.IsPlain()) {
        TryColorizeLollipop(lollipop, hit.ColorId());
    }
}

void LollipopMech::TryColorizeLollipop(LollipopTile& lollipop, int colorId) {
    const BoardCell* cell = lollipop.fixedCell;
    if (!cell || !std::ranges::all_of(_affectMechs, [&](const ILollipopAffectMech* mech) {
            return mech->AllowsLollipopColorizationAtCell(*cell);
        }))
        return;
    _instability.Add();
    // This ends IsPlain() at once, so a second coloured hit cannot start another painting before
    // the action runs.
    lollipop.level = 1;
    lollipop.targetColorId = colorId;
    _goal.AddSteps(1);
    // The tile may be gone by then, so it is held by reference, and the instability is removed
    // either way.
    Api().ScheduleAction(COLORIZATION_TIME, [this, tile = TileRef(lollipop)] {
        if (Tile* alive = tile.Get()) MakeLollipopColorized(static_cast<LollipopTile&>(*alive));
        _instability.Remove();
    });
    if (listener) listener->OnLollipopColorizationStarted(lollipop);
}

void LollipopMech::MakeLollipopColorized(LollipopTile& lollipop) {
    lollipop.isColorType = lollipop.hasColor = true;
    lollipop.ChangeColor(lollipop.targetColorId);
    lollipop.targetColorId = 0;
    if (listener) listener->OnLollipopColorizationFinished(lollipop);
    if (lollipop.fixedCell) Api().MatchMech().RecheckMatchAtCell(*lollipop.fixedCell);
}

} // namespace Quillmont::Match3
