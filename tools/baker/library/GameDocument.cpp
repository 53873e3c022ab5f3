/*
 * Shows what the game makes of a written document. ToGameDocument sends it through LibrariesData
 * and back and lets Compare walk both trees to tell what got lost or changed; IsGoodForGame tries
 * it out in the game's own libraries.
 */
#include "baker/library/GameDocument.h"
#include "base/ScopeGuard.h"
#include "base/Text.h"
#include "game/player/library/LibrariesData.h"
#include "game/player/library/LibraryList.h"

namespace Quillmont::Bake {

using Base::Json;

namespace {

void Read(const Json& document, Game::LibrariesData& data) {
    Base::JsonFields reader = Base::JsonFields::Reader(document);
    data.Fields(reader);
}

void Compare(const Json& written, const Json& read, const std::string& path,
             const std::function<void(const std::string&)>& tell) {
    if (written.IsObject() && read.IsObject()) {
        // Goes by the written keys, so what the game adds by itself is not reported. A written
        // null counts as left out.
        for (const auto& [key, value] : written.Members())
            if (const Json* other = read.Find(key)) Compare(value, *other, path.empty() ? key : path + "." + key, tell);
            else if (!value.IsNull()) tell(Base::Format("nothing reads {0}", path.empty() ? key : path + "." + key));
        return;
    }
    // Lists of different lengths are told as a whole below, since their items no longer pair up.
    if (written.IsArray() && read.IsArray() && written.Items().size() == read.Items().size()) {
        for (std::size_t i = 0; i < written.Items().size(); ++i)
            Compare(written.Items()[i], read.Items()[i], Base::Format("{0}[{1}]", path, i), tell);
        return;
    }
    if (!written.IsNull() && !(written == read))
        tell(Base::Format("{0}: {1} is read as {2}", path, written.Write(), read.Write()));
}

} // namespace

Json ToGameDocument(const Json& written, const TellMisread& tell) {
    Game::LibrariesData data;
    Read(written, data);
    Json read = Json::Object();
    Base::JsonFields writer = Base::JsonFields::Writer(read);
    // Fields works in both directions; the JsonFields decides whether it reads or writes.
    data.Fields(writer);
    for (const auto& [library, part] : written.Members()) {
        const auto tellOf = [&](std::size_t index) {
            return [&tell, &library, index](const std::string& text) { tell(library, index, text); };
        };
        // A library that is not a list reports under index 0.
        if (!part.IsArray()) Compare(part, read[library], "", tellOf(0));
        else
            for (std::size_t i = 0; i < part.Items().size(); ++i) Compare(part[i], read[library][i], "", tellOf(i));
    }
    return read;
}

bool IsGoodForGame(const Json& document) {
    Game::LibrariesData data;
    Read(document, data);
    Game::LibraryList& libraries = Game::LibraryList::Instance();
    if (!libraries.IsDataValid(data)) return false;
    // Set up before LoadData, so that the shared libraries are emptied again even if loading
    // throws.
    const Base::ScopeGuard clear([&] { libraries.ClearData(); });
    libraries.LoadData(data);
    return true;
}

} // namespace Quillmont::Bake
