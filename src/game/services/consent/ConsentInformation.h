#pragma once
#include "base/Callback.h"
#include <memory>
#include <string>
#include <vector>

namespace Quillmont::Game {

/// The kit that asks players whether advertisements may be chosen for them, where the law wants that. This one stands
/// in for it, in a country where nobody has to ask.
class ConsentSdk {
public:
    enum class EStatus { Unknown = 0, NotRequired = 1, Required = 2, Obtained = 3 };
    using OnDone = Base::Action<const std::string&>; ///< once, maybe on another thread: what went wrong, or nothing
    virtual ~ConsentSdk() = default;

    struct Parameters {
        bool isInEea = false; ///< developers see what players in Europe see, on these devices
        std::vector<std::string> testDevices;
    };
    virtual void Update(const Parameters&, OnDone onDone) { onDone({}); }
    virtual EStatus Status() const { return EStatus::NotRequired; }
    virtual bool IsFormAvailable() const { return false; }
    virtual void LoadForm(OnDone onDone) { onDone({}); }
    virtual void ShowForm() {} ///< the one that was loaded
};

class ConsentInformation {
public:
    /// Whether the player can be shown the form again.
    static bool IsConsentFormAvailable();
    static void ShowConsentForm();
    /// Shows the form where one is needed, and does not wait for it: what the player chooses counts from the next
    /// start. `onDone` hears once whether advertisements may be chosen for him now.
    static void RequestConsent(const std::vector<std::string>& testDevices, Base::Action<bool> onDone);

    static void SetSdk(std::unique_ptr<ConsentSdk> sdk); ///< none: the stand-in again

private:
    static void LoadConsentForm();
};

} // namespace Quillmont::Game
