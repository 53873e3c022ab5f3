/*
 * Draws a shelf of slots: a piece per slot, a flower per filled slot and, in a row, leaves between
 * filled neighbours. The constructor builds the present state, ShowLanding adds what arrives
 * later, and StartRemoval queues the closing show on the timeline. Animations are borrowed from
 * the pools of FlowerPotMechGfx until Release returns them and empties the vectors. Queued actions
 * can run after that, so those that touch the animations first look for an empty vector. They hold
 * `this`, so the view object has to outlive them.
 */
#include "game/match3/views/elements/FlowerShelfView.h"

namespace Quillmont::Game::M3 {

void FlowerPotMechGfx::Populate(LevelRound& round) {
    const FlowerPotMech& mech = *round.FindMech<FlowerPotMech>();
    int slotCount = 0;
    for (const Shelf* shelf : mech.Receivers()) slotCount += static_cast<int>(shelf->slots.size());
    elements.Populate(static_cast<int>(mech.Tiles().size()) + 5);
    _pieces.Populate(slotCount);
    _flowers.Populate(slotCount);
    leaves.Populate(5);
    _petalFx.Populate(4);
    iconFx.Populate(3);
    icons.Populate(3);
    carriers.Populate(4);
}

M3GfxAnimation& FlowerPotMechGfx::GetFlower(int colorId, Transform& parent) {
    M3GfxAnimation& flower = _flowers.GetInstance(parent);
    BodyOf(flower).SetSprite(_flowerSprites[colorId]);
    return flower;
}

M3GfxAnimation& FlowerPotMechGfx::GetPiece(EPiece piece, Transform& parent) {
    M3GfxAnimation& anim = _pieces.GetInstance(parent);
    // The enum value is the index, so EPiece and _pieceSprites must keep the same order.
    BodyOf(anim).SetSprite(_pieceSprites[static_cast<std::size_t>(piece)]);
    return anim;
}

void FlowerPotMechGfx::ShowPetals(int colorId, Vec3 place) {
    ShowBurst(_petalFx.GetInstance(colorId, Layers().explosion.fx), place);
}

FlowerShelfView::FlowerShelfView(const Shelf& shelf)
    : _shelf(shelf), _flowers(shelf.slots.size()), _leaves(shelf.slots.size()) {
    using enum FlowerPotMechGfx::EPiece;
    const int count = static_cast<int>(shelf.slots.size());
    for (int i = 0; i < count; ++i) {
        // A shelf one cell wide counts as a column, so a lone cell gets Single. A row of three
        // gets Left, Middle, Right; a column of three gets Single, Lower, Lower.
        const auto piece = !IsHorizontal()  ? (i == 0 ? Single : Lower)
                           : i == 0         ? Left
                           : i + 1 == count ? Right
                                            : Middle;
        M3GfxAnimation& anim = FlowerPotMechGfx::Get().GetPiece(piece, Layers().fig2);
        anim.Display().SetLocalPosition(PlaceOf(i));
        // Later pieces of a column get a lower order: three from row 3 on get -6, -8 and -10.
        BodyOf(anim).SetOrder(-2 * (shelf.rect.row + (IsHorizontal() ? 0 : i)));
        anim.GotoAndStop("idle");
        _pieces.push_back(&anim);
    }
    for (int i = 0; i < count; ++i) {
        if (!IsFilled(i)) continue;
        AddFlower(i).PlayLoop("idle");
        // The right one of a pair adds the leaves, so a pair gets them once: slots 0, 1 and 2
        // filled give leaves 0 and 1.
        if (IsHorizontal() && i > 0 && IsFilled(i - 1)) AddLeaves(i - 1).PlayLoop("idle");
    }
}

bool FlowerShelfView::IsFilled(int index) const {
    // Indexes just outside the shelf give false, so ShowLanding can ask for both neighbours of an
    // end slot.
    return index >= 0 && AsIndex(index) < _shelf.slots.size() &&
           _shelf.slots[AsIndex(index)].state == TileSlot::EState::Filled;
}

M3GfxAnimation& FlowerShelfView::AddFlower(int index) {
    M3GfxAnimation& flower = FlowerPotMechGfx::Get().GetFlower(_shelf.slots[AsIndex(index)].colorId, Layers().fig2);
    flower.Display().SetLocalPosition(PlaceOf(index));
    return *(_flowers[AsIndex(index)] = &flower);
}

M3GfxAnimation& FlowerShelfView::AddLeaves(int leftIndex) {
    M3GfxAnimation& leaves = FlowerPotMechGfx::Get().leaves.GetInstance(Layers().fig2);
    leaves.Display().SetLocalPosition((PlaceOf(leftIndex) + PlaceOf(leftIndex + 1)) * 0.5f);
    return *(_leaves[AsIndex(leftIndex)] = &leaves);
}

void FlowerShelfView::ShowLanding(const TileSlot& slot) {
    if (_pieces.empty()) return; // its page was left in the meantime
    const auto land = [](M3GfxAnimation& anim) { anim.PlayOnce("on", [&anim] { anim.PlayLoopFromPos("idle", 0); }); };
    land(AddFlower(slot.index));
    Bounce(slot.index);
    if (!IsHorizontal()) return;
    if (IsFilled(slot.index - 1)) land(AddLeaves(slot.index - 1));
    if (IsFilled(slot.index + 1)) land(AddLeaves(slot.index));
}

/// A row swings as one; in a column only what was hit.
void FlowerShelfView::Bounce(int index) {
    constexpr float PAUSE = 0.167f;
    // Takes the permission and clears it in one step. Further hits within the pause are dropped
    // for the whole shelf, not just for the piece that was hit.
    if (!std::exchange(_mayBounce, false)) return;
    M3TimeLineScheduler::Get().AddAction(PAUSE, [this] { _mayBounce = true; });
    if (!IsHorizontal()) return _pieces[AsIndex(index)]->PlayOnce("bounce");
    for (M3GfxAnimation* piece : _pieces) piece->PlayOnce("bounce");
}

void FlowerShelfView::ShowSlotOff(int index) {
    if (_pieces.empty()) return;
    if (!IsHorizontal()) _pieces[AsIndex(index)]->PlayOnce("off");
    if (_flowers[AsIndex(index)]) _flowers[AsIndex(index)]->PlayOnce("off");
    FlowerPotMechGfx::Get().ShowPetals(_shelf.slots[AsIndex(index)].colorId, PlaceOf(index));
}

/// A row goes from both ends to its middle, a column from its middle to both ends.
void FlowerShelfView::StartRemoval(Action<Vec3> showIcon) {
    constexpr float STEP = 0.083f, ICON_DELAY = 0.5f, SQUEEZE_DELAY = 0.717f;
    M3TimeLineScheduler& timeLine = M3TimeLineScheduler::Get();
    _showIcon = std::move(showIcon);
    const int count = static_cast<int>(_shelf.slots.size()), middle = (count - 1) / 2;
    const auto after = [](int steps) { return static_cast<float>(steps) * STEP; };
    const int columnStart = count - middle - 1;
    for (int i = 0; i < count; ++i) {
        const int steps = IsHorizontal() ? std::min(i, count - 1 - i) : columnStart - std::abs(i - middle);
        timeLine.AddAction(after(steps), [this, i] { ShowSlotOff(i); });
        // The sounds follow the slot number and not the steps: with five slots they come at 0,
        // 0.166 and 0.332 s.
        if (i % 2 == 0) timeLine.AddAction(after(i), [] { PlayLevelClip("flowerpot_done_2_one"); });
        // Leaves go with whichever of their two slots goes first: in a row of five, those between
        // slots 1 and 2 go at step 1.
        if (IsHorizontal() && i > 0)
            timeLine.AddAction(after(std::min(i - 1, count - 1 - i)), [this, i] {
                if (!_leaves.empty() && _leaves[AsIndex(i - 1)]) _leaves[AsIndex(i - 1)]->PlayOnce("off");
            });
    }
    timeLine.AddAction(after(count - 1), [] { PlayLevelClip("flowerpot_done_2_end"); });
    const Vec3 iconPlace = IsHorizontal() ? BoardView::GetLocalPosition(_shelf.rect.CenterPoint()) : PlaceOf(middle);
    // Counted from the last slot's step: in a row of five 2 * 0.083 + 0.5, about 0.67 s.
    timeLine.AddAction(after(IsHorizontal() ? middle : columnStart) + ICON_DELAY,
                       [this, iconPlace] { _showIcon(iconPlace); });
    if (IsHorizontal())
        timeLine.AddAction(SQUEEZE_DELAY, [this, duration = after((count + 1) / 2)] { StartSqueeze(duration); });
}

void FlowerShelfView::StartSqueeze(float duration) {
    if (_pieces.empty()) return;
    M3TweenManager::Get().AddTween(
        Tweens::To([] { return 0.0f; }, [this](float progress) { Squeeze(progress); }, 1, duration)
            .SetEase(EEase::Linear));
}

/// The ends close in on each other, then both are pressed flat.
void FlowerShelfView::Squeeze(float progress) {
    if (_pieces.empty()) return;
    constexpr float CELL = BoardView::CELL_SIZE;
    const auto count = static_cast<float>(_pieces.size());
    // The time is shared out by width. Of five cells the three in the middle take 0.6 of it, so at
    // a linear pace the shelf shrinks at a steady speed: at progress 0.3 it is 3.5 cells wide.
    const float endsShare = 2 / count, middleShare = 1 - endsShare;
    // With two pieces there is no middle, and the check avoids a division by zero.
    const float middleLeft = middleShare > 0 ? std::max(0.0f, 1 - progress / middleShare) : 0;
    const float endsLeft = std::min(1.0f, (1 - progress) / endsShare);
    const Vec3 center = (PlaceOf(0) + PlaceOf(static_cast<int>(_pieces.size()) - 1)) * 0.5f;
    // Half the middle plus half an end. For five cells it begins at 2 cells, the ends' own places,
    // is half a cell when the ends meet, and finishes at 0.
    const float endOffset = (count - 2) * CELL / 2 * middleLeft + CELL / 2 * endsLeft;
    for (std::size_t i = 0; i < _pieces.size(); ++i) {
        const bool isFirst = i == 0, isEnd = isFirst || i + 1 == _pieces.size();
        const float offset =
            isEnd ? (isFirst ? -endOffset : endOffset) : (static_cast<float>(i) - (count - 1) / 2) * CELL * middleLeft;
        Transform& display = _pieces[i]->Display();
        display.SetLocalPosition(center + Vec3{offset, 0, 0});
        display.SetLocalScale({isEnd ? endsLeft : middleLeft, 1, 1});
    }
}

void FlowerShelfView::Release() {
    for (auto* anims : {&_pieces, &_flowers, &_leaves}) {
        for (M3GfxAnimation* anim : *anims)
            if (anim) anim->Release();
        anims->clear();
    }
}

} // namespace Quillmont::Game::M3
