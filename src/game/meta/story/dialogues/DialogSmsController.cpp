/*
 * Plays a dialogue as a chat on a phone, with message bubbles and answers to choose from.
 * `NextDialogue` steps through the phrases and `LoadPhrase` shows each as a message or, for the
 * main speaker's phrases with several texts, as options; the chosen index then also selects the
 * texts of later replies. Each message goes on to the next by its callback, until the phrases run
 * out and a tap is awaited. There are two layouts, for upright and wide screens, and
 * `_enabledContent` is the one that holds the messages and options, so `Init` must have run before
 * anything is shown.
 */
#include "game/meta/story/dialogues/DialogSmsController.h"
#include "core/audio/AudioController.h"
#include "core/process/ParallelProcess.h"
#include "core/util/TimeUtil.h"
#include "game/meta/story/CurtainController.h"
#include "game/meta/story/IStoryGame.h"
#include "game/people/IPeopleGame.h"
#include "game/player/library/LocaleLibrary.h"
#include "platform/device/Screen.h"
#include "platform/scene/FieldCodecs.h"
#include "ui/framework/tweens/DebugTweenShortcutExtensions.h"

namespace Quillmont::Game {

using namespace Platform;
using Core::AudioController;
using Ui::DOFadeDbg;
using Ui::DOScaleDbg;
using Ui::DOVirtualDbg;

namespace {

constexpr int SMS_ICONS_BUNDLE = 2506;
constexpr const char* ICON_NAME = "character";
constexpr float SHOW_DURATION = 0.3f, HIDE_DURATION = 0.25f, SCROLL_DURATION = 0.4f;
constexpr float MESSAGE_DELAY = 1; ///< somebody is typing
constexpr float NORMAL_PADDING = 90, CHOICE_ADDITIONAL_PADDING = 120;
constexpr float CLOCK_STEP = 1;
constexpr float HINT_DIM = 0.4f, HINT_COMES = 0.29999998f, HINT_BLINKS = 0.45f;

void MakeTransparent(Label& label) { label.SetColor(label.GetColor().WithAlpha(0)); }

} // namespace

void DialogSmsController::OrientationContent::Fields(RecordFields& f) {
    f("headerParent", headerParent)("lowerTextParent", lowerTextParent)("background", background);
    f("answerGroup", answerGroup)("messageGroup", messageGroup)("messageCanvasGroup", messageCanvasGroup);
    f("scroll", scroll)("scrollButton", scrollButton);
}

DECLARE_COMPONENT(DialogSmsController, DialogueController) {
    type.Field("option", &DialogSmsController::_optionTemplate)
        .Field("mainMessage", &DialogSmsController::_mainMessageTemplate)
        .Field("otherMessage", &DialogSmsController::_otherMessageTemplate)
        .Field("phone", &DialogSmsController::_phone)
        .Field("header", &DialogSmsController::_header)
        .Field("lowerTextGroup", &DialogSmsController::_lowerTextGroup)
        .Field("continueButton", &DialogSmsController::_continueButton)
        .Field("time", &DialogSmsController::_time)
        .Field("continueHint", &DialogSmsController::_continue)
        .Field("continueAnimator", &DialogSmsController::_continueAnimator)
        .Field("continueArrow", &DialogSmsController::_continueArrow)
        .Field("selectAnswer", &DialogSmsController::_selectAnswer)
        .Field("verticalContent", &DialogSmsController::_verticalContent)
        .Field("horizontalContent", &DialogSmsController::_horizontalContent);
}

void DialogSmsController::Init() {
    Turn();
    _screenChanged = Screen::Changed().Subscribe(Bind(this, &DialogSmsController::Turn));
}

/// The phone lies as the screen does, and what was said goes along.
void DialogSmsController::Turn() {
    const bool isPortrait = Screen::IsPortrait();
    const OrientationContent last = std::exchange(_enabledContent, isPortrait ? _verticalContent : _horizontalContent);
    const OrientationContent& other = isPortrait ? _horizontalContent : _verticalContent;
    // The screen can change without turning, and then the content is the same. On the first call
    // `last` is still empty, so the layout is set up, but there is nothing to move over further
    // down.
    if (last.scroll == _enabledContent.scroll) return;
    _phone->SetLocalAngles({0, 0, isPortrait ? 0.0f : 90.0f});
    for (const auto& [content, isOn] : {std::pair(&other, false), {&_enabledContent, true}}) {
        content->background->SetActive(isOn);
        content->scrollButton->Owner().SetActive(isOn);
    }
    _lowerTextGroup->SetParent(_enabledContent.lowerTextParent.TryGet(), false);
    _header->SetParent(_enabledContent.headerParent.TryGet(), false);
    if (!last.scroll) return;
    // Takes the first child again and again, because each move shortens the list; an index that
    // counts up would skip every second one.
    const auto move = [](const Transform& from, Transform& to) {
        while (from.ChildCount() > 0) from.Child(0).SetParent(&to, false);
    };
    move(last.messageGroup->GetTransform(), _enabledContent.messageGroup->GetTransform());
    move(*last.answerGroup, *_enabledContent.answerGroup);
    // Answers may be on show during the turn, and their larger bottom padding has to come along.
    _enabledContent.messageGroup->SetPadding(last.messageGroup->GetPadding());
    ScrollDown();
}

// ---- coming and going

void DialogSmsController::PrepareForActivation() {
    DialogueController::PrepareForActivation();
    StopListening(); // the chat may go on with another dialogue
    for (Ui::BaseButton* button : TapButtons())
        button->AddClickListener(Bind(this, &DialogSmsController::OnContinueButtonClick));
    // The first tick comes only after a full step, hence the direct call below.
    _timeTween = DOVirtualDbg::DelayedCall("DialogSmsController::PrepareForActivation", CLOCK_STEP,
                                           Bind(this, &DialogSmsController::UpdateTime))
                     .SetLoops(-1);
    UpdateTime();
    _selectAnswer->Owner().SetActive(false);
    MakeTransparent(*_selectAnswer);
    _selectAnswer->SetText(LocaleLibrary::Text("windows.dialog.chooseAnswer"));
    _continueArrow->SetActive(false);
    _continue->Owner().SetActive(false);
    _continue->SetText(LocaleLibrary::Text("overlays.tap.tapContinue"));
    SetMessagePadding(NORMAL_PADDING);
    if (auto* curtain = CurtainController::TryGet())
        _skipped = curtain->OnSkip.Subscribe(Bind(this, [this] { SkipDialog(); }));
}

// The buttons of both layouts are listened to from the start, so `Turn` need not attach anything.
std::array<Ui::BaseButton*, 3> DialogSmsController::TapButtons() const {
    return {_continueButton.TryGet(), _verticalContent.scrollButton.TryGet(), _horizontalContent.scrollButton.TryGet()};
}

// Listeners are removed by an equal `Bind` of the same object and method, so this must name the
// method that `PrepareForActivation` attached.
void DialogSmsController::StopListening() {
    _skipped = {};
    for (Ui::BaseButton* button : TapButtons())
        button->RemoveClickListener(Bind(this, &DialogSmsController::OnContinueButtonClick));
    std::exchange(_timeTween, {}).Kill();
}

void DialogSmsController::Clear() {
    StopListening();
    // Killed, not completed: completing the message would call its callback and carry the dialogue
    // on.
    for (Tween* tween : {&_scrollDownTween, &_showingMessageTween}) std::exchange(*tween, {}).Kill();
    // The killed scroll no longer does this itself.
    _enabledContent.messageCanvasGroup->interactable = true;
    ToggleSelectionBlinking(false, true);
    for (const Ref<DialogueOption>& option : std::exchange(_dialogueOptions, {})) {
        if (!option) continue;
        option->Dispose();
        option->Owner().Destroy();
    }
    // Messages are kept in no list, so they are looked up below the group, inactive ones included.
    // The enabled layout is enough, as `Turn` moves them all there.
    for (DialogueMessage* message : _enabledContent.messageGroup->Owner().FindAllInChildren<DialogueMessage>(true)) {
        message->Dispose();
        message->Owner().Destroy();
    }
}

void DialogSmsController::UpdateTime() { _time->SetText(Core::TimeUtil::GetDateTimeFormat("{3}:{4}")); }

void DialogSmsController::AnimateShowBackground(Done onDone) {
    AudioController::PlayClip(*this, "phone");
    AudioController::PlayClip(*this, "chat_open");
    _phone->SetLocalScale({0, 0, 1});
    DOScaleDbg(*_phone, "DialogSmsController::AnimateShowBackground", 1, SHOW_DURATION)
        .SetEase(EEase::OutBack)
        .OnComplete(std::move(onDone));
}

void DialogSmsController::AnimateHide(Done onDone) {
    const auto both = std::make_shared<Core::ParallelProcess>();
    both->AddAsyncAction(Bind(this, [this](Done done) { DialogueController::AnimateHide(std::move(done)); }));
    both->AddAsyncAction(Bind(this, [this](Done done) {
        DOScaleDbg(*_phone, "DialogSmsController::AnimateHide", 0, HIDE_DURATION)
            .SetEase(EEase::InSine)
            .OnComplete(std::move(done));
    }));
    both->Execute(std::move(onDone));
}

void DialogSmsController::LoadCharacters(Done onDone) {
    if (auto* curtain = CurtainController::TryGet()) curtain->ShowCurtainNow();
    const auto all = std::make_shared<Core::ParallelProcess>();
    for (const DialogLibItem::Members& member : _dialogueLibItem->members) {
        // The main speaker is the one who writes with the main look and is given choices.
        if (member.side == "leftFirst") _mainNpcId = member.npc;
        all->AddAsyncAction(Bind(this, [this, id = member.npc](Done done) { LoadCharacter(id, std::move(done)); }));
    }
    all->Execute(std::move(onDone));
}

void DialogSmsController::LoadCharacter(int npcId, Done onDone) {
    const Core::BundleLibItem* bundle = Core::BundleLibrary::Get().GetItem(SMS_ICONS_BUNDLE);
    if (!bundle || !IPeopleGame::TryGet()) return onDone();
    // All icons lie in one bundle and are told apart by name: speaker 12 has "character_12". A
    // missing bundle stores null, and `onDone` is called even if this controller is gone.
    IPeopleGame::Get().LoadBundle(*bundle, [self = Ref(this), npcId, onDone](std::shared_ptr<Bundle> icons) {
        const std::string name = Base::Format("{0}_{1}", ICON_NAME, npcId);
        if (self) self->_characterIcons[npcId] = icons ? icons->Find<Sprite>(name) : nullptr;
        onDone();
    });
}

// ---- the chat

void DialogSmsController::NextDialogue() {
    if (HasEnded()) return;
    if (_phraseIndex >= _dialogueLibItem->phrases.size()) return WaitForDialogueComplete();
    // Raised before loading, so `_phraseIndex` counts the phrases begun and the current one is at
    // `_phraseIndex - 1`. With three phrases it goes from 1 to 3, and the call after that waits
    // for the player.
    ++_phraseIndex;
    LoadPhrase();
}

/// The one before the next.
void DialogSmsController::LoadPhrase() {
    const Phrase& phrase = _dialogueLibItem->phrases[_phraseIndex - 1];
    // A phrase without texts is passed over.
    if (phrase.text.empty()) return NextDialogue();
    if (phrase.npc == _mainNpcId && phrase.text.size() > 1) return ShowOptions(phrase);
    // A reply with several texts follows the last choice: after choice 2, three texts give the one
    // at index 2, while a phrase with one or two texts falls back to index 0.
    const std::size_t message = phrase.text.size() > _lastChoice ? _lastChoice : 0;
    ShowPhrase(phrase, message, Bind(this, [this] { TryContinueDialogue(); }));
}

void DialogSmsController::ShowPhrase(const Phrase& phrase, std::size_t message, Done onDone) {
    const auto& look = phrase.npc == _mainNpcId ? _mainMessageTemplate : _otherMessageTemplate;
    auto& shown = look->Instantiate<DialogueMessage>(&_enabledContent.messageGroup->GetTransform());
    const NpcLibItem* npc = NpcLibrary::Get().GetItem(phrase.npc);
    shown.Set(phrase.text.at(message), npc ? npc->title : std::string(), _characterIcons[phrase.npc]);
    ScrollDown();
    // The tween is forgotten before `onDone`, which may show the next message and store its tween
    // here; the other way round that new tween would be lost.
    _showingMessageTween = shown.Show(MESSAGE_DELAY, Bind(this, [this, onDone = std::move(onDone)] {
                                          _showingMessageTween = {};
                                          onDone();
                                      }));
}

void DialogSmsController::WaitForDialogueComplete() {
    _continueArrow->SetActive(true);
    _continue->Owner().SetActive(true);
    _continueAnimator->Play("flash");
    IStoryGame::Get().TellDialogueWaits();
}

void DialogSmsController::OnContinueButtonClick(Ui::BaseButton&) {
    // After the last phrase has begun a tap ends the dialogue; before that it finishes the message
    // being shown. The tween is completed through a copy, because its callback empties or replaces
    // `_showingMessageTween` while `Complete` is still running.
    if (_phraseIndex > 0 && _phraseIndex >= _dialogueLibItem->phrases.size()) CompleteDialogue(false);
    else if (_showingMessageTween) Tween(_showingMessageTween).Complete();
}

void DialogSmsController::ScrollDown() {
    // A new message may come while the last scroll still runs. Only the latest scroll counts, and
    // the chat takes no input until it has arrived.
    _scrollDownTween.Kill();
    CanvasGroup& chat = *_enabledContent.messageCanvasGroup;
    chat.interactable = false;
    _scrollDownTween =
        Ui::DOVerticalNormalizedPosDbg(*_enabledContent.scroll, "DialogSmsController::ScrollDown", 0, SCROLL_DURATION)
            .OnComplete(Bind(&chat, [&chat] { chat.interactable = true; }));
}

void DialogSmsController::SetMessagePadding(float padding) {
    // Only the bottom changes; the other sides stay as the layout has them.
    Padding around = _enabledContent.messageGroup->GetPadding();
    around.bottom = padding;
    _enabledContent.messageGroup->SetPadding(around);
}

// ---- answers

void DialogSmsController::ShowOptions(const Phrase& phrase) {
    for (std::size_t i = 0; i < phrase.text.size(); ++i) {
        auto& option = _optionTemplate->Instantiate<DialogueOption>(_enabledContent.answerGroup.TryGet());
        option.SetPhrase(phrase, _phraseIndex - 1, i);
        _dialogueOptions.emplace_back(option);
        const bool isLast = i + 1 == phrase.text.size();
        // The options come one after another: delays are 0, 0.18 and 0.38 seconds for the first
        // three. Only the last one reports, which assumes that it is also the last to arrive.
        option.Show(std::max(static_cast<float>(i) - 0.1f, 0.0f) * 0.2f,
                    isLast ? Done(Bind(this, &DialogSmsController::OnOptionsShown)) : Done());
    }
    // The new options have to be laid out before the group's height is read. A height of 200.3
    // then gives a padding of 201 + 120 = 321, which lifts the messages above the answers.
    Layouts::Update();
    SetMessagePadding(std::ceil(_enabledContent.answerGroup->Size().y) + CHOICE_ADDITIONAL_PADDING);
    ScrollDown();
}

void DialogSmsController::OnOptionsShown() {
    ToggleSelectionBlinking(true, false);
    // Listeners are set only now, so nothing can be chosen while options are still coming in.
    for (const Ref<DialogueOption>& option : _dialogueOptions)
        option->SetClickListener(Bind(this, &DialogSmsController::OnChoiceDone));
    IStoryGame::Get().TellDialogueWaits();
}

void DialogSmsController::OnChoiceDone(DialogueOption& chosen) {
    AudioController::PlayClip(*this, "chat_click", 0.7f);
    ToggleSelectionBlinking(false, false);
    _lastChoice = chosen.ChoiceIdx();
    // Kept here because the options are destroyed before the answer appears as a message.
    _chosen = chosen.Phrase();
    for (const Ref<DialogueOption>& option : _dialogueOptions) {
        option->OnHideDone.Add(Bind(this, &DialogSmsController::OnOptionHidden));
        option->Hide();
    }
}

void DialogSmsController::OnOptionHidden(DialogueOption& option) {
    // Taken from the list before it is destroyed. Each hidden option comes through here, and the
    // one that empties the list restores the padding and shows the chosen text.
    std::erase_if(_dialogueOptions, [&option](const Ref<DialogueOption>& each) { return each.TryGet() == &option; });
    option.Dispose();
    option.Owner().Destroy();
    if (!_dialogueOptions.empty()) return;
    SetMessagePadding(NORMAL_PADDING);
    // The chosen phrase is taken out of `_chosen`, then shown like any other message, with the
    // dialogue going on afterwards.
    ShowPhrase(*std::exchange(_chosen, {}), _lastChoice, Bind(this, [this] { TryContinueDialogue(); }));
}

void DialogSmsController::ToggleSelectionBlinking(bool isOn, bool fromClear) {
    constexpr const char* PLACE = "DialogSmsController::ToggleSelectionBlinking";
    // Both have to go: a start tween left running would begin `Blink` on a hint that is being
    // hidden.
    for (Tween* tween : {&_selectionStartTween, &_selectionTween}) std::exchange(*tween, {}).Kill();
    if (isOn) {
        _selectAnswer->Owner().SetActive(true);
        MakeTransparent(*_selectAnswer);
        _selectionStartTween =
            DOFadeDbg(*_selectAnswer, PLACE, HINT_DIM, HINT_COMES).OnComplete(Bind(this, &DialogSmsController::Blink));
        return;
    }
    // Holds the label and not the controller, and checks it, as the fade may end after the label
    // is gone.
    const auto hide = [hint = _selectAnswer] {
        if (hint) hint->Owner().SetActive(false);
    };
    // `Clear` wants the hint gone at once, without a fade that would run on.
    if (fromClear) {
        MakeTransparent(*_selectAnswer);
        return hide();
    }
    // A dimmer hint fades for a shorter time, so the speed stays the same: 0.45 seconds from full
    // alpha, 0.18 from 0.4.
    _selectionTween = DOFadeDbg(*_selectAnswer, PLACE, 0, _selectAnswer->GetColor().a * HINT_BLINKS).OnComplete(hide);
}

// Starts at the dim level where the first fade ended, rises to full and sinks back, so each loop
// of 0.9 seconds joins the next without a jump. Stored in `_selectionTween`, where
// `ToggleSelectionBlinking` can stop it; it has no end of its own.
void DialogSmsController::Blink() {
    Sequence blink = Sequence::Create();
    blink.Append(DOFadeDbg(*_selectAnswer, "DialogSmsController::Blink", 1, HINT_BLINKS))
        .Append(DOFadeDbg(*_selectAnswer, "DialogSmsController::Blink", HINT_DIM, HINT_BLINKS))
        .SetLoops(-1);
    _selectionTween = blink;
}

} // namespace Quillmont::Game
