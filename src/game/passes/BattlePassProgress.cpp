/*
 * Draws the ticket bar of a pass and the chest at its end. The bar is first put at the values
 * saved in the pass with SetStartValues; UpdateValue then saves the present ones and either glides
 * to them or, when stages were gained, plays one timed sequence that ends by calling UpdateValue
 * again. _share holds the target of the fill rather than its present width, so a resize can work
 * the width out anew. BigPrizeBPItem stands apart from the bar and picks its text from the state
 * of the pass.
 */
#include "game/passes/BattlePassProgress.h"
#include "game/shell/windows/WindowText.h"
#include "platform/scene/FieldCodecs.h"
#include "platform/ui/Image.h"
#include "ui/framework/tweens/DebugTweenShortcutExtensions.h"

namespace Quillmont::Game {

using namespace Platform;
using namespace Ui;

namespace {

float ShareOf(int tickets, int price) {
    // A price of zero counts as reached and gives a full bar. Otherwise 3 of 12 gives 0.25, and 15
    // of 12 is cut to 1.
    return price > 0 ? std::clamp(static_cast<float>(tickets) / static_cast<float>(price), 0.0f, 1.0f) : 1;
}

} // namespace

DECLARE_COMPONENT(ProgressBar, Component) {
    type.Field("progressBar", &ProgressBar::_progressBar)
        .Field("fill", &ProgressBar::_fill)
        .Field("badge", &ProgressBar::_badge)
        .Field("ticketsCountLabel", &ProgressBar::_ticketsCountLabel)
        .Field("stageNumber", &ProgressBar::_stageNumber)
        .Field("number", &ProgressBar::_number)
        .Field("chest", &ProgressBar::_chest)
        .Field("particles", &ProgressBar::_particles);
}

void ProgressBar::ShowBigPrize(bool isShown) {
    _number->SetActive(!isShown);
    _chest->SetActive(isShown);
}
void ProgressBar::ShowStage(int stage) { _stageNumber->SetText(std::to_string(stage)); }
void ProgressBar::ShowTickets(int tickets, int price) {
    _ticketsCountLabel->SetText(Base::Format("{0}/{1}", tickets, price));
}

/// Never shorter than it is high, or it would not be round.
float ProgressBar::FillWidth(float share) const {
    // For a bar 400 wide and 40 high, a share of 0.05 would be 20 and is raised to 40. A share of
    // zero stays at zero, so an empty bar shows no round stub.
    return share > 0 ? std::max(_fill->Size().y, _progressBar->Size().x * share) : 0;
}

void ProgressBar::OnRectChanged() {
    if (_sequence.IsActive() || !_fill) return; // which ends with the new width
    // A running glide is aimed at the old width, so it is started again towards the same share of
    // the new one. With no glide running the size is set at once.
    if (_filling.IsActive()) return FillTo(_share);
    _fill->SetSize({FillWidth(_share), _fill->Size().y});
}

void ProgressBar::FillTo(float share) {
    constexpr float FILL_TIME = 1;
    _share = share;
    _filling.Kill();
    _filling = DOSizeDeltaDbg(*_fill, "ProgressBar::FillTo", {FillWidth(share), _fill->SizeDelta().y}, FILL_TIME);
}

void ProgressBar::SetStartValues(const BattlePass& pass) {
    const BattlePass::StartValues& start = pass.StartValue;
    // Whatever still runs must end first, or it would go on changing the fill after the saved
    // values are set.
    Stop();
    ShowBigPrize(start.CollectAllTickets);
    ShowStage(start.NextStage);
    ShowTickets(start.CurrentTicketsCount, start.MaxTicketsCount);
    _share = ShareOf(start.CurrentTicketsCount, start.MaxTicketsCount);
    _fill->SetSize({FillWidth(_share), _fill->Size().y});
}

void ProgressBar::UpdateValue(BattlePass& pass, Base::Action<> onDone) {
    pass.SetStartValues(); // the next opening goes on from here
    if (pass.HasNewLevel()) {
        // The sequence is built before the last window stage is moved on, because building it
        // reads PreviousStage and NextStage.
        AnimateComplete(pass, std::move(onDone));
        return pass.SetLastWindowStage(pass.CurrentStage());
    }
    // The bar counts towards the big prize only when the pass has one and the tickets for the
    // stages are all collected. A prize that can be taken reads as price out of price, so the bar
    // is full.
    const bool isForPrize = pass.HasBigPrize() && pass.HasCollectAllTickets();
    const int price = isForPrize ? pass.TicketPrices() : pass.NextStageMaxTickets();
    const int tickets = !isForPrize              ? pass.CurrentTicketsCount()
                        : pass.CanTakeBigPrize() ? price
                                                 : pass.BigPrizeTicketsCount();
    ShowBigPrize(isForPrize);
    ShowStage(pass.NextStage());
    ShowTickets(tickets, price);
    FillTo(ShareOf(tickets, price));
    // This comes as soon as the glide has started, not after its second is over. On the way
    // through AnimateComplete the callback is put into the sequence instead.
    onDone();
}

/// Fills up for each stage and begins anew; past the last one it stays full.
void ProgressBar::AnimateComplete(BattlePass& pass, const Base::Action<>& onDone) {
    constexpr DebugInfo INFO = "ProgressBar::AnimateComplete";
    constexpr float STAGE_TIME = 1.3f;
    const int first = pass.PreviousStage() + 1;
    const bool isLastStage = first == pass.LastStage();
    // From previous stage 3 to next stage 6, first is 4 and count is 2, so stages 4 and 5 are
    // played. When the first new stage is the last of the track, it alone is played.
    const int count = isLastStage ? 1 : pass.NextStage() - first;
    Stop();
    _share = 1;
    _sequence = Sequence::Create();
    Image& fill = _fill->Owner().Get<Image>();
    for (int i = 0; i < count; ++i) {
        const float at = STAGE_TIME * static_cast<float>(i);
        // Prices are read while the sequence is built, so the callbacks need no access to the
        // pass. Each stage played must have a reward, as the result is used directly.
        const int stage = first + i, price = pass.GetReward(stage)->price;
        _sequence.InsertCallback(at, Bind(this, [this, stage, price] {
                                     ShowBigPrize(false);
                                     ShowStage(stage);
                                     ShowTickets(price, price);
                                     _particles->SetActive(false);
                                 }));
        _sequence.Insert(at, DOSizeDeltaDbg(*_fill, INFO, {FillWidth(1), _fill->SizeDelta().y}, 0.5f));
        _sequence.Insert(at + 0.5f, DOScaleDbg(*_badge, INFO, 1.3f, 0.2f));
        // Called when the fill of the final round is complete: for two rounds at 1.3 + 0.5 = 1.8
        // seconds.
        if (i + 1 == count) _sequence.InsertCallback(at + 0.5f, onDone);
        if (!isLastStage) {
            _sequence.Insert(at + 0.5f, DOFadeDbg(fill, INFO, 0, 0.2f));
            // The width is reset only after the fade has ended at 0.7, so the bar is not seen
            // jumping back. Its alpha is restored in the same step, or the next round would fill
            // up unseen.
            _sequence.InsertCallback(at + 0.7f, Bind(this, [this, next = stage + 1] {
                                         _fill->SetSize({0, _fill->Size().y});
                                         ShowWhole();
                                         ShowStage(next);
                                     }));
        }
        _sequence.Insert(at + 0.75f, DOScaleDbg(*_badge, INFO, 0.9f, 0.1f));
        _sequence.Insert(at + 0.85f, DOScaleDbg(*_badge, INFO, 1, 0.05f));
        _sequence.InsertCallback(at + 0.85f, Bind(this, [this] { _particles->SetActive(true); }));
    }
    // The callback holds the pass weakly, so the sequence doesn't keep it alive; if the pass is
    // gone by then, the final update is left out.
    const std::weak_ptr<BattlePass> shown = pass.weak_from_this();
    const float end = STAGE_TIME * static_cast<float>(count);
    // Two rounds end at 2.6, so the update comes at 2.02, just after the reset at 2.0, and the bar
    // glides on from empty. After the last stage there is no reset, and the update waits for the
    // end of the round.
    _sequence.InsertCallback(isLastStage ? end : end - STAGE_TIME + 0.72f, Bind(this, [this, shown] {
                                 if (const auto alive = shown.lock()) UpdateValue(*alive, nullptr);
                             }));
    _sequence.InsertCallback(end, Bind(this, [this] { _particles->SetActive(false); }));
}

/// It fades on the way from one stage to the next.
void ProgressBar::ShowWhole() {
    Image& fill = _fill->Owner().Get<Image>();
    fill.SetColor(fill.GetColor().WithAlpha(1));
}

void ProgressBar::Stop() {
    _sequence.Kill();
    _filling.Kill();
    // A sequence cut short can leave the fill faded, the particles on and the badge scaled, so
    // each is put back. The width is left to the caller. The references are checked because
    // OnDestroyed comes through here too.
    if (_fill) ShowWhole();
    if (_particles) _particles->SetActive(false);
    if (_badge) _badge->SetLocalScale({1, 1, 1});
}

// --- The big prize

DECLARE_COMPONENT(BigPrizeBPItem, Component) {
    type.Field("title", &BigPrizeBPItem::_title)
        .Field("description", &BigPrizeBPItem::_description)
        .Field("chest", &BigPrizeBPItem::_chest)
        .Field("helpPanel", &BigPrizeBPItem::_helpPanel)
        .Field("shine", &BigPrizeBPItem::_shine);
}

void BigPrizeBPItem::OnAwake() {
    _chest->AddClickListener(Bind(this, [this](BaseButton&) { _helpPanel->ToggleState(); }));
}

void BigPrizeBPItem::Enable(const BattlePass& pass) {
    const auto text = [](const char* place) { return WindowText(std::string("battlepass.bigPrize.") + place); };
    Owner().SetActive(pass.HasBigPrize());
    if (!pass.HasBigPrize()) return;
    const bool canTake = pass.IsPurchased() && pass.CanTakeBigPrize();
    _title->SetText(text("title"));
    // The first reason that applies is shown: ready to take, not bought, tickets still lacking,
    // and last the stages still to finish, with the number of the last stage put into the text.
    _description->SetText(canTake               ? text("canTakepDescription")
                          : !pass.IsPurchased() ? text("needPayDescription")
                          : pass.HasCollectAllTickets()
                              ? text("notEnougthTicketsDescription")
                              : Base::Format(text("notComleteAllStagesDescription"), pass.LastStage()));
    _shine->SetActive(canTake);
    std::vector<UIDrop::Data> datas = UIDrop::DatasOf(pass.CurrentBigPrizeDrop());
    // Lowest weight comes first, and rewards of equal weight keep the order of the drop.
    std::ranges::stable_sort(datas, {}, &UIDrop::Data::weight);
    _helpPanel->Setup(datas, {.title = {}, .dropsPerRow = 5, .disableOnAnyPress = true});
}

} // namespace Quillmont::Game
