/*
 * Collects what the engine has already done to the board, then plays it back as pieces jumping out
 * of a bag. The Add methods must run first: they fill _boostDrops and _addTurnCount and hold the
 * affected views back, so that the board doesn't give the result away. Show counts the pieces into
 * _leftDropCount, locks the round and brings in the bag, and ShowDrops starts the flights. A
 * landing lifts the holds of its own piece and counts down; the last one unlocks the round through
 * Clear.
 */
#include "game/match3/views/helpers/BagView.h"
#include "base/Random.h"
#include "engine/core/M3Exception.h"
#include "game/match3/screen/ILevelGame.h"
#include "game/match3/screen/LevelSounds.h"
#include "game/match3/screen/Match3Screen.h"
#include "game/match3/views/TurnMechView.h"
#include "game/match3/views/helpers/StartAndFailBoostsView.h"
#include "platform/device/Screen.h"
#include "platform/ui/Image.h"

namespace Quillmont::Game::M3 {

namespace {

constexpr std::size_t TURNS_SLOT = 4;
constexpr float DROP_FINISH_SCALE = 0.85f;
constexpr float DROP_FADE_TIME = 1; ///< what falls behind it fades after it has landed

/// Runs `place` from 0 to 1 while something jumps out of the bag.
void Fly(Base::Action<float> place, Action<> onDone) {
    // Between 0.4 s and 0.625 s, drawn anew for each flight, so pieces that leave the bag together
    // needn't land together.
    const float duration = 0.5f * Base::Random::Shared().Range(0.8f, 1.25f);
    M3TweenManager::Get().AddTween(Tweens::To([] { return 0.0f; }, std::move(place), 1, duration)
                                       .SetEase(EEase::Linear)
                                       .SetDebugText("BagView::Fly")
                                       .OnComplete(std::move(onDone)));
}

constexpr float JUMP_AMPLITUDE = 3.5f;

/// So that it stays below `top`.
float JumpAmplitude(Vec3 from, Vec3 to, float top) {
    // With this amplitude the arc just touches `top`. If the ends have 1 and 4 of room below it,
    // the roots are 1 and 2, their mean is 1.5 and the amplitude 2.25; with 4 and 4 it would be 4,
    // so the cap of 3.5 holds. An end above `top` counts as no room, which keeps the root real.
    const auto room = [top](Vec3 point) { return std::sqrt(std::max(0.0f, top - point.y)); };
    return std::min(JUMP_AMPLITUDE, std::pow((room(from) + room(to)) / 2, 2.0f));
}

Vec3 OnArc(Vec3 from, Vec3 to, float p, float amplitude = JUMP_AMPLITUDE) {
    // The added height is zero at both ends and equals the amplitude halfway, where 4 * p * (1 -
    // p) is 1.
    return from + (to - from) * p + Vec3{0, 4 * amplitude * p * (1 - p)};
}

void SetScaleOnArc(Transform& drop, float startScale, float p) {
    const float scale = startScale + (DROP_FINISH_SCALE - startScale) * p;
    drop.SetLocalScale({scale, scale, 1});
}

/// The picture is gone, its sparks are not.
void LetFade(M3GfxImage& drop) {
    // Only the picture is switched off, since the sparks need their owner active to die out.
    // Whoever takes an image from the pool must therefore switch the picture on again, as both
    // flights do.
    drop.Display().Child(0).Owner().SetActive(false);
    for (ParticleSystem* sparks : drop.Display().Owner().FindAllInChildren<ParticleSystem>()) sparks->Stop();
    M3TimeLineScheduler::Get().AddAction(DROP_FADE_TIME, [&drop] { drop.Release(); });
}

} // namespace

// --- What the engine has done

BagView::BoostDrop& BagView::DropOf(int boostMechId) {
    // The mech ids of the four kinds must follow one another from LINE, which gets index 0. An id
    // outside that range makes at() throw, as a negative difference turns into a huge index.
    return _boostDrops.at(static_cast<std::size_t>(boostMechId - MechId::LINE));
}

// Unlinking leaves the view on the board without its tile, so the drop now has to release it, and
// the colour is noted here for the blow at landing. A view that isn't a SimpleTileView is not
// kept, and that landing shows no blow.
void BagView::AddKilledTile(Tile& tile, int boostMechId) {
    BoostDrop& drop = DropOf(boostMechId);
    if (drop.killedTileView) throw M3Exception("BagView", "invalid bag state!");
    drop.killedTileView = TilesView::Get().GetTileViewAs<SimpleTileView>(&tile);
    if (!drop.killedTileView) return;
    drop.killedTileColorId = tile.ColorId();
    drop.killedTileView->AddPositionUpdatingLock();
    TilesView::Get().UnlinkTileView(tile);
}

void BagView::AddBoost(const BoardCell& cell, Tile& boostTile) {
    BoostDrop& drop = DropOf(boostTile.ParentMechId());
    if (drop.spawnCell) throw M3Exception("BagView", "invalid bag state!");
    drop.spawnCell = &cell;
    drop.boostTile = TileRef(&boostTile);
    if (TileView* view = TilesView::Get().GetTileViewByModel(&boostTile)) {
        view->AddPositionUpdatingLock();
        view->Display().Owner().SetActive(false);
    }
}

void BagView::AddTurns(int count) {
    // Several calls add up to one flight: 2 and then 3 turns jump out as a single piece. The
    // counter stays locked until it lands.
    _addTurnCount += count;
    LevelRoundView::Get().GetMechView<TurnMechView>()->SetUpdatingLocked(true);
}

// --- What people see

void BagView::Show() {
    constexpr float BAG_MOVE_DURATION = 0.5f, BOOST_FLIGHTS_START_TIME_OFFSET = 0.6f;
    constexpr float WAY = 7 * BoardView::CELL_SIZE;
    const auto isInBag = [](const BoostDrop& drop) { return drop.spawnCell != nullptr; };
    _leftDropCount = static_cast<int>(std::ranges::count_if(_boostDrops, isInBag)) + (_addTurnCount > 0);
    // Must come before the lock: with no piece to land, nothing would call OnDropLanded and the
    // round would stay locked. Three boosts and some turns make four pieces.
    if (_leftDropCount == 0) return;
    _isInputLocked = true;
    RoundInteractions::Get().AddM3RoundInteractionsLock();

    M3GfxAnimation& bag = StartAndFailBoostsMechGfx::Get().GetBag(
        Match3Screen::Get().WinStreakLevel(), ILevelGame::Get().Settings().winStreakHasSoftFactor, Layers().aboveHider);
    Transform& slots = bag.Display().Child(0);
    for (std::size_t slot = 0; slot < _boostDrops.size(); ++slot)
        slots.Child(slot).Owner().SetActive(isInBag(_boostDrops[slot]));
    slots.Child(TURNS_SLOT).Owner().SetActive(_addTurnCount > 0);

    const Vec3 middle = BoardCamera::Get().Middle();
    // Over the shorter way, past no panel.
    bag.Display().SetLocalPosition(middle - (Screen::IsPortrait() ? Vec3{WAY, 0} : Vec3{0, WAY}));
    // The bag arrives after 0.5 s and the drops leave at 0.6 s, so they start from a bag at rest.
    M3TweenManager::Get().AddTween(Tweens::MoveLocal(bag.Display(), middle, BAG_MOVE_DURATION));
    bag.PlayOnceAndRelease("show");
    M3TimeLineScheduler::Get().AddAction(BOOST_FLIGHTS_START_TIME_OFFSET, [this, &bag] { ShowDrops(bag); });
}

void BagView::ShowDrops(M3GfxAnimation& bag) {
    ShowBurst(StartAndFailBoostsMechGfx::Get().bagFx.GetInstance(*bag.Display().Parent()),
              bag.Display().LocalPosition());
    Transform& slots = bag.Display().Child(0);
    for (std::size_t slot = 0; slot < _boostDrops.size(); ++slot)
        if (_boostDrops[slot].spawnCell) ShowBoostFlight(_boostDrops[slot], slots.Child(slot).Owner());
    if (_addTurnCount > 0) ShowTurnsFlight(slots.Child(TURNS_SLOT).Owner());
}

void BagView::ShowBoostFlight(BoostDrop& drop, SceneObject& inBag) {
    constexpr int BEHIND_BAG = -100;
    constexpr float TIME_BEHIND_BAG = 0.15f;
    M3GfxImage& image = StartAndFailBoostsMechGfx::Get().bagDrops.GetInstance(Layers().aboveHider);
    Transform& display = image.Display();
    auto& picture = display.Child(0).Owner().Get<SpriteRenderer>();
    const auto& pictureInBag = inBag.Get<SpriteRenderer>();
    display.SetPosition(inBag.GetTransform().Position());
    picture.SetSprite(pictureInBag.GetSprite());
    picture.GetTransform().SetLocalAngles(inBag.GetTransform().LocalAngles());
    picture.Owner().SetActive(true);

    const auto setOrders = [&display, &picture, order = pictureInBag.Order()](int shift) {
        picture.SetOrder(order + shift);
        Transform& stars = display.Child(1);
        stars.Owner().Get<ParticleSystem>().SetOrder(shift - 2);
        stars.Child(0).Owner().Get<ParticleSystem>().SetOrder(shift - 1);
    };
    setOrders(BEHIND_BAG);
    // The piece starts out drawn behind the bag and comes to the front after 0.15 s. Even the
    // shortest flight takes 0.4 s, so the image is still in use when this runs.
    M3TimeLineScheduler::Get().AddAction(TIME_BEHIND_BAG, [setOrders] { setOrders(0); });

    const Vec3 start = display.LocalPosition(), finish = BoardView::GetCellCenter(drop.spawnCell->Pos());
    const float startScale = inBag.GetTransform().Parent()->LocalScale().x;
    const float amplitude = JumpAmplitude(start, finish, BoardCamera::Get().Top() - BoardView::CELL_SIZE / 2);
    inBag.SetActive(false);
    Fly(
        [=, &display](float p) {
            display.SetLocalPosition(OnArc(start, finish, p, amplitude));
            SetScaleOnArc(display, startScale, p);
        },
        [this, &drop, &image] {
            LetFade(image);
            OnBoostLanded(drop);
        });
}

void BagView::OnBoostLanded(BoostDrop& drop) {
    // The record is emptied before anything else, so the next bag finds it free and AddKilledTile
    // and AddBoost don't throw.
    const BoostDrop landed = std::exchange(drop, {});
    if (landed.killedTileView) {
        landed.killedTileView->ShowBlowInColor(landed.killedTileColorId);
        landed.killedTileView->Release();
    }
    if (TileView* view = TilesView::Get().GetTileViewByModel(landed.boostTile.Get())) {
        view->Display().Owner().SetActive(true);
        view->RemovePositionUpdatingLock();
        // The place is read from the tile at landing, not from spawnCell, so the view goes where
        // the tile is by now.
        view->Move(landed.boostTile.Get()->Pos());
        StartAndFailBoostsView::OnBoostSpawn(*landed.spawnCell, *landed.boostTile.Get());
    }
    OnDropLanded();
}

void BagView::ShowTurnsFlight(SceneObject& inBag) {
    ILevelHud& hud = ILevelHud::Get();
    M3GfxImage& image =
        StartAndFailBoostsMechGfx::Get().bagDropsUi.GetInstance(hud.ConditionPanel().ElementsTransform());
    Transform& display = image.Display();
    auto& picture = display.Child(0).Owner().Get<Image>();
    picture.SetSprite(inBag.Get<SpriteRenderer>().GetSprite());
    picture.SetNativeSize();
    picture.Owner().SetActive(true);

    const Vec3 start = hud.FromBoard(inBag.GetTransform().Position());
    const Vec3 finish = hud.ConditionPanel().TurnsTransform().Position();
    const float startScale = inBag.GetTransform().Parent()->LocalScale().x * hud.BoardScale();
    inBag.SetActive(false);
    Fly(
        [=, &display](float p) {
            display.SetPosition(OnArc(start, finish, p));
            SetScaleOnArc(display, startScale, p);
        },
        [this, &image] {
            LetFade(image);
            ShowBurst(StartAndFailBoostsMechGfx::Get().bagDropUiFx.GetInstance(*image.Display().Parent()),
                      image.Display().LocalPosition());
            _addTurnCount = 0;
            auto* turns = LevelRoundView::Get().GetMechView<TurnMechView>();
            // The lock from AddTurns comes off first, so the counter is free to update when it is
            // told of the change.
            turns->SetUpdatingLocked(false);
            turns->OnTurnCountChanged();
            OnDropLanded();
        });
}

void BagView::OnDropLanded() {
    PlayLevelClip("boost_convert");
    if (--_leftDropCount == 0) Clear();
}

void BagView::Clear() {
    // The flag lets the lock be removed once only, whether the last landing or the clearing of the
    // view gets here first.
    if (std::exchange(_isInputLocked, false)) RoundInteractions::Get().RemoveM3RoundInteractionsLock();
}

} // namespace Quillmont::Game::M3
