/*
 * Fills a panel with buttons for parts of the body and pops them up or folds them away one after
 * another. PerformInit checks the parts of the template, Load disables them all and takes the
 * callbacks, and UpdateParts enables those that belong to the current dressing room and have a
 * skin. The panel's animator then calls Show or Hide on the enabled ones and strings their
 * sequences together. A click locks the chosen button, reports its id and hides the panel; a tap
 * outside the UI unselects everything.
 */
#include "game/meta/dressing/BodyPartsPanel.h"
#include "core/audio/AudioController.h"
#include "core/logging/Debug.h"
#include "game/player/Player.h"
#include "game/player/economy/NpcController.h"
#include "platform/input/Gestures.h"
#include "platform/scene/FieldCodecs.h"
#include "ui/framework/tweens/DebugTweenShortcutExtensions.h"

namespace Quillmont::Game {

using namespace Platform;
using Base::Bind;
using Core::Debug;

// One part.

DECLARE_COMPONENT(BodyPartButton, Ui::BaseButton) {}
void BodyPartButton::PerformOnClick() { Core::AudioController::PlayClip(*this, "decor_swap"); }

DECLARE_COMPONENT(BodyPartPanelElement, Component) {
    type.Field("npcBodyPartId", &BodyPartPanelElement::_npcBodyPartId)
        .Field("canvas", &BodyPartPanelElement::_canvas)
        .Field("btn", &BodyPartPanelElement::_btn)
        .Field("background", &BodyPartPanelElement::_background);
}

void BodyPartPanelElement::Init(OnClick onClick) {
    _onClick = std::move(onClick);
    _btn->AddClickListener(Bind(this, [this](Ui::BaseButton&) { _onClick(*this); }));
    // Gives the first Show its starting point: transparent, scaled to nothing and inactive.
    Fold();
}

void BodyPartPanelElement::Fold() {
    _isHide = true;
    _canvas->alpha = 0;
    _canvas->GetTransform().SetLocalScale({0, 0, 1});
    Owner().SetActive(false);
}

// Both sequences drive the same alpha and scale, so one left running would work against the next.
void BodyPartPanelElement::KillSequences() {
    _showSequence.Kill();
    _hideSequence.Kill();
}

void BodyPartPanelElement::Disable() {
    _disabled = true;
    // Stopped first, or a running tween would go on changing what Fold sets.
    KillSequences();
    Fold();
}

Sequence BodyPartPanelElement::Show() {
    constexpr const char* TAG = "BodyPartPanelElement::Show";
    KillSequences();
    // Changes as the movement begins, not when it ends, so the animator does not start a part
    // twice.
    _isHide = false;
    Owner().SetActive(true);
    Transform& body = _canvas->GetTransform();
    _showSequence = Sequence::Create();
    _showSequence.Insert(0, Ui::DOFadeDbg(*_canvas, TAG, 1, 0.15f));
    _showSequence.Insert(0, Ui::DOScaleXDbg(body, TAG, 1, 0.25f));
    _showSequence.Insert(0, Ui::DOScaleYDbg(body, TAG, 1, 0.4f).SetEase({EEase::OutElastic, 1.3f, 0.3f}));
    return _showSequence;
}

Sequence BodyPartPanelElement::Hide() {
    constexpr const char* TAG = "BodyPartPanelElement::Hide";
    KillSequences();
    _isHide = true;
    Transform& body = _canvas->GetTransform();
    _hideSequence = Sequence::Create();
    // The fade ends last, at 0.15 + 0.4 = 0.55 s, and the appended Fold follows it. The width
    // stops at 0.3 and is brought to 0 there.
    _hideSequence.Insert(0.15f, Ui::DOFadeDbg(*_canvas, TAG, 0, 0.4f));
    _hideSequence.Insert(0.2f, Ui::DOScaleXDbg(body, TAG, 0.3f, 0.3f));
    _hideSequence.Insert(0, Ui::DOScaleYDbg(body, TAG, 0, 0.3f).SetEase({EEase::InBack, 2}));
    _hideSequence.AppendCallback(Bind(this, &BodyPartPanelElement::Fold));
    return _hideSequence;
}

// All of them.

/// They come up and go one after another.
class BodyPartsPanel::BodyPartsPanelAnimator final : public PanelAnimator {
    static constexpr float BETWEEN = 0.02f, LAST = 0.5f;

    // Lines up one movement for the parts of this room and returns the time of the last slot. A
    // disabled part, or one already where it should be, keeps its slot: of three offered parts
    // with the second disabled, the others start at 0.02 and 0.06 s.
    float Add(Sequence (BodyPartPanelElement::*move)(), bool areHided) {
        const auto& panel = static_cast<BodyPartsPanel&>(Owner());
        float at = 0;
        for (const auto& element : panel._bodyParts) {
            if (!panel.IsOffered(*element)) continue;
            at += BETWEEN;
            if (element->IsEnabled() && element->IsHided() == areHided)
                _currentAnimation.Insert(at, (element.TryGet()->*move)());
        }
        return at;
    }
    void ProceedAnimateShow() override {
        _currentAnimation = Sequence::Create();
        // The panel itself is put in place at once; what is seen moving are the parts.
        OwnTransform().SetLocalPosition(ShownPosition());
        Add(&BodyPartPanelElement::Show, true);
    }
    void ProceedAnimateHide() override {
        _currentAnimation = Sequence::Create();
        // An empty callback gives the hiding a least length even when no part moves: three offered
        // parts make 0.06 + 0.5 = 0.56 s.
        _currentAnimation.InsertCallback(Add(&BodyPartPanelElement::Hide, false) + LAST, [] {});
    }
};

DECLARE_COMPONENT(BodyPartsPanel, Ui::Panel) { type.Field("bodyParts", &BodyPartsPanel::_bodyParts); }

BodyPartsPanel::BodyPartsPanel() : Panel(std::make_unique<BodyPartsPanelAnimator>()) {}

void BodyPartsPanel::PerformInit() {
    Panel::PerformInit();
    // The list is emptied and filled again through AddBodyPart, which looks for doubles in what it
    // has kept so far.
    for (const auto& element : std::exchange(_bodyParts, {})) AddBodyPart(*element);
}

/// A template may name a part twice, or forget its button.
void BodyPartsPanel::AddBodyPart(BodyPartPanelElement& element) {
    const int id = element.NpcBodyPartId();
    if (FindPart(id))
        return Debug::LogWarningFormat("Can't {0}, reason: {1}={2} already exists", "AddBodyPart", "bodyPartId", id);
    if (!element.HasButton())
        return Debug::LogWarningFormat("Can't {0}, reason: {1} with {2}={3} is null", "AddBodyPart", "button",
                                       "bodyPartId", id);
    element.Init(Bind(this, &BodyPartsPanel::OnElementClick));
    _bodyParts.emplace_back(element);
}

void BodyPartsPanel::Load(const NpcLibItem& npc, OnPartClick onPartClick, Base::Action<> onSpaceTap,
                          DressingType dressingType) {
    _onPartClick = std::move(onPartClick);
    _onSpaceTap = std::move(onSpaceTap);
    _dressingType = dressingType;
    for (const auto& element : _bodyParts) {
        // UpdateParts just enables, so a part left from the last person or room has to be switched
        // off here.
        element->Disable();
        element->Unselect();
    }
    UpdateParts(npc);
}

void BodyPartsPanel::UpdateParts(const NpcLibItem& npc) {
    for (const auto& element : _bodyParts)
        if (IsOffered(*element) && Player::Get().Npc->HasSkinByPart(npc.id, element->NpcBodyPartId(), true))
            element->Enable();
}

void BodyPartsPanel::UnselectAllItems() {
    for (const auto& element : _bodyParts) element->Unselect();
}

bool BodyPartsPanel::IsOffered(const BodyPartPanelElement& element) const {
    return NpcBodyPartLibrary::GetDressingType(element.NpcBodyPartId()) == _dressingType;
}

bool BodyPartsPanel::HasEnabledParts() const {
    return std::ranges::any_of(_bodyParts, [](const auto& element) { return element->IsEnabled(); });
}

BodyPartPanelElement* BodyPartsPanel::FindPart(int bodyPartId) const {
    for (const auto& element : _bodyParts)
        if (element->NpcBodyPartId() == bodyPartId) return element.TryGet();
    return nullptr;
}

void BodyPartsPanel::OnElementClick(BodyPartPanelElement& element) {
    UnselectAllItems();
    element.Select();
    if (_onPartClick) _onPartClick(element.NpcBodyPartId());
    Hide();
}

void BodyPartsPanel::PerformBeforeShow() {
    _isReady = false;
    UnselectAllItems();
    // Taps are heard from before the show until the hide begins.
    _taps = Gestures::Tapped().Subscribe(Bind(this, [this](const Finger& finger) {
        if (finger.beganOverUi) return;
        UnselectAllItems();
        if (_onSpaceTap) _onSpaceTap();
    }));
}

void BodyPartsPanel::PerformAfterShow() {
    // Set before the event, so a listener that asks IsReadyForInteraction gets true.
    _isReady = true;
    ReadyForInteractionEvent.Raise();
}

void BodyPartsPanel::PerformBeforeHide() {
    _isReady = false;
    _taps.Reset();
}

} // namespace Quillmont::Game
