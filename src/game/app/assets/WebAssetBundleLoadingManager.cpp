/*
 * Lets bundle requests wait in a queue and sends them in the order they came, while a limit holds
 * down how many are under way. Add puts a request at the back and TryStartNext takes one from the
 * front, provided the cache is ready and a place is free. Start occupies the place, and Release
 * gives it back after an end or an abort and calls TryStartNext again. The queue and the places
 * lie in one shared State without a lock, so all calls belong on one thread.
 */
#include "game/app/assets/WebAssetBundleLoadingManager.h"
#include "core/logging/Debug.h"
#include "core/scheduler/Juggler.h"
#include "platform/assets/BundleCache.h"
#include <deque>
#include <set>

namespace Quillmont::Game {

using namespace Platform;

// `needGetContent` decides which of the two done callbacks is set; the other is null. OnEnded goes
// by the same flag, so the two must agree.
struct WebAssetBundleLoadingManager::Request {
    std::string uri;
    int bundleId = 0;
    std::uint32_t version = 0, crc = 0;
    bool needGetContent = false;
    Base::Action<BundleRef, const std::string&> onDoneLoad;
    Base::Action<bool, const std::string&> onDoneDownload;
    Base::Action<RequestRef> onStartRequest;
};

struct WebAssetBundleLoadingManager::State {
    std::deque<Request> requests;
    std::set<BundleRequest*> active;
    bool waitingForCachingIsInProgress = false;
    int maxActiveProcessCount = DEFAULT_MAX_ACTIVE_PROCESS_COUNT;
};

WebAssetBundleLoadingManager::State& WebAssetBundleLoadingManager::Shared() {
    // The state is never destroyed, so calls that come while other static objects are being torn
    // down still find it.
    static auto* state = new State;
    return *state;
}

int WebAssetBundleLoadingManager::MaxActiveProcessCount() { return Shared().maxActiveProcessCount; }
// A new limit is read at the next start. Lowering it from 16 to 4 stops nothing: running requests
// finish, and new ones wait until fewer than 4 are left.
void WebAssetBundleLoadingManager::SetMaxActiveProcessCount(int count) {
    Shared().maxActiveProcessCount = count < 1 ? DEFAULT_MAX_ACTIVE_PROCESS_COUNT : count;
}

void WebAssetBundleLoadingManager::AddRequestWithContent(std::string uri, int bundleId, std::uint32_t version,
                                                         std::uint32_t crc,
                                                         Base::Action<BundleRef, const std::string&> onDone,
                                                         Base::Action<RequestRef> onStartRequest) {
    Add({std::move(uri), bundleId, version, crc, true, std::move(onDone), nullptr, std::move(onStartRequest)});
}

void WebAssetBundleLoadingManager::AddRequestWithoutContent(std::string uri, int bundleId, std::uint32_t version,
                                                            std::uint32_t crc,
                                                            Base::Action<bool, const std::string&> onDone,
                                                            Base::Action<RequestRef> onStartRequest) {
    Add({std::move(uri), bundleId, version, crc, false, nullptr, std::move(onDone), std::move(onStartRequest)});
}

void WebAssetBundleLoadingManager::Add(Request request) {
    Shared().requests.push_back(std::move(request));
    TryStartNext();
}

namespace {

Routine WaitForCache(Base::Action<> onReady) {
    co_await WaitUntil{[] { return BundleCache::IsReady(); }};
    onReady();
}

} // namespace

/// At most one for each call.
void WebAssetBundleLoadingManager::TryStartNext() {
    State& state = Shared();
    if (!BundleCache::IsReady()) {
        // The first call that finds the cache not ready starts the routine, which calls back here
        // later. The flag keeps further calls from starting more of them.
        if (!std::exchange(state.waitingForCachingIsInProgress, true))
            Core::Juggler::StartRoutine(WaitForCache(&WebAssetBundleLoadingManager::TryStartNext));
        return;
    }
    state.waitingForCachingIsInProgress = false;
    if (static_cast<int>(state.active.size()) >= state.maxActiveProcessCount || state.requests.empty()) return;
    // The request is taken out of the queue before it starts, because its callbacks may add others
    // and so change the queue.
    const Request next = std::move(state.requests.front());
    state.requests.pop_front();
    Start(next);
}

void WebAssetBundleLoadingManager::Start(const Request& request) {
    const RequestRef web = BundleRequest::Get({request.uri, request.version, request.crc, request.needGetContent});
    // The place is taken before `onStartRequest` runs. If that callback aborts the request,
    // Release finds it here, frees the place and starts the next one, and the check below sees
    // that it must not be sent.
    Shared().active.insert(web.get());
    request.onStartRequest(web);
    if (!Shared().active.contains(web.get())) return; // whoever heard of it did not want it any more
    // The description is copied, since the caller's is gone by the time the answer comes. The web
    // request is captured as a plain pointer, so that its own handler doesn't keep it alive.
    web->WhenDone([request, web = web.get()] { OnEnded(request, *web); });
    web->Send();
}

void WebAssetBundleLoadingManager::OnEnded(const Request& request, BundleRequest& web) {
    const std::string& error = web.Fault();
    const BundleRef& bundle = web.Result();
    if (!request.needGetContent) {
        request.onDoneDownload(error.empty(), error);
    } else {
        request.onDoneLoad(bundle, error);
        if (error.empty() && !bundle)
            Core::Debug::LogErrorFormat("null web bundle loaded: uri={0}, bundle id: {1}", request.uri,
                                        request.bundleId);
    }
    // The place is given back after the callback, so a request added from within it still counts
    // this one as active.
    Release(web);
}

void WebAssetBundleLoadingManager::Release(BundleRequest& web) {
    // A request that has already given up its place erases nothing, so ending and aborting the
    // same one doesn't start two others.
    if (Shared().active.erase(&web) != 0) TryStartNext();
}

void WebAssetBundleLoadingManager::Abort(BundleRequest& request) {
    request.Abort();
    Release(request);
}

void WebAssetBundleLoadingManager::AbortAll() {
    // The queue and the active set are emptied before the first abort, so a Release set off by it
    // finds nothing to free or start. The callbacks of requests still in the queue are dropped
    // without being called.
    Shared().requests.clear();
    for (Platform::BundleRequest* request : std::exchange(Shared().active, {})) request->Abort();
}

} // namespace Quillmont::Game
