#pragma once
#include "base/Json.h"
#include <functional>
#include <optional>
#include <string>
#include <typeinfo>
#include <vector>

namespace Quillmont::Core {

/// What the document holds for one library: a value of some type, or nothing.
struct RawLibraryData {
    const std::type_info* type = nullptr;
    void* value = nullptr;

    /// Null for another type and for nothing.
    template<class T>
    T* As() const {
        return type && *type == typeid(T) ? static_cast<T*>(value) : nullptr;
    }
};

/// Base of every record of the game data library.
class BaseLibData {
public:
    virtual ~BaseLibData() = default;
    /// Once, right after the record was placed in its library.
    virtual void PostLoad() {}
};

class BaseLibItem : public BaseLibData {
public:
    int id = 0;

    static bool CompareById(const BaseLibItem& a, const BaseLibItem& b) { return a.id < b.id; }
    void Fields(Base::JsonFields& f);
};

/// The document that holds all libraries. The concrete one names its members in its constructor, each after its
/// library: `Member("bundle", bundle)`, with a list of items or one record. Libraries and their users point into it,
/// so it stays where it is.
class BaseLibrariesData {
public:
    template<class T>
    using Value = std::optional<T>; ///< nothing when the document has nothing for the library
    template<class T>
    using List = Value<std::vector<T>>;

    BaseLibrariesData(const BaseLibrariesData&) = delete;
    BaseLibrariesData& operator=(const BaseLibrariesData&) = delete;

    std::string version, checksum;

    void Fields(Base::JsonFields& f);
    /// Null when the document has no member of that name.
    std::optional<RawLibraryData> FindMember(std::string_view name);

protected:
    BaseLibrariesData() = default;
    ~BaseLibrariesData() = default;

    template<class T>
    void Member(std::string name, Value<T>& member) {
        _members.push_back({name, [name, &member](Base::JsonFields& f) { f(name, member); },
                            [&member] {
                                return RawLibraryData{&typeid(T), member ? &*member : nullptr};
                            }});
    }

private:
    struct Entry {
        std::string name;
        std::function<void(Base::JsonFields&)> field;
        std::function<RawLibraryData()> data;
    };
    std::vector<Entry> _members;
};

} // namespace Quillmont::Core
