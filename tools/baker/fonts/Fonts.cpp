/*
 * Makes one font collection for each font recipe: unpacks its web fonts, evens out their digits,
 * checks the letters and puts the result into the bundle that the document names.
 */
#include "baker/fonts/Fonts.h"
#include "baker/Recipes.h"
#include "baker/fonts/FontFile.h"
#include "base/Error.h"
#include "base/Text.h"
#include "platform/files/Files.h"
#include <algorithm>

namespace Quillmont::Bake {

using Base::Json;

void PutFonts(Tray& tray, const std::filesystem::path& recipes, const std::filesystem::path& packages) {
    Recipes({recipes}).ForEach("fonts", [&](const std::string&, const Json& document, const std::string& name,
                                          const Json& recipe) {
        std::vector<FontFile> files;
        for (const Json& file : recipe["files"].Items()) {
            FontFile& font = files.emplace_back(FontFile::Unpack(Platform::Files::Read(packages / file.AsText())));
            // A file that only adds other letters may have no digits to even out; the first and
            // the last are the test for all ten.
            if (font.HasLetter('0') && font.HasLetter('9')) font.EvenDigits();
        }
        // One file with the letter is enough. The check comes before Put, so an incomplete font is
        // not written.
        for (const char32_t letter : Base::ToCodePoints(recipe["mustHave"].AsText()))
            if (std::none_of(files.begin(), files.end(),
                             [letter](const FontFile& font) { return font.HasLetter(letter); }))
                throw Base::Error(Base::Format("no file has the letter U+{0:X4}", static_cast<std::uint32_t>(letter)));
        tray.Put(document["bundle"].AsText(), name + ".ttf", FontFile::Write(files));
    });
}

} // namespace Quillmont::Bake
