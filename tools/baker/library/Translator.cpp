/*
 * Puts the written texts into the fields of the document that wait for them as null. Put gives
 * sections below "dialog." to PutDialogue, which builds members and phrases anew, and each line of
 * the others to PutText, which makes a path and has Find reach the field. Both note the path in
 * _texts with its place and a shape of the text without its words. A record is found in the
 * document by its position in _records, so both have to keep the same order.
 */
#include "baker/library/Translator.h"
#include "base/Text.h"
#include "game/player/library/LocaleLibrary.h"
#include <algorithm>

namespace Quillmont::Bake {

using Base::Json;

namespace {

// Adds a missing member as null but leaves one that is there alone, where Set would overwrite it.
// The cast is sound because the object itself is not const.
Json& Member(Json& object, std::string_view key) {
    const Json* found = object.Find(key);
    return found ? const_cast<Json&>(*found) : object.Set(key, nullptr);
}

/// The value at the end of a path like "text.0.title". Objects grow on the way; a list has what it has.
Json* Reach(Json& from, std::span<const std::string> path) {
    Json* at = &from;
    for (const std::string& step : path) {
        if (at->IsArray()) {
            const auto index = Base::ParseInt(step);
            if (!index || *index < 0 || *index >= static_cast<int>(at->Items().size())) return nullptr;
            at = &at->Items()[static_cast<std::size_t>(*index)];
        } else {
            // Null counts as an object not yet begun. A text or number in the middle of the path
            // ends the search instead of being overwritten.
            if (!at->IsObject() && !at->IsNull()) return nullptr;
            at = &Member(*at, step);
        }
    }
    return at;
}

bool IsInterface(const std::string& path) {
    const std::vector<std::string>& places = Game::LocaleLibData::Places();
    return std::ranges::find(places, path) != places.end();
}

/// "{0} {1}" of a text that the game fills in two places.
std::string PlacesToFill(std::string_view text) {
    std::vector<std::string> places;
    for (std::size_t open = text.find('{'); open != std::string_view::npos; open = text.find('{', open + 1))
        places.emplace_back(text.substr(open, text.find('}', open) - open + 1));
    // Sorted because languages order their words differently: "{1} of {0}" and "{0} of {1}" both
    // give "{0} {1}". Repeats are kept.
    std::ranges::sort(places);
    return Base::Join(places, " ");
}

/// The heroine stands on the left; without her, whoever speaks first.
void AddMember(Json& members, const Json& npc) {
    // Called for each phrase, so whoever is there already keeps the side they have.
    for (const Json& member : members.Items())
        if (member["npc"] == npc) return;
    constexpr int HEROINE = 1;
    // If 7 speaks first, 7 gets "leftFirst"; once 1 joins, 7 is moved to "rightFirst" and 1 takes
    // the left.
    if (npc.AsInt() == HEROINE)
        for (Json& member : members.Items()) member.Set("side", "rightFirst");
    const bool isLeft = npc.AsInt() == HEROINE || members.Items().empty();
    Json& member = members.Add(Json::Object());
    member.Set("npc", npc);
    member.Set("side", isLeft ? "leftFirst" : "rightFirst");
}

} // namespace

void Translator::Put(const std::vector<TextSection>& sections) {
    for (const TextSection& section : sections)
        if (section.path.starts_with("dialog.")) PutDialogue(section);
        else
            for (const TextLine& line : section.lines) PutText(section, line);
}

/// "quest.*.title" or "windows.lives": a star stands for the line's name, which else comes last.
void Translator::PutText(const TextSection& section, const TextLine& line) {
    if (line.key.ends_with("-*")) return PutForFamily(section, line);
    // "quest.*.title" with the line "c1-lamp" gives "quest.c1-lamp.title"; "windows.lives" with
    // "title" gives "windows.lives.title".
    const std::string path = section.path.find('*') == std::string::npos ? section.path + "." + line.key
                                                                         : Base::Replace(section.path, "*", line.key);
    // emplace keeps the first entry, so a second text for the same path is reported and changes
    // nothing.
    if (!_texts.emplace(path, Written{line.place, PlacesToFill(line.texts.front())}).second) {
        Fault(line.place, path + " was written before");
        return;
    }
    // Reach leaves null where it had to add the last member, so that is filled as well. A field
    // that already has a value keeps it, and the line is reported.
    Json* target = Find(path);
    if (target && target->IsNull()) *target = line.texts.front();
    else Fault(line.place, "nothing asks for " + path);
}

/// "jars-*" speaks for all records whose names begin so.
void Translator::PutForFamily(const TextSection& section, const TextLine& line) {
    // Only the star is cut off: "jars-*" looks for "jars-", which "jars" itself does not fit.
    const std::string_view family = std::string_view(line.key).substr(0, line.key.size() - 1);
    const std::string library = section.path.substr(0, section.path.find('.'));
    bool isThere = false;
    for (const Records::Record& record : _records.Of(library)) {
        if (!record.name.starts_with(family)) continue;
        // Goes back through PutText under the full name, so each record has its own path and its
        // own check for a second text.
        PutText(section, {record.name, line.texts, line.place});
        isThere = true;
    }
    if (!isThere) Fault(line.place, "nothing is called " + line.key);
}

Json* Translator::Find(const std::string& path) {
    const std::vector<std::string> steps = Base::Split(path, '.');
    // Texts of the interface are asked for first and keep their whole path below "locale". Any
    // other path needs a library, a record and at least one field.
    if (IsInterface(path)) return Reach(Member(_document, "locale"), steps);
    if (steps.size() < 3 || !_document.Has(steps[0])) return nullptr;
    const std::size_t index = IndexOf(steps[0], steps[1]);
    if (index == std::string::npos) return nullptr;
    return Reach(Member(_document, steps[0]).Items()[index], std::span(steps).subspan(2));
}

void Translator::PutDialogue(const TextSection& section) {
    const std::string name = section.path.substr(std::string_view("dialog.").size());
    // Noted before the dialog is looked up, so the section is remembered even if there is no such
    // dialog.
    std::string& shape = _texts.emplace(section.path, Written{section.place, ""}).first->second.shape;
    const std::size_t index = IndexOf("dialog", name);
    if (index == std::string::npos) {
        Fault(section.place, "there is no dialog " + name);
        return;
    }
    Json phrases = Json::Array(), members = Json::Array();
    for (const TextLine& line : section.lines) {
        // Without a comma the whole key is the name: "anna, happy" and "anna" both give "anna".
        const std::string speaker(Base::Trim(line.key.substr(0, line.key.find(','))));
        const Records::Record* npc = _records.Find("npc", speaker);
        // Only this phrase is dropped; the rest are still read, so one run can report several
        // faults.
        if (!npc) {
            Fault(line.place, "nobody is called " + speaker);
            continue;
        }
        // These references point into `phrases`, so nothing may be added to that list until this
        // phrase is done.
        Json& phrase = phrases.Add(Json::Object());
        Json& texts = phrase.Set("text", Json::Array());
        for (const std::string& text : line.texts) texts.Add(text);
        phrase.Set("npc", npc->json["id"]);
        phrase.Set("emotion", MoodOf(line, npc->json));
        AddMember(members, npc->json["id"]);
        // Who speaks, in what mood and with how many texts, such as "anna idle 2, ", but none of
        // the words.
        shape += Base::Format("{0} {1} {2}, ", npc->name, phrase["emotion"].AsText(), line.texts.size());
    }
    Json& dialog = Member(_document, "dialog").Items()[index];
    dialog.Set("members", std::move(members));
    dialog.Set("phrases", std::move(phrases));
}

std::string Translator::MoodOf(const TextLine& line, const Json& npc) {
    const std::size_t comma = line.key.find(',');
    // "idle" is the mood of a line that names none, and it is not looked up among the moods of the
    // speaker.
    if (comma == std::string::npos) return "idle";
    std::string mood(Base::Trim(std::string_view(line.key).substr(comma + 1)));
    const std::vector<Json>& moods = npc["emotion"].Items();
    if (std::ranges::find(moods, Json(mood)) == moods.end()) Fault(line.place, "nobody looks " + mood);
    return mood;
}

std::size_t Translator::IndexOf(std::string_view library, std::string_view name) const {
    const Records::Record* record = _records.Find(library, name);
    // Find has to answer with a pointer into the very list that Of returns; its distance from the
    // start is then the index. npos stands for an unknown name.
    return record ? static_cast<std::size_t>(record - _records.Of(library).data()) : std::string::npos;
}

} // namespace Quillmont::Bake
