/*
 * Drives curl's multi interface on a single network thread. Start puts a transfer and its callback
 * into a queue under a mutex and wakes the thread, whose loop turns queued entries into curl
 * handles, drops aborted ones, lets curl work and reports those that ended. During that work curl
 * calls back into Running, which sends the body and stores status line, headers and answer in the
 * shared WebTransfer. The callback `done` comes last, after which the network thread writes
 * nothing more to that transfer.
 */
#include "platform/net/WebTransfer.h"
#include "base/Text.h"
#include "platform/files/Files.h"
#include <algorithm>
#include <cstring>
#include <curl/curl.h>
#include <map>
#include <mutex>
#include <optional>
#include <thread>

namespace Quillmont::Platform {
namespace {

constexpr long MOST_REDIRECTS = 32;
// 64 << 20 is 67,108,864 bytes, and it limits answers held in memory, not those written to a
// target file.
constexpr std::size_t LARGEST_BODY = 64 << 20; ///< what is larger goes into a file

/// One transfer while curl works on it.
class Running {
public:
    Running(std::shared_ptr<WebTransfer> transfer, std::function<void()> done)
        : _transfer(std::move(transfer)), _done(std::move(done)), _easy(curl_easy_init()) {
        SetAddress();
        SetHeaders();
        if (_transfer->method != "GET") SetUpload();
    }
    // Curl keeps `this` and the address of the error buffer, so the object must stay where it was
    // built.
    Running(const Running&) = delete;
    Running& operator=(const Running&) = delete;
    ~Running() {
        // The handle goes first because curl does not copy the header list and may refer to it
        // until then. By this time the handle must have been taken out of the multi handle.
        curl_easy_cleanup(_easy);
        curl_slist_free_all(_headers);
    }

    CURL* Easy() const { return _easy; }
    bool IsAborted() const { return _transfer->aborted; }

    void End(CURLcode code) {
        long status = 0;
        // The status stays 0 when no answer came.
        curl_easy_getinfo(_easy, CURLINFO_RESPONSE_CODE, &status);
        _transfer->status = static_cast<int>(status);
        // A fault noted by Try is kept, because curl would only report that writing failed.
        // Otherwise curl's detailed text is used, or its general one when the buffer is empty.
        if (code != CURLE_OK && _transfer->fault.empty())
            _transfer->fault = *_reason ? _reason : curl_easy_strerror(code);
        if (_transfer->fault.empty() && status < 400 && !_transfer->targetFile.empty())
            Try([this] {
                // An answer without a body never reached Take, so the file is opened here and an
                // empty one can still be committed.
                OpenFile();
                _file->Commit();
            });
        _file.reset();
        // This has to be the last step, since the main thread may read the results as soon as it
        // is told.
        _done();
    }

private:
    template<class Value>
    void Set(CURLoption option, Value value) {
        // The option function is variadic and converts nothing, so callers must pass the exact
        // type: 1L for a long, curl_off_t for the large sizes.
        curl_easy_setopt(_easy, option, value);
    }

    void SetAddress() {
        Set(CURLOPT_URL, _transfer->address.c_str());
        // Keeps curl from resolving "/../" and "/./" in the path.
        Set(CURLOPT_PATH_AS_IS, 1L);
        Set(CURLOPT_PROTOCOLS_STR, "http,https");
        // What began in secret is never told in the open.
        Set(CURLOPT_REDIR_PROTOCOLS_STR, _transfer->address.starts_with("https:") ? "https" : "http,https");
        Set(CURLOPT_FOLLOWLOCATION, 1L);
        Set(CURLOPT_MAXREDIRS, MOST_REDIRECTS);
        // Signals must not be used for timeouts in a program with several threads.
        Set(CURLOPT_NOSIGNAL, 1L);
        Set(CURLOPT_TIMEOUT, _transfer->timeout);
        Set(CURLOPT_CONNECTTIMEOUT, _transfer->patience);
        // Together with the next but one option, this gives up when less than one byte a second
        // arrives for the time of patience, 20 seconds unless it was set.
        Set(CURLOPT_LOW_SPEED_LIMIT, 1L);
        Set(CURLOPT_LOW_SPEED_TIME, _transfer->patience);
        Set(CURLOPT_ERRORBUFFER, _reason);
        Set(CURLOPT_WRITEFUNCTION, &Running::Receive);
        Set(CURLOPT_WRITEDATA, this);
        Set(CURLOPT_HEADERFUNCTION, &Running::ReceiveHeader);
        Set(CURLOPT_HEADERDATA, this);
        if (!_transfer->authority.empty()) Set(CURLOPT_CAINFO, _transfer->authority.c_str());
    }

    void SetHeaders() {
        for (const std::string& header : _transfer->headers) AddHeader(header.c_str());
        // A name with nothing after the colon makes curl leave out the header it would otherwise
        // add itself.
        AddHeader("Expect:"); // no extra round before a body
        Set(CURLOPT_HTTPHEADER, _headers);
    }
    void AddHeader(const char* header) { _headers = curl_slist_append(_headers, header); }

    void SetUpload() {
        // A body of unknown size travels in pieces.
        const auto size = _transfer->chunked ? curl_off_t(-1) : static_cast<curl_off_t>(_transfer->upload.size());
        const bool isPost = _transfer->method == "POST";
        // Any method other than GET and POST takes the upload path, which curl sends as PUT.
        Set(isPost ? CURLOPT_POST : CURLOPT_UPLOAD, 1L);
        Set(isPost ? CURLOPT_POSTFIELDSIZE_LARGE : CURLOPT_INFILESIZE_LARGE, size);
        Set(CURLOPT_READFUNCTION, &Running::Upload);
        Set(CURLOPT_READDATA, this);
        Set(CURLOPT_SEEKFUNCTION, &Running::SeekUpload);
        Set(CURLOPT_SEEKDATA, this);
    }

    static std::size_t Upload(char* to, std::size_t size, std::size_t count, void* self) {
        auto& running = *static_cast<Running*>(self);
        const std::string& bytes = running._transfer->upload;
        // With 100,000 bytes and room for 65,536, the calls return 65,536, then 34,464, then 0,
        // which tells curl that the body has ended.
        const std::size_t now = std::min(size * count, bytes.size() - running._uploaded);
        std::memcpy(to, bytes.data() + running._uploaded, now);
        running._uploaded += now;
        return now;
    }

    /// A redirect may ask for the body once more.
    static int SeekUpload(void* self, curl_off_t offset, int origin) {
        auto& running = *static_cast<Running*>(self);
        // An offset equal to the size is allowed and leaves nothing to send. A larger one would
        // make the subtraction in Upload wrap around.
        if (origin != SEEK_SET || offset < 0 || static_cast<std::size_t>(offset) > running._transfer->upload.size())
            return CURL_SEEKFUNC_FAIL;
        running._uploaded = static_cast<std::size_t>(offset);
        return CURL_SEEKFUNC_OK;
    }

    static std::size_t ReceiveHeader(char* data, std::size_t size, std::size_t count, void* self) {
        WebTransfer& transfer = *static_cast<Running*>(self)->_transfer;
        const std::string_view line = Base::Trim(std::string_view(data, size * count));
        const std::size_t colon = line.find(':');
        // Tested before the colon, as a status line may contain one. Clearing the list leaves just
        // the headers of the last answer.
        if (line.starts_with("HTTP/")) { // of the next answer, after a redirect
            transfer.statusLine = line;
            transfer.responseHeaders.clear();
        } else if (colon != line.npos) {
            transfer.responseHeaders.emplace_back(line.substr(0, colon), Base::Trim(line.substr(colon + 1)));
        }
        // The full length is returned even for lines that were not stored, because any other
        // number makes curl break off the transfer.
        return size * count;
    }

    static std::size_t Receive(char* data, std::size_t size, std::size_t count, void* self) {
        auto& running = *static_cast<Running*>(self);
        const bool taken = running.Try([&] { running.Take({data, size * count}); });
        return taken ? size * count : CURL_WRITEFUNC_ERROR;
    }

    void Take(std::string_view bytes) {
        long status = 0;
        curl_off_t expected = 0;
        curl_easy_getinfo(_easy, CURLINFO_RESPONSE_CODE, &status);
        curl_easy_getinfo(_easy, CURLINFO_CONTENT_LENGTH_DOWNLOAD_T, &expected);
        // Curl gives -1 for an unknown length, which becomes the 0 that Progress takes as unknown.
        _transfer->expected = static_cast<std::uint64_t>(std::max<curl_off_t>(expected, 0));
        // The text of an error answer goes into the body, so it does not end up in the target
        // file.
        if (_transfer->targetFile.empty() || status >= 400) {
            // The announced length refuses a large answer at its first piece; the sum catches one
            // that announced nothing or too little.
            if (std::max<std::uint64_t>(_transfer->expected, _transfer->body.size() + bytes.size()) > LARGEST_BODY)
                throw Base::Error("the answer is too large");
            _transfer->body += bytes;
        } else {
            OpenFile();
            _file->Write(bytes);
        }
        _transfer->received += bytes.size();
    }

    void OpenFile() {
        if (!_file) _file.emplace(_transfer->targetFile);
    }

    /// No error may pass through curl: it becomes the fault of the transfer.
    template<class Body>
    bool Try(Body body) {
        try {
            body();
            return true;
        } catch (const std::exception& error) {
            _transfer->fault = error.what();
            return false;
        }
    }

    std::shared_ptr<WebTransfer> _transfer;
    std::function<void()> _done;
    CURL* _easy;
    curl_slist* _headers = nullptr;
    std::size_t _uploaded = 0;
    std::optional<FileWriter> _file;
    char _reason[CURL_ERROR_SIZE] = "";
};

/// Runs all transfers of the program side by side.
class NetworkThread {
public:
    // Work uses the other members at once, so `_thread` must stay the last one declared: members
    // are built in that order.
    NetworkThread() : _multi(curl_multi_init()), _thread([this] { Work(); }) {}
    ~NetworkThread() {
        // The flag comes before the wake-up, or the thread could go back to sleep without seeing
        // it. The join comes before the cleanup because Work uses the multi handle until it
        // returns.
        _ending = true;
        Wake();
        _thread.join();
        curl_multi_cleanup(_multi);
    }

    void Add(std::shared_ptr<WebTransfer> transfer, std::function<void()> done) {
        {
            const std::lock_guard lock(_mutex);
            _incoming.emplace_back(std::move(transfer), std::move(done));
        }
        Wake();
    }
    // This curl call may be made from another thread while the multi handle is in use.
    void Wake() { curl_multi_wakeup(_multi); }

private:
    using Incoming = std::vector<std::pair<std::shared_ptr<WebTransfer>, std::function<void()>>>;
    static constexpr int LONGEST_SLEEP = 1000; ///< milliseconds

    void Work() {
        while (!_ending) {
            StartIncoming();
            DropAborted();
            int count = 0;
            curl_multi_perform(_multi, &count);
            ReportEnded();
            // A wake-up that came during the steps above is remembered and makes this return at
            // once, so a new transfer does not wait out the full second.
            curl_multi_poll(_multi, nullptr, 0, LONGEST_SLEEP, nullptr);
        }
        // Handles must leave the multi handle before Running frees them. These transfers end
        // without a call to `done`.
        for (const auto& [easy, running] : _running) curl_multi_remove_handle(_multi, easy);
        _running.clear();
    }

    void StartIncoming() {
        Incoming incoming;
        {
            const std::lock_guard lock(_mutex);
            // Swapping keeps the lock short; the curl handles are set up after it has been
            // released.
            incoming.swap(_incoming);
        }
        for (auto& [transfer, done] : incoming) {
            auto running = std::make_unique<Running>(std::move(transfer), std::move(done));
            curl_multi_add_handle(_multi, running->Easy());
            _running.emplace(running->Easy(), std::move(running));
        }
    }

    void DropAborted() {
        std::erase_if(_running, [this](const auto& entry) {
            if (!entry.second->IsAborted()) return false;
            // Removal comes before the erase, which destroys the Running and its handle.
            curl_multi_remove_handle(_multi, entry.first);
            return true;
        });
    }

    void ReportEnded() {
        int left = 0;
        while (const CURLMsg* message = curl_multi_info_read(_multi, &left)) {
            if (message->msg != CURLMSG_DONE) continue;
            CURL* const easy = message->easy_handle;
            // The message belongs to curl and is no longer valid once its handle is removed, so
            // the code is copied first.
            const CURLcode code = message->data.result;
            const auto found = _running.find(easy);
            const std::unique_ptr<Running> ended = std::move(found->second);
            _running.erase(found);
            curl_multi_remove_handle(_multi, easy);
            // An abort may have come since DropAborted ran, and `done` must not be called then.
            if (!ended->IsAborted()) ended->End(code);
        }
    }

    CURLM* _multi;
    std::mutex _mutex;
    Incoming _incoming;
    std::map<CURL*, std::unique_ptr<Running>> _running;
    std::atomic<bool> _ending = false;
    std::thread _thread;
};

NetworkThread& Network() {
    // Global set-up has to be finished before the thread makes its first handle; statics of a
    // function are initialized in order and once, even with several callers.
    static const CURLcode ready = curl_global_init(CURL_GLOBAL_DEFAULT);
    (void)ready;
    static NetworkThread thread;
    return thread;
}

} // namespace

void WebTransfer::Start(std::shared_ptr<WebTransfer> transfer, std::function<void()> done) {
    Network().Add(std::move(transfer), std::move(done));
}

void WebTransfer::Wake() { Network().Wake(); }

} // namespace Quillmont::Platform
