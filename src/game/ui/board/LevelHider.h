#pragma once
#include "game/match3/Names.h"
#include "platform/animation/Animator.h"
#include "platform/draw/RenderTexture.h"
#include "platform/draw/SpriteRenderer.h"
#include "platform/ui/Image.h"
#include "platform/ui/Label.h"
#include "platform/ui/RawImage.h"
#include "ui/framework/panels/BasePanel.h"

/// What lies in the dark around the board.
namespace Quillmont::Game::M3 {

/// The open part of the dark is put together from pieces around the nodes of the board's grid.
struct HiderForm {
    GridNode node;
    std::string_view texture; ///< is light where cells are open, as it is drawn below and to the left of the node
    bool flipsX = false, flipsY = false;

    /// One for each node that an open cell touches.
    static std::vector<HiderForm> ForCells(std::span<const GridCell> open);
};

/// A boost is aimed: only the cells that it can be used on and the boost itself are lit. Touches go through to these
/// cells and nowhere else.
class LevelHiderPanel final : public Ui::BasePanel, public ITouchFilter {
    COMPONENT(LevelHiderPanel)
public:
    LevelHiderPanel();

    /// `button` is where the boost was taken from.
    void ShowFor(int boostId, const UiRect& button);
    void Open(std::vector<GridCell> cells);
    /// In pixels from the lower left of the screen.
    bool IsScreenPointHidden(Vec2 point) const;
    bool AcceptsTouch(Vec2 point, const Camera&) override { return IsScreenPointHidden(point); }

protected:
    void OnLateFrame() override;
    void PerformAfterHide() override;

private:
    void DrawMask();
    void PointAt(const UiRect& button);
    void PlaceHint();

    Ref<RawImage> _hiderImage;
    Ref<UiRect> _chosenBoost, _hint;
    Ref<Image> _chosenIcon, _hintIcon;
    Ref<Label> _hintTitle, _hintText;
    Ref<Transform> _arrow;

    std::shared_ptr<RenderTexture> _mask;
    std::vector<GridCell> _open;
    Ref<const UiRect> _button;
    Vec2 _drawnFor; ///< the size of the screen
};

/// The mega boost is at work: all is dark but its globe, and the board below the tiles that shine.
class ComplexHiderPanel final : public Ui::BasePanel {
    COMPONENT(ComplexHiderPanel)
public:
    ComplexHiderPanel();
    /// `middle` lies on the board and covers what the panel leaves free.
    void ShowAround(SpriteRenderer& middle);

protected:
    void OnLateFrame() override;
    void PerformAfterHide() override;

private:
    void Fit();

    Ref<UiRect> _before, _after; ///< above and below the board, or beside it
    Ref<SpriteRenderer> _middle;
};

} // namespace Quillmont::Game::M3
