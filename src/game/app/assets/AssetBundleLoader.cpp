/*
 * Fetches bundles from the shipped folder, from a local bake or from the server, and turns each
 * outcome into a remembered state plus an event. The two local loaders begin in their
 * constructors; the web loader begins with ProcessRequest, which passes the work to
 * WebAssetBundleLoadingManager. All of them report through SetComplete and SetError, so users need
 * not know where a bundle comes from. Bundles opened with OpenLasting are found again through a
 * static map of weak references.
 */
#include "game/app/assets/AssetBundleLoader.h"
#include "core/config/ConfigurationData.h"
#include "core/logging/Debug.h"
#include "core/server/RequestController.h"
#include "core/util/TimeUtil.h"
#include "game/app/assets/WebAssetBundleLoadingManager.h"
#include "platform/files/Files.h"

namespace Quillmont::Game {

using Base::Bind;
using Core::Debug;

void AssetBundleLoader::HandleOnStart(const Base::Action<RequestRef>& listener) {
    if (_isStart) listener(_request);
    else _onStartHandler.Add(listener);
}

void AssetBundleLoader::HandleOnComplete(const Base::Action<BundleRef>& listener) {
    if (_isComplete) listener(_loadedAssetBundle);
    else _onCompleteHandler.Add(listener);
}

void AssetBundleLoader::HandleOnError(const Base::Action<const std::string&>& listener) {
    if (_isError) listener(_errorText);
    else _onErrorHandler.Add(listener);
}

// The request is kept for listeners that come late and for Abort, which needs it to cancel the
// download.
void AssetBundleLoader::SetStart(RequestRef request) {
    _isStart = true;
    LoadingStartTimestamp = Core::TimeUtil::GetTimestampInMilliseconds();
    _request = std::move(request);
    _onStartHandler.Raise(_request);
}

// The state is set before the event is raised, so a listener added from inside a callback is
// answered at once. Clearing _isError lets a second attempt succeed after a failed one.
void AssetBundleLoader::SetComplete(BundleRef bundle) {
    _loadedAssetBundle = std::move(bundle);
    _isComplete = true;
    _isError = false;
    _onCompleteHandler.Raise(_loadedAssetBundle);
}

void AssetBundleLoader::SetError(const std::string& text) {
    _isComplete = false;
    _isError = true;
    _loadedAssetBundle.reset();
    _errorText = text;
    _onErrorHandler.Raise(_errorText);
}

void AssetBundleLoader::Abort() {
    // Only a download that has begun and has no outcome yet is cancelled.
    if (!_isError && !_isComplete && _request) WebAssetBundleLoadingManager::Abort(*_request);
    // Marks the loader as finished, so a second Abort does not cancel the same request again.
    _isComplete = true;
    Dispose();
}

// Drops the listeners for completion and errors without calling them. The state flags stay as they
// are.
void AssetBundleLoader::Dispose() {
    _loadedAssetBundle.reset();
    _onCompleteHandler.Clear();
    _onErrorHandler.Clear();
    _errorText.clear();
}

std::string LocalAssetBundleLoader::ShippedName(std::string binary) {
    std::ranges::replace(binary, '/', '_');
    // Only the last dash cuts: "a/b-c-12" becomes "bundles_a_b-c". Without a dash rfind gives
    // npos, and substr then keeps the whole name.
    const std::size_t end = binary.rfind('-');
    return "bundles_" + binary.substr(0, end);
}

// Weak references do not keep a bundle open; whoever holds the result of OpenLasting does. An
// entry whose bundle has gone stays in the map and locks to null.
std::map<std::string, std::weak_ptr<Platform::Bundle>>& LocalAssetBundleLoader::Lasting() {
    static std::map<std::string, std::weak_ptr<Platform::Bundle>> bundles;
    return bundles;
}

AssetBundleLoader::BundleRef LocalAssetBundleLoader::OpenLasting(const std::string& shippedName) {
    const auto bundle = Platform::Bundle::Open(Platform::Files::ShippedFolder() + "/" + shippedName);
    Lasting()[shippedName] = bundle;
    return bundle;
}

bool LocalAssetBundleLoader::IsLent(const Platform::Bundle& bundle) {
    // An expired entry gives a null pointer, which cannot equal the address of an existing bundle.
    return std::ranges::any_of(Lasting(), [&](const auto& entry) { return entry.second.lock().get() == &bundle; });
}

LocalAssetBundleLoader::LocalAssetBundleLoader(const std::string& binary)
    : _localBundleName(ShippedName(binary)), _path(Platform::Files::ShippedFolder() + "/" + _localBundleName) {
    // A lasting bundle that is still open is shared in place of opening its file again. No
    // listener can be registered yet at this point; HandleOnComplete answers from the stored state
    // later.
    if (const auto bundle = Lasting()[_localBundleName].lock()) {
        SetComplete(bundle);
        return;
    }
    const auto request = Platform::Bundle::OpenAsync(_path);
    // The callback captures a plain pointer, so it does not itself keep the request alive.
    request->WhenDone(Bind(this, [this, request = request.get()] { OnLoaded(request->result, request->Fault()); }));
}

/// A damaged file is a fault of the build; whoever waits has to hear of it all the same.
void LocalAssetBundleLoader::OnLoaded(BundleRef bundle, const std::string& fault) {
    if (_disposed) return;
    if (bundle) return SetComplete(std::move(bundle));
    Debug::LogErrorFormat(
        "Failed to load bundle: {0}.\nTry use 'Bundles Updater' util for local bundles updating.\n{1}", _path, fault);
    SetError(fault);
}

// This loader never calls SetStart, so Abort finds no request to cancel. The flag makes OnLoaded
// ignore a result that arrives after the disposal.
void LocalAssetBundleLoader::Dispose() {
    _disposed = true;
    AssetBundleLoader::Dispose();
}

namespace {

std::optional<std::string> TemporaryFile(const std::string& title) {
    return Platform::Files::Inside(Platform::Files::ShippedFolder() + "/bundles", title + ".bundle");
}

} // namespace

// The temporary bundle counts only while no server address is configured, even if its file exists.
bool LocalTempAssetBundleLoader::IsThere(const std::string& localBundleTitle) {
    const auto file = TemporaryFile(localBundleTitle);
    return file && Platform::Files::Exists(*file) && Core::ConfigurationData::Instance().Server().GetHostUrl().empty();
}

LocalTempAssetBundleLoader::LocalTempAssetBundleLoader(const std::string& localBundleTitle)
    : _localBundleName(localBundleTitle) {
    std::ranges::replace(_localBundleName, '/', '_');
    // The file is looked up by the untouched title, while the name above has its slashes replaced.
    // value() throws if the title gives no path, so IsThere is to be asked first.
    const auto request = Platform::Bundle::OpenAsync(TemporaryFile(localBundleTitle).value());
    request->WhenDone(Bind(this, [this, request = request.get()] {
        if (request->result) SetComplete(request->result);
        else SetError(request->Fault());
    }));
}

// A null item throws, an item without a file is only logged, and without a request controller the
// address is empty.
std::string WebAssetBundleLoader::GetAssetBundleUrl(const Core::BundleLibItem* item) {
    if (!item) {
        Debug::LogError("bundleLibItem is null");
        throw Base::Error("bundleLibItem is null");
    }
    const std::string& binary = item->bundleFile().binary;
    if (binary.empty()) Debug::LogErrorFormat("bundleLibItem id - {0} - doesn't have a file", item->id);
    auto* server = Core::RequestController::TryGet();
    return server ? server->GetFullStaticUrl(binary) : std::string();
}

void WebAssetBundleLoader::ProcessRequest(bool needGetContent) {
    using Manager = WebAssetBundleLoadingManager;
    const auto onStart = Bind(this, [this](RequestRef request) { SetStart(std::move(request)); });
    // Throws when Dispose has already cleared the item, before the lines below read from it.
    const std::string uri = GetAssetBundleUrl(_bundleLibItem);
    const auto& [id, version, crc] =
        std::tuple(_bundleLibItem->id, _bundleLibItem->bundleFile().version, _bundleLibItem->crc);
    if (needGetContent)
        Manager::AddRequestWithContent(uri, id, version, crc,
                                       Bind(this,
                                            [this](BundleRef bundle, const std::string& error) {
                                                // Read before the bundle is moved, because the order
                                                // in which arguments are evaluated is not fixed.
                                                const bool isDone = bundle != nullptr;
                                                OnEnded(std::move(bundle), isDone, error);
                                            }),
                                       onStart);
    else
        Manager::AddRequestWithoutContent(
            uri, id, version, crc,
            Bind(this, [this](bool isDone, const std::string& error) { OnEnded(nullptr, isDone, error); }), onStart);
}

void WebAssetBundleLoader::OnEnded(BundleRef bundle, bool isDone, const std::string& error) {
    // When the bundle was only to be stored, success arrives with a null bundle, so isDone decides
    // and not the pointer.
    if (isDone) return SetComplete(std::move(bundle));
    if (_bundleLibItem) Debug::LogWarning("Bundle '" + _bundleLibItem->bundleFile().binary + "' download error!");
    SetError(error);
}

void WebAssetBundleLoader::Dispose() {
    _bundleLibItem = nullptr;
    AssetBundleLoader::Dispose();
}

} // namespace Quillmont::Game
