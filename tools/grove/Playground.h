#pragma once
#include "game/player/library/LibrariesData.h"
#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace Grove {

/// What the game needs to run without a screen: a library, baked or the folder of its sources, a scheduler and a data
/// folder that nobody misses.
class Playground {
public:
    explicit Playground(const std::string& libraryFile);
    ~Playground();

private:
    std::string _folder;
    std::unique_ptr<Quillmont::Game::LibrariesData> _library;
};

/// The words of a command that plays: `FILE... --seed N --library FILE --days N --levels --pass --from N --level N`.
struct PlayWords {
    std::vector<std::string> files;
    std::uint64_t seed = 1;
    int days = 400;
    bool playsLevels = false, buysPasses = false;
    int dayOfYear = 0;
    int level = 0;
    std::string library = "build/content/Library_en.bin";

    explicit PlayWords(std::span<const std::string> words);
};

} // namespace Grove
