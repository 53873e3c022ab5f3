/*
 * Sizes and animates the bubbles of a chat and the answers offered in it. A message is filled by
 * Set, which also fits the bubble to the text, and then brought in by Show as one sequence of
 * fixed length. An answer gets its phrase, grows while locked, and can be clicked only from
 * SetClickListener on. A click takes the listener away before calling it, and Hide reports through
 * OnHideDone once the answer has shrunk.
 */
#include "game/meta/story/dialogues/DialogueMessage.h"
#include "platform/scene/FieldCodecs.h"
#include "ui/framework/tweens/DebugTweenShortcutExtensions.h"

namespace Quillmont::Game {

using namespace Platform;
using Ui::DOScaleDbg;

namespace {

constexpr float TWEEN_DURATION = 0.2f;
// A width above NARROWEST may still lose one whole STEP, so 61 can become 49.
constexpr float NARROWEST = 60, STEP = 12;

} // namespace

DECLARE_COMPONENT(DialogueMessage, Component) {
    type.Field("avatar", &DialogueMessage::_avatar)
        .Field("name", &DialogueMessage::_name)
        .Field("message", &DialogueMessage::_message)
        .Field("nameBackground", &DialogueMessage::_nameBackground)
        .Field("messageBackground", &DialogueMessage::_messageBackground)
        .Field("widest", &DialogueMessage::_widest);
}

DECLARE_COMPONENT(DialogueOption, Component) {
    type.Field("text", &DialogueOption::_text)
        .Field("button", &DialogueOption::_button)
        .Field("canvasGroup", &DialogueOption::_canvasGroup);
}

// ---- messages

void DialogueMessage::Set(const std::string& message, const std::string& name, std::shared_ptr<const Sprite> icon) {
    _message->SetText(message);
    if (_name) _name->SetText(name);
    _avatar->SetSprite(std::move(icon));
    FitText();
}

/// The bubble hugs its text, and the message is as high as the bubble reaches.
void DialogueMessage::FitText() {
    UiRect& text = _message->Owner().GetRect();
    // The size delta is negative where the text is smaller than the bubble: -40 across means
    // margins of 40 in all.
    const Vec2 around = Vec2{} - text.SizeDelta(); // the text fills the bubble but for this
    // With _widest at 600 and margins of 40, the text gets at most 560.
    float width = std::min(std::ceil(_message->PreferredWidth()) + 1, _widest - around.x);
    // Narrowing goes on as long as the text grows no higher. From 560, if the height still holds
    // at 464 but not at 452, the text stays 464 wide and the bubble becomes 504.
    const float height = _message->PreferredHeight(width);
    while (width > NARROWEST && _message->PreferredHeight(width - STEP) <= height) width -= STEP; // lines of one length
    const Vec2 size = Vec2{width, std::ceil(height)} + around;
    _messageBackground->SetSize(size);
    UiRect& whole = Owner().GetRect();
    // A bubble 80 high that lies at -30 needs 110. The message never gets lower than it was.
    whole.SetSize({whole.Size().x, std::max(whole.Size().y, size.y - _messageBackground->AnchoredPosition().y)});
}

/// The picture, then the bubble with its text, then the name, which slides up to its place.
Sequence DialogueMessage::Show(float delay, Base::Action<> onDone) {
    constexpr const char* PLACE = "DialogueMessage::Show";
    _avatar->GetTransform().SetLocalScale({0, 0, 1});
    _messageBackground->SetLocalScale({0, 1, 1});
    _message->SetColor(_message->GetColor().WithAlpha(0));

    _tween.Kill();
    _tween = Sequence::Create();
    _tween.Insert(delay, DOScaleDbg(_avatar->GetTransform(), PLACE, 1, 0.2f).SetEase(EEase::OutBack))
        .Insert(delay + 0.165f, DOScaleDbg(*_messageBackground, PLACE, 1, 0.21f).SetEase(EEase::OutSine))
        .Insert(delay + 0.3f, Ui::DOFadeDbg(*_message, PLACE, 1, 0.07499999f));
    if (_nameBackground) ShowName(delay + 0.375f);
    // The empty callback stretches the sequence to ShowDuration, so a message without a name,
    // whose last tween ends at 0.375, also takes 0.5.
    _tween.InsertCallback(delay + ShowDuration, nullptr).OnComplete(std::move(onDone));
    return _tween;
}

// Adds to _tween, so the sequence must have been created before.
void DialogueMessage::ShowName(float delay) {
    // Read before the plate is moved, as this is where the slide ends: from 20 with a height of
    // 30, it starts at -10 and returns to 20.
    const Vec2 place = _nameBackground->AnchoredPosition();
    _nameBackground->SetLocalScale({0, 0, 1});
    _nameBackground->SetAnchoredPosition({place.x, place.y - _nameBackground->Size().y});
    _tween.InsertCallback(delay, Bind(this,
                                      [this] {
                                          _nameBackground->SetLocalScale({1, 1, 1});
                                      }))
        .Insert(delay, Ui::DOAnchorPosYDbg(*_nameBackground, "DialogueMessage::ShowName", place.y, 0.125f)
                           .SetEase(EEase::OutBack));
}

// ---- answers

void DialogueOption::SetPhrase(const DialogLibItem::Phrases& phrase, std::size_t phraseIndex, std::size_t choiceIndex) {
    _phrase = phrase;
    _phraseIdx = phraseIndex;
    _choiceIdx = choiceIndex;
    _text->SetText(phrase.text.at(choiceIndex));
}

void DialogueOption::Show(float delay, Base::Action<> onDone) {
    _tween.Kill();
    _canvasGroup->SetLocalScale({0, 0, 1});
    // Stays locked after growing, until SetClickListener unlocks it.
    _button->Lock();
    _tween = DOScaleDbg(*_canvasGroup, "DialogueOption::Show", 1, TWEEN_DURATION)
                 .SetEase(EEase::OutBack)
                 .SetDelay(delay)
                 .OnComplete(std::move(onDone));
}

void DialogueOption::SetClickListener(Listener onClick) {
    _onClick = std::move(onClick);
    _button->AddClickListener(Bind(this, &DialogueOption::OnClick));
    _button->Unlock();
}

void DialogueOption::ClearClickListener() {
    _onClick = nullptr;
    _button->RemoveClickListener(Bind(this, &DialogueOption::OnClick));
    _button->Lock();
}

void DialogueOption::OnClick(Ui::BaseButton&) {
    // The copy is needed because clearing empties _onClick. Clearing comes first, so that the
    // listener may hide this answer or set a new listener without having it wiped afterwards.
    const Listener onClick = _onClick;
    ClearClickListener();
    onClick(*this);
}

// Also stops an answer that is still growing and shrinks it from the size it has reached. For a
// clicked answer the listener is already gone, and is cleared once more.
void DialogueOption::Hide() {
    _tween.Kill();
    ClearClickListener();
    _tween = DOScaleDbg(*_canvasGroup, "DialogueOption::Hide", 0, TWEEN_DURATION)
                 .SetEase(EEase::InSine)
                 .OnComplete(Bind(this, [this] { OnHideDone.Raise(*this); }));
}

} // namespace Quillmont::Game
