/*
 * Carries one HTTP request from its set-up to its result, as seen by the main thread. The
 * factories and setters fill a shared WebTransfer, and Send either reads a local file on the spot
 * or hands that state to the network thread. When the transfer is through, that thread marks it as
 * arrived and posts End to the loop, though EndIfArrived may get there sooner. End settles the
 * result a single time, and Abort shuts it out.
 */
#include "platform/net/WebRequest.h"
#include "base/Text.h"
#include "platform/files/Files.h"
#include "platform/loop/Loop.h"
#include "platform/net/WebTransfer.h"
#include <set>

namespace Quillmont::Platform {
namespace {

constexpr std::string_view FILE_SCHEME = "file://";

std::string& Authority() {
    static std::string file;
    return file;
}

/// Those that were sent and have not ended: they need no other owner.
std::set<std::shared_ptr<WebRequest>>& Running() {
    // The set is allocated and not deleted, so it still exists while other statics are being
    // destroyed.
    static auto* running = new std::set<std::shared_ptr<WebRequest>>;
    return *running;
}

bool IsLocal(std::string_view address) { return address.starts_with('/') || address.starts_with(FILE_SCHEME); }

void ReadLocal(WebTransfer& transfer) {
    const std::string path =
        transfer.address.starts_with(FILE_SCHEME) ? transfer.address.substr(FILE_SCHEME.size()) : transfer.address;
    try {
        if (!Files::IsOurs(path)) throw FileError("read", path, EPERM);
        std::string bytes = Files::Read(path);
        // Counted before the move below, which gives the bytes away.
        transfer.received = bytes.size();
        if (transfer.targetFile.empty()) transfer.body = std::move(bytes);
        else Files::Write(transfer.targetFile, bytes);
        transfer.status = 200;
    } catch (const FileError& error) {
        transfer.fault = error.Message();
    }
}

} // namespace

WebRequest::WebRequest(std::string method, std::string address) : _transfer(std::make_shared<WebTransfer>()) {
    _transfer->method = std::move(method);
    _transfer->address = std::move(address);
}

std::shared_ptr<WebRequest> WebRequest::Get(std::string address) {
    return std::shared_ptr<WebRequest>(new WebRequest("GET", std::move(address)));
}

std::shared_ptr<WebRequest> WebRequest::Post(std::string address, const WebForm& form) {
    const std::shared_ptr<WebRequest> request(new WebRequest("POST", std::move(address)));
    // Encoding comes first because the form decides the content type, which must match the bytes
    // that are sent.
    WebForm::Body body = form.Encode();
    request->SetHeader("Content-Type", body.contentType);
    request->_transfer->upload = std::move(body.bytes);
    return request;
}

std::shared_ptr<WebRequest> WebRequest::Put(std::string address, std::string bytes) {
    const std::shared_ptr<WebRequest> request(new WebRequest("PUT", std::move(address)));
    request->_transfer->upload = std::move(bytes);
    return request;
}

void WebRequest::SetHeader(const std::string& name, const std::string& value) {
    // A line break would end this header early and let the rest pass as a header of its own.
    if ((name + value).find_first_of("\r\n") != std::string::npos)
        throw Base::Error("a line break in the header " + name);
    _transfer->headers.push_back(name + ": " + value);
}

// The cast cuts towards zero: 2.9 becomes 2, and 0.5 becomes 0, which sets no limit.
void WebRequest::SetTimeout(float seconds) { _transfer->timeout = static_cast<long>(seconds); }
void WebRequest::SetPatience(float seconds) { _transfer->patience = static_cast<long>(seconds); }
void WebRequest::SetChunked(bool chunked) { _transfer->chunked = chunked; }
void WebRequest::SetTargetFile(std::string path) { _transfer->targetFile = std::move(path); }
void WebRequest::SetAuthority(std::string certificateFile) { Authority() = std::move(certificateFile); }
bool WebRequest::HasOwnAuthority() { return !Authority().empty(); }

void WebRequest::Send() {
    if (std::exchange(_isSent, true)) throw Base::Error("a web request can be sent only once!");
    // A request that was aborted before it was sent ends here, without entering the running set.
    if (_transfer->aborted) return;
    Running().insert(shared_from_this());
    if (IsLocal(_transfer->address)) {
        ReadLocal(*_transfer);
        return End();
    }
    _transfer->authority = Authority();
    // The callback runs on the network thread. It holds the request weakly, and the raw pointer
    // stays valid because the thread still owns the transfer during the call. The flag is set
    // before End is posted, so EndIfArrived may finish first; the posted End then finds the
    // request gone or done.
    WebTransfer::Start(_transfer, [weak = weak_from_this(), transfer = _transfer.get()] { // which it is called for
        transfer->arrived = true;
        Loop::Post([weak] {
            if (const auto self = weak.lock()) self->End();
        });
    });
}

bool WebRequest::EndIfArrived() {
    if (_transfer->arrived) End();
    return IsDone() || _transfer->aborted;
}

void WebRequest::Abort() {
    // The flag goes up before the network thread is woken, so that it finds the transfer aborted
    // when it looks.
    if (IsDone()) return;
    _transfer->aborted = true;
    if (_isSent) WebTransfer::Wake();
    DropCallbacks();
    Running().erase(shared_from_this());
}

void WebRequest::AbortAll() {
    while (!Running().empty()) std::shared_ptr<WebRequest>(*Running().begin())->Abort();
}

void WebRequest::End() {
    // Both the posted call and EndIfArrived can lead here, so a second call has to do nothing.
    if (_transfer->aborted || IsDone()) return;
    // The running set may hold the last owner; this copy keeps the object alive until Finish has
    // returned.
    const auto keep = shared_from_this();
    Running().erase(keep);
    // A fault outranks the status: a transfer that broke off after a 200 is a network error, while
    // a complete 404 is an HTTP error and reports its status line.
    if (!_transfer->fault.empty()) _result = EResult::NetworkError;
    else _result = _transfer->status >= 400 ? EResult::HttpError : EResult::Success;
    Finish(_result == EResult::HttpError ? _transfer->statusLine : _transfer->fault);
}

const std::string& WebRequest::Address() const { return _transfer->address; }
const std::string& WebRequest::Method() const { return _transfer->method; }

int WebRequest::Status() const { return IsDone() ? _transfer->status : 0; }

const std::string& WebRequest::Body() const {
    static const std::string nothing;
    return IsDone() ? _transfer->body : nothing;
}

std::string WebRequest::ResponseHeader(std::string_view name) const {
    if (IsDone())
        for (const auto& [key, value] : _transfer->responseHeaders)
            if (Base::EqualsIgnoreCase(key, name)) return value;
    return {};
}

std::uint64_t WebRequest::ReceivedBytes() const { return _transfer->received; }

float WebRequest::Progress() const {
    if (IsDone()) return 1;
    const std::uint64_t expected = _transfer->expected;
    // With 50 of 200 bytes received this gives 0.25; the cap holds when more comes than was
    // announced.
    return expected == 0 ? 0 : std::min(1.0f, static_cast<float>(_transfer->received) / static_cast<float>(expected));
}

} // namespace Quillmont::Platform
