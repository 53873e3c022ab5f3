#pragma once
#include "game/shell/WindowEntry.h"

namespace Quillmont::Platform {
class Sprite;
}

/// Alerts and questions.
namespace Quillmont::Game {

/// Title, text, button, its click, a picture, whether a tap beside it closes it, its end, whether the back key does.
inline constexpr WindowEntry<std::string, std::string, std::string, Base::Action<>,
                             std::shared_ptr<const Platform::Sprite>, bool, Base::Action<>, bool>
    AlertWindowEntry{"AlertWindow"};
struct Alert {
    std::string title, description, okLabel;
    Base::Action<> okClick;
    bool isClosable = false;
};
Ui::Window* OpenAlertWindow(Alert alert, bool useQueue);

/// Title, text, to cancel, to confirm, their clicks, whether a tap beside it cancels, whether developers who skip
/// confirm, whether the buttons change their colours.
inline constexpr WindowEntry<std::string, std::string, std::string, std::string, Base::Action<>, Base::Action<>, bool,
                             bool, bool>
    ConfirmWindowEntry{"ConfirmWindow"};
struct Question {
    std::string title, description, cancelLabel, confirmLabel;
    Base::Action<> cancelClick, confirmClick;
    bool closedByHiderClick = true, skipIsConfirm = false, isSwapButtonColors = false;
};
Ui::Window* OpenConfirmWindow(Question question, bool useQueue);

inline constexpr WindowEntry<Base::Action<>> OpenInternetAlertWindow{"InternetAlertWindow"};
inline constexpr WindowEntry<Base::Action<>> OpenWebInternetAlertWindow{"WebInternetAlertWindow"};
inline constexpr WindowEntry<Base::Action<>, int> OpenWebLevelAlertWindow{"WebLevelAlertWindow"};
inline constexpr WindowEntry<Base::Action<>> OpenWebGLWaitForResponseWindow{"WebGLWaitForResponseWindow",
                                                                            EWindowQueue::Never};
inline constexpr WindowEntry<Base::Action<Base::Action<bool>>> OpenWebGLAlertWindow{"WebGLAlertWindow",
                                                                                    EWindowQueue::Never};
Ui::Window* OpenSessionErrorWindow(Base::Action<> okClick, bool useQueue);
Ui::Window* OpenWebSessionErrorWindow(Base::Action<> okClick, bool useQueue);
Ui::Window* OpenAppVersionErrorWindow(const std::string& title, const std::string& description,
                                      const std::string& okBtn, Base::Action<> okClick, bool useQueue);
Ui::Window* OpenDiskFullAlert(Base::Action<> okClick, const std::string& title, const std::string& description,
                              const std::string& okBtn, bool useQueue);
Ui::Window* OpenLibraryUpdateWindow(const std::string& title, const std::string& description, const std::string& okBtn,
                                    const std::string& cancelBtn, Base::Action<> cancelClick,
                                    Base::Action<> confirmClick, bool isSwap, bool useQueue);
Ui::Window* OpenDebugConfirmWindow(const std::string& message, Base::Action<> onConfirmed, Base::Action<> onCanceled,
                                   bool useQueue);

/// Tells of a failure at any stage of the start. One click answers everybody who has asked.
void OpenAlert(Base::Action<> callback, bool useQueue);
void OpenFatalErrorWindow(int errorCode, Base::Action<> onOkClick = nullptr);

} // namespace Quillmont::Game
