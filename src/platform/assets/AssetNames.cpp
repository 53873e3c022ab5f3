/*
 * Keeps paths in groups by their bare title, so that a lookup compares only paths whose last part
 * already fits. Paths and wanted names go through the same lowering and cutting before they are
 * compared.
 */
#include "platform/assets/AssetNames.h"
#include "base/Error.h"
#include "base/Text.h"

namespace Quillmont::Platform {
namespace {

/// Without ending, in lower case.
std::string Plain(std::string_view name) { return Base::ToLower({name.begin(), TitleOf(name).end()}); }

/// In whole folders.
bool IsEndOf(std::string_view path, std::string_view wanted) {
    // "ui/windows/alert" ends with "windows/alert", but not with "dows/alert", which would begin
    // in the middle of a folder.
    return path.ends_with(wanted) && (path.size() == wanted.size() || path[path.size() - wanted.size() - 1] == '/');
}

} // namespace

std::string AssetNames::Title(std::string_view name) { return Base::ToLower(TitleOf(name)); }

void AssetNames::Add(EAssetKind kind, std::string_view path, std::size_t number) {
    // Doubles are not refused here; they show only when Find is asked for a name that fits both.
    _byTitle[Title(path)].push_back({kind, Plain(path), number});
}

std::vector<AssetNames::Mention> AssetNames::FindMentioned(std::string_view text) const {
    std::vector<Mention> mentions;
    const auto members = _byTitle.find(Title(text));
    if (members == _byTitle.end()) return mentions;
    const std::string wanted = Plain(text);
    for (const Member& member : members->second)
        if (IsEndOf(member.path, wanted)) mentions.push_back({member.kind, member.number});
    return mentions;
}

std::optional<std::size_t> AssetNames::Find(EAssetKind kind, std::string_view name) const {
    const std::string wanted = Plain(name);
    const auto members = _byTitle.find(Title(name));
    if (members == _byTitle.end()) return std::nullopt;
    const Member* found = nullptr;
    for (const Member& member : members->second) {
        if (member.kind != kind || !IsEndOf(member.path, wanted)) continue;
        // The search goes on after the first match just to find a second. A name with more folders
        // can tell the two apart.
        if (found)
            throw Base::Error("the name " + std::string(name) + " fits two assets: " + found->path + " and " +
                              member.path);
        found = &member;
    }
    return found ? std::optional(found->number) : std::nullopt;
}

} // namespace Quillmont::Platform
