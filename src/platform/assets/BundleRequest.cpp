/*
 * Brings a bundle's file into the cache and then opens it if that is wanted. Send puts the request
 * into the queue of its file; the first in line looks into the cache with Begin and goes on to
 * Download and Store only if nothing usable is there. End leaves the queue, which starts the next
 * request, and reports the outcome. Files are judged on workers, but the queues have no lock, so
 * Send, Abort and the continuations must run on one thread.
 */
#include "platform/assets/BundleRequest.h"
#include "base/Text.h"
#include "platform/assets/BundleCache.h"
#include "platform/crypto/Crypto.h"
#include "platform/files/Files.h"
#include "platform/net/WebRequest.h"
#include <deque>
#include <filesystem>
#include <map>

namespace Quillmont::Platform {
namespace {

float& Patience() {
    static float seconds = 20;
    return seconds;
}

/// Requests for the same file of the cache, one after the other: the second one finds what the first has brought.
std::map<std::string, std::deque<std::shared_ptr<BundleRequest>>>& Queues() {
    // Never deleted, so it can still be used while other statics are destroyed at the end of the
    // program.
    static auto* queues = new std::map<std::string, std::deque<std::shared_ptr<BundleRequest>>>;
    return *queues;
}

// Damaged means that comparing the crc failed; NoBundle that this went well or was not asked for,
// but BundleFile throws.
enum class EFile { Sound, Damaged, NoBundle };

/// On a worker.
EFile Judge(const std::string& file, std::uint32_t check) {
    try {
        if (check != 0 && Crypto::Crc32(Files::Read(file)) != check) return EFile::Damaged;
    } catch (const FileError&) {
        return EFile::Damaged;
    }
    try {
        const BundleFile bundle(file);
        return EFile::Sound;
    } catch (const Base::Error&) {
        return EFile::NoBundle;
    }
}

void Drop(const std::string& file) {
    std::error_code fault;
    std::filesystem::remove(file, fault);
}

} // namespace

std::shared_ptr<BundleRequest> BundleRequest::Get(Source source) {
    return std::shared_ptr<BundleRequest>(new BundleRequest(std::move(source)));
}

void BundleRequest::SetPatience(float seconds) { Patience() = seconds; }

void BundleRequest::Send() {
    if (std::exchange(_isSent, true)) throw Base::Error("a bundle request can be sent only once!");
    if (_isAborted) return;
    const auto name = BundleCache::NameOf(_source.address);
    // _file stays empty here and the request is in no queue, so it ends with Finish; End would
    // look for a queue that does not exist.
    if (!name)
        return Loop::Post([self = shared_from_this()] {
            if (!self->_isAborted) self->Finish("no bundle can have the address " + self->_source.address);
        });
    _file = BundleCache::FileOf(*name, _source.version);
    auto& queue = Queues()[_file];
    queue.push_back(shared_from_this());
    // The front of the queue is the one at work; a later one waits until LeaveQueue begins it.
    if (queue.size() == 1) Begin();
}

/// Looks into the cache.
void BundleRequest::Begin() {
    const auto isThere = std::make_shared<bool>(false);
    Loop::RunWorker(
        [isThere, file = _file, check = _source.check] {
            if (!Files::Exists(file)) return;
            *isThere = Judge(file, check) == EFile::Sound;
            std::error_code fault;
            if (*isThere) std::filesystem::last_write_time(file, std::filesystem::file_time_type::clock::now(), fault);
            else Drop(file);
        },
        [self = shared_from_this(), isThere] {
            // An aborted request has left its queue already; going on would leave it a second
            // time.
            if (self->_isAborted) return;
            if (*isThere) self->Open();
            else self->Download();
        });
}

void BundleRequest::Download() {
    static unsigned count = 0; // whoever was aborted may still be writing
    const std::string arriving = Base::Format("{0}.new{1}", _file, ++count);
    _transfer = WebRequest::Get(_source.address);
    _transfer->SetPatience(Patience());
    _transfer->SetTargetFile(arriving);
    _transfer->WhenDone([self = shared_from_this(), arriving] {
        if (self->_transfer->Result() != WebRequest::EResult::Success) return self->End(self->_transfer->Fault());
        self->Store(arriving);
    });
    _transfer->Send();
}

void BundleRequest::Store(const std::string& arriving) {
    struct Stored {
        EFile file = EFile::Damaged;
        std::string fault;
    };
    const auto stored = std::make_shared<Stored>();
    Loop::RunWorker(
        [stored, arriving, file = _file, check = _source.check] {
            // Judged under its own name first, so that only a sound file takes the place in the
            // cache. An abort meanwhile does not stop the renaming.
            stored->file = Judge(arriving, check);
            if (stored->file != EFile::Sound) return Drop(arriving);
            try {
                Files::Rename(arriving, file);
            } catch (const FileError& error) {
                stored->fault = error.Message();
                Drop(arriving);
            }
        },
        [self = shared_from_this(), stored] {
            if (self->_isAborted) return;
            // After a failed rename the file still counts as Sound, so the fault must be asked
            // first.
            if (!stored->fault.empty()) return self->End(stored->fault);
            if (stored->file == EFile::Damaged) return self->End("it arrived damaged");
            if (stored->file == EFile::Sound) return self->Open();
            // Whoever wants it opened gets no fault and a null Result; whoever only wants it in
            // the cache gets a fault.
            self->End(self->_source.isOpened ? std::string() : "what arrived is no bundle");
        });
}

void BundleRequest::Open() {
    if (!_source.isOpened) return End({});
    const auto opening = Bundle::OpenAsync(_file);
    opening->WhenDone([self = shared_from_this(), opening = opening.get()] {
        if (self->_isAborted) return;
        self->_result = opening->result;
        self->End(opening->Fault());
    });
}

void BundleRequest::End(const std::string& fault) {
    // The queue may hold the last pointer to this request.
    const auto keep = shared_from_this();
    LeaveQueue();
    Finish(fault);
}

void BundleRequest::Abort() {
    if (IsDone() || std::exchange(_isAborted, true)) return;
    const auto keep = shared_from_this();
    DropCallbacks();
    if (_transfer) _transfer->Abort();
    if (!_file.empty()) LeaveQueue();
}

// The request must still be in its queue. With A, B and C in line, A leaving begins B, while B
// leaving early only shortens the line.
void BundleRequest::LeaveQueue() {
    const auto found = Queues().find(_file);
    auto& queue = found->second;
    const bool wasFirst = queue.front().get() == this;
    std::erase(queue, shared_from_this());
    if (queue.empty()) Queues().erase(found);
    else if (wasFirst) queue.front()->Begin();
}

std::uint64_t BundleRequest::ReceivedBytes() const { return _transfer ? _transfer->ReceivedBytes() : 0; }

float BundleRequest::Progress() const {
    if (IsDone()) return 1;
    return _transfer ? _transfer->Progress() : 0;
}

} // namespace Quillmont::Platform
