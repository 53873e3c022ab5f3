/*
 * Fetches static files, singly or as a list, in a callback form and in a blocking form. Each
 * transfer goes through the local Send, which turns its end into one call with the request, or
 * with null after a failure. The blocking forms start the same transfers and then poll them on the
 * calling thread until the answer is there. A list keeps a window of running transfers: a file
 * that has come makes room for the next, and the first failure or a cancellation aborts the rest.
 */
#include "core/server/StaticContentUtil.h"
#include "core/logging/Debug.h"
#include "core/server/RequestController.h"
#include "platform/net/WebRequest.h"
#include <thread>

namespace Quillmont::Core {

using Platform::WebRequest;

namespace {

constexpr float FILE_TIME_OUT = 60;

// The pause between two polls, so a blocked caller looks at most forty times a second instead of
// spinning.
void WaitALittle() { std::this_thread::sleep_for(std::chrono::milliseconds(25)); }

bool CheckUwrHasErrors(const WebRequest& request) {
    if (request.Result() == WebRequest::EResult::Success) return false;
    Debug::LogError("web request failed: " + request.Fault());
    return true;
}

/// `onDone` gets null after any failure. Null when there is nothing to be sent.
std::shared_ptr<WebRequest> Send(const std::string& address, const std::string& file, float timeOut,
                                 const Base::Action<const WebRequest*>& onDone) {
    // GetFullUrl gives an empty address for a missing part. The callback then runs before Send
    // returns, so callers must be ready for an answer before they hold a request.
    if (address.empty()) {
        onDone(nullptr);
        return nullptr;
    }
    const auto request = WebRequest::Get(address);
    request->SetTimeout(timeOut);
    if (!file.empty()) request->SetTargetFile(file);
    // The request holds this callback, so a shared pointer in it would make the request own
    // itself.
    request->WhenDone([raw = request.get(), onDone] { // it lives until it has called
        onDone(CheckUwrHasErrors(*raw) ? nullptr : raw);
    });
    request->Send();
    return request;
}

// Callers let their callback write to locals by reference, so this may not return while the answer
// is open. A null request has been answered inside Send already.
void WaitFor(const std::shared_ptr<WebRequest>& request) {
    while (request && !request->EndIfArrived()) WaitALittle();
}

/// Many files, of which some are on their way. It lives as long as one of them does.
class FileList final : public std::enable_shared_from_this<FileList> {
public:
    FileList(std::vector<StaticContentUtil::Job> jobs, Base::Action<bool> onDone,
             StaticContentUtil::ListOptions options, std::string base)
        : _jobs(std::move(jobs)), _onDone(std::move(onDone)), _options(std::move(options)), _base(std::move(base)) {}

    /// Answers may come while it runs.
    void Continue() {
        // A transfer that ends inside Start comes back here through OnEnded. The nested call
        // returns at once and the running loop sees the new counts.
        if (std::exchange(_isContinuing, true)) return;
        // With 20 jobs, 16 start and the loop breaks at 16 - 0; when one has come, 16 - 1 leaves
        // room for the 17th. An empty list ends at once as a success. Cancellation is looked at
        // first, so it wins even when the last file has just come.
        while (!_hasEnded) {
            if (_options.token && _options.token->isCanceled) End(false);
            else if (_done == _jobs.size()) End(true);
            else if (_started == _jobs.size() || _started - _done == StaticContentUtil::MAX_PARALLEL_DOWNLOAD_COUNT)
                break;
            else Start(_jobs[_started++]);
        }
        _isContinuing = false;
    }

    /// Until the end, whatever it is.
    void Wait() {
        while (!_hasEnded) {
            // Goes over a copy, because an end that arrives here can start further jobs or end the
            // list, and both change _active.
            for (const auto& request : std::vector(_active)) request->EndIfArrived();
            if (!_hasEnded) WaitALittle();
        }
    }

private:
    // The callback's shared pointer keeps the list alive after DownloadFilesAsync has returned, so
    // a list has to be made by make_shared.
    void Start(const StaticContentUtil::Job& job) {
        const auto request =
            Send(StaticContentUtil::GetFullUrl(_base, job.subUrl), job.file, _options.timeOut,
                 [self = shared_from_this()](const WebRequest* ended) { self->OnEnded(ended != nullptr); });
        if (request) _active.push_back(request);
    }

    void OnEnded(bool isThere) {
        if (_hasEnded) return;
        if (!isThere) return End(false);
        // The last file is left to End: three jobs report 1 of 3 and 2 of 3 here, and 3 of 3
        // there.
        if (++_done < _jobs.size()) Report();
        Continue();
    }

    void Report() { _options.onProgress(static_cast<int>(_done), static_cast<int>(_jobs.size())); }

    void End(bool areThere) {
        // The flag is set before anything is aborted, so an end that is reported meanwhile is
        // ignored by OnEnded.
        if (std::exchange(_hasEnded, true)) return;
        for (const auto& request : std::exchange(_active, {})) request->Abort(); // nothing to one that has ended
        if (areThere) Report();
        _onDone(areThere);
    }

    const std::vector<StaticContentUtil::Job> _jobs;
    const Base::Action<bool> _onDone;
    const StaticContentUtil::ListOptions _options;
    const std::string _base;
    std::vector<std::shared_ptr<WebRequest>> _active;
    std::size_t _started = 0, _done = 0;
    bool _hasEnded = false, _isContinuing = false;
};

} // namespace

std::string StaticContentUtil::StaticBase() {
    RequestController* session = RequestController::TryGet();
    return session ? session->GetFullStaticUrl() : std::string();
}

std::string StaticContentUtil::GetFullUrl(const std::string& base, const std::string& subUrl) {
    if (base.empty() || subUrl.empty()) {
        Debug::LogError(base.empty() ? "invalid static url: " : "invalid sub url: ");
        return {};
    }
    // The base is expected without a closing slash: `x` with `y` or with `/y` gives `x/y`.
    const std::string address = base + (subUrl.starts_with('/') ? "" : "/") + subUrl;
    Debug::Log("FULL URL: " + address);
    return address;
}

void StaticContentUtil::LoadTextAsync(const std::string& subUrl, Base::Action<const std::string*> onDone, float timeOut,
                                      const std::string& base) {
    // The pointer leads into the request's own body, so onDone has to copy a text that it wants to
    // keep.
    Send(GetFullUrl(base, subUrl), {}, timeOut,
         [onDone](const WebRequest* request) { onDone(request ? &request->Body() : nullptr); });
}

void StaticContentUtil::DownloadToFileAsync(const std::string& subUrl, const std::string& file,
                                            Base::Action<bool> onDone, const std::string& base) {
    Send(GetFullUrl(base, subUrl), file, FILE_TIME_OUT,
         [onDone](const WebRequest* request) { onDone(request != nullptr); });
}

void StaticContentUtil::DownloadFilesAsync(std::vector<Job> jobs, Base::Action<bool> onDone, ListOptions options) {
    // Has to be read before options is moved into the list.
    std::string base = options.base ? *options.base : StaticBase();
    std::make_shared<FileList>(std::move(jobs), std::move(onDone), std::move(options), std::move(base))->Continue();
}

std::optional<std::string> StaticContentUtil::LoadText(const std::string& subUrl, float timeOut,
                                                       const std::string& base) {
    std::optional<std::string> text;
    WaitFor(Send(GetFullUrl(base, subUrl), {}, timeOut, [&text](const WebRequest* request) {
        if (request) text = request->Body();
    }));
    return text;
}

bool StaticContentUtil::DownloadToFile(const std::string& subUrl, const std::string& file, const std::string& base) {
    bool isThere = false;
    WaitFor(Send(GetFullUrl(base, subUrl), file, FILE_TIME_OUT,
                 [&isThere](const WebRequest* request) { isThere = request != nullptr; }));
    return isThere;
}

bool StaticContentUtil::DownloadFiles(std::vector<Job> jobs, const std::string& base) {
    bool areThere = false;
    // The reference to areThere holds because Wait returns only after End has called this. The
    // default options carry no token, so a blocking list can't be canceled.
    const auto list = std::make_shared<FileList>(
        std::move(jobs), [&areThere](bool all) { areThere = all; }, ListOptions(), base);
    list->Continue();
    list->Wait();
    return areThere;
}

} // namespace Quillmont::Core
