#pragma once
#include "baker/pictures/Atlas.h"
#include "platform/assets/Bundle.h"
#include <filesystem>
#include <functional>

namespace Quillmont::Bake {

struct BakeOptions {
    std::filesystem::path content, packages, output, sheets;
    std::filesystem::path drawn; ///< recipes that scripts have written
    std::string only;            ///< draw on sheets only pictures whose names contain this
    /// What the game finds wrong with these templates.
    std::function<std::vector<std::string>(const std::vector<std::string>& names, Platform::IAssetSource&)> review;
};

/// Bakes what has changed since the last time; what each picture came from is remembered beside the output.
class Kitchen {
public:
    explicit Kitchen(BakeOptions options) : _options(std::move(options)) {}
    void Bake();

private:
    void BakePictures(Tray& tray);
    void BakeSounds(Tray& tray);
    std::vector<std::string> NamesOf(const Tray& tray, std::string_view ending) const;
    using Bundles = std::vector<std::shared_ptr<Platform::Bundle>>;
    void Check(const Tray& tray, const Bundles& bundles) const;
    void WriteContactSheets(const Tray& tray);
    /// Recipes of a kind: those that people and those that scripts have written.
    std::vector<std::filesystem::path> FoldersOf(const char* kind) const;
    RecipeBook OpenBook();

    BakeOptions _options;
    std::string _program; ///< a changed program bakes everything anew
};

} // namespace Quillmont::Bake
