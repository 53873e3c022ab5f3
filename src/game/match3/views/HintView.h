#pragma once
#include "engine/mechs/moves/MatchMech.h"
#include "game/match3/gfx/M3GfxBlock.h"
#include "game/match3/screen/M3Juggler.h"
#include "platform/draw/LineRenderer.h"

namespace Quillmont::Game::M3 {

class TileView;

class HintGfx final : public MechGfx<HintGfx> {
public:
    M3GfxImagePool frame{"Hint_Frame"};
    ByActivationM3GfxAnimationPool verticalSpark{"Hint_VerSpark", 1.35f}, horizontalSpark{"Hint_HorSpark", 1.35f};
    void Populate(LevelRound&) override { frame.Populate(1); }
};

/// Suggests a move when the board has been waiting for a while: the best match, framed when it is more than three in a
/// row, or a boost tile.
class HintView final : public IM3Updatable {
public:
    void Load();
    void Clear();

    /// While the board rests, and turns and goals are left.
    void Activate();
    void Deactivate();
    /// None once the next hint is looked for.
    const std::optional<TurnAction>& LastHintedTurnAction() const { return _lastHintedTurnAction; }

    /// The corners of the outline, clockwise on the screen.
    static std::vector<GridNode> GetBoundPathNodesFromCells(const std::vector<GridCell>& cells);

private:
    static constexpr float NODES_FRAME_CORNER_OFFSET = 0.07f; ///< in cells
    static constexpr float INITIAL_TIMEOUT = 2, BEFORE_SHOW_DELAY = 2;

    enum class EFrameType { None, Simple, WithSpark };
    struct Hint {
        std::vector<GridCell> cells;
        Tile* tileToSwap = nullptr;
        GridDir direction;
        EFrameType frameType = EFrameType::None;
        TurnAction turnAction;
    };
    void UpdateM3() override;
    std::optional<Hint> FindHint();
    std::optional<Hint> FindBoostHint();
    void ShowHint();
    void HideHint();
    void ShowFrame(const std::vector<GridCell>& cells, EFrameType type);
    void ShowSpark(GridCell cell1, GridCell cell2);
    void HideFrame();
    static std::vector<Vec3> GetRoundedPathPoints(const std::vector<GridNode>& nodes);

    std::vector<M3GfxAnimation*> _whiteCellsFrameAnims;
    M3GfxImage* _selectionFrame = nullptr;
    std::vector<TileView*> _hintedTileViews;
    std::optional<TurnAction> _lastHintedTurnAction;
    bool _hintIsActive = false; ///< looked for since the board came to rest
    bool _isActive = false;
    float _leftTimeTillShow = 0, _initialTimeout = 0;
};

} // namespace Quillmont::Game::M3
