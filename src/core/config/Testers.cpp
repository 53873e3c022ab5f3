/*
 * Two flags last for the run: a confirmation opens the tools at once, but stored overrides count
 * only after NoteRestart has copied it.
 */
#include "core/config/Testers.h"
#include "platform/device/Device.h"

namespace Quillmont::Core {
namespace {

bool isConfirmed = false, hasRestarted = false;

} // namespace

bool Testers::MayUseTools() { return isConfirmed || Platform::Device::IsDevelopmentBuild(); }

void Testers::ConfirmAdmin() {
    // Set before the event, so handlers already see the tools open; repeated confirmations raise
    // nothing.
    if (std::exchange(isConfirmed, true)) return;
    OnConfirmed().Raise();
}

Base::Event<>& Testers::OnConfirmed() {
    static Base::Event<> event;
    return event;
}

bool Testers::OverridesCount() { return hasRestarted || Platform::Device::IsDevelopmentBuild(); }

void Testers::NoteRestart() { hasRestarted |= isConfirmed; }

void Testers::Reset() { isConfirmed = hasRestarted = false; }

} // namespace Quillmont::Core
