/*
 * Shows boxes with piles of coloured envelopes and how the envelopes leave them. The mech view
 * makes a pile together with the picture of its box and erases it when the box goes; in between,
 * the events look it up and rely on finding it. A hit stops the jumping, then the front envelope
 * is taken and flies to the main goal, or is torn if there is none. Envelopes hang on the
 * animation of their box and move with it until they are released or put into another layer. A
 * timer makes a random box jump now and then.
 */
#include "base/Random.h"
#include "engine/mechs/blockers/EnvelopeMech.h"
#include "game/match3/screen/LevelSounds.h"
#include "game/match3/screen/M3EngineUpdater.h"
#include "game/match3/views/GoalMechView.h"
#include "game/match3/views/LevelRoundView.h"
#include "game/match3/views/MechViews.h"
#include "game/match3/views/elements/ElementMechView.h"
#include "platform/draw/SpriteRenderer.h"

namespace Quillmont::Game::M3 {
namespace {

class EnvelopeMechGfx final : public MechGfx<EnvelopeMechGfx> {
public:
    ByAnimatorM3GfxAnimationPool boxes{"Envelope_Box"}, envelopes{"Envelope_InBoxEnvelope"};
    M3ColorPools<ByActivationM3GfxAnimationPool> tearUpFx{[](int colorId) {
        return std::make_unique<ByActivationM3GfxAnimationPool>(WithColorName("Envelope_TearUpFx-", colorId), 0.65f);
    }};
    M3ColorSprites sprites = GetColorSprites("envelope-");

    void Populate(LevelRound& round) override {
        if (!round.FindMech<EnvelopeMech>()->MainGoal()) tearUpFx.Populate(5); // else they fly
    }
};

/// The engine keeps a tile of the top envelope's colour in the cell of each box. All that is seen belongs to the box.
class EnvelopeTileView final : public TileViewOf<Tile> {
public:
    void ShowAppear(float) override {}
    void ShowBlow() override {}
    M3PoolableGo* DisconnectAndGetView() override { return nullptr; }

private:
    void PerformLoad() override {}
    void PerformClear() override {}
};

/// The envelopes of one box, the front one last.
class EnvelopePile {
public:
    struct Envelope {
        int colorId;
        M3GfxAnimation* anim;
    };

    EnvelopePile(const EnvelopeBox& box, const M3GfxAnimation& boxAnim) {
        constexpr float BACK_HEIGHT = 0.14f, STEP = 0.08f;
        EnvelopeMechGfx& gfx = EnvelopeMechGfx::Get();
        for (const int colorId : box.envelopeColorIds) {
            const auto place = static_cast<int>(_envelopes.size());
            M3GfxAnimation& anim = gfx.envelopes.GetInstance(boxAnim.Display().Child(0));
            // Towards the front each envelope sits lower and is drawn later: places 0, 1 and 2 get
            // the heights 0.14, 0.06 and -0.02.
            anim.Display().SetLocalPosition({0, BACK_HEIGHT - STEP * static_cast<float>(place), 0});
            auto& picture = anim.Display().Child(0).Owner().Get<SpriteRenderer>();
            // Envelopes are pooled and may carry the sprite and order of an earlier pile, so both
            // are set anew.
            picture.SetSprite(gfx.sprites[colorId]);
            picture.SetOrder(place);
            anim.GotoAndStop("stay");
            _envelopes.push_back({colorId, &anim});
        }
    }

    bool IsEmpty() const { return _envelopes.empty(); }
    // The pile must not be empty. The caller takes over the animation and has to see to its
    // release.
    Envelope TakeFront() {
        const Envelope front = _envelopes.back();
        _envelopes.pop_back();
        return front;
    }
    void PlayAll(const char* state) const {
        for (const Envelope& envelope : _envelopes) envelope.anim->PlayOnce(state);
    }

    /// One after the other, the front one first.
    void TryJump() {
        constexpr float STEP = 0.5f;
        // A pile that is still jumping, being hit or riding ignores the request, so taps in quick
        // succession do not start the jumps over.
        if (M3EngineUpdater::Get().passedTime < _quietUntil) return;
        float delay = 0;
        for (auto envelope = _envelopes.rbegin(); envelope != _envelopes.rend(); ++envelope, delay += STEP)
            envelope->anim->PlayOnce("jump", {}, 1, 0, delay);
        // By now the delay is the number of envelopes times 0.5. Three of them jump at 0, 0.5 and
        // 1 second, and the pile then refuses new jumps until 1.5 seconds have passed.
        KeepQuietFor(delay);
    }
    void StopJumping() {
        // This lifts the quiet time too, so whoever needs quiet must call KeepQuietFor after
        // StopJumping and not before it.
        _quietUntil = 0;
        for (const Envelope& envelope : _envelopes) envelope.anim->GotoAndStop("stay");
    }
    // Seconds become milliseconds: 0.4 seconds at a level time of 2000 gives 2400. A new call
    // replaces the old end, even by an earlier one.
    void KeepQuietFor(float seconds) { _quietUntil = M3EngineUpdater::Get().passedTime + seconds * 1000; }

private:
    std::vector<Envelope> _envelopes;
    float _quietUntil = 0; ///< in the time of the level, which counts milliseconds
};

/// Boxes with piles of envelopes. Each hit takes the front one off, which flies to its goal or is torn.
class EnvelopeMechView final : public ElementMechView<EnvelopeMech, IEnvelopeMechListener>, public ISpriteGoalFlyView {
public:
    using ElementMechView::ElementMechView;

    void OnLevelChanged(EnvelopeBox& box) override {
        constexpr float HIT_TIME = 0.4f;
        EnvelopePile& pile = _piles.at(&box);
        pile.StopJumping();
        pile.KeepQuietFor(HIT_TIME);
        AnimOf(box).PlayOnce("hit");
    }
    void OnBoxEnvelopeRemove(EnvelopeBox& box, int envelopeIndex) override {
        constexpr float SOUND_DELAY = 0.3f;
        EnvelopePile& pile = _piles.at(&box);
        // This comes before TakeFront, so that the front envelope is at rest as well when it
        // leaves.
        pile.StopJumping();
        EnvelopePile::Envelope front = pile.TakeFront();
        front.colorId = box.envelopeColorIds[static_cast<std::size_t>(envelopeIndex)]; // somebody may have painted it
        ShowRemoval(front);
        if (_mech.MainGoal()) PlayLevelClip("envelop_tap");
        else M3TimeLineScheduler::Get().AddAction(SOUND_DELAY, [] { PlayLevelClip("envelop_done_crush"); });
    }
    void OnDestroyed(EnvelopeBox& box) override {
        _piles.erase(&box);
        ShowEnd(box, Layers().fig2, "off");
    }
    /// A robot drives on to it, and all envelopes leave, one shortly after the other.
    void OnBoxDestroyedInForceMode(EnvelopeBox& box) override {
        constexpr float STEP = 0.1f;
        EnvelopePile& pile = _piles.at(&box);
        pile.StopJumping();
        // The envelopes go after 0, 0.1, 0.2 seconds and so on, from the front. They are all taken
        // out of the pile here, and each action carries its own copy, so the pile can be erased
        // while the actions still wait.
        for (float delay = 0; !pile.IsEmpty(); delay += STEP) {
            const EnvelopePile::Envelope front = pile.TakeFront();
            BoardView::TransferToLayer(front.anim->Display(), Layers().explosion.fig2); // the box goes sooner
            M3TimeLineScheduler::Get().AddAction(delay, [this, front] { ShowRemoval(front); });
        }
        _piles.erase(&box);
        ShowEnd(box, Layers().fig2, "fastOff");
    }

    M3Sprite GetSpriteForGoalPanel(const Goal&) override { return GetSprite("envelope.png"); }
    M3Sprite GetSpriteForGoalElement(const GoalElement& element) override {
        return EnvelopeMechGfx::Get().sprites[std::get<int>(element)];
    }

private:
    M3GfxAnimation& MakePicture(const EnvelopeBox& box) override {
        M3GfxAnimation& anim = EnvelopeMechGfx::Get().boxes.GetInstance(Layers().fig2);
        anim.GotoAndStop("stay");
        // The pile needs the new animation as the parent of its envelopes, so it is made here. An
        // old pile of the same box would be kept by try_emplace, and must be erased before the box
        // gets another picture.
        _piles.try_emplace(&box, box, anim);
        return anim;
    }
    void PerformPostLoad() override {
        // ShowRemoval uses this pointer without a check, so no envelope may fly to a goal before
        // this has run.
        _goalMechView = LevelRoundView::Get().GetMechView<GoalMechView>();
        ScheduleJump();
    }
    bool ShowTap(const EnvelopeBox& box, GridPoint) override {
        // Looking up a pile that has been erased would throw, so a box with no level left is
        // turned away first.
        if (box.level < 1) return false;
        _piles.at(&box).TryJump();
        PlayLevelClip("envelop_tap");
        return true;
    }
    void ShowRide(const EnvelopeBox& box, M3GfxAnimation& anim) override {
        EnvelopePile& pile = _piles.at(&box);
        pile.StopJumping();
        // No jump may start while the ride is shown. Box and envelopes play the same state, so
        // they stay together.
        pile.KeepQuietFor(RIDE_TIME);
        pile.PlayAll("conveyor");
        anim.PlayOnce("conveyor");
    }

    /// Any of the boxes shows now and then what is in it.
    void ScheduleJump() {
        constexpr float DELAY = 5;
        // Each run schedules the next one 5 seconds on. When no boxes are left the chain ends, and
        // nothing here starts it again.
        M3TimeLineScheduler::Get().AddAction(DELAY, [this] {
            const auto& boxes = _mech.Elements();
            if (boxes.empty()) return;
            const int place = Base::Random::Shared().Range(0, static_cast<int>(boxes.size()));
            const EnvelopeBox& box = *boxes[static_cast<std::size_t>(place)];
            if (box.level > 0) _piles.at(&box).TryJump();
            ScheduleJump();
        });
    }

    void ShowRemoval(const EnvelopePile::Envelope& envelope) {
        if (Goal* goal = _mech.MainGoal()) {
            // The colour is what flies as the element; GetSpriteForGoalElement turns it into a
            // sprite. The position must be read before the animation is released.
            _goalMechView->StartMoveSingleElement(envelope.anim->Display().Position(), *goal, envelope.colorId);
            envelope.anim->Release();
        } else TearUp(envelope);
    }
    static void TearUp(const EnvelopePile::Envelope& envelope) {
        constexpr float HEIGHT = 0.8f, DELAY = 0.22f;
        Transform& display = envelope.anim->Display();
        BoardView::TransferToExplosionLayer(display, Layers().explosion.fig2);
        // The envelope has changed its layer above, so its local position already counts in the
        // layer where the burst is shown.
        ShowBurst(EnvelopeMechGfx::Get().tearUpFx[envelope.colorId].GetInstance(Layers().explosion.fig2),
                  display.LocalPosition() + Vec3{0, HEIGHT, 0}, DELAY);
        envelope.anim->PlayOnceAndRelease("tearUp");
    }

    GoalMechView* _goalMechView = nullptr;
    std::map<const EnvelopeBox*, EnvelopePile> _piles;
};

} // namespace

extern const MechViewKind ENVELOPE_VIEW = MechViewKindOf<EnvelopeMechView, EnvelopeMechGfx, EnvelopeTileView>;

} // namespace Quillmont::Game::M3
