/*
 * Fills a message box with localised texts, or with built-in English ones when those are empty,
 * and collects the callbacks of its callers. Show may run several times before a click; OnClick
 * then hides the box and answers all that were collected.
 */
#include "ui/framework/overlays/FatalErrorOverlay.h"
#include "platform/scene/FieldCodecs.h"
#include "ui/framework/IUiGame.h"

namespace Quillmont::Ui {

DECLARE_COMPONENT(FatalErrorOverlay, Component) {
    type.Field("title", &FatalErrorOverlay::_title)
        .Field("subtitle", &FatalErrorOverlay::_subtitle)
        .Field("btn", &FatalErrorOverlay::_btn);
}

void FatalErrorOverlay::Show(int errorCode, Action<> callback) {
    const auto own = [](std::string_view place) {
        return IUiGame::Get().Text("windows.fatalErrorWindow." + std::string(place));
    };
    std::string title = own("title"), text = own("description"), button = "Ok";
    // One empty text is enough to use the built-in wording, with "Ok" on the button; code 7 then
    // reads "Fatal error code: 7".
    if (title.empty() || text.empty()) {
        title = "Error";
        text = errorCode != 0 ? "Fatal error code: " : "An error has occurred";
    } else {
        button = own("okBtn");
        if (errorCode == 0) text = own("descriptionWithoutError");
    }
    if (errorCode != 0) text += std::to_string(errorCode);
    if (errorCode == NO_INTERNET_CODE) text += "\nNo internet connection";

    _title->SetText(title);
    _subtitle->SetText(text);
    _btn->SetText(button);
    _btn->Owner().SetActive(static_cast<bool>(callback));
    Owner().SetActive(true);
    if (!callback) return;
    _callbacks.push_back(std::move(callback));
    // Removed first, so that repeated calls don't stack up listeners.
    _btn->RemoveClickListener(Bind(this, &FatalErrorOverlay::OnClick));
    _btn->AddClickListener(Bind(this, &FatalErrorOverlay::OnClick));
}

void FatalErrorOverlay::OnClick(BaseButton&) {
    Owner().SetActive(false);
    // The list is emptied before the calls, so a callback that shows the overlay again queues for
    // the next click.
    for (const Action<>& callback : std::exchange(_callbacks, {})) callback();
}

} // namespace Quillmont::Ui
