/*
 * Turns recipes for pictures and sounds, together with fonts and documents, into packed bundles,
 * and then loads everything again to prove that it can be used. Results are kept in caches under
 * the output folder, keyed by a digest of the drawing code and the text of the recipe, so the
 * digest has to be known before any recipe is opened. All steps put their files into one tray,
 * which is packed before the check opens the bundles. Contact sheets come last and only when a
 * folder for them is given.
 */
#include "baker/Kitchen.h"
#include "Parallel.h"
#include "baker/Files.h"
#include "baker/Pantry.h"
#include "baker/fonts/Fonts.h"
#include "baker/pictures/Painter.h"
#include "baker/pictures/Sheets.h"
#include "baker/scenes/CutsceneScript.h"
#include "baker/sounds/SoundSheet.h"
#include "baker/sounds/Synth.h"
#include "baker/templates/Contracts.h"
#include "baker/templates/Documents.h"
#include "baker/templates/LetterSheet.h"
#include "baker/templates/LevelSheet.h"
#include "baker/templates/TemplateSheet.h"
#include "base/Text.h"
#include "platform/assets/Assets.h"
#include "platform/draw/Sprite.h"
#include "platform/files/Files.h"
#include "platform/scene/Template.h"
#include <cstring>
#include <iostream>
#include <mutex>

namespace Quillmont::Bake {

using Base::Json;

namespace {

// The bytes hold no width or height, so whoever reads them back with ToPicture has to know the
// size from elsewhere.
std::string ToBytes(const Picture& picture) {
    return {reinterpret_cast<const char*>(picture.Pixels().data()), picture.Pixels().size() * sizeof(std::uint32_t)};
}
Picture ToPicture(const std::string& bytes, int width, int height) {
    Picture picture(width, height);
    // Copies no more than both sides have, so an entry of another length can neither be read nor
    // written past its end.
    std::memcpy(picture.Pixels().data(), bytes.data(),
                std::min(bytes.size(), picture.Pixels().size() * sizeof(std::uint32_t)));
    return picture;
}

std::string ToBytes(const Picture::Box& box) { return {reinterpret_cast<const char*>(&box), sizeof box}; }
Picture::Box ToBox(const std::string& bytes) {
    Picture::Box box;
    std::memcpy(&box, bytes.data(), std::min(bytes.size(), sizeof box));
    return box;
}

/// What is blurred anyway is drawn, kept and loaded at a part of its size.
constexpr const char* SOFT = "soft";
// A layer with soft 4 gives 0.25, one with soft 0.5 gives 1, since nothing is enlarged; textures
// stay at full size whatever they ask for.
double ZoomOf(const PictureRecipe& recipe) {
    return recipe.isTexture ? 1 : 1 / std::max(1.0, recipe.layer[SOFT].AsDouble(1));
}

// Works on a copy and leaves the recipe as it is, so that ZoomOf can still be asked about it
// afterwards.
Json WithoutSoft(const PictureRecipe& recipe) {
    Json layer = recipe.layer;
    layer.Remove(SOFT);
    return layer;
}

/// In what atlases say of them, game and templates find the size that pictures were drawn for.
void TellSizes(const std::filesystem::path& file, const std::vector<DrawnPicture>& pictures) {
    // Each level of the index is taken out, changed and set back, and the other entries of a
    // sprite stay. Pictures at full size are passed over, so a sprite without this entry was drawn
    // as large as its recipe says.
    Json index = Json::Parse(Platform::Files::Read(file.string()));
    Json sprites = index["sprites"];
    for (const DrawnPicture& drawn : pictures) {
        if (ZoomOf(*drawn.recipe) == 1) continue;
        Json sprite = sprites[drawn.recipe->name], size = Json::Array();
        size.Add(drawn.recipe->width);
        size.Add(drawn.recipe->height);
        sprite.Set("size", std::move(size));
        sprites.Set(drawn.recipe->name, std::move(sprite));
    }
    index.Set("sprites", std::move(sprites));
    WriteFile(file, index.WritePretty());
}

/// Textures lie alone, all others on the pages of their bundle.
void PutPictures(Tray& tray, std::vector<DrawnPicture> drawn, const std::filesystem::path& loose) {
    std::map<std::string, std::vector<DrawnPicture>> atlases;
    for (DrawnPicture& picture : drawn) {
        const PictureRecipe& recipe = *picture.recipe;
        if (recipe.isTexture) tray.Put(recipe.bundle, recipe.name + ".png", EncodePng(picture.picture));
        else atlases[recipe.bundle].push_back(std::move(picture));
    }
    // Parallel counts by index, which a map does not offer, hence the list of names. From here on
    // the threads only read the map, through at(), and need no lock.
    std::vector<std::string> names;
    for (const auto& [bundle, pictures] : atlases) names.push_back(bundle);
    Parallel(names.size(), [&](std::size_t index) {
        const std::string& bundle = names[index];
        PutAtlas(tray, bundle, atlases.at(bundle));
        // Must follow PutAtlas, since it reads the index of this bundle from the loose folder and
        // writes it again.
        TellSizes(loose / bundle / (bundle + ".atlas.json"), atlases.at(bundle));
    });
}

IconSet OpenIcons(const BakeOptions& options) {
    return {options.packages / "@iconify-json" / "fluent-emoji", options.output / "cache" / "icons.txt"};
}

/// When it changes, so may every picture and sound.
std::filesystem::path DrawingCode() {
    // Takes away the name of the executable and then its folder: build/bin/bake leads to build.
    // The program therefore has to lie exactly one folder below the build folder.
    const auto build = std::filesystem::read_symlink("/proc/self/exe").parent_path().parent_path();
    return build / "tools" / "baker" / "libbake_drawing.a";
}

struct SoundRecipe {
    std::string name, bundle, database;
    Json recipe;
};

std::vector<SoundRecipe> ReadSounds(const std::filesystem::path& folder) {
    std::vector<SoundRecipe> sounds;
    // Bundle and database stand once in the document and hold for each sound in it; only the name
    // and the recipe are the sound's own.
    Recipes({folder}).ForEach(
        "sounds", [&](const std::string&, const Json& document, const std::string& name, Json recipe) {
            sounds.push_back({name, document["bundle"].AsText(), document["database"].AsText(), std::move(recipe)});
        });
    return sounds;
}

// Adds the name of the sound to a Base::Error, as the recipe handed to PlayRecipe does not carry
// it; other exceptions pass unchanged.
Wave Play(const SoundRecipe& sound) {
    try {
        return PlayRecipe(sound.recipe);
    } catch (const Base::Error& error) {
        throw Base::Error("sound " + sound.name + ": " + error.Message());
    }
}

} // namespace

void Kitchen::Bake() {
    // Goes into the cache keys of OpenBook, BakePictures and BakeSounds, so it is set before any
    // of them runs.
    _program = Digest(Platform::Files::Read(DrawingCode()));
    Tray tray(_options.output);
    BakePictures(tray);
    BakeSounds(tray);
    PutFonts(tray, _options.content / "fonts", _options.packages);
    PutDocuments(tray, FoldersOf("templates"));
    PutDocuments(tray, {_options.content / "scenes"});
    PutCutscenes(tray, _options.content / "scenes");
    tray.Pack();
    Bundles bundles;
    // The files exist only once the tray is packed. The opened bundles are held until this method
    // ends, so they outlive both the check and the contact sheets.
    for (const auto& [bundle, names] : tray.Bundles()) bundles.push_back(Platform::Bundle::Open(tray.FileOf(bundle)));
    Check(tray, bundles);
    if (!_options.sheets.empty()) WriteContactSheets(tray);
}

// With the ending ".template.json" the file "shop.template.json" gives "shop". A name that lies in
// two bundles comes twice.
std::vector<std::string> Kitchen::NamesOf(const Tray& tray, std::string_view ending) const {
    std::vector<std::string> names;
    for (const auto& [bundle, files] : tray.Bundles())
        for (const std::string& file : files)
            if (file.ends_with(ending)) names.push_back(file.substr(0, file.size() - ending.size()));
    return names;
}

/// What cannot be loaded, and what code cannot use, must not leave the kitchen.
void Kitchen::Check(const Tray& tray, const Bundles& bundles) const {
    // Faults are gathered rather than thrown one by one, so a single run names all that its stage
    // finds. Each later stage runs only when the earlier ones found nothing, because it builds on
    // assets that load.
    std::string faults;
    std::size_t count = 0;
    for (const auto& bundle : bundles) {
        const Platform::BundleFile file(tray.FileOf(bundle->Name()));
        for (const Platform::BundleEntry& entry : file.Index().entries) {
            ++count;
            try {
                const auto asset = bundle->Find(entry.kind, entry.path);
                // Loading an atlas does not yet prove its sprites, so each name in it is looked up
                // too; one that throws ends the search in this atlas.
                if (const auto* atlas = dynamic_cast<const Platform::Atlas*>(asset.get()))
                    for (const std::string& name : atlas->Names()) atlas->Find(name);
            } catch (const Base::Error& error) {
                faults += "\n" + error.Message();
            }
        }
    }
    if (faults.empty()) {
        const std::vector<std::string> templates = NamesOf(tray, ".template.json");
        for (const std::string& breach :
             FindBreaches(_options.content / "templates", templates, Platform::Assets::All()))
            faults += "\n" + breach;
        if (_options.review)
            for (const std::string& fault : _options.review(templates, Platform::Assets::All())) faults += "\n" + fault;
    }
    if (faults.empty())
        for (const std::string& missing : FindMissing(_options.content / "scenes", bundles)) faults += "\n" + missing;
    if (!faults.empty()) throw Base::Error("what the game could not use:" + faults);
    std::cout << Base::Format("{0} assets are sound\n", count);
}

void Kitchen::WriteContactSheets(const Tray& tray) {
    const IconSet icons = OpenIcons(_options);
    Painter painter(icons);
    const RecipeBook book = OpenBook();
    WriteSheets(_options.sheets, book, painter, _options.only);

    std::map<std::string, Wave> waves;
    std::mutex lock;
    std::vector<SoundRecipe> sounds = ReadSounds(_options.content / "sounds");
    // An empty word is found at the start of every name, so without a choice nothing is erased.
    std::erase_if(sounds,
                  [&](const SoundRecipe& sound) { return sound.name.find(_options.only) == std::string::npos; });
    Parallel(sounds.size(), [&](std::size_t index) {
        Wave wave = Play(sounds[index]);
        // Playing happens outside the lock and only the insertion inside it. The map sorts by
        // name, so the order on the sheets does not depend on which thread is done first.
        const std::lock_guard guard(lock);
        waves.emplace(sounds[index].name, std::move(wave));
    });
    WriteSoundSheets(_options.sheets, waves);

    std::vector<std::string> templates = NamesOf(tray, ".template.json");
    std::erase_if(templates, [&](const std::string& name) { return name.find(_options.only) == std::string::npos; });
    WriteSheet(_options.sheets / "templates", FilmTemplates(templates));

    std::vector<std::string> onBoard;
    std::vector<std::pair<Picture, std::string>> frames;
    for (const PictureRecipe& picture : book.Pictures()) {
        if (picture.isOnBoard && !picture.name.starts_with("simpleTile-")) onBoard.push_back(picture.name);
        if (!picture.border.empty() && picture.name.find(_options.only) != std::string::npos)
            frames.emplace_back(PhotographFrame(picture.name), picture.name);
    }
    WriteSheet(_options.sheets / "frames-stretched", std::move(frames));
    // The sheets below show letters and whole levels rather than single pictures, so a choice by
    // name skips them. The list for the levels can thus be gathered above without regard to that
    // choice.
    if (!_options.only.empty()) return;
    WritePicture(_options.sheets / "letters.png",
                 PhotographLetters(NamesOf(tray, ".ttf"), NamesOf(tray, ".material.json")));
    for (const char* background : {"shared-bg", "shared-bg-morning", "shared-bg-evening"})
        WritePicture(_options.sheets / (std::string("level-") + background + ".png"),
                     PhotographLevel(background, onBoard));
}

// The content folder always comes first. For "pictures", a drawer "trees" adds
// drawn/trees/pictures, but only when that folder exists.
std::vector<std::filesystem::path> Kitchen::FoldersOf(const char* kind) const {
    std::vector<std::filesystem::path> folders{_options.content / kind};
    for (const std::string& drawer : Platform::Files::List(_options.drawn))
        if (std::filesystem::exists(_options.drawn / drawer / kind)) folders.push_back(_options.drawn / drawer / kind);
    return folders;
}

/// Cuts canvases to what can be seen, where recipes ask for it.
RecipeBook Kitchen::OpenBook() {
    RecipeBook book(FoldersOf("pictures"));
    const IconSet icons = OpenIcons(_options);
    Painter painter(icons);
    Pantry pantry(_options.output / "cache" / "sizes");
    // Each call changes only the recipe at its own index, and the book does not grow meanwhile, so
    // the threads need no lock.
    Parallel(book.Pictures().size(), [&](std::size_t index) {
        PictureRecipe& recipe = book.Pictures()[index];
        if (!recipe.isTrimmed) return;
        const Json soft = recipe.layer[SOFT];
        // Softness is taken out before the key is written and before measuring, so that a new
        // value for it does not measure the picture again. It is set back after the cut, because
        // BakePictures still needs it for the zoom.
        recipe.layer.Remove(SOFT);
        const std::string bytes =
            pantry.Get(Base::Format("{0} {1} {2} {3}", _program, recipe.width, recipe.height, recipe.layer.Write()),
                       [&] { return ToBytes(painter.Measure(recipe)); });
        recipe.CutTo(ToBox(bytes));
        if (soft.IsNumber()) recipe.layer.Set(SOFT, soft);
    });
    pantry.Tidy();
    return book;
}

/// A bundle whose recipes are the same keeps the pages that it has.
void Kitchen::BakePictures(Tray& tray) {
    const RecipeBook book = OpenBook();
    const IconSet icons = OpenIcons(_options);
    Painter painter(icons);
    Pantry pantry(_options.output / "cache" / "pictures");
    // Softness enters the key only as the zoom at its end: soft 4 adds " 0.25", while soft 1 adds
    // nothing and shares its key with a recipe that has none.
    const auto sourceOf = [&](const PictureRecipe& recipe) {
        const double zoom = ZoomOf(recipe);
        return Base::Format("{0} {1} {2} {3} {4}", _program, icons.Stamp(), recipe.width, recipe.height,
                            WithoutSoft(recipe).Write()) +
               (zoom == 1 ? "" : Base::Format(" {0}", zoom));
    };
    const auto draw = [&](PictureRecipe recipe) {
        // The zoom has to be read before the next line removes what it comes from. The recipe is
        // passed by value, so the one in the book stays whole.
        const double zoom = ZoomOf(recipe);
        recipe.layer = WithoutSoft(recipe);
        return painter.Draw(recipe, zoom);
    };

    std::map<std::string, std::string> stamps;
    for (const PictureRecipe& recipe : book.Pictures())
        stamps[recipe.bundle] += pantry.Keep(sourceOf(recipe)) + recipe.Describe() + "\n";
    const std::filesystem::path pages = _options.output / "cache" / "pages";
    // A page file holds the stamp of its bundle followed by the names of its files. When it begins
    // with today's stamp and the tray can keep the files named after it, the bundle is dropped
    // here; what remains in stamps has to be baked. A missing page file reads as empty and so
    // never matches.
    std::erase_if(stamps, [&](const auto& bundle) {
        const std::string known = Platform::Files::TryRead(pages / bundle.first).value_or("");
        return known.starts_with(bundle.second) && tray.Keep(bundle.first, known.substr(bundle.second.size()));
    });

    std::vector<DrawnPicture> drawn;
    // These pointers lead into the book, which stays unchanged until the method ends. All places
    // are made before the threads start, so each thread fills its own and the vector never moves.
    for (const PictureRecipe& recipe : book.Pictures())
        if (stamps.contains(recipe.bundle)) drawn.push_back({&recipe, {}});
    Parallel(drawn.size(), [&](std::size_t index) {
        const PictureRecipe& recipe = *drawn[index].recipe;
        const std::string bytes = pantry.Get(sourceOf(recipe), [&] { return ToBytes(draw(recipe)); });
        // Has to round as the painter does, since the kept bytes do not tell their size: a side of
        // 50 at zoom 0.25 is 12.5 and becomes 13.
        const auto shrink = [zoom = ZoomOf(recipe)](int side) { return static_cast<int>(std::lround(side * zoom)); };
        drawn[index].picture = ToPicture(bytes, shrink(recipe.width), shrink(recipe.height));
    });
    pantry.Tidy();
    std::cout << Base::Format("{0} pictures, {1} drawn anew\n", book.Pictures().size(), pantry.MadeCount());

    PutPictures(tray, std::move(drawn), _options.output / "loose");
    // Stamps are written only after the pages have been put, so a run that fails earlier leaves
    // the old stamp and the bundle is baked again. Sounds, fonts and documents join the tray
    // later, in Bake, and are not in these lists.
    for (const auto& [bundle, stamp] : stamps) {
        std::string files;
        for (const std::string& file : tray.Bundles().at(bundle)) files += file + "\n";
        WriteFile(pages / bundle, stamp + files);
    }
}

void Kitchen::BakeSounds(Tray& tray) {
    const std::vector<SoundRecipe> sounds = ReadSounds(_options.content / "sounds");
    Pantry pantry(_options.output / "cache" / "sounds");
    Parallel(sounds.size(), [&](std::size_t index) {
        const SoundRecipe& sound = sounds[index];
        // What is kept is the finished FLAC, so a hit saves both playing and encoding. The key
        // leaves out the name, so a renamed sound is not played again.
        tray.Put(sound.bundle, sound.name + ".flac",
                 pantry.Get(_program + sound.recipe.Write(), [&] { return EncodeFlac(Play(sound)); }));
    });
    pantry.Tidy();
    std::map<std::pair<std::string, std::string>, Json> databases;
    // Finds the list for this place or starts an empty one, and adds to it either way. Two sounds
    // with the same bundle and database end up in one file, in the order in which they were read.
    for (const SoundRecipe& sound : sounds)
        databases.try_emplace({sound.bundle, sound.database}, Json::Array()).first->second.Add(sound.name);
    for (const auto& [place, names] : databases) tray.Put(place.first, place.second + ".sounds.json", names.Write());
    std::cout << Base::Format("{0} sounds, {1} played anew\n", sounds.size(), pantry.MadeCount());
}

} // namespace Quillmont::Bake
