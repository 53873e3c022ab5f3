/*
 * Turns recipes into the JSON documents that go into bundles. Each section of the recipes has its
 * own file ending, and every recipe in it becomes one document, stripped of its notes by Plain and
 * put into the tray under its name.
 */
#include "baker/templates/Documents.h"
#include "baker/Recipes.h"

namespace Quillmont::Bake {

using Base::Json;

namespace {

// Section and ending: a recipe "Door" under "clips" becomes "Door.clip.json", while one under
// "data" gets no middle part.
constexpr std::pair<std::string_view, std::string_view> KINDS[] = {{"templates", ".template.json"},
                                                                   {"scenes", ".scene.json"},
                                                                   {"clips", ".clip.json"},
                                                                   {"animators", ".animator.json"},
                                                                   {"materials", ".material.json"},
                                                                   {"targets", ".target.json"},
                                                                   {"data", ".json"}};

/// Without what is only for people.
Json Plain(const Json& json) {
    if (json.IsArray()) {
        Json list = Json::Array();
        for (const Json& item : json.Items()) list.Add(Plain(item));
        return list;
    }
    if (!json.IsObject()) return json;
    Json object = Json::Object();
    // Drops "about" at every depth, also inside lists, so no key that the game should read may
    // have that name.
    for (const auto& [key, value] : json.Members())
        if (key != "about") object.Set(key, Plain(value));
    return object;
}

} // namespace

void PutDocuments(Tray& tray, const std::vector<std::filesystem::path>& folders) {
    const Recipes all(folders);
    for (const auto& [section, ending] : KINDS)
        all.ForEach(section,
                    [&](const std::string&, const Json& document, const std::string& name, const Json& recipe) {
                        // The bundle is named once by the surrounding document and holds for all
                        // recipes in it.
                        tray.Put(document["bundle"].AsText(), name + std::string(ending), Plain(recipe).Write());
                    });
}

} // namespace Quillmont::Bake
