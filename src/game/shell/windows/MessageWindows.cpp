/*
 * Turns named fields into the long positional argument lists of the alert and confirm windows, so
 * that callers need not count flags. The specific openers fill an Alert or a Question and pass it
 * to one of the two general functions. Failures during the start take another path: they fall back
 * to the overlay of the root content, and with no overlay they log and run the callback so that
 * the caller can go on.
 */
#include "game/shell/windows/MessageWindows.h"
#include "base/Text.h"
#include "core/logging/Debug.h"
#include "game/shell/GameWindowManager.h"
#include "game/shell/windows/WindowText.h"
#include "ui/framework/RootContent.h"

namespace Quillmont::Game {

// One isClosable fills two slots, the tap beside the window and the back key, so the two cannot
// differ here. The nulls leave out the picture and the end callback.
Ui::Window* OpenAlertWindow(Alert alert, bool useQueue) {
    return AlertWindowEntry(std::move(alert.title), std::move(alert.description), std::move(alert.okLabel),
                            std::move(alert.okClick), nullptr, alert.isClosable, nullptr, alert.isClosable, useQueue);
}

Ui::Window* OpenConfirmWindow(Question question, bool useQueue) {
    return ConfirmWindowEntry(
        std::move(question.title), std::move(question.description), std::move(question.cancelLabel),
        std::move(question.confirmLabel), std::move(question.cancelClick), std::move(question.confirmClick),
        question.closedByHiderClick, question.skipIsConfirm, question.isSwapButtonColors, useQueue);
}

Ui::Window* OpenSessionErrorWindow(Base::Action<> okClick, bool useQueue) {
    return OpenAlertWindow({WindowText("sessionErrorWindow.title"), WindowText("sessionErrorWindow.description"),
                            WindowText("sessionErrorWindow.okBtn"), std::move(okClick), true},
                           useQueue);
}

// Has the texts of the session error above, but isClosable keeps its default of false, so neither
// a tap beside it nor the back key closes it.
Ui::Window* OpenWebSessionErrorWindow(Base::Action<> okClick, bool useQueue) {
    return OpenAlertWindow({WindowText("sessionErrorWindow.title"), WindowText("sessionErrorWindow.description"),
                            WindowText("sessionErrorWindow.okBtn"), std::move(okClick)},
                           useQueue);
}

Ui::Window* OpenAppVersionErrorWindow(const std::string& title, const std::string& description,
                                      const std::string& okBtn, Base::Action<> okClick, bool useQueue) {
    return OpenAlertWindow({title, description, okBtn, std::move(okClick)}, useQueue);
}

Ui::Window* OpenDiskFullAlert(Base::Action<> okClick, const std::string& title, const std::string& description,
                              const std::string& okBtn, bool useQueue) {
    return OpenAlertWindow({title, description, okBtn, std::move(okClick)}, useQueue);
}

Ui::Window* OpenLibraryUpdateWindow(const std::string& title, const std::string& description, const std::string& okBtn,
                                    const std::string& cancelBtn, Base::Action<> cancelClick,
                                    Base::Action<> confirmClick, bool isSwap, bool useQueue) {
    // Labels change order here: the parameters bring okBtn before cancelBtn, while Question wants
    // the cancel label first. The true and false after the clicks let a tap beside it cancel and
    // keep skipping from confirming.
    return OpenConfirmWindow(
        {title, description, cancelBtn, okBtn, std::move(cancelClick), std::move(confirmClick), true, false, isSwap},
        useQueue);
}

Ui::Window* OpenDebugConfirmWindow(const std::string& message, Base::Action<> onConfirmed, Base::Action<> onCanceled,
                                   bool useQueue) {
    // The callbacks trade places, since Question takes the cancel click first. The labels are
    // literals and do not go through WindowText.
    return OpenConfirmWindow({"", message, "#Отмена", "#OK", std::move(onCanceled), std::move(onConfirmed)}, useQueue);
}

void OpenAlert(Base::Action<> callback, bool useQueue) {
    Ui::RootContent* content = Ui::RootContent::TryGet();
    // The order matters: IWindowGame is asked only once a window manager exists. The proper window
    // also needs texts and a factory for the main UI, and if one of these is missing the overlay
    // is tried.
    if (GameWindowManager::TryGet() && IWindowGame::Get().HasTexts() &&
        IWindowGame::Get().Factory(EWindowSource::MainUi, {}, nullptr)) {
        OpenInternetAlertWindow(std::move(callback), useQueue);
    } else if (content && content->fatalErrorOverlay) {
        // The overlay expects an error code and this alert has none, so 0 is passed.
        content->fatalErrorOverlay->Show(0, std::move(callback));
    } else {
        Core::Debug::LogError("cant show alert");
        // Runs before OpenAlert returns, so callers must be ready for their callback to come
        // within the call.
        callback();
    }
}

void OpenFatalErrorWindow(int errorCode, Base::Action<> onOkClick) {
    Ui::RootContent* content = Ui::RootContent::TryGet();
    // Returning here keeps the callback, already moved away, from being used again below.
    if (content && content->fatalErrorOverlay) return content->fatalErrorOverlay->Show(errorCode, std::move(onOkClick));
    // With no overlay the code survives only in the log: 7 gives "cant show fatal error 7".
    Core::Debug::LogError(Base::Format("cant show fatal error {0}", errorCode));
    onOkClick();
}

} // namespace Quillmont::Game
