/*
 * Keeps texts in the platform's preferences, plain or encrypted by the crypter. Each write ends in
 * the Save that takes a text, and each read answers its callback before it returns. LoadSecure
 * builds on that: it fetches through Load and then decrypts.
 */
#include "core/storage/PlayerPrefsStorage.h"
#include "base/Error.h"
#include "base/Log.h"
#include "base/Text.h"
#include "core/logging/Debug.h"
#include "core/storage/UniversalFile.h"
#include "platform/files/Preferences.h"

namespace Quillmont::Core {

using Platform::Preferences;

void PlayerPrefsStorage::Save(const std::string& key, const std::string& data, const std::string& userId) {
    // Key and user are simply joined, and Load has to join them alike: `save` and `42` give
    // `save42`.
    Preferences::SetText(key + userId, data);
    const auto saving = Preferences::Save();
    // The caller is not told of a fault; it goes to the log, and a full disk to UniversalFile as
    // well.
    saving->WhenDone([key, &saved = *saving] {
        if (saved.Fault().empty()) return;
        Base::Log::Warning("PlayerPrefs with key : " + key + "can't saved");
        if (saved.IsDiskFull()) UniversalFile::NotifyDiskFull();
    });
}

void PlayerPrefsStorage::Save(const std::string& key, const ISerializableData& data, const std::string& userId) {
    Save(key, data.Serialize(), userId);
}

void PlayerPrefsStorage::SaveSecure(const std::string& key, const std::string& data, const std::string& userId) {
    // Without a crypter nothing is written, so an earlier value stays as it was.
    if (_crypter) Save(key, _crypter->Encrypt(data), userId);
    else Base::Log::Error("Can't save secure, ICrypter is null");
}

void PlayerPrefsStorage::SaveSecure(const std::string& key, const ISerializableData& data, const std::string& userId) {
    SaveSecure(key, data.Serialize(), userId);
}

void PlayerPrefsStorage::Remove(const std::string& key, const std::string& userId) {
    Base::Log::Info("Clean PlayerPrefs with id : " + key + userId);
    Save(key, std::string(), userId);
}

void PlayerPrefsStorage::Load(const std::string& key, const OnRead& onDone, const std::string& userId) {
    const std::string fullKey = key + userId;
    if (Preferences::Has(fullKey)) return onDone(ReadResult::Success(Preferences::GetText(fullKey)));
    const std::string note = Base::Format("Key with id {0} not found", fullKey);
    if (Debug::IsDebugBuild()) Base::Log::Warning(note);
    else Base::Log::Info(note);
    // A missing key is a success without data, which sets it apart from a failure; LoadSecure does
    // turn it into one.
    onDone(ReadResult::Success(std::nullopt));
}

void PlayerPrefsStorage::LoadSecure(const std::string& key, const OnRead& onDone, const std::string& userId) {
    if (!_crypter) {
        const std::string fault = "Can't load secure, ICrypter is null";
        Base::Log::Error(fault);
        return onDone(ReadResult::Fail(fault));
    }
    // Filled by reference, which works only as long as Load calls back before it returns.
    ReadResult result;
    Load(
        key, [&result](const ReadResult& loaded) { result = loaded; }, userId);
    const std::string fault = "PlayerPrefsStorage -> LoadSecure: can't decrypt: ";
    if (!result.Data) return onDone(ReadResult::Fail(fault + "null"));
    try {
        // If Decrypt throws, the assignment has not happened, so the handler still finds the
        // loaded text for its message. Errors other than Base::Error go on to the caller.
        result = ReadResult::Success(_crypter->Decrypt(*result.Data));
    } catch (const Base::Error&) {
        result = ReadResult::Fail(fault + *result.Data);
    }
    onDone(result);
}

} // namespace Quillmont::Core
