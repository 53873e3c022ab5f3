/*
 * Serves a libraries document through the entries its members registered: one callback handles a
 * member's JSON field, the other hands out its present value by name.
 */
#include "core/library/LibraryData.h"

namespace Quillmont::Core {

void BaseLibItem::Fields(Base::JsonFields& f) { f("id", id); }

void BaseLibrariesData::Fields(Base::JsonFields& f) {
    f("version", version)("checksum", checksum);
    for (const Entry& member : _members) member.field(f);
}

std::optional<RawLibraryData> BaseLibrariesData::FindMember(std::string_view name) {
    for (const Entry& member : _members)
        if (member.name == name) return member.data();
    return std::nullopt;
}

} // namespace Quillmont::Core
