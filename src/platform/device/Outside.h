#pragma once
#include "base/Callback.h"
#include <memory>
#include <string>

namespace Quillmont::Platform {

/// What the game asks of the system around it. Without a window it only notes in the log that it was asked, and
/// answers. Tests take its place to see what was asked.
class Outside {
public:
    virtual ~Outside() = default;

    /// In the program that the system has for it: a page, a shop, a letter. Never through a shell, and no other kinds
    /// of addresses.
    virtual void OpenUrl(const std::string& address);
    virtual void PushToClipboard(const std::string& text);
    /// Needs no scene. One button; `onOkBtnClick` hears of it.
    virtual void ShowAlert(const std::string& title, const std::string& message, const std::string& okBtnText,
                           Base::Action<> onOkBtnClick);
    /// The shop's own window for ratings. Nobody tells whether the player saw it.
    virtual void RequestReview();
    virtual bool IsAppInstalled(const std::string& packageName) const;
    /// For advertisements; empty when the player has none, or does not want it known.
    virtual std::string RequestAdvertisingIdentifier() const;

    static Outside& Get();
    static void Set(std::unique_ptr<Outside> other); ///< none: the system again
};

} // namespace Quillmont::Platform
