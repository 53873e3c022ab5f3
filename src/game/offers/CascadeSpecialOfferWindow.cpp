#include "game/offers/CascadeSpecialOfferWindow.h"
#include "core/logging/Debug.h"
#include "game/player/ILessons.h"
#include "game/player/economy/AppPurchasingUtil.h"
#include "game/player/library/EconomyLibraries.h"
#include "game/shell/windows/WindowText.h"
#include "platform/scene/FieldCodecs.h"
#include "ui/framework/tweens/DebugTweenShortcutExtensions.h"

namespace Quillmont::Game {

using namespace Platform;
using Base::Action;
using Base::Bind;

// --- A step

DECLARE_COMPONENT(CascadeItem, Component) {
    type.Field("button", &CascadeItem::_button)
        .Field("crystalCount", &CascadeItem::_crystalCount)
        .Field("gift", &CascadeItem::_gift)
        .Field("gems", &CascadeItem::_gems)
        .Field("light", &CascadeItem::_light)
        .Field("completeIcon", &CascadeItem::_completeIcon)
        .Field("arrow", &CascadeItem::_arrow)
        .Field("content", &CascadeItem::_content);
}

void CascadeItem::Load(const BankLibItem& pack) {
    _bankLibItem = &pack;
    ShowReward(Drops::Known(pack.drop), AppPurchasingUtil::GetStoreLocalizedPrice(pack));
}

void CascadeItem::Load(const MarketLibItem& gift) {
    _marketLibItem = &gift;
    ShowReward(gift.Drop(), WindowText("cascade.freeBtn"));
}

void CascadeItem::ShowReward(const Drops& drops, const std::string& words) {
    _button->SetText(words);
    _gift->SetActive(!_bankLibItem);
    _gems->SetActive(_bankLibItem);
    _crystalCount->SetText(std::to_string(drops.GetMoneyDropByCurrencyId(CurrencyLibrary::HARD_ID).value));
}

void CascadeItem::Show(EState state) {
    constexpr float FADED = 0.5f;
    _content->alpha = state == EState::Taken ? FADED : 1;
    _completeIcon->SetActive(state == EState::Taken);
    _button->Owner().SetActive(state != EState::Taken);
    _light->SetActive(state == EState::Next);
    if (state == EState::Next) _button->Unlock();
    else _button->Lock();
}

void CascadeItem::HideArrow() { _arrow->SetActive(false); }

Purchase CascadeItem::MakePurchase(const std::string& place) const {
    if (_bankLibItem) return Purchase::OfPack(*_bankLibItem, place);
    return {.cost = _marketLibItem->Price(), .goods = _marketLibItem->Drop(), .place = {place, "cascade"}};
}

// --- All of them

DECLARE_COMPONENT(CascadeSpecialOfferWindow, OfferWindow) {
    type.Field("itemTemplate", &CascadeSpecialOfferWindow::_itemTemplate)
        .Field("contentItem", &CascadeSpecialOfferWindow::_contentItem)
        .Field("scrollRect", &CascadeSpecialOfferWindow::_scrollRect);
}

void CascadeSpecialOfferWindow::Load(Action<> onClose) {
    BecomeCurrent();
    _isComplete = false;
    if (!LoadOffer(BankType::Cascade, std::move(onClose))) return;
    Dummy().title->SetText(WindowText("cascade.title"));
    Arrange(*TheOffer<CascadeSpecialOfferController>());
    Refresh();
    ILessons::Get().OnMoment(TutorialTrigger::CascadeOfferWindowOpen);
}

void CascadeSpecialOfferWindow::Arrange(const CascadeSpecialOfferController& offer) {
    for (const auto& step : std::exchange(_steps, {}))
        if (step) step->Owner().Destroy();
    const auto& packs = offer.CurrentBankItems();
    const auto& gifts = offer.CurrentMarketItems();
    if (gifts.size() != packs.size() + 2) return Core::Debug::LogError("Error in schema (CascadeOffer)");
    const auto add = [this](const auto& item) {
        auto& step = _itemTemplate->Instantiate<CascadeItem>(_contentItem.TryGet());
        step.Load(item);
        _steps.push_back(step);
    };
    add(*gifts[0]);
    add(*gifts[1]);
    for (std::size_t i = 0; i < packs.size(); ++i) {
        add(*packs[i]);
        add(*gifts[i + 2]);
    }
    _steps.back()->HideArrow();
}

std::size_t CascadeSpecialOfferWindow::Next() const {
    const auto* offer = TheOffer<CascadeSpecialOfferController>();
    const auto isOpen = [offer](const Ref<CascadeItem>& step) {
        return offer && !offer->TestSubItemBought(step->ItemType(), step->Id());
    };
    return static_cast<std::size_t>(std::ranges::find_if(_steps, isOpen) - _steps.begin());
}

void CascadeSpecialOfferWindow::Refresh() {
    using EState = CascadeItem::EState;
    const std::size_t next = _isComplete ? _steps.size() : Next();
    for (std::size_t i = 0; i < _steps.size(); ++i)
        _steps[i]->Show(i < next ? EState::Taken : i == next ? EState::Next : EState::Locked);
}

/// The one before it stays in sight.
void CascadeSpecialOfferWindow::ScrollToNext(float seconds) {
    constexpr float SEEN = 4; // steps
    const float last = std::max(1.0f, static_cast<float>(_steps.size()) - SEEN);
    const float place = std::clamp((static_cast<float>(Next()) - 1) / last, 0.0f, 1.0f);
    _scrolling.Kill();
    _scrolling =
        Ui::DOVerticalNormalizedPosDbg(*_scrollRect, "CascadeSpecialOfferWindow::ScrollToNext", 1 - place, seconds);
}

void CascadeSpecialOfferWindow::AttachListeners() {
    OfferWindow::AttachListeners();
    for (const auto& step : _steps)
        ListenTo(step->Button(), Bind(this, [this, step](Ui::BaseButton&) { OnStepClick(*step); }));
}

void CascadeSpecialOfferWindow::OnCompleteShowing() {
    constexpr float TIME = 0.6f;
    OfferWindow::OnCompleteShowing();
    if (!_steps.empty()) ScrollToNext(TIME);
}

void CascadeSpecialOfferWindow::OnStepClick(const CascadeItem& step) {
    const auto* offer = TheOffer<CascadeSpecialOfferController>();
    if (!offer || Next() >= _steps.size() || _steps[Next()].TryGet() != &step) return;
    Sell(step.MakePurchase(offer->placeForLogging), Bind(this, [this, kind = step.ItemType(), id = step.Id()] {
             if (auto* running = TheOffer<CascadeSpecialOfferController>())
                 _isComplete = running->OnSubItemBought(kind, id);
         }));
}

/// The next one opens when the last has flown to its place.
void CascadeSpecialOfferWindow::OnSold(const Drops& goods) {
    ShowGoods(goods, Bind(this, &CascadeSpecialOfferWindow::OnShown));
}

void CascadeSpecialOfferWindow::OnShown() {
    constexpr float TIME = 0.2f;
    Refresh();
    if (_isComplete) Close();
    else ScrollToNext(TIME);
}

void CascadeSpecialOfferWindow::ClearOnDestroy(bool restart) {
    _scrolling.Kill();
    OfferWindow::ClearOnDestroy(restart);
}

} // namespace Quillmont::Game
