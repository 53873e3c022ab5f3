#pragma once
#include "platform/assets/BundleRequest.h"

namespace Quillmont::Game {

/// The line in which bundles wait for their download. Only so many are on their way at once; those in the cache go
/// through it, too.
class WebAssetBundleLoadingManager {
public:
    static constexpr int DEFAULT_MAX_ACTIVE_PROCESS_COUNT = 16;
    using BundleRef = std::shared_ptr<Platform::Bundle>;
    using RequestRef = std::shared_ptr<Platform::BundleRequest>;

    /// `onDone` gets the bundle, or none and what went wrong. `onStartRequest` hears of the request before it is sent.
    static void AddRequestWithContent(std::string uri, int bundleId, std::uint32_t version, std::uint32_t crc,
                                      Base::Action<BundleRef, const std::string&> onDone,
                                      Base::Action<RequestRef> onStartRequest);
    /// Only stores it.
    static void AddRequestWithoutContent(std::string uri, int bundleId, std::uint32_t version, std::uint32_t crc,
                                         Base::Action<bool, const std::string&> onDone,
                                         Base::Action<RequestRef> onStartRequest);
    /// Nobody hears of the request any more, and the next one gets its place.
    static void Abort(Platform::BundleRequest& request);
    static void AbortAll(); ///< for the end of the program

    static int MaxActiveProcessCount();
    static void SetMaxActiveProcessCount(int count); ///< below 1: the default

private:
    struct Request;
    struct State;
    static State& Shared();
    static void Add(Request request);
    static void TryStartNext();
    static void Start(const Request& request);
    static void OnEnded(const Request& request, Platform::BundleRequest& web);
    static void Release(Platform::BundleRequest& web);
};

} // namespace Quillmont::Game
