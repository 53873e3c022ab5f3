#pragma once
#include "platform/assets/Bundle.h"

namespace Quillmont::Platform {

class WebRequest;

/// Gets a bundle from the cache if it is there in this version, else over the network into the cache. What arrives
/// damaged is thrown away and is a fault. Set it up, then Send it once: it keeps itself alive until it has ended, and
/// WhenDone calls exactly once; never after Abort.
class BundleRequest final : public AsyncOperation, public std::enable_shared_from_this<BundleRequest> {
public:
    struct Source {
        std::string address;
        std::uint32_t version = 0;
        std::uint32_t check = 0; ///< crc of the file; 0 is not compared
        bool isOpened = true;    ///< else the bundle is only there afterwards
    };
    static std::shared_ptr<BundleRequest> Get(Source source);

    void Send();
    void Abort();

    const std::string& Address() const { return _source.address; }
    /// Null unless it went well; also when what came is no bundle, which is no fault.
    const std::shared_ptr<Bundle>& Result() const { return _result; }
    std::uint64_t ReceivedBytes() const; ///< over the network
    float Progress() const override;

    /// A transfer that has brought nothing for so long fails.
    static void SetPatience(float seconds);

private:
    explicit BundleRequest(Source source) : _source(std::move(source)) {}
    void Begin();
    void Download();
    void Store(const std::string& arriving);
    void Open();
    void End(const std::string& fault);
    void LeaveQueue();

    Source _source;
    std::string _file; ///< of the cache
    std::shared_ptr<WebRequest> _transfer;
    std::shared_ptr<Bundle> _result;
    bool _isSent = false, _isAborted = false;
};

} // namespace Quillmont::Platform
