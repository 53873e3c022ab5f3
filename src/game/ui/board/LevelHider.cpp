/*
 * Darkens the screen around the board in two ways. For aiming a boost, LevelHiderPanel covers it
 * with a mask that leaves the open cells free; ShowFor fills in icon and hint and hands the cells
 * to Open, and the drawing waits for a late frame and is repeated when the screen size changes.
 * ComplexHiderPanel puts two strips beside the board's room and a sprite into it, and fits them
 * anew on each late frame. Both fade with the same animator and stop their late frames once
 * hidden.
 */
#include "game/ui/board/LevelHider.h"
#include "engine/core/ViewsDotCoder.h"
#include "game/match3/hud/ILevelHud.h"
#include "game/match3/screen/BoardCamera.h"
#include "game/match3/views/BoardView.h"
#include "game/match3/views/InputMechView.h"
#include "game/match3/views/LevelRoundView.h"
#include "game/player/library/LocaleLibrary.h"
#include "game/ui/board/LevelBoostPanel.h"
#include "platform/assets/Assets.h"
#include "platform/device/Screen.h"
#include "platform/scene/FieldCodecs.h"
#include "platform/tween/Tween.h"

namespace Quillmont::Game::M3 {
namespace {

constexpr float DARKNESS = 0.7f;

/// The dark comes and goes; nobody waits for it to be touched.
class FadingAnimator final : public Ui::BasePanel::IPanelAnimator, public Base::Trackable {
public:
    void InitAndSetHidedState(Ui::BasePanel&, CanvasGroup& group) override {
        _group = group;
        group.alpha = 0;
    }
    void AnimateShow(Action<> onDone) override { FadeTo(1, 0.25f, std::move(onDone)); }
    void AnimateHide(Action<> onDone) override { FadeTo(0, 0.2f, std::move(onDone)); }
    void ForceCurrentAnimationComplete() override { _fade.Complete(); }
    void Dispose() override { _fade.Kill(); }

private:
    void FadeTo(float alpha, float time, Action<> onDone) {
        // Two fades must not pull at the same alpha. A hide in the middle of a show goes on from
        // the alpha reached so far, without a jump.
        _fade.Kill();
        _fade = Tweens::Fade(*_group, alpha, time).OnComplete(std::move(onDone));
    }
    Ref<CanvasGroup> _group;
    Tween _fade;
};

} // namespace

// --- Pieces of the open part

std::vector<HiderForm> HiderForm::ForCells(std::span<const GridCell> open) {
    struct Row {
        std::string_view texture;
        bool flipsX, flipsY;
    };
    static constexpr std::string_view CORNER = "tutorial-mask-corner", INNER = "tutorial-mask-inner-corner",
                                      HOR_LINE = "tutorial-mask-hor-line", VER_LINE = "tutorial-mask-ver-line",
                                      TWO_CORNERS = "tutorial-mask-two-corners", CELL = "tutorial-mask-cell";
    // By the open cells around the node: 1 up-left, 2 up-right, 4 down-left, 8 down-right.
    static constexpr Row ROWS[] = {
        {CELL, false, false},    {CORNER, false, true},     {CORNER, true, true},       {HOR_LINE, false, true},
        {CORNER, false, false},  {VER_LINE, false, true},   {TWO_CORNERS, false, true}, {INNER, false, true},
        {CORNER, true, false},   {TWO_CORNERS, true, true}, {VER_LINE, true, true},     {INNER, true, true},
        {HOR_LINE, true, false}, {INNER, false, false},     {INNER, true, false},       {CELL, false, true},
    };
    const auto isOpen = [&](GridCell cell) { return std::ranges::find(open, cell) != open.end(); };
    // Pieces are centred on the nodes of the grid and not on its cells, so each covers a quarter
    // of the four cells around its node.
    std::vector<HiderForm> forms;
    for (const GridCell cell : open)
        for (const GridNode node : cell.EnumerateNodes()) {
            // Neighbouring cells share nodes: two side by side have six, not eight, and each node
            // gets one piece.
            if (std::ranges::find(forms, node, &HiderForm::node) != forms.end()) continue;
            // The code is the index, so the order of the rows is fixed. The upper left node of a
            // lone open cell has that cell down-right of it: code 8, a corner flipped sideways. If
            // the cell to the left is open too, the code is 4 + 8 = 12, a horizontal line. Code 0
            // does not come up, as each node here belongs to an open cell.
            const Row& row = ROWS[GetDotCodeInArea(isOpen, node)];
            forms.push_back({node, row.texture, row.flipsX, row.flipsY});
        }
    return forms;
}

// --- Aiming a boost

DECLARE_COMPONENT(LevelHiderPanel, Ui::BasePanel) {
    type.Field("hiderImage", &LevelHiderPanel::_hiderImage)
        .Field("chosenBoost", &LevelHiderPanel::_chosenBoost)
        .Field("chosenIcon", &LevelHiderPanel::_chosenIcon)
        .Field("hint", &LevelHiderPanel::_hint)
        .Field("hintIcon", &LevelHiderPanel::_hintIcon)
        .Field("hintTitle", &LevelHiderPanel::_hintTitle)
        .Field("hintText", &LevelHiderPanel::_hintText)
        .Field("arrow", &LevelHiderPanel::_arrow);
}

LevelHiderPanel::LevelHiderPanel() : BasePanel(std::make_unique<FadingAnimator>()) {}

void LevelHiderPanel::ShowFor(int boostId, const UiRect& button) {
    struct Hint {
        int boostId;
        const std::string &title, &text;
    };
    const Hint hints[] = {
        {4, LocaleLibrary::Text("overlays.lvlBoosterTip.hammer.title"),
         LocaleLibrary::Text("overlays.lvlBoosterTip.hammer.description")},
        {5, LocaleLibrary::Text("overlays.lvlBoosterTip.sledgehammer.title"),
         LocaleLibrary::Text("overlays.lvlBoosterTip.sledgehammer.description")},
        {6, LocaleLibrary::Text("overlays.lvlBoosterTip.glove.title"),
         LocaleLibrary::Text("overlays.lvlBoosterTip.glove.description")},
    };
    const auto hint = std::ranges::find(hints, boostId, &Hint::boostId);
    // A boost without a row in the table, or with an empty text, is aimed without a hint.
    const bool hasHint = hint != std::end(hints) && !hint->text.empty();
    _hint->Owner().SetActive(hasHint);
    if (hasHint) {
        _hintTitle->SetText(hint->title);
        _hintText->SetText(hint->text);
        _hintIcon->SetSprite(Assets::Find<Sprite>(Base::Format("boost_0{0}.png", boostId)));
    }
    // The rect must belong to a ChooseLevelBoostButton. Picture and tilt are both copied, so that
    // the one above the dark looks like the one on the button.
    const Image& icon = button.Owner().Get<ChooseLevelBoostButton>().BoostIcon();
    _chosenIcon->SetSprite(icon.GetSprite());
    _chosenIcon->GetTransform().SetLocalAngles(icon.GetTransform().LocalAngles());
    _button = button;
    std::vector<GridCell> cells;
    // The cells are copied at this moment; what changes on the board later does not reach the mask
    // until the next Open.
    for (const BoardCell& cell : LevelRoundView::Get().UnhiddenCells()) cells.push_back(cell.Pos());
    Show();
    Open(std::move(cells));
}

void LevelHiderPanel::Open(std::vector<GridCell> cells) {
    _open = std::move(cells);
    // Forgetting the size makes the next late frame draw, even if the screen is the same as last
    // time.
    _drawnFor = {};
    WantFrames(false, true);
}

/// Once for each screen that it is seen on: the board has its place there by now.
void LevelHiderPanel::OnLateFrame() {
    if (_drawnFor == Screen::Size()) return;
    _drawnFor = Screen::Size();
    DrawMask();
    if (_button) PointAt(*_button);
    PlaceHint();
}

void LevelHiderPanel::DrawMask() {
    constexpr float SIZE = 1024;
    if (!_mask) _mask = std::make_shared<RenderTexture>("LevelHider", SIZE, SIZE);
    else _mask->Resize(SIZE, SIZE);
    const Camera& camera = BoardCamera::Get().GetCamera();
    const auto onScreen = [&](GridNode node) { return camera.WorldToScreen(BoardView::GetLocalPosition(node)).XY(); };
    // The width of a cell in pixels, measured through the board's camera between two neighbouring
    // nodes, so it follows the camera's zoom.
    const float cell = onScreen({0, 1}).x - onScreen({0, 0}).x;
    std::vector<PlacedTexture> pieces;
    for (const HiderForm& form : HiderForm::ForCells(_open)) {
        // A negative size flips the piece and still covers the same spot: with a cell of 80 and a
        // middle at 400, the plain piece runs from 360 to 440 and the flipped one from 440 back to
        // 360.
        const float width = form.flipsX ? -cell : cell, height = form.flipsY ? -cell : cell;
        const Vec2 middle = onScreen(form.node);
        pieces.push_back({.texture = Assets::Get<Texture>(form.texture),
                          .place = {middle.x - width / 2, middle.y - height / 2, width, height},
                          .cuts = true});
    }
    // The pieces are given in screen pixels, so the whole screen is drawn into the square mask,
    // whatever the screen's shape.
    DrawInto(*_mask, Screen::Size(), {1, 1, 1, 1}, pieces);
    _hiderImage->SetTexture(_mask);
}

/// The boost seems to lie above the dark, and an arrow points at it.
void LevelHiderPanel::PointAt(const UiRect& button) {
    _chosenBoost->SetPosition(button.ToWorldPoint(Vec3{button.LocalRect().Center()}));
    // On a wide screen the boosts stand in a column and not in a row, so the arrow makes a quarter
    // turn.
    _arrow->SetLocalAngles({0, 0, Screen::IsPortrait() ? 0.0f : 90.0f});
}

/// In place of the goals, which nobody needs now.
void LevelHiderPanel::PlaceHint() {
    const UiRect& goals = *ILevelHud::Get().ConditionPanel().TurnsTransform().Parent()->Owner().TryRect();
    _hint->SetSize(goals.Size());
    _hint->SetPosition(goals.Position());
}

/// What it takes of the graphics card's memory is only lent.
void LevelHiderPanel::PerformAfterHide() {
    WantFrames(false, false);
    // The image lets go of the mask before the mask gives up its memory. The object itself is kept
    // for the next DrawMask.
    _hiderImage->SetTexture(nullptr);
    if (_mask) _mask->Release();
}

bool LevelHiderPanel::IsScreenPointHidden(Vec2 point) const {
    // Goes by the cell under the point. With no open cells, every point is hidden.
    return std::ranges::find(_open, InputMechView::GetBoardPoint(point).cell) == _open.end();
}

// --- The mega boost at work

DECLARE_COMPONENT(ComplexHiderPanel, Ui::BasePanel) {
    type.Field("before", &ComplexHiderPanel::_before).Field("after", &ComplexHiderPanel::_after);
}

ComplexHiderPanel::ComplexHiderPanel() : BasePanel(std::make_unique<FadingAnimator>()) {}

void ComplexHiderPanel::ShowAround(SpriteRenderer& middle) {
    _middle = middle;
    Show();
    WantFrames(false, true);
    // Fits once right away, so that strips and sprite have their places without waiting for the
    // next late frame.
    OnLateFrame();
}

void ComplexHiderPanel::OnLateFrame() {
    Fit();
    // The sprite does not belong to the canvas group, so the group's alpha is handed on: halfway
    // through a fade it gets 0.7 * 0.5 = 0.35. Late frames go on until the panel is hidden, so the
    // sprite fades out together with the strips.
    if (_middle) _middle->SetColor(Color{}.WithAlpha(DARKNESS * Owner().Get<CanvasGroup>().alpha));
}

/// The board's room stays free across the whole screen, and the sprite lies in its place.
void ComplexHiderPanel::Fit() {
    ILevelHud& hud = ILevelHud::Get();
    const UiRect &own = Owner().GetRect(), &board = hud.BoardArea();
    const Rect room = board.LocalRect(), whole = own.LocalRect();
    const Vec3 low = own.FromOther(board, {room.x, room.y}), high = own.FromOther(board, {room.XMax(), room.YMax()});
    const bool isPortrait = Screen::IsPortrait();
    // The widths of the two strips, from the edges of the panel to the board's room. If the panel
    // reaches from -960 to 960 and the room from -700 to 600, they are 260 and 360.
    const float from = isPortrait ? low.y - whole.y : low.x - whole.x;
    const float to = isPortrait ? whole.YMax() - high.y : whole.XMax() - high.x;
    const auto place = [isPortrait](UiRect& side, float edge, float width) {
        // Each strip is anchored to its edge and stretched along it, so its size there is 0 and
        // only the width across is set.
        side.SetAnchors(isPortrait ? Vec2{0, edge} : Vec2{edge, 0}, isPortrait ? Vec2{1, edge} : Vec2{edge, 1});
        side.SetPivot({isPortrait ? 0.5f : edge, isPortrait ? edge : 0.5f});
        side.SetAnchoredPosition({});
        side.SetSizeDelta(isPortrait ? Vec2{0, width} : Vec2{width, 0});
    };
    place(*_before, 0, from);
    place(*_after, 1, to);
    if (!_middle) return;
    // Both are seen by cameras of their own.
    const auto toBoard = [&](Vec2 point) {
        const Vec3 onScreen = hud.UiCamera().WorldToScreen(own.ToWorldPoint(Vec3{point}));
        return BoardCamera::Get().GetCamera().ScreenToWorld(onScreen.XY()).XY();
    };
    // Opposite corners of the free room, over the full breadth of the panel. In the example above
    // they lie at heights -960 + 260 = -700 and 960 - 360 = 600.
    const Vec2 first = toBoard(isPortrait ? Vec2{whole.x, whole.y + from} : Vec2{whole.x + from, whole.y});
    const Vec2 last =
        toBoard(isPortrait ? Vec2{whole.XMax(), whole.YMax() - to} : Vec2{whole.XMax() - to, whole.YMax()});
    Transform& sprite = _middle->GetTransform();
    sprite.SetPosition({((first + last) * 0.5f), sprite.Position().z});
    // The size is set before scaling, so the world distance is divided by the scale: 12 units at
    // scale 2 need a size of 6. The x scale serves both axes, which expects the sprite to be
    // scaled evenly.
    _middle->SetSize((last - first) / sprite.WorldScale().x);
}

void ComplexHiderPanel::PerformAfterHide() {
    WantFrames(false, false);
    // The sprite belongs to the caller, so the panel forgets it and does not destroy it.
    _middle = nullptr;
}

} // namespace Quillmont::Game::M3
