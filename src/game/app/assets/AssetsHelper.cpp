/*
 * Reads two JSON lists of the bundles and films that came with the game and answers questions
 * about them by path or by id. Init loads the lists one after the other into a shared static state
 * and calls back when both are there. The lookups throw until then, so Init has to finish before
 * the first of them.
 */
#include "game/app/assets/AssetsHelper.h"
#include "core/logging/Debug.h"
#include "game/shell/AppContent.h"
#include "platform/files/Files.h"
#include "platform/net/WebRequest.h"
#include <algorithm>

namespace Quillmont::Game {

using namespace Platform;

void BundlesCacheInfo::BundleInfo::Fields(Base::JsonFields& fields) { fields("id", id)("fileName", fileName); }
void BundlesCacheInfo::Fields(Base::JsonFields& fields) { fields("bundles", bundles); }
// These keys are part of the file format: the film list is read from "Clips" with a capital
// letter, the bundle list from "bundles".
void ClipsCacheInfo::ClipInfo::Fields(Base::JsonFields& fields) {
    fields("id", id)("startFileName", startFileName)("finishFileName", finishFileName);
}
void ClipsCacheInfo::Fields(Base::JsonFields& fields) { fields("Clips", clips); }

AssetsHelper::State& AssetsHelper::Shared() {
    static State state;
    return state;
}

void AssetsHelper::Reset() { Shared() = {}; }

void AssetsHelper::LoadTextFile(const std::string& address, const Base::Action<std::optional<std::string>>& onDone) {
    const auto request = WebRequest::Get(address);
    // The handler holds a plain pointer, because a shared one stored in the request itself would
    // keep the request alive for good.
    request->WhenDone([onDone, request = request.get()] {
        const bool isThere = request->Result() == WebRequest::EResult::Success;
        onDone(isThere ? std::optional(request->Body()) : std::nullopt);
    });
    request->Send();
}

template<class Info>
void AssetsHelper::LoadInfo(const std::string& fileName, const char* util, std::optional<Info>& info,
                            const Base::Action<>& onDone) {
    // The target is captured by reference. That works because it lies in the static state, which
    // outlives the request.
    LoadTextFile(Files::ShippedFolder() + "/" + fileName, [=, &info](const std::optional<std::string>& text) {
        try {
            if (text && !text->empty()) info = Base::FromJson<Info>(*text);
        } catch (const Base::Error& error) {
            // Broken JSON leaves the list unset, so it ends in the same fatal error as a missing
            // or empty file.
            Core::Debug::LogError(error.Message());
        }
        if (info) return onDone();
        Core::Debug::LogErrorFormat(
            "'{0}' is not found in StreamingAssets!\nUse '{1} Updater' util to generate this file.", fileName, util);
        if (auto* content = AppContent::TryGet()) content->ShowFatalError(0); // else the bar would stand still for ever
    });
}

void AssetsHelper::Init(const Base::Action<>& onDone) {
    // The flag is set before loading starts, so a second call throws even while the first is still
    // waiting for its files.
    if (std::exchange(Shared().initCalled, true)) throw Base::Error("AssetsHelper already initialized!");
    LoadInfo("BundlesCacheInfo.txt", "Bundles", Shared().cacheInfo,
             [onDone] { LoadInfo("ClipsCacheInfo.txt", "Video Clips", Shared().clipsCacheInfo, onDone); });
}

const AssetsHelper::State& AssetsHelper::CheckReady() {
    const State& state = Shared();
    if (!state.cacheInfo || !state.clipsCacheInfo) throw Base::Error("AssetsHelper must be initialized before usage!");
    return state;
}

// Paths must match exactly, and an empty one is never found. For bundles isStart has no effect.
bool AssetsHelper::CheckUrlInStreamingAssets(const std::string& path, bool isClip, bool isStart) {
    const State& state = CheckReady();
    if (path.empty()) return false;
    if (!isClip)
        return std::ranges::any_of(state.cacheInfo->bundles, [&](const auto& info) { return info.fileName == path; });
    const auto file = isStart ? &ClipsCacheInfo::ClipInfo::startFileName : &ClipsCacheInfo::ClipInfo::finishFileName;
    return std::ranges::find(state.clipsCacheInfo->clips, path, file) != state.clipsCacheInfo->clips.end();
}

// A film that is listed without a file name gives an empty string, while an unknown id gives no
// value.
std::optional<std::string> AssetsHelper::TryGetUrlInStreamingAssets(int id, bool isClip, bool isStart) {
    const State& state = CheckReady();
    if (isClip) {
        for (const auto& clip : state.clipsCacheInfo->clips)
            if (clip.id == id) return isStart ? clip.startFileName : clip.finishFileName;
        return std::nullopt;
    }
    for (const auto& bundle : state.cacheInfo->bundles)
        if (bundle.id == id) return bundle.fileName;
    return std::nullopt;
}

} // namespace Quillmont::Game
