#include "platform/assets/AssetNames.h"
#include "base/Error.h"
#include "base/Text.h"

namespace Quillmont::Platform {
namespace {

/// Without ending, in lower case.
std::string Plain(std::string_view name) { return Base::ToLower({name.begin(), TitleOf(name).end()}); }

} // namespace

std::string AssetNames::Title(std::string_view name) { return Base::ToLower(TitleOf(name)); }

void AssetNames::Add(EAssetKind kind, std::string_view path, std::size_t number) {
    _byTitle[Title(path)].push_back({kind, Plain(path), number});
}

std::optional<std::size_t> AssetNames::Find(EAssetKind kind, std::string_view name) const {
    const std::string wanted = Plain(name);
    const auto members = _byTitle.find(Title(name));
    if (members == _byTitle.end()) return std::nullopt;
    const Member* found = nullptr;
    for (const Member& member : members->second) {
        if (member.kind != kind || !member.path.ends_with(wanted)) continue;
        if (member.path.size() > wanted.size() && member.path[member.path.size() - wanted.size() - 1] != '/') continue;
        if (found)
            throw Base::Error("the name " + std::string(name) + " fits two assets: " + found->path + " and " +
                              member.path);
        found = &member;
    }
    return found ? std::optional(found->number) : std::nullopt;
}

} // namespace Quillmont::Platform
