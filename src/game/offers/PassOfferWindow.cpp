#include "game/offers/PassOfferWindow.h"
#include "platform/scene/FieldCodecs.h"

namespace Quillmont::Game {

using namespace Platform;

DECLARE_COMPONENT(PassOfferWindow, OfferWindow) {}

SceneObject* PassOfferWindow::PutUp(std::string_view templateName, Transform& place) {
    const auto made = Art<Template>(templateName);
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
