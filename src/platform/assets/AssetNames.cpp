#include "platform/assets/AssetNames.h"
#include "base/Error.h"
#include "base/Text.h"

namespace Quillmont::Platform {
namespace {

/// Without ending, in lower case. A part of a name like "step.2" is no ending.
std::string Plain(std::string_view name) {
    const std::size_t dot = name.find_last_of("./");
    const bool hasEnding = dot != std::string_view::npos && name[dot] == '.' && dot + 1 < name.size() &&
                           std::isalpha(static_cast<unsigned char>(name[dot + 1]));
    return Base::ToLower(hasEnding ? name.substr(0, dot) : name);
}

std::string_view LastPart(std::string_view path) { return path.substr(path.find_last_of('/') + 1); }

} // namespace

std::string AssetNames::Title(std::string_view name) { return std::string(LastPart(Plain(name))); }

void AssetNames::Add(EAssetKind kind, std::string_view path, std::size_t number) {
    std::string plain = Plain(path);
    auto& members = _byTitle[std::string(LastPart(plain))];
    members.push_back({kind, std::move(plain), number});
}

std::optional<std::size_t> AssetNames::Find(EAssetKind kind, std::string_view name) const {
    const std::string wanted = Plain(name);
    const auto members = _byTitle.find(LastPart(wanted));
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
