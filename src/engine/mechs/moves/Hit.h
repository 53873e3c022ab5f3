#pragma once
#include "engine/rules/Tile.h"
#include <algorithm>
#include <vector>

namespace Quillmont::Match3 {

/// Matches, boosts and their combos hit strong; a match hits its neighbours weakly.
enum class EHitStrength : std::uint8_t { Strong, Weak };

/// One kind of damage on its way over the board. Whoever spreads it keeps one wave for all its steps and takes a hit
/// from it for each cell and edge.
class HitWave {
public:
    explicit HitWave(EHitStrength strength = EHitStrength::Strong, int colorId = 0, int sourceId = 0,
                     bool isLine = false, bool isHypo = false)
        : strength(strength), isLine(isLine), isHypo(isHypo), colorId(colorId), sourceId(sourceId) {}

    EHitStrength strength;
    bool isLine;
    bool isHypo;  ///< only a question: it must change nothing
    int colorId;  ///< 0 without a colour
    int sourceId; ///< from HitMech::GenerateHitSourceId; things that count sources see one

    /// A stopped wave gives no more hits; clear the stop when it was meant for one cell only.
    void Stop() { _isStopped = true; }
    void UnStop() { _isStopped = false; }
    bool IsStopped() const { return _isStopped; }
    std::string SenderTitle() const { return "HitWave"; }

private:
    bool _isStopped = false;
};

/// What reaches one cell or edge. The first reactor that stops it shields all behind it.
class Hit {
public:
    explicit Hit(HitWave& parentWave); ///< an engine error when the wave is stopped

    EHitStrength Strength() const { return _parentWave.strength; }
    bool IsStrong() const { return _parentWave.strength == EHitStrength::Strong; }
    int ColorId() const { return _parentWave.colorId; }
    int SourceId() const { return _parentWave.sourceId; }
    bool ParentWaveIsLine() const { return _parentWave.isLine; }
    bool IsHypo() const { return _parentWave.isHypo; }
    bool IsStopped() const { return _isStopped; }
    void Stop() { _isStopped = true; }
    void StopParentWave() { _parentWave.Stop(); }

private:
    HitWave& _parentWave;
    bool _isStopped = false;
};

/// The tiles that a wave has hit already: one that moves along with it is hit once. A new tile is another one, even
/// where an old one lay in memory.
class GotHitTiles {
public:
    /// False when it was there.
    bool Add(const Tile& tile) {
        if (Contains(tile)) return false;
        _tileIds.push_back(tile.Id());
        return true;
    }
    bool Contains(const Tile& tile) const { return std::ranges::find(_tileIds, tile.Id()) != _tileIds.end(); }
    void Clear() { _tileIds.clear(); }

private:
    std::vector<int> _tileIds;
};

} // namespace Quillmont::Match3
