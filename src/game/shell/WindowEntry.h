#pragma once
#include "game/shell/IWindowGame.h"
#include "ui/framework/windows/PlainWindow.h"
#include "ui/framework/windows/WindowManager.h"

namespace Quillmont::Game {

/// Which template a window is made from, and by which name it is kept.
struct WindowAsset {
    std::string_view name;
    EWindowSource source = EWindowSource::MainUi;
    BankType offer{}; ///< whose bundle it is in
    const BattlePass* battlePass = nullptr;
    std::string_view templateName = {}; ///< when it is not the name
};

enum class EWindowQueue { AsAsked, Never };

/// One window of the game that anybody may open: `OpenLivesBuyWindow(onComplete, true)`. It takes what the window's
/// `Load` takes, and whether it waits for its turn. The entries stand in `shell/windows`, a header for each subject: so
/// lower rooms can open the windows of higher ones, and a new window compiles only what has to do with its subject.
///
/// The window's class derives from `LoaderOf` its entry. While there is no such window a plain frame stands in, and
/// answers the first callback when it closes.
///
/// Windows wait in the queue, and whoever opened them may be gone when they come: so they take values, shared pointers
/// and references that know when their object is gone. Only items of the library are handed over by address.
template<class... Args>
class WindowEntry {
public:
    using Loader = Ui::IWindowLoader<Args...>;

    constexpr WindowEntry(std::string_view name, EWindowSource source = EWindowSource::MainUi) : _asset{name, source} {}
    constexpr WindowEntry(std::string_view name, BankType offer) : _asset{name, EWindowSource::Offer, offer} {}
    constexpr WindowEntry(std::string_view name, EWindowQueue queue) : _asset{name}, _queue(queue) {}

    Ui::Window* operator()(Args... args, bool useQueue) const {
        return Open(_asset, useQueue && _queue == EWindowQueue::AsAsked, std::move(args)...);
    }
    /// For those whose asset depends on more than the entry.
    static Ui::Window* Open(const WindowAsset& asset, bool useQueue, Args... args);

private:
    WindowAsset _asset;
    EWindowQueue _queue = EWindowQueue::AsAsked;
};

/// What a window is that this entry opens:
/// `class LivesBuyWindow final : public Ui::Window, public LoaderOf<OpenLivesBuyWindow>`.
template<const auto& ENTRY>
using LoaderOf = typename std::remove_cvref_t<decltype(ENTRY)>::Loader;

/// What all entries have in common.
class WindowOpener {
public:
    /// The window is there, and not on the screen any more if it was closing. `copy` is 0 but for those of which
    /// several may be needed at once.
    static Ui::Window& Take(const WindowAsset& asset, int copy);
    static Ui::Window* Show(Ui::Window& window, bool useQueue);
    [[noreturn]] static void FailToLoad(const Ui::Window& window);

    /// Does what the player does who closes a window without having chosen anything.
    template<class... Args>
    static Base::Action<> Refusal(const Args&... args) {
        Base::Action<> refusal;
        (AddRefusal(refusal, args), ...);
        return refusal;
    }

private:
    template<class T>
    static void AddRefusal(Base::Action<>&, const T&) {}
    template<class... Params>
    static void AddRefusal(Base::Action<>& refusal, const Base::Action<Params...>& callback) {
        if constexpr ((!std::is_reference_v<Params> && ...)) // others tell what was chosen
            if (!refusal && callback) refusal = [callback] { callback(Params()...); };
    }
};

template<class... Args>
Ui::Window* WindowEntry<Args...>::Open(const WindowAsset& asset, bool useQueue, Args... args) {
    const Ui::WindowManager::OpeningScope scope;
    Ui::Window* window = nullptr;
    Loader* loader = nullptr;
    int copy = 0;
    do {
        window = &WindowOpener::Take(asset, copy++);
        loader = dynamic_cast<Loader*>(window);
    } while (loader && !loader->IsFreeFor(typename Loader::Arguments(args...)));
    if (loader) loader->Load(std::move(args)...);
    else if (auto* plain = dynamic_cast<Ui::PlainWindow*>(window)) plain->Load(WindowOpener::Refusal(args...));
    else WindowOpener::FailToLoad(*window);
    return WindowOpener::Show(*window, useQueue);
}

} // namespace Quillmont::Game
