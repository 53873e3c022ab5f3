#pragma once
#include "core/storage/Storage.h"
#include <map>

namespace Quillmont::Core {

/// A store elsewhere whose answers come later: one open question for each key.
class BaseCloud {
public:
    virtual ~BaseCloud() = default;
    virtual void Save(const std::string& uniqueName, const std::string& data) = 0;
    virtual void Load(const std::string& uniqueName, const OnRead& onDone) = 0;
    virtual void Remove(const std::string& uniqueName) = 0;

protected:
    /// A second one for the same key fails at once.
    void AddHandler(const std::string& key, const OnRead& onDone);
    void RemoveHandler(const std::string& key) { _handlers.erase(key); }
    void NotifySuccess(const std::string& key, const std::string& value);
    void NotifyFail(const std::string& key, const std::string& error);

private:
    void Notify(const std::string& key, const char* operation, const ReadResult& result);

    std::map<std::string, OnRead> _handlers;
};

/// The stand-in where there is no cloud: keeps nothing, answers at once and says so in the log.
class EditorCloud final : public BaseCloud {
public:
    void Save(const std::string& uniqueName, const std::string& data) override;
    void Load(const std::string& uniqueName, const OnRead& onDone) override;
    void Remove(const std::string& uniqueName) override;
};

} // namespace Quillmont::Core
