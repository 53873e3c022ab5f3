#pragma once
#include "core/library/BundleLibrary.h"
#include "platform/assets/BundleRequest.h"
#include <map>

namespace Quillmont::Game {

/// Gets one bundle from one place, and tells of the start of a download, of the bundle or of what went wrong. Whoever
/// asks late hears at once.
class AssetBundleLoader : public Base::Trackable {
public:
    using BundleRef = std::shared_ptr<Platform::Bundle>;
    using RequestRef = std::shared_ptr<Platform::BundleRequest>;
    AssetBundleLoader() = default;
    AssetBundleLoader(const AssetBundleLoader&) = delete;
    AssetBundleLoader& operator=(const AssetBundleLoader&) = delete;
    virtual ~AssetBundleLoader() = default;

    virtual std::string GetBundleName() const = 0;
    virtual void Dispose();
    void Abort();

    void HandleOnStart(const Base::Action<RequestRef>& listener);
    void HandleOnComplete(const Base::Action<BundleRef>& listener);
    void HandleOnError(const Base::Action<const std::string&>& listener);

    /// When the download began, in milliseconds of the device's clock.
    std::int64_t LoadingStartTimestamp = 0;

protected:
    void SetStart(RequestRef request);
    void SetComplete(BundleRef bundle); ///< none where it was only to be stored
    void SetError(const std::string& text);

private:
    BundleRef _loadedAssetBundle;
    RequestRef _request;
    bool _isStart = false, _isComplete = false, _isError = false;
    std::string _errorText;
    Base::Event<BundleRef> _onCompleteHandler;
    Base::Event<const std::string&> _onErrorHandler;
    Base::Event<RequestRef> _onStartHandler;
};

/// A bundle that came with the game.
class LocalAssetBundleLoader final : public AssetBundleLoader {
public:
    /// `binary` is the path of its file on the server: "ui/main-3f2a9c" was shipped as "bundles_ui_main".
    explicit LocalAssetBundleLoader(const std::string& binary);
    std::string GetBundleName() const override { return _localBundleName; }
    void Dispose() override;

    static std::string ShippedName(std::string binary);
    /// Bundles that the program itself keeps open. They are handed out here, and nobody unloads them.
    static BundleRef OpenLasting(const std::string& shippedName);
    static bool IsLent(const Platform::Bundle& bundle);

private:
    static std::map<std::string, std::weak_ptr<Platform::Bundle>>& Lasting();
    void OnLoaded(BundleRef bundle, const std::string& fault);

    std::string _localBundleName, _path;
    bool _disposed = false;
};

/// A bundle that the last bake has made and that does not come with the game. Without a server, developers play on with
/// it.
class LocalTempAssetBundleLoader final : public AssetBundleLoader {
public:
    explicit LocalTempAssetBundleLoader(const std::string& localBundleTitle);
    std::string GetBundleName() const override { return _localBundleName; }

    static bool IsThere(const std::string& localBundleTitle);

private:
    std::string _localBundleName;
};

/// A bundle of the server, or the copy of it that is kept.
class WebAssetBundleLoader final : public AssetBundleLoader {
public:
    explicit WebAssetBundleLoader(const Core::BundleLibItem& item) : _bundleLibItem(&item) {}
    std::string GetBundleName() const override { return _bundleLibItem ? _bundleLibItem->title : std::string(); }
    void Dispose() override;

    /// One attempt; another may follow when it has failed. Without the content it is only stored.
    void ProcessRequest(bool needGetContent);
    static std::string GetAssetBundleUrl(const Core::BundleLibItem* item);

private:
    void OnEnded(BundleRef bundle, bool isDone, const std::string& error);

    const Core::BundleLibItem* _bundleLibItem;
};

} // namespace Quillmont::Game
