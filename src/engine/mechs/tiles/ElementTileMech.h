#pragma once
#include "engine/core/Level.h"
#include "engine/mechs/moves/Hit.h"
#include "engine/mechs/shared/ElementListener.h"
#include "engine/mechs/shared/OwnTileMech.h"
#include "engine/mechs/tiles/ElementTileLevelMech.h"
#include "engine/mechs/tiles/LevelTile.h"

namespace Quillmont::Match3 {

/// What most element tiles agree on. The rules of a kind derive from this and say what is different; they must name
/// ID, the mech's own, and LEVEL_COUNT, the most hits that one tile takes. See CookieMech.
struct ElementTileRules {
    static constexpr int GOAL_PRIORITY = 3;
    static constexpr bool STOPS_LINE_WAVES = false;
    static constexpr bool HAS_FINE_COUNT = true;

    void Load(const ElementTileLevelMech&) {}
    bool Accepts(const LevelTile&, const Hit&) const { return true; }
    /// How long the cell of a tile that has just died stays closed, in milliseconds.
    int DeathLockTime(const GoalBook&) const { return 50; }
    /// Whether a tile of that level matches by colour.
    static bool HasColorType(int /*level*/) { return false; }

    // The kinds of tiles that generators make.
    static constexpr int FIRST_SUB_ID = 1;
    static constexpr int SUB_ID_COUNT = 0; ///< 0 for one each level
    static int GetSubId(const LevelTile& tile) { return tile.level; }
    static ElementTileLevelMech::Element GetVariant(int subId) { return {{}, subId}; }
};

/// Elements that fall like tiles, take several hits and count for a goal when the last one breaks them. Kinds that do
/// more than their rules can say derive from this: see the virtual operations.
template<class T, class Rules, class L = ITileElementListener<T>>
class ElementTileMech : public OwnTileMech<T>, public IWeakHitSenseMech {
public:
    using OwnTileMech<T>::Api;
    static constexpr int ID = Rules::ID;
    L* listener = nullptr;

    void Load(Level& level) override {
        const auto& data = level.GetMech<ElementTileLevelMech>(ID);
        _rules.Load(data);
        _stock.Load(data.maxTotal, data.maxOnBoard);
        for (const Element& element : data.elements) Api().LoadTileInCell(CreateTile(element), element.pos);
    }

    int TryPostLoad(Level&) override {
        _stock.PostLoad();
        _goal.PostLoad();
        if (Rules::HAS_FINE_COUNT && _goal.AsksForAll(_stock.MaxTotal())) {
            int done = 0;
            for (const T* tile : _stock) done += Rules::LEVEL_COUNT - tile->level;
            _goal.StartFineCount(Rules::LEVEL_COUNT * _stock.MaxTotal(), done);
        }
        return LevelLoadingResultCode::OK;
    }

    int GoalPriority() const override { return Rules::GOAL_PRIORITY; }
    int GetOwnTileSubId(const Tile& tile) const override { return Rules::GetSubId(static_cast<const T&>(tile)); }
    TileGenerationSource& GetOwnTileGenerationSource(int subId) override { return _sources.Get(subId); }
    Tile& GetTileForGenerationSource(int subId) override {
        const Element element = Rules::GetVariant(subId);
        _goal.AddSteps(Rules::LEVEL_COUNT - element.level);
        return CreateTile(element);
    }

    void ReactOnOwnTileHit(Tile& tile, Hit& hit) override {
        if (Rules::STOPS_LINE_WAVES && hit.ParentWaveIsLine()) hit.StopParentWave();
        T& own = static_cast<T&>(tile);
        if (!hit.IsHypo() && _rules.Accepts(own, hit)) Damage(own);
    }

protected:
    using Element = ElementTileLevelMech::Element;
    using OwnTileMech<T>::_stock;
    using OwnTileMech<T>::_goal;

    /// A tile as the level or a generator wants it, not on the board yet.
    T& CreateTile(const Element& element) {
        const bool hasColorType = Rules::HasColorType(element.level);
        T& tile = Api().template CreateTile<T>(*this, hasColorType, hasColorType && element.colorId,
                                               hasColorType ? element.colorId.value_or(0) : 0);
        tile.level = element.level;
        SetUp(tile, element);
        _stock.Add(tile);
        return tile;
    }

    virtual void SetUp(T&, const Element&) {}
    /// After a hit that it has survived, before the view hears of it.
    virtual void OnLevelLowered(T&) {}
    /// At the last hit; the goal counts it afterwards.
    virtual void Destroy(T& tile) { this->KillTile(tile, _rules.DeathLockTime(_goal)); }

    int HitsLeft(const T& tile) const override { return tile.level; }
    void OnOwnTileDeath(T& tile) override { _goal.AddSteps(tile.level); }

private:
    void Damage(T& tile) {
        if (listener) listener->OnHit(tile);
        if (tile.level < 2) {
            Destroy(tile);
            return _goal.AddOne();
        }
        --tile.level;
        OnLevelLowered(tile);
        if (listener) listener->OnLevelChanged(tile);
        _goal.AddSteps(1);
    }

    Rules _rules;
    VariantSources _sources{*this, Rules::FIRST_SUB_ID, Rules::SUB_ID_COUNT ? Rules::SUB_ID_COUNT : Rules::LEVEL_COUNT};
};

} // namespace Quillmont::Match3
