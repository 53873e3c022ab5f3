/*
 * Loads, tests and clears libraries against one document, in which each finds its part by name;
 * the virtual steps of its class do the rest. The list creates its libraries on first use and
 * walks them in order. A test looks up the same part but skips the steps that clear and load.
 */
#include "core/library/Library.h"
#include "base/Text.h"

namespace Quillmont::Core {

RawLibraryData BaseLibrary::GetLibraryRawData(BaseLibrariesData& data) const {
    if (const auto member = data.FindMember(_name)) return *member;
    throw Base::Error("field '" + _name + "' is not found in data!");
}

void BaseLibrary::Load(BaseLibrariesData& data) {
    // Comes before the lookup, so a missing field leaves the library empty, not on old data.
    Clear();
    PerformLoadRawData(GetLibraryRawData(data));
    OnLoaded();
}

void BaseLibrary::Clear() {
    OnClear();
    PerformRawDataClear();
}

bool BaseLibrary::TestDataValidity(BaseLibrariesData& data) {
    return !SupportsValidation() || PerformTestDataValidity(GetLibraryRawData(data));
}

BaseLibraryList::Libraries& BaseLibraryList::Items() {
    if (_items.empty()) _items = CreateLibraries();
    return _items;
}

void BaseLibraryList::LoadData(BaseLibrariesData& data) {
    for (const auto& library : Items()) library->Load(data);
}

void BaseLibraryList::ClearData() {
    for (const auto& library : Items()) library->Clear();
}

bool BaseLibraryList::IsDataValid(BaseLibrariesData& data) {
    return std::ranges::all_of(Items(), [&](const auto& library) { return library->TestDataValidity(data); });
}

const std::string& BaseLibraryList::GetFilter() {
    if (!_filter.empty()) return _filter;
    std::vector<std::string> names;
    for (const auto& library : Items()) names.push_back("\"" + library->Name() + "\":{}");
    // Built once and kept; a lone library named "bundle" gives {"bundle":{}}.
    return _filter = "{" + Base::Join(names, ",") + "}";
}

} // namespace Quillmont::Core
