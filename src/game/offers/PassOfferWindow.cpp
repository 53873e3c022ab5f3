#include "game/offers/PassOfferWindow.h"
#include "game/player/library/LocaleLibrary.h"
#include "platform/assets/Bundle.h"
#include "platform/draw/Sprite.h"
#include "platform/scene/FieldCodecs.h"

namespace Quillmont::Game {

using namespace Platform;

DECLARE_COMPONENT(PassOfferWindow, OfferWindow) {
    type.Field("sale", &PassOfferWindow::_sale).Field("saleLabel", &PassOfferWindow::_saleLabel);
}

void PassOfferWindow::ShowDiscount() const {
    _sale->SetActive(Pack().discount >= 1);
    _saleLabel->SetText(Base::Format("{0}{1}", Pack().discount, LocaleLibrary::Text("shared.sale")));
}

std::shared_ptr<const Sprite> PassOfferWindow::Picture(std::string_view name) const {
    const auto* offer = TheOffer<BaseSpecialOfferController>();
    return offer && offer->Factory() ? offer->Factory()->Find<Sprite>(name) : nullptr;
}

SceneObject* PassOfferWindow::PutUp(std::string_view templateName, Transform& place) {
    const auto* offer = TheOffer<BaseSpecialOfferController>();
    const auto made = offer && offer->Factory() ? offer->Factory()->Find<Template>(templateName) : nullptr;
    return made ? _putUp.emplace_back(made->Instantiate(&place)).TryGet() : nullptr;
}

/// A pass needs no party of its own: what it brings is taken in its window.
void PassOfferWindow::OnSold(const Drops& goods) {
    if (goods.IsEmpty()) Close();
    else OfferWindow::OnSold(goods);
}

void PassOfferWindow::ClearOnDestroy(bool restart) {
    for (const auto& part : std::exchange(_putUp, {}))
        if (part) part->Destroy();
    OfferWindow::ClearOnDestroy(restart);
}

} // namespace Quillmont::Game
