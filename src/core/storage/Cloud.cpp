/*
 * Keeps the callbacks of open questions by key and hands each its one answer, as a success or a
 * failure. The editor's version goes the same way but answers within Load.
 */
#include "core/storage/Cloud.h"
#include "base/Log.h"
#include "base/Text.h"

namespace Quillmont::Core {

void BaseCloud::AddHandler(const std::string& key, const OnRead& onDone) {
    // try_emplace leaves the first callback in place; the second is told of the failure and not
    // stored.
    if (!_handlers.try_emplace(key, onDone).second)
        onDone(ReadResult::Fail("BaseCloud -> AddHandler: key " + key + " already exists!"));
}

void BaseCloud::NotifySuccess(const std::string& key, const std::string& value) {
    Notify(key, "NotifySuccess", ReadResult::Success(value));
}

void BaseCloud::NotifyFail(const std::string& key, const std::string& error) {
    Notify(key, "NotifyFail", ReadResult::Fail(error));
}

void BaseCloud::Notify(const std::string& key, const char* operation, const ReadResult& result) {
    // Taken out of the map before it is called, so the callback can ask for the same key again.
    const auto handler = _handlers.extract(key);
    if (handler) handler.mapped()(result);
    else Base::Log::Error(Base::Format("BaseCloud -> {0}: handler not found for key: {1}", operation, key));
}

void EditorCloud::Save(const std::string& uniqueName, const std::string&) {
    Base::Log::Info(Base::Format("Fake save to cloud by uniqueName={0}, editor mode", uniqueName));
}

void EditorCloud::Load(const std::string& uniqueName, const OnRead& onDone) {
    Base::Log::Info(Base::Format("Fake loading from cloud by uniqueName={0}, editor mode", uniqueName));
    // Has to come before the answer, or Notify would find no handler and only log an error.
    AddHandler(uniqueName, onDone);
    NotifySuccess(uniqueName, "");
}

void EditorCloud::Remove(const std::string& uniqueName) {
    Base::Log::Info(Base::Format("Fake remove from cloud by uniqueName={0}, editor mode", uniqueName));
}

} // namespace Quillmont::Core
