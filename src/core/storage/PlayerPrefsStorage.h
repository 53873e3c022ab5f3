#pragma once
#include "core/storage/Storage.h"
#include <memory>

namespace Quillmont::Core {

/// Keeps its texts in the preferences. Every save goes to the disk at once; every load answers inside the call.
class PlayerPrefsStorage final : public IStorage {
public:
    /// Without a crypter the secure operations fail.
    explicit PlayerPrefsStorage(std::unique_ptr<ICrypter> crypter) : _crypter(std::move(crypter)) {}

    void Save(const std::string& key, const std::string& data, const std::string& userId = {}) override;
    void Save(const std::string& key, const ISerializableData& data, const std::string& userId = {}) override;
    void SaveSecure(const std::string& key, const std::string& data, const std::string& userId = {}) override;
    void SaveSecure(const std::string& key, const ISerializableData& data, const std::string& userId = {}) override;
    /// Leaves an empty text under the key.
    void Remove(const std::string& key, const std::string& userId = {}) override;
    /// A missing key is a success without data.
    void Load(const std::string& key, const OnRead& onDone, const std::string& userId = {}) override;
    void LoadSecure(const std::string& key, const OnRead& onDone, const std::string& userId = {}) override;

private:
    std::unique_ptr<ICrypter> _crypter;
};

} // namespace Quillmont::Core
