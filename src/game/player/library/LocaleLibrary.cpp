/*
 * Keeps the texts of the interface in one flat vector and converts between it and nested JSON.
 * Places() builds the dotted names from LocaleTexts(), and Indices() maps each name to the
 * position of its text, so names, indices and _texts must share one order. Lookups answer with
 * empty text for an unknown place, while Set throws.
 */
#include "game/player/library/LocaleLibrary.h"
#include "base/Text.h"
#include "game/player/library/LocaleTexts.h"

namespace Quillmont::Game {
namespace {

const std::string NOTHING;

/// By their place; made once, for all languages.
const std::unordered_map<std::string_view, std::size_t>& Indices() {
    static const auto INDICES = [] {
        std::unordered_map<std::string_view, std::size_t> indices;
        // Places must be unique: a repeated one would not be inserted, and the indices after it
        // would be one too low. The keys are views into the static strings of Places(), which
        // outlive the map.
        for (const std::string& place : LocaleLibData::Places()) indices.emplace(place, indices.size());
        return indices;
    }();
    return INDICES;
}

const std::string& Find(const Base::Json& document, std::string_view place) {
    const Base::Json* json = &document;
    for (const std::string& key : Base::Split(place, '.')) json = &(*json)[key];
    return json->AsText();
}

void Put(Base::Json& document, std::string_view place, const std::string& text) {
    Base::Json* json = &document;
    std::vector<std::string> keys = Base::Split(place, '.');
    const std::string name = std::move(keys.back());
    keys.pop_back();
    // For "windows.lives.title" this makes "windows" and "lives" where they are missing; "title"
    // is then set in the inner one.
    for (const std::string& key : keys) {
        if (!json->Has(key)) json->Set(key, Base::Json::Object());
        json = const_cast<Base::Json*>(json->Find(key));
    }
    json->Set(name, text);
}

} // namespace

LocaleLibrary::LocaleLibrary() : BaseSingleDataLibrary("locale") {}

const std::vector<std::string>& LocaleLibData::Places() {
    static const auto PLACES = [] {
        std::vector<std::string> places;
        for (const std::string_view line : LocaleTexts()) {
            const std::size_t colon = line.find(':');
            // In "windows.lives: title playButton" the colon is at 13, so the names start at 15,
            // after the space. The result is "windows.lives.title" and "windows.lives.playButton".
            for (const std::string& name : Base::Split(line.substr(colon + 2), ' '))
                places.push_back(std::string(line.substr(0, colon)) + '.' + name);
        }
        return places;
    }();
    return PLACES;
}

const std::string& LocaleLibData::At(std::string_view place) const {
    const auto found = Indices().find(place);
    return found == Indices().end() ? NOTHING : _texts[found->second];
}

void LocaleLibData::Set(std::string_view place, std::string text) {
    const auto found = Indices().find(place);
    if (found == Indices().end()) throw Base::Error("there is no text '" + std::string(place) + "'");
    _texts[found->second] = std::move(text);
}

void LocaleLibData::Fields(Base::JsonFields& f) {
    Base::Json document = Base::Json::Object();
    if (!f.IsReading())
        for (std::size_t i = 0; i < _texts.size(); ++i) Put(document, Places()[i], _texts[i]);
    // Only these top parts pass through f. A new one in LocaleTexts() must be added here too, or
    // its texts are neither read nor written.
    for (const std::string_view part : {"windows", "panels", "overlays", "popup", "tutorial", "shared"}) {
        Base::Json texts = document[part];
        f(part, texts);
        if (f.IsReading()) document.Set(part, std::move(texts));
    }
    if (f.IsReading())
        for (std::size_t i = 0; i < _texts.size(); ++i) _texts[i] = Find(document, Places()[i]);
}

const LocaleLibData* LocaleLibrary::Locale() {
    const LocaleLibrary* library = TryGet();
    return library ? library->Data() : nullptr;
}

const std::string& LocaleLibrary::Text(std::string_view place) {
    const LocaleLibData* locale = Locale();
    return locale ? locale->At(place) : NOTHING;
}

} // namespace Quillmont::Game
