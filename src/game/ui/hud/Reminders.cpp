/*
 * Shows small banners one after another and lets each leave by itself after a few seconds. The
 * controller queues a step for each quest or decor; the step loads its subject into a reused
 * panel, shows it after a short pause and ends when the panel has gone and calls back. Load only
 * sets subject and callback aside, and PerformBeforeShow makes them current before the subclass
 * fills in texts and picture. Each new request begins with Hide, which drops the queue and sends
 * the visible banner away.
 */
#include "game/ui/hud/Reminders.h"
#include "game/player/Player.h"
#include "game/player/economy/DecorController.h"
#include "game/player/library/CharacterLibraries.h"
#include "game/player/library/LocaleLibrary.h"
#include "game/player/quests/QuestController.h"
#include "game/shell/IWindowGame.h"
#include "game/shell/windows/HomeWindows.h"
#include "game/ui/hud/IHudGame.h"
#include "game/ui/rewards/DropPictures.h"
#include "platform/scene/FieldCodecs.h"
#include "ui/framework/tweens/DebugTweenShortcutExtensions.h"

namespace Quillmont::Game {

using namespace Platform;
using Base::Action;
using Base::Bind;
using Ui::DOVirtualDbg;

// --- How they come and go

/// By the states of the banner; light runs over it while it is there.
class Reminder::ReminderAnimator final : public IPanelAnimator, public Base::Trackable {
public:
    ~ReminderAnimator() override { Dispose(); }
    void InitAndSetHidedState(BasePanel& ownerPanel, CanvasGroup& group) override {
        // Play works through this reference, so this call has to come before any animation. The
        // group stays opaque because the states of the main animator do the showing and hiding.
        _ownerReminder = static_cast<Reminder&>(ownerPanel);
        group.alpha = 1;
    }
    void AnimateShow(Action<> onDone) override {
        Play("on", "::AnimateShow", [this, onDone = std::move(onDone)] {
            Shine();
            onDone();
        });
    }
    void AnimateHide(Action<> onDone) override {
        Play("off", "::AnimateHide", [this, onDone = std::move(onDone)] {
            // The light is stopped once the banner is out, so that no highlight is still to come
            // for it.
            _fxSequence.Kill();
            onDone();
        });
    }
    // Acts on the timer alone; the state of the main animator is not touched.
    void ForceCurrentAnimationComplete() override { _animationTween.Complete(); }
    void Dispose() override {
        _animationTween.Kill();
        _fxSequence.Kill();
    }

private:
    static constexpr float MAIN_ANIM_DURATION = 0.5f, LIGHTNING_ANIM_PERIOD = 2, LIGHTNING_ANIM_SHIFT = 0.01f;

    // The animator is not asked when it has finished: a timer of 0.5 seconds stands in for that.
    // If the clips of "on" or "off" change in length, MAIN_ANIM_DURATION must change too, or
    // onDone comes early or late.
    void Play(const char* state, const char* operation, Action<> onDone) {
        _ownerReminder->_mainAnim->Play(state, 0);
        _animationTween =
            DOVirtualDbg::DelayedCall("ReminderAnimator(" + _ownerReminder->Type().Name() + ")" + operation,
                                      MAIN_ANIM_DURATION, Bind(this, std::move(onDone)), false);
    }
    void Shine() {
        // The reference is tested when the flash is due, since the light may have gone by then.
        const auto highlight = [this](Ref<Animator> light) {
            return Bind(this, [light] {
                if (light) light->Play("btnHighlight", 0);
            });
        };
        _fxSequence = Sequence::Create();
        // Two flashes in all: the top light at 0 and 2 seconds, the background at 0.01 and 2.01.
        for (const float time : {0.0f, LIGHTNING_ANIM_PERIOD}) {
            _fxSequence.InsertCallback(time, highlight(_ownerReminder->_topLightingAnim));
            _fxSequence.InsertCallback(time + LIGHTNING_ANIM_SHIFT, highlight(_ownerReminder->_bgLightingAnim));
        }
    }

    Ref<Reminder> _ownerReminder;
    Sequence _animationTween, _fxSequence;
};

// --- What they have in common

DECLARE_COMPONENT(Reminder, Ui::BasePanel) {
    type.Field("button", &Reminder::_button)
        .Field("mainAnim", &Reminder::_mainAnim)
        .Field("topLightingAnim", &Reminder::_topLightingAnim)
        .Field("bgLightingAnim", &Reminder::_bgLightingAnim)
        .Field("title", &Reminder::_title)
        .Field("description", &Reminder::_description)
        .Field("image", &Reminder::_image);
}

Reminder::Reminder() : BasePanel(std::make_unique<ReminderAnimator>()) {}

// Leaves the current subject and callback alone, because a banner that is still hiding needs them
// in PerformAfterHide. A second Load before the show replaces the first, whose callback is then
// not called.
void Reminder::Load(int subjectId, Action<> onAfterHide) {
    _nextSubjectId = subjectId;
    _onNextAfterHide = std::move(onAfterHide);
}

void Reminder::PerformInit() {
    _button->AddClickListener(Bind(this, [this](Ui::BaseButton&) { OnPanelClick(); }));
}

void Reminder::PerformBeforeShow() {
    _subjectId = _nextSubjectId;
    _onAfterHide = std::exchange(_onNextAfterHide, nullptr);
    // The time counts from before the show animation: of the 4 seconds about 0.5 go into
    // appearing, which leaves about 3.5 at rest unless the timer is paused.
    _autoHideTween = DOVirtualDbg::DelayedCall("ReminderPanel(" + Type().Name() + ")::PerformBeforeShow",
                                               AUTO_HIDE_DELAY, Bind(this, [this] { Hide(); }));
    PerformBeforeShowReminder();
}

// A hide that comes early, such as by a tap, must not be followed by a second one from the timer.
void Reminder::PerformBeforeHide() { _autoHideTween.Kill(); }

void Reminder::PerformAfterHide() {
    _subjectId = 0;
    // The member is emptied before the call, as the callback may move the queue on to a step that
    // uses this same panel.
    std::exchange(_onAfterHide, nullptr)();
}

void Reminder::PerformDispose() {
    _autoHideTween.Kill();
    _subjectId = 0;
    // Callbacks are dropped without being called, so disposing does not move a queue on.
    _onAfterHide = _onNextAfterHide = nullptr;
}

void Reminder::SetTexts(const std::string& title, const std::string& description) {
    // A banner may do without a title, but not without a description.
    if (_title) _title->SetText(title);
    _description->SetText(description);
}

Action<std::shared_ptr<const Sprite>> Reminder::PictureSetter() {
    // Remembers the subject of the moment of asking. If the picture for 7 arrives when the banner
    // is about 9, or has gone and holds 0, it is dropped. It must therefore be made after
    // PerformBeforeShow has set the subject.
    return Bind(this, [this, subject = _subjectId](std::shared_ptr<const Sprite> picture) {
        if (picture && subject == _subjectId) _image->SetSprite(std::move(picture));
    });
}

// --- Of what they remind

DECLARE_COMPONENT(QuestReminder, Reminder) {}

void QuestReminder::PerformBeforeShowReminder() {
    const QuestLibItem* quest = QuestLibrary::Get().GetItem(SubjectId());
    if (!quest) return;
    SetTexts(LocaleLibrary::Text("panels.questReminder.title"), quest->title);
    const QuestChapterLibItem* chapter = QuestChapterLibrary::Get().GetByQuest(quest);
    LoadBundlePicture(chapter ? chapter->AssetBundle() : nullptr, quest->SpriteName(), PictureSetter());
}

void QuestReminder::OnPanelClick() { OpenQuestWindow(nullptr, true); }

namespace {

const DecorLibItem* DecorOf(int skinId) {
    const DecorSkinLibItem* skin = DecorSkinLibrary::Get().GetItem(skinId);
    return skin ? skin->Decor() : nullptr;
}

// An unknown skin counts as not open, which makes CountAsTold remove it from the pending ones.
bool IsOpen(int skinId) {
    const DecorSkinLibItem* skin = DecorSkinLibrary::Get().GetItem(skinId);
    return skin && IHudGame::Get().IsDecorOpen(*skin);
}

} // namespace

DECLARE_COMPONENT(DecorReminder, Reminder) {}

void DecorReminder::PerformBeforeShowReminder() {
    const DecorLibItem* decor = DecorOf(SubjectId());
    if (!decor) return;
    const RoomLibItem* room = RoomLibrary::Get().GetItem(decor->room);
    const std::string& text = IsOpen(SubjectId()) ? LocaleLibrary::Text("panels.decorReminder.description")
                                                  : LocaleLibrary::Text("panels.decorReminder.futureDescription");
    SetTexts("",
             Base::Replace(text, "{roomName}", "<color=#38FF00>" + (room ? room->title : std::string()) + "</color>"));
    // The skin needs no check here: DecorOf returned a decor, so the same id was found in the
    // library.
    decor->GetSpriteForPreview(DecorSkinLibrary::Get().GetItem(SubjectId())->systemId, ESpriteType::Preview,
                               PictureSetter());
}

void DecorReminder::OnPanelClick() {
    // Going there comes before Hide, since the subject is reset to 0 when the banner has gone.
    if (const DecorSkinLibItem* skin = DecorSkinLibrary::Get().GetItem(SubjectId())) IHudGame::Get().GoToDecor(*skin);
    Hide();
}

DECLARE_COMPONENT(FactReminder, Reminder) {}

void FactReminder::PerformBeforeShowReminder() {
    const NpcLibItem* npc = NpcLibrary::Get().GetItem(SubjectId());
    if (!npc) return;
    SetTexts(LocaleLibrary::Text("panels.factReminder.title"), npc->title);
    LoadBundlePicture(npc->BaseAssetBundle(), "bubbleDialogue", PictureSetter());
}

// --- One after another

ReminderPanelsController::~ReminderPanelsController() {
    // The pause and the queue end before the panels are disposed of, so neither can start another
    // banner meanwhile.
    _currentTween.Kill();
    if (_serialProcess) _serialProcess->KillIfIncomplete();
    for (const auto& panel : _panels)
        if (panel) panel->Dispose();
}

template<class Panel>
Panel* ReminderPanelsController::Provide() {
    // Keeps one panel of each class and reuses it. References whose panel has gone yield null and
    // are passed over, so a new one is made.
    for (const auto& panel : _panels)
        if (auto* found = dynamic_cast<Panel*>(panel.TryGet())) return found;
    IObjectFactory* factory = IWindowGame::Get().Factory(EWindowSource::MainUi, {}, nullptr);
    SceneObject* object =
        factory ? factory->InstantiateObject(Panel::StaticType().Name(), _layer.TryGet(), true) : nullptr;
    if (!object) return nullptr;
    _panels.emplace_back(object->Get<Panel>());
    return &object->Get<Panel>();
}

void ReminderPanelsController::Show(Reminder* panel, std::string_view info, int subjectId, Done onShown, Done onDone) {
    constexpr float PAUSE = 0.3f;
    // A panel that could not be made counts as done at once; otherwise the queue would wait for it
    // for good.
    if (!panel) return onDone();
    // Loaded now but shown 0.3 seconds later. The same panel may still be hiding from an earlier
    // request, which takes 0.5 seconds, so its old callback has to stay apart from this one.
    panel->Load(subjectId, std::move(onDone));
    const auto show = [panel = Ref(*panel), onShown = std::move(onShown)] {
        if (panel) panel->Show(onShown);
    };
    _currentTween = DOVirtualDbg::DelayedCall(info, PAUSE, Bind(this, show));
}

void ReminderPanelsController::TryShowQuestReminder() {
    Hide();
    _serialProcess = std::make_shared<Core::SerialProcess>();
    for (const int id : Player::Get().Quests->NewQuestsForReminder) {
        const auto step = [this, id](Done done) {
            // An id leaves the list when its banner has been shown, not when it is queued. If Hide
            // comes first, the quest is queued again next time.
            const auto onShown = [id] { std::erase(Player::Get().Quests->NewQuestsForReminder, id); };
            Show(Provide<QuestReminder>(), "ReminderPanelsController::TryShowQuestReminder", id, onShown,
                 std::move(done));
        };
        _serialProcess->AddAsyncAction(Bind(this, step));
    }
    _serialProcess->Execute();
}

namespace {

// An open decor stays pending and is marked by its index: with pending ids 12, 15 and 20, skin 15
// gives 1. One that is not open is removed. An id no longer in the list changes nothing.
void CountAsTold(int skinId) {
    DecorController& decors = *Player::Get().Decor;
    const auto& pending = decors.PendingDecors();
    const auto place = std::ranges::find(pending, skinId, &Save::PendingItem::id);
    if (place == pending.end()) return;
    if (IsOpen(skinId)) decors.SetPendingItemShowed(static_cast<int>(place - pending.begin()));
    else decors.RemovePendingDecor(skinId);
}

} // namespace

/// Those that have no place yet are told once.
void ReminderPanelsController::TryShowDecorReminder() {
    Hide();
    _serialProcess = std::make_shared<Core::SerialProcess>();
    for (const Save::PendingItem& item : Player::Get().Decor->PendingDecors()) {
        if (item.isShowed || item.isPaid) continue;
        const auto step = [this, id = item.id](Done done) {
            // Checked again when its turn comes, as the decor may have left the list while earlier
            // banners were shown. Calling done keeps the queue going.
            if (!std::ranges::count(Player::Get().Decor->PendingDecors(), id, &Save::PendingItem::id)) return done();
            Show(
                Provide<DecorReminder>(), "ReminderPanelsController::TryShowDecorReminder", id,
                [id] { CountAsTold(id); }, std::move(done));
        };
        _serialProcess->AddAsyncAction(Bind(this, step));
    }
    _serialProcess->Execute();
}

// Needs no queue, as there is a single banner and nobody waits for its end.
void ReminderPanelsController::ShowFact(int npcId) {
    Hide();
    Show(Provide<FactReminder>(), "ReminderPanelsController::ShowFact", npcId, nullptr, nullptr);
}

/// What nobody has seen yet comes another time.
void ReminderPanelsController::Hide() {
    // The order matters. Killing the pause stops a banner that has not appeared yet. The queue
    // goes before the panels hide, because a panel that has gone calls back its step, and a living
    // queue would then bring the next banner.
    _currentTween.Kill();
    if (const auto process = std::exchange(_serialProcess, nullptr)) process->KillIfIncomplete();
    for (const auto& panel : _panels)
        if (panel) panel->Hide();
}

} // namespace Quillmont::Game
