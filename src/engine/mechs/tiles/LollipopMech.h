#pragma once
#include "engine/mechs/shared/Instability.h"
#include "engine/mechs/tiles/ElementTileMech.h"
#include "engine/rules/M3Diff.h"

namespace Quillmont::Match3 {

/// Its level is 2 while it is plain, and 1 from the moment it takes on a colour.
class LollipopTile : public LevelTile {
public:
    bool IsPlain() const { return level > 1; }
    int targetColorId = 0; ///< while it takes on that colour

protected:
    void PerformClear() override {
        LevelTile::PerformClear();
        targetColorId = 0;
    }
};

struct ILollipopMechListener : ITileElementListener<LollipopTile> {
    virtual void OnLollipopColorizationStarted(LollipopTile& lollipop) = 0;
    virtual void OnLollipopColorizationFinished(LollipopTile& lollipop) = 0;
};

struct LollipopRules : ElementTileRules {
    static constexpr int ID = MechId::LOLLIPOP;
    static constexpr int LEVEL_COUNT = 2;

    static bool HasColorType(int level) { return level == 1; }

    /// The plain one, then one of each colour.
    static constexpr int FIRST_SUB_ID = 0;
    static constexpr int SUB_ID_COUNT = 1 + M3Diff::COLOR_COUNT;
    static int GetSubId(const LollipopTile& tile) { return tile.IsPlain() ? 0 : tile.ColorId(); }
    static ElementTileLevelMech::Element GetVariant(int subId) {
        if (subId == 0) return {{}, 2};
        return {{}, 1, subId};
    }
};

/// Lollipops: a match beside a plain one paints it in its colour, and from then on it matches like any other tile. A
/// strong hit takes it, painted or not. Objects that hold lollipops make them with GetTileForGenerationSource.
class LollipopMech final : public ElementTileMech<LollipopTile, LollipopRules, ILollipopMechListener>,
                           public IStabilizableMech {
public:
    static constexpr int COLORIZATION_TIME = 340;

    void Load(Level& level) override;
    void ReactOnOwnTileHit(Tile& tile, Hit& hit) override;
    bool IsStable() const override { return _instability.IsStable(); }

private:
    int HitsLeft(const LollipopTile&) const override { return 1; }
    void TryColorizeLollipop(LollipopTile& lollipop, int colorId);
    void MakeLollipopColorized(LollipopTile& lollipop);

    std::span<ILollipopAffectMech* const> _affectMechs;
    Instability _instability{*this};
};

} // namespace Quillmont::Match3
