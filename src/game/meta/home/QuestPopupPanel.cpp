/*
 * Shows a quest with its price, takes the payment and then goes on to the next step or closes. A
 * click on the card runs through preparing, flying coins, paying and the completion animation, and
 * _isBusy holds off other clicks and closing meanwhile. Quests and ranges completed while the
 * panel is shown make it load the next step. If the paid quest is not completed on the spot, the
 * panel hides and raises OnQuestConfirmed afterwards. Closing without that raises only OnDecline,
 * and hiding is then up to whoever listens.
 */
#include "game/meta/home/QuestPopupPanel.h"
#include "core/scheduler/Juggler.h"
#include "game/player/Player.h"
#include "game/player/economy/LiveController.h"
#include "game/player/economy/PriceController.h"
#include "game/player/quests/QuestController.h"
#include "game/shell/IGameScreens.h"
#include "game/shell/windows/AccountWindows.h"
#include "game/shell/windows/LevelWindows.h"
#include "game/shell/windows/ShopWindows.h"
#include "game/ui/GameUIController.h"
#include "game/ui/quests/QuestStart.h"
#include "platform/assets/Assets.h"
#include "platform/scene/FieldCodecs.h"
#include "platform/scene/Template.h"

namespace Quillmont::Game {

using namespace Platform;
using Base::Bind;

DECLARE_COMPONENT(QuestPopupPanel, Ui::OverlayPanel) {
    type.Field("hardCurrencyPanel", &QuestPopupPanel::_hardCurrencyPanel)
        .Field("livesPanel", &QuestPopupPanel::_livesPanel)
        .Field("softCurrencyPanel", &QuestPopupPanel::_softCurrencyPanel)
        .Field("settingsPanel", &QuestPopupPanel::_settingsPanel)
        .Field("card", &QuestPopupPanel::_card)
        .Field("item", &QuestPopupPanel::_item)
        .Field("steps", &QuestPopupPanel::_steps)
        .Field("softPrice", &QuestPopupPanel::_softPrice)
        .Field("tapAnywhereElse", &QuestPopupPanel::_tapAnywhereElse)
        .Field("coins", &QuestPopupPanel::_coins);
}

QuestPopupPanel* QuestPopupPanel::Create() {
    // Null without a HUD, since the panel is put in its lower layer.
    if (!GameUIController::TryGet()) return nullptr;
    return &Assets::Get<Template>("QuestPopupPanel")
                ->Instantiate<QuestPopupPanel>(&GameUIController::Get().UILowerLayer());
}

// --- Coming and going

void QuestPopupPanel::PerformInit() {
    OverlayPanel::PerformInit();
    _item->OnButtonClick.Add(Bind(this, [this](QuestItem&) { OnCompleteClick(); }));
    _tapAnywhereElse->AddClickListener(Bind(this, [this](Ui::BaseButton&) { Close(); }));
    LeadTo(*_hardCurrencyPanel, [] { OpenBankWindow("lives_window", "", false, nullptr, false); });
    LeadTo(*_livesPanel, [] {
        if (Player::Get().Lives->IsInfinite()) OpenLivesUnlimitedWindow(false);
        else OpenLivesBuyWindow(nullptr, false);
    });
    LeadTo(*_softCurrencyPanel,
           [] { GameUIController::Get().ShowMetaTutorialOverlay(false, "QuestPopupPanel:OnSoftCurrencyPanelClick"); });
    LeadTo(*_settingsPanel, [] { OpenMainSettingsWindow(false); });
}

/// What a counter opens takes the place of the quest.
template<class Counter>
void QuestPopupPanel::LeadTo(Counter& counter, void (*open)()) {
    counter.AddClickListener(Bind(this, [this, open](Ui::BaseButton&) {
        // Close has the same check, but without this one the window would open in the middle of a
        // payment while the panel stayed.
        if (_isBusy) return;
        open();
        Close();
    }));
}

std::array<Ui::BasePanel*, 4> QuestPopupPanel::Counters() const {
    return {_hardCurrencyPanel.TryGet(), _livesPanel.TryGet(), _softCurrencyPanel.TryGet(), _settingsPanel.TryGet()};
}

void QuestPopupPanel::PerformBeforeShow() { _card->Show("Show"); }

/// The chapter's present is the player's before its last quest begins.
void QuestPopupPanel::PerformAfterShow() {
    // Both subscriptions are in place before the chapter's present is given, so a completion that
    // follows from it is heard.
    for (Ui::BasePanel* counter : Counters()) counter->Show();
    QuestController& quests = *Player::Get().Quests;
    _questComplete = quests.OnQuestComplete.Subscribe(Bind(this, [this, &quests](const QuestLibItem& quest) {
        // A quest outside the current range does not change what the card shows.
        if (quests.CurrentRange() && quests.CurrentRange()->CheckContainsQuest(quest.id)) Reload();
    }));
    _rangeComplete = quests.OnRangeComplete.Subscribe(
        Bind(this, [this](const QuestRangeLibItem&, const QuestRangeLibItem*) { Reload(); }));
    if (const auto showPresent = quests.TryGiveChapterRewards()) showPresent(nullptr);
}

void QuestPopupPanel::PerformBeforeHide() {
    // Listening ends before anything hides, so a late completion can't load another quest into a
    // card that is going away.
    _questComplete.Reset();
    _rangeComplete.Reset();
    for (Ui::BasePanel* counter : Counters()) counter->Hide();
    _card->Hide("Hide");
}

void QuestPopupPanel::PerformAfterHide() {
    // The last quest's process runs before the listeners hear of the confirmation.
    Player::Get().ExecuteLastQuestProcess();
    if (_questCompleted) OnQuestConfirmed.Raise();
}

void QuestPopupPanel::PerformDispose() {
    for (Ui::BasePanel* counter : Counters())
        if (counter) counter->Dispose();
    OverlayPanel::PerformDispose();
}

void QuestPopupPanel::Leave() {
    // Lets go of the hold taken after paying, which is still there if the quest was not completed
    // on the spot. The panel is disposed of one frame after it has hidden.
    _stay.Reset();
    Hide(Bind(this, [this] { Core::Juggler::InvokeAfterWaitFrame(Bind(this, [this] { Dispose(); }), 1); }));
}

void QuestPopupPanel::Close() {
    if (_isBusy) return;
    if (_questCompleted) Hide();
    else OnDecline.Raise();
}

// --- The quest

void QuestPopupPanel::Load(const QuestLibItem& quest) {
    // The quest must belong to a range, as the result is used unchecked. The steps get the
    // completed count and the total: with 2 of 5 quests complete they load 2 and 5.
    const QuestRangeLibItem& range = *QuestRangeLibrary::Get().GetByQuest(quest);
    const auto isComplete = [](const auto& each) { return Player::Get().Quests->IsQuestComplete(each.questId); };
    _softPrice->IdleAnimation();
    _item->Load(quest);
    _steps->Load(static_cast<int>(std::ranges::count_if(range.quests, isComplete)),
                 static_cast<int>(range.quests.size()));
}

/// The next step, of the next range if need be.
void QuestPopupPanel::Reload() {
    const QuestController& quests = *Player::Get().Quests;
    const QuestRangeLibItem* range = quests.CurrentRange();
    // No current range counts as no next step. OnDone is then raised, unless a payment or its
    // animation is still going on.
    const std::vector<int> next = range ? quests.GetActiveQuestsInRange(*range) : std::vector<int>();
    if (!next.empty()) return Load(*QuestLibrary::Get().GetItem(next.front()));
    if (!_isBusy) OnDone.Raise();
}

void QuestPopupPanel::OnCompleteClick() {
    // Sets the flag and tests its old value at once, so a second click before the first is settled
    // is dropped.
    if (std::exchange(_isBusy, true)) return;
    const auto onReady = [this](bool isReady) {
        // Has to be cleared before Close, which does nothing while busy.
        _isBusy = isReady;
        if (isReady) Pay();
        else Close();
    };
    QuestStart::Prepare(_item->CurrentQuest(), "QuestPopupPanel:OnCompleteClick", Bind(this, onReady));
}

/// When the coins have arrived.
void QuestPopupPanel::Pay() {
    const auto onFlown = [this] {
        const QuestStart::EResult result = QuestStart::Pay(_item->CurrentQuest());
        // Hides directly, because Close would return at once: the panel is still busy, and stays
        // so while it goes.
        if (result == QuestStart::EResult::Elsewhere) return Hide();
        if (result == QuestStart::EResult::Paid) {
            // Held from the payment until the quest is completed on the spot or the panel leaves.
            if (auto* screens = IGameScreens::TryGet()) _stay = screens->KeepHere();
            return ShowComplete();
        }
        // Cleared so that the Close below takes effect; the player is first shown that the price
        // can't be paid.
        _isBusy = false;
        Player::Get().Price->ShowCantPayPrice(_item->CurrentQuest().Price());
        Close();
    };
    // The price is charged only in onFlown, so nothing has been paid while the coins are in the
    // air.
    _coins->AnimateFlyingMoney({.container = GetTransform(),
                                .start = static_cast<UiRect&>(_softCurrencyPanel->HUDReceiver()),
                                .end = _item->PriceIcon(),
                                .time = 0.7f,
                                .delay = 0.07f,
                                .scaleTarget = {},
                                .onDone = Bind(this, onFlown)});
}

void QuestPopupPanel::ShowComplete() {
    _softPrice->CompletionAnimation();
    _item->AnimateStart(nullptr);
    _steps->CompleteNext(Bind(this, &QuestPopupPanel::OnCompleteShown));
}

void QuestPopupPanel::OnCompleteShown() {
    // Cleared before completing, because Reload raises OnDone only when not busy and Close needs
    // it too.
    _isBusy = false;
    // The flag is the reverse of the result: true means the quest was begun but not completed
    // here, so the panel closes and confirms it. Otherwise the panel stays open for the next step
    // and the hold is released.
    _questCompleted = !QuestStart::TryComplete(_item->CurrentQuest());
    if (_questCompleted) Close();
    else _stay.Reset();
}

} // namespace Quillmont::Game
