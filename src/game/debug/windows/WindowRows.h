#pragma once
#include "game/debug/windows/WindowCatalogue.h"
#include "game/shell/WindowEntry.h"

/// The gallery's list of windows, a file for each subject: as the headers in `shell/windows`.
namespace Quillmont::Game {

std::vector<WindowRow> LevelWindowRows();
std::vector<WindowRow> HomeWindowRows();
std::vector<WindowRow> ShopWindowRows();
std::vector<WindowRow> AccountWindowRows();
std::vector<WindowRow> MessageWindowRows();
std::vector<WindowRow> RatingWindowRows();
std::vector<WindowRow> EventWindowRows();
std::vector<WindowRow> OfferWindowRows();
std::vector<WindowRow> PassWindowRows();
std::vector<WindowRow> RunnerWindowRows();

/// The sample takes the place of the first arguments.
template<class... Args, class Open, class... Sample>
void OpenWith(const Open& open, bool useQueue, Sample... sample) {
    std::tuple<std::decay_t<Args>...> args;
    if constexpr (std::is_same_v<std::tuple_element_t<sizeof...(Args) - 1, decltype(args)>, bool>)
        std::get<sizeof...(Args) - 1>(args) = useQueue;
    [&]<std::size_t... I>(std::index_sequence<I...>) { ((std::get<I>(args) = std::move(sample)), ...); }
    (std::index_sequence_for<Sample...>());
    std::apply(open, std::move(args));
}
template<class... Args, class... Sample>
void OpenRow(const WindowEntry<Args...>& entry, bool useQueue, Sample... sample) {
    OpenWith<Args..., bool>(entry, useQueue, std::move(sample)...);
}
template<class... Args, class... Sample>
void OpenRow(Ui::Window* (*open)(Args...), bool useQueue, Sample... sample) {
    OpenWith<Args...>(open, useQueue, std::move(sample)...);
}

/// `WINDOW_ROW(OpenShopWindow, 120)`: the operation, and a sample of its first arguments if it cannot do without.
#define WINDOW_ROW(operation, ...)                                                                                     \
    {                                                                                                                  \
#operation, [](bool useQueue) { OpenRow(operation, useQueue __VA_OPT__(, ) __VA_ARGS__); }                     \
    }

} // namespace Quillmont::Game
