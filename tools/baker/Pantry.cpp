/*
 * Caches made results as files named by a digest of their source. Get and Keep mark names as
 * wanted, so Tidy must come after them: it removes files whose names are not marked.
 */
#include "baker/Pantry.h"
#include "baker/Files.h"
#include "platform/files/Files.h"

namespace Quillmont::Bake {

std::string Pantry::Keep(std::string_view source) {
    std::string name = Digest(source);
    const std::lock_guard guard(_lock);
    _wanted.insert(name);
    return name;
}

std::string Pantry::Get(std::string_view source, const std::function<std::string()>& make) {
    const std::string name = Keep(source);
    std::string made = Platform::Files::TryRead(_folder / name).value_or("");
    // An empty file counts as missing, so an empty result is made anew on the next call.
    if (!made.empty()) return made;
    made = make();
    WriteFile(_folder / name, made);
    ++_madeCount;
    return made;
}

void Pantry::Tidy() const {
    for (const std::string& name : Platform::Files::List(_folder))
        if (!_wanted.contains(name)) std::filesystem::remove(_folder / name);
}

} // namespace Quillmont::Bake
