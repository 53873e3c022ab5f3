#pragma once
#include "base/Callback.h"
#include <optional>
#include <string>
#include <string_view>

namespace Quillmont::Core {

struct ReadResult {
    bool IsSuccess = false;
    std::string Error;
    std::optional<std::string> Data; ///< none also when there was nothing to read

    static ReadResult Success(std::optional<std::string> data) { return {true, {}, std::move(data)}; }
    static ReadResult Fail(std::string error) { return {false, std::move(error), {}}; }
};
using OnRead = Base::Action<const ReadResult&>;

class ISerializableData {
public:
    virtual ~ISerializableData() = default;
    virtual std::string Serialize() const = 0;
};

class ICrypter {
public:
    virtual ~ICrypter() = default;
    virtual std::string Encrypt(std::string_view text) const = 0;
    virtual std::string Decrypt(std::string_view text) const = 0; ///< throws when it can't
};

/// Texts by key. Values of several users stand side by side: the user's id is part of the key.
class IStorage {
public:
    virtual ~IStorage() = default;
    virtual void Save(const std::string& key, const std::string& data, const std::string& userId = {}) = 0;
    virtual void Save(const std::string& key, const ISerializableData& data, const std::string& userId = {}) = 0;
    virtual void SaveSecure(const std::string& key, const std::string& data, const std::string& userId = {}) = 0;
    virtual void SaveSecure(const std::string& key, const ISerializableData& data, const std::string& userId = {}) = 0;
    virtual void Remove(const std::string& key, const std::string& userId = {}) = 0;
    virtual void Load(const std::string& key, const OnRead& onDone, const std::string& userId = {}) = 0;
    virtual void LoadSecure(const std::string& key, const OnRead& onDone, const std::string& userId = {}) = 0;
};

} // namespace Quillmont::Core
