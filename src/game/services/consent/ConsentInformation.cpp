/*
 * Runs the consent kit through one replaceable object. RequestConsent updates the kit, starts
 * loading a form if there is one, and reports from the status read right after that. The form then
 * goes its own way, and its faults only reach the log.
 */
#include "game/services/consent/ConsentInformation.h"
#include "core/logging/Debug.h"
#include "platform/device/Device.h"

namespace Quillmont::Game {
namespace {

using EStatus = ConsentSdk::EStatus;

std::unique_ptr<ConsentSdk>& Sdk() {
    static std::unique_ptr<ConsentSdk> sdk = std::make_unique<ConsentSdk>();
    return sdk;
}

} // namespace

void ConsentInformation::SetSdk(std::unique_ptr<ConsentSdk> sdk) {
    // Null brings back the default kit, so Sdk() is never empty and the other methods use it
    // unchecked.
    Sdk() = sdk ? std::move(sdk) : std::make_unique<ConsentSdk>();
}

bool ConsentInformation::IsConsentFormAvailable() { return Sdk()->IsFormAvailable(); }

void ConsentInformation::ShowConsentForm() {
    Sdk()->LoadForm([](const std::string& fault) {
        if (fault.empty()) Sdk()->ShowForm();
        else Core::Debug::LogError("GoogleConsentInformation ShowConsentForm error:" + fault);
    });
}

void ConsentInformation::LoadConsentForm() {
    Sdk()->LoadForm([](const std::string& fault) {
        // Unlike ShowConsentForm, this shows the loaded form only if the status is Required at
        // that moment.
        if (!fault.empty()) Core::Debug::LogError("GoogleConsentInformation formError:" + fault);
        else if (Sdk()->Status() == EStatus::Required) Sdk()->ShowForm();
    });
}

/// An answer of the kit is no consent: the player may have refused, or not have been asked yet.
void ConsentInformation::RequestConsent(const std::vector<std::string>& testDevices, Base::Action<bool> onDone) {
    ConsentSdk::Parameters parameters;
    // Other builds keep the default parameters, so testDevices has no effect there.
    if (Platform::Device::IsDevelopmentBuild()) parameters = {true, testDevices};
    Sdk()->Update(parameters, [onDone](const std::string& fault) {
        if (!fault.empty()) {
            Core::Debug::LogError("GoogleConsentInformation error:" + fault);
            return onDone(false);
        }
        if (Sdk()->IsFormAvailable()) LoadConsentForm();
        const EStatus status = Sdk()->Status();
        onDone(status == EStatus::Obtained || status == EStatus::NotRequired);
    });
}

} // namespace Quillmont::Game
