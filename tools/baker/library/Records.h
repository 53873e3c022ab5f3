#pragma once
#include "base/Json.h"
#include <filesystem>
#include <map>

namespace Quillmont::Bake {

/// What is wrong with the sources, each with its file and place.
using Faults = std::vector<std::string>;

/// The records of the game data library without their texts: found by name here, by number in the document.
class Records {
public:
    struct Record {
        std::string name, place;
        Base::Json json;
    };

    /// Reads `content`/library and the levels; bundles are the files that lie in `bundles`. Names of other records
    /// have become numbers.
    Records(const std::filesystem::path& content, const std::filesystem::path& bundles, Faults& faults);

    const std::vector<Record>& Of(std::string_view library) const;
    /// Case is ignored. Null for an unknown name.
    const Record* Find(std::string_view library, std::string_view name) const;
    const Record* Find(std::string_view library, int id) const;
    /// All of them as one document, in its order.
    Base::Json Document() const;
    /// Bundles that records name and nobody has baked yet.
    const std::vector<std::string>& MissingBundles() const { return _missingBundles; }

private:
    void CheckSections(const std::filesystem::path& folder);
    void Read(const std::filesystem::path& folder);
    void WriteOutAll();
    void AddLevels(const std::filesystem::path& folder);
    void AddBundles(const std::filesystem::path& folder);
    void AddPrices();
    void Number();
    void Resolve();
    int IdOf(const Record& from, const std::string& path, std::string_view library, const std::string& name);
    void Fault(const std::string& place, const std::string& text) { _faults.push_back(place + ": " + text); }

    std::map<std::string, std::vector<Record>, std::less<>> _records; ///< by library
    Faults& _faults;
    std::vector<std::string> _missingBundles;
};

} // namespace Quillmont::Bake
