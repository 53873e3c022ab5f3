/*
 * Shows a message with a button that leads to the players' group when the client's settings name
 * one. Load works out the way there and picks the button's text by the result; a click then closes
 * the window, runs the caller's callback and follows the way that Load kept.
 */
#include "game/ui/level/LastLevelWindow.h"
#include "core/logging/Debug.h"
#include "game/player/library/ControlLibrary.h"
#include "game/services/social/SocialLoginHelper.h"
#include "game/shell/ITestMachine.h"
#include "platform/device/Outside.h"
#include "platform/scene/FieldCodecs.h"

namespace Quillmont::Game {

using Base::Action;
using Base::Bind;

DECLARE_COMPONENT(LastLevelWindow, Ui::Window) {
    type.Field("subtitle", &LastLevelWindow::_subtitle).Field("groupBtn", &LastLevelWindow::_groupBtn);
}

Action<> LastLevelWindow::WayToGroup() {
    const std::string &id = ControlLibrary::Client()->groupFbId, &link = ControlLibrary::Client()->groupLink;
    Core::Debug::Log("MG-17619 GetGroupTransition click groupId" + id);
    if (!id.empty()) return [id] { SocialLoginHelper::OpenGroupId(id); };
    Core::Debug::Log("MG-17619 GetGroupTransition click groupLink" + link);
    if (link.starts_with("http://") || link.starts_with("https://"))
        return [link] { Platform::Outside::Get().OpenUrl(link); };
    if (!link.empty()) Core::Debug::LogWarning("the group's address is none of the web: " + link);
    Core::Debug::Log("MG-17619 GetGroupTransition click null");
    return nullptr;
}

void LastLevelWindow::Load(std::string title, std::string subtitle, std::string okBtn, std::string okNoTransitionBtn,
                           Action<> callback) {
    Dummy().title->SetText(title);
    _subtitle->SetText(subtitle);
    _toGroup = WayToGroup();
    _groupBtn->SetText(_toGroup ? okBtn : okNoTransitionBtn);
    _callback = std::move(callback);
}

void LastLevelWindow::AttachListeners() {
    Window::AttachListeners();
    ListenTo(*_groupBtn, Bind(this, &LastLevelWindow::OnGroupClick));
}

void LastLevelWindow::OnCompleteShowing() {
    Window::OnCompleteShowing();
    ITestMachine::Get().CompletedTM();
}

void LastLevelWindow::OnGroupClick(Ui::BaseButton&) {
    // Moved out of the member before Close, so one Load hands its callback out only once.
    const Action<> callback = std::exchange(_callback, nullptr);
    Close();
    callback();
    _toGroup();
}

} // namespace Quillmont::Game
