/*
 * Turns failures of the platform's file calls into plain answers for callers. Saving and making
 * folders share one handler, which logs a failure, answers false and raises an event when the disk
 * is full. LoadText handles its own failures, while LoadBytes, Delete and Exists pass straight
 * through, so a FileError thrown there reaches the caller.
 */
#include "core/storage/UniversalFile.h"
#include "base/Log.h"
#include "base/Text.h"
#include "platform/files/Files.h"

namespace Quillmont::Core {

using Platform::FileError;
using Platform::Files;

namespace {

// A full disk has one fixed code whatever its error number; other numbers are merged into the low
// bits, so 5 gives 0x80070005, negative as an int.
int FailureCode(const FileError& error) {
    constexpr unsigned SYSTEM_FAILURE = 0x80070000;
    return error.IsDiskFull() ? UniversalFile::HR_ERROR_DISK_FULL
                              : static_cast<int>(SYSTEM_FAILURE | static_cast<unsigned>(error.ErrorNumber()));
}

// Catches FileError only; an exception of another type still leaves Save or CreateDirectory.
template<class Body>
bool Try(const char* operation, Body body) {
    try {
        body();
        return true;
    } catch (const FileError& error) {
        if (error.IsDiskFull()) {
            Base::Log::Warning(error.Message() + "\n" + error.StackTrace());
            UniversalFile::NotifyDiskFull();
        } else {
            Base::Log::Error(
                Base::Format("{0} ex message:{1} HResult={2}", operation, error.Message(), FailureCode(error)));
        }
        return false;
    }
}

} // namespace

Base::Event<>& UniversalFile::OnDiskFull() {
    // Made on first use, so even code that runs during static initialisation can subscribe.
    static Base::Event<> event;
    return event;
}

bool UniversalFile::Save(const std::string& path, std::string_view bytes) {
    return Try("Save", [&] { Files::Write(path, bytes); });
}

bool UniversalFile::CreateDirectory(const std::string& path) {
    return Try("CreateDirectory", [&] { Files::CreateFolder(path); });
}

// An empty file and a failed read give the same answer; LoadBytes tells them apart.
std::string UniversalFile::LoadText(const std::string& path) {
    try {
        return Files::Read(path);
    } catch (const FileError& error) {
        Base::Log::Warning("error on LoadText in UniversalFile, path = " + path + " exeption = " + error.Message());
        return {};
    }
}

std::string UniversalFile::LoadBytes(const std::string& path) { return Files::Read(path); }
void UniversalFile::Delete(const std::string& path) { Files::Delete(path); }
bool UniversalFile::Exists(const std::string& path) { return Files::Exists(path); }

} // namespace Quillmont::Core
