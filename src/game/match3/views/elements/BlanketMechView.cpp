/*
 * Shows blankets that lie over cells of the board, held by buttons, and how they roll up.
 * BlanketMechView hears the events of the mech and hands each to the BlanketView of that blanket,
 * which keeps a BlanketButtonView for each button. Pictures are borrowed from the pools of
 * BlanketMechGfx and must go back: a button when its last clip ends, a dent after its clip, the
 * rest when the roll has reached the bottom. Clip and tween callbacks hold the address of their
 * view, so views stay in their maps and are not moved.
 */
#include "base/Random.h"
#include "engine/core/ViewsDotCoder.h"
#include "engine/mechs/covers/BlanketMech.h"
#include "game/match3/views/elements/ElementMechView.h"
#include "game/match3/views/elements/NodeLayerView.h"
#include "game/match3/views/elements/ObjectMechView.h"

namespace Quillmont::Game::M3 {
namespace {

class BlanketMechGfx final : public MechGfx<BlanketMechGfx> {
public:
    ByAnimatorM3GfxAnimationPool elements{"Blanket_Element"}, tapAnims{"Blanket_TapAnim"}, buttons{"Blanket_Button"},
        threads{"Blanket_Thread"};
    ByActivationM3GfxAnimationPool threadDamageFx{"Blanket_ThreadDamageFx", 0.7f},
        buttonBlowFx{"Blanket_ButtonBlowFx", 1};
    M3GfxImagePool rolls{"Blanket_Roll"}, rollParts{"Blanket_RollMidPart"};
    M3Sprite goal = GetSprite("blanket.png");
    std::vector<M3Sprite> sprites = GetSprites("blanket-", 1, 15);

    void Populate(LevelRound& round) override {
        // Pools are filled for what the round holds, up to these caps: two blankets with 5 buttons
        // and 3 columns each give 10 buttons, cut to 8 effects of each kind, then 2 rolls and 12
        // roll parts, two for each column.
        constexpr int MOST_BUTTONS = 8, MOST_ROLLS = 3, MOST_PARTS = 24;
        int buttonCount = 0, colCount = 0;
        const auto& blankets = round.FindMech<BlanketMech>()->Blankets();
        for (const Blanket* blanket : blankets) {
            buttonCount += static_cast<int>(blanket->buttons.size());
            colCount += blanket->rect.colCount;
        }
        tapAnims.Populate(4);
        threadDamageFx.Populate(std::min(buttonCount, MOST_BUTTONS));
        buttonBlowFx.Populate(std::min(buttonCount, MOST_BUTTONS));
        rolls.Populate(std::min(static_cast<int>(blankets.size()), MOST_ROLLS));
        rollParts.Populate(std::min(2 * colCount, MOST_PARTS));
    }
    /// What is left of a piece when the roll has come to its middle: nothing of those at the lower border.
    const M3Sprite& GetCropped(int code) const {
        // The result is a reference, so the empty sprite has to outlive the call.
        static const M3Sprite NONE;
        switch (code) {
        case 5:
            return _croppedRight;
        case 10:
            return _croppedLeft;
        case 15:
            return _croppedInside;
        case 4:
        case 8:
        case 12:
            return sprites[static_cast<std::size_t>(code - 1)];
        default:
            return NONE;
        }
    }

private:
    M3Sprite _croppedRight = GetSprite("blanket-5-crop"), _croppedLeft = GetSprite("blanket-10-crop"),
             _croppedInside = GetSprite("blanket-15-crop");
};

/// A button, and the thread that holds it.
class BlanketButtonView {
public:
    // The thread hangs on the first child of the button's picture, so _button must stay declared,
    // and thereby initialised, before _thread.
    explicit BlanketButtonView(const BlanketButton& button)
        : _model(button),
          _button(&BlanketMechGfx::Get().buttons.GetInstance(Layers().front)),
          _thread(&BlanketMechGfx::Get().threads.GetInstance(_button->Display().Child(0))) {
        _button->Display().SetLocalPosition(BoardView::GetCellCenter(button.cell->Pos()));
        ShowIdle();
    }

    void ShowTap() {
        PlayThread("tap", _model.level);
        _button->PlayOnce("tap", [this] { _button->GotoAndStop("idle"); });
    }
    void ShowDamage() {
        // The level has already dropped when this is called, so the clip is that of the level
        // before: a button now at 1 plays "damage2" and comes to rest at "idle1".
        PlayThread("damage", _model.level + 1);
        _button->PlayOnce("damage", [this] { _button->GotoAndStop("idle"); });
        ShowSnap();
    }
    /// It flies to the goal.
    void ShowFlight(Goal& goal) {
        // The goal is told at once, but the element sets off only in Release, when the clip has
        // ended or the blanket has rolled up.
        Goals().PrepareToStartMoveSingleElement(goal);
        _goal = &goal;
        // The thread plays out and releases itself. With _thread null Release leaves it alone, and
        // neither ShowTap nor ShowDamage may follow, as both use it.
        std::exchange(_thread, nullptr)->PlayOnceAndRelease("damage1");
        _button->PlayOnce("damage", [this] { Release(); });
        ShowSnap();
    }
    void ShowBlow() {
        constexpr float DELAY = 0.133f;
        _button->PlayOnce("pre_off", [this] { Release(); });
        ShowBurst(BlanketMechGfx::Get().buttonBlowFx.GetInstance(Layers().explosion.fx),
                  _button->Display().LocalPosition(), DELAY);
    }
    /// After a hitch the blanket may have rolled up before the button has left: the goal still waits for it.
    void Release() {
        // Release runs at the end of a clip and again from BlanketView::End. Each pointer is
        // swapped for null first, so a second run finds nothing to do. The goal comes before the
        // button goes, since the flight starts from the button's position.
        if (Goal* goal = std::exchange(_goal, nullptr))
            Goals().StartPreparedMoveSingleElement(_button->Display().Position(), *goal);
        if (M3GfxAnimation* thread = std::exchange(_thread, nullptr)) thread->Release();
        if (M3GfxAnimation* button = std::exchange(_button, nullptr)) button->Release();
    }

private:
    void ShowIdle() {
        _thread->GotoAndStop(ThreadState("idle", _model.level));
        _button->GotoAndStop("idle");
    }
    /// Other levels than these two come from damaged files.
    static std::string ThreadState(const char* what, int level) {
        return Base::Format("{0}{1}", what, std::clamp(level, 1, 2));
    }
    void PlayThread(const char* what, int level) {
        // The level for the idle state is read when the clip ends, not when it starts.
        _thread->PlayOnce(ThreadState(what, level),
                          [this] { _thread->GotoAndStop(ThreadState("idle", _model.level)); });
    }
    void ShowSnap() const {
        constexpr float DELAY = 0.117f;
        ShowBurst(BlanketMechGfx::Get().threadDamageFx.GetInstance(Layers().explosion.fx),
                  _button->Display().LocalPosition(), DELAY);
    }

    // Callbacks read it long after construction, so the model must outlive the clips of this view.
    const BlanketButton& _model;
    M3GfxAnimation *_button, *_thread;
    Goal* _goal = nullptr; ///< that it is about to fly to
};

/// When its last button has gone, it rolls up from above.
class BlanketView {
public:
    explicit BlanketView(const Blanket& blanket) : _rect(blanket.rect) {
        _cloth.Load(PosesOf(blanket.cells));
        for (const BlanketButton* button : blanket.buttons) _buttons.try_emplace(button, *button);
    }

    BlanketButtonView& ViewOf(const BlanketButton& button) { return _buttons.at(&button); }
    /// A dent where the finger is, but never over the border.
    void ShowDent(GridPoint point, int order) {
        const float row = std::clamp(point.row, static_cast<float>(_rect.TopRow()) + 0.5f,
                                     static_cast<float>(_rect.BottomRow()) - 0.5f),
                    col = std::clamp(point.col, static_cast<float>(_rect.LeftCol()) + 0.5f,
                                     static_cast<float>(_rect.RightCol()) - 0.5f);
        // The reference is to the pooled animation, not to the slot in the vector, so it stays
        // valid when the vector grows or shrinks.
        M3GfxAnimation& dent = *_dents.emplace_back(&BlanketMechGfx::Get().tapAnims.GetInstance(Layers().front));
        dent.Display().SetLocalPosition(BoardView::GetLocalPosition(row, col));
        dent.Display().SetLocalAngles({0, 0, static_cast<float>(Base::Random::Shared().Range(0, 360))});
        PictureOf(dent.Display().Child(0)).SetOrder(order);
        dent.PlayOnce("tap", [this, &dent] {
            // It leaves the list before it returns to the pool, so ShowRollUp does not release it
            // a second time.
            std::erase(_dents, &dent);
            dent.Release();
        });
    }
    std::size_t DentCount() const { return _dents.size(); }

    // The time line for 2 rows: the roll sinks a quarter of a cell and swells until 0.117, passes
    // 3 half rows until 0.417, then thins out until 0.534, when End clears up.
    void ShowRollUp() {
        constexpr float EDGE_TIME = 0.117f, HALF_ROW_TIME = 0.1f, CELL = BoardView::CELL_SIZE;
        for (M3GfxAnimation* dent : std::exchange(_dents, {})) dent->Release();
        MakeRoll();
        Transform& roll = _roll->Display();
        // y falls on the way down. The long move goes from a quarter of a cell below the upper
        // edge to a quarter above the lower one: 1.5 cells for 2 rows.
        const float halfRows = static_cast<float>(2 * _rect.rowCount - 1), rollTime = HALF_ROW_TIME * halfRows,
                    top = roll.LocalPosition().y - CELL / 4, bottom = top - CELL / 2 * halfRows;
        Sequence sequence = M3TweenManager::Get().GetNewSequence();
        const auto move = [&](float at, float y, float time, std::optional<float> thickness = {}) {
            sequence.Insert(at, Tweens::MoveLocalY(roll, y, time)
                                    .SetEase(EEase::Linear)
                                    .SetDebugText("BlanketView::ShowRollRemovalThenSelfDispose1"));
            if (thickness)
                sequence.Insert(at, Tweens::ScaleY(roll, *thickness, time)
                                        .SetEase(EEase::Linear)
                                        .SetDebugText("BlanketView::ShowRollRemovalThenSelfDispose2"));
        };
        move(0, top, EDGE_TIME, 1.75f);
        move(EDGE_TIME, bottom, rollTime);
        move(EDGE_TIME + rollTime, bottom - 0.196f, EDGE_TIME, 0.75f);
        // With 2 rows the calls come at 0.117, 0.217, 0.317 and 0.417, the last as the long move
        // ends.
        for (int i = 0; i < 2 * _rect.rowCount; ++i)
            sequence.InsertCallback(EDGE_TIME + HALF_ROW_TIME * static_cast<float>(i), [this, i] { HideHalfRow(i); });
        sequence.InsertCallback(2 * EDGE_TIME + rollTime, [this] { End(); });
    }

private:
    void MakeRoll() {
        constexpr float HALF_CELL = BoardView::CELL_SIZE / 2;
        _roll = &BlanketMechGfx::Get().rolls.GetInstance(Layers().front);
        Transform& display = _roll->Display();
        // Parts stand half a cell apart: 3 columns take 6, at 0 to 2.5 cells, and the third child
        // is put behind them at 3.
        for (int i = 0; i < 2 * _rect.colCount; ++i) {
            M3GfxImage& part = *_rollParts.emplace_back(&BlanketMechGfx::Get().rollParts.GetInstance(display.Child(1)));
            part.Display().SetLocalPosition({static_cast<float>(i) * HALF_CELL, 0, 0});
        }
        display.Child(2).SetLocalPosition({static_cast<float>(_rect.colCount) * BoardView::CELL_SIZE, 0.01f, 0});
        display.SetLocalPosition(BoardView::GetLocalPosition(GridNode{_rect.TopRow(), _rect.LeftCol()}));
        display.SetLocalScale({1, 0.2f, 1});
    }
    /// The even ones hide what the odd ones have left of a row of corners.
    void HideHalfRow(int half) {
        // With 2 rows from row 0, halves 0 to 3 meet corner rows 0, 1, 1 and 2: row 0 is hidden,
        // row 1 is cropped and then hidden. Row 2 is the lower border, where GetCropped leaves
        // nothing, so it needs no further step.
        const int row = _rect.TopRow() + (half + 1) / 2;
        const auto isInside = [this](GridCell pos) { return _rect.HasCell(pos); };
        // These are corners, not cells: 3 columns have 4 of them, so the right border is included.
        for (int col = _rect.LeftCol(); col <= _rect.RightCol(); ++col) {
            const GridNode node{row, col};
            _cloth.FindPiece(node)->SetSprite(
                half % 2 ? BlanketMechGfx::Get().GetCropped(GetDotCodeInArea(isInside, node)) : nullptr);
        }
    }
    void End() {
        // The parts hang on the roll but belong to another pool, so they go back before it does.
        for (M3GfxImage* part : std::exchange(_rollParts, {})) part->Release();
        _roll->Release();
        _cloth.Clear();
        // A button whose last clip still runs is cut short here, and its prepared flight to the
        // goal starts now.
        for (auto& [model, button] : _buttons) button.Release();
    }

    GridRect _rect;
    NodeLayerView _cloth{
        {.pool = BlanketMechGfx::Get().elements, .sprites = BlanketMechGfx::Get().sprites, .layer = Layers().front}};
    std::map<const BlanketButton*, BlanketButtonView> _buttons;
    std::vector<M3GfxAnimation*> _dents; ///< that play
    M3GfxImage* _roll = nullptr;
    std::vector<M3GfxImage*> _rollParts;
};

class BlanketMechView final : public MechViewOf<BlanketMech>,
                              public IBlanketMechListener,
                              public ISpriteGoalFlyView,
                              public ITappedMechView,
                              public TileCover<Blanket> {
public:
    using MechViewOf::MechViewOf;

    void OnLevelChanged(BlanketButton& button) override {
        ViewOf(button).ShowDamage();
        PlayLevelClip("blanket_hit");
    }
    void OnDestroyed(BlanketButton& button) override {
        if (Goal* goal = _mech.MainGoal()) ViewOf(button).ShowFlight(*goal);
        else ViewOf(button).ShowBlow();
        PlayLevelClip("blanket_hit");
    }
    void OnBlanketRemovalStarted(Blanket& blanket) override {
        _blankets.at(&blanket).ShowRollUp();
        PlayLevelClip("blanket_roll");
    }

    M3Sprite GetSpriteForGoalPanel(const Goal&) override { return BlanketMechGfx::Get().goal; }
    M3Sprite GetSpriteForGoalElement(const GoalElement&) override { return BlanketMechGfx::Get().goal; }

    int TapEffectOrder() const override { return BLANKET; }
    /// New dents lie over older ones. When there are enough, taps are taken and nothing is seen.
    bool TryShowTapEffectAtCell(BoardCell& tapCell, GridPoint tapPoint) override {
        constexpr int FIRST_ORDER = 11;
        constexpr std::size_t MAX_TAP_EFFECT_COUNT = 8;
        std::size_t dentCount = 0;
        // Dents of all blankets are counted together, so the cap of 8 is for the whole board.
        for (const auto& [model, view] : _blankets) dentCount += view.DentCount();
        // Orders rise by one with each tap while a dent plays, 11, 12, 13, and begin at 11 again
        // when none is left. This comes before the blanket is looked for, so taps elsewhere can
        // leave gaps, which do not change what lies on top.
        _nextOrder = dentCount > 0 ? _nextOrder + 1 : FIRST_ORDER;
        const auto* blanket = tapCell.Find<Blanket>();
        if (!blanket) return false;
        if (dentCount >= MAX_TAP_EFFECT_COUNT) return true;
        // A button plays its own clip and adds no dent, yet it too stays still once the cap is
        // reached.
        if (const auto* button = tapCell.Find<BlanketButton>()) ViewOf(*button).ShowTap();
        else _blankets.at(blanket).ShowDent(tapPoint, _nextOrder);
        PlayLevelClip("blanket_tap");
        return true;
    }

private:
    void PerformLoad() override {
        // Views are made before the listener is set, so the first event finds its view.
        for (const Blanket* blanket : _mech.Blankets()) _blankets.try_emplace(blanket, *blanket);
        ListenTo(_mech.listener, *this);
    }
    BlanketButtonView& ViewOf(const BlanketButton& button) { return _blankets.at(button.parentBlanket).ViewOf(button); }

    std::map<const Blanket*, BlanketView> _blankets; ///< removed ones too: they play on
    int _nextOrder = 0;
};

} // namespace

extern const MechViewKind BLANKET_VIEW = MechViewKindOf<BlanketMechView, BlanketMechGfx>;

} // namespace Quillmont::Game::M3
