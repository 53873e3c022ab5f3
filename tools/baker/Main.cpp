#include "baker/Kitchen.h"
#include "baker/library/LibraryBook.h"
#include "base/Error.h"
#include "core/RegisterComponents.h"
#include "game/RegisterComponents.h"
#include "ui/RegisterComponents.h"
#include <iostream>

using namespace Quillmont;

int main(int count, char** words) {
    Bake::BakeOptions options;
    bool isUnderstood = count % 2 == 1;
    for (int i = 1; i + 1 < count; i += 2) {
        const std::string word = words[i];
        if (word == "--content") options.content = words[i + 1];
        else if (word == "--packages") options.packages = words[i + 1];
        else if (word == "--drawn") options.drawn = words[i + 1];
        else if (word == "--output") options.output = words[i + 1];
        else if (word == "--sheets") options.sheets = words[i + 1];
        else if (word == "--only") options.only = words[i + 1];
        else isUnderstood = false;
    }
    if (!isUnderstood || options.content.empty() || options.packages.empty() || options.output.empty()) {
        std::cerr << "bake --content FOLDER --packages FOLDER --output FOLDER [--drawn FOLDER] [--sheets FOLDER "
                     "[--only WORD]]\n";
        return 2;
    }
    Core::RegisterComponents();
    Ui::RegisterComponents();
    Game::RegisterComponents();
    try {
        Bake::Kitchen(options).Bake();
        // Last, since it tells the game which bundles there are.
        Bake::WriteLibrary(Bake::ReadLibrary(options.content, options.output / "bundles"), options.output);
    } catch (const std::exception& error) {
        std::cerr << "bake: " << error.what() << "\n";
        return 1;
    }
}
