#include "platform/video/FilmReader.h"
#include "platform/video/FilmWriter.h"
#include <filesystem>
#include <gtest/gtest.h>
#include <unistd.h>

namespace Quillmont::Platform {
namespace {

/// Red on the left, blue on the right, with a dark upper half.
Pixels TwoColours(int width, int height) {
    Pixels picture(width, height);
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x) {
            const std::uint8_t light = y < height / 2 ? 240 : 120; // rows from the bottom
            std::uint8_t* pixel = picture.At(x, y);
            pixel[x < width / 2 ? 0 : 2] = light;
            pixel[3] = 255;
        }
    return picture;
}

/// Colours are written sixteen and more at a time, and few widths are a multiple of that.
TEST(FilmTest, EveryPixelComesBackWhereItWasWhateverTheWidth) {
    for (const int width : {64, 70, 82, 156}) {
        constexpr int HEIGHT = 48, COUNT = 3, NEAR = 40;
        const std::string file = (std::filesystem::temp_directory_path() /
                                  ("film-" + std::to_string(getpid()) + "-" + std::to_string(width) + ".mp4"))
                                     .string();
        const Pixels drawn = TwoColours(width, HEIGHT);
        FilmWriter writer(file, width, HEIGHT, 30);
        for (int i = 0; i < COUNT; ++i) writer.Add(drawn);
        writer.Finish();

        FilmReader reader(file);
        EXPECT_EQ(reader.Width(), width);
        int count = 0;
        while (const std::optional<Pixels> seen = reader.Next()) {
            ++count;
            int wrong = 0;
            for (int y = 0; y < HEIGHT; ++y)
                for (int x = 0; x < width; ++x) {
                    if (std::abs(x - width / 2) < 4 || std::abs(y - HEIGHT / 2) < 4) continue; // the edges are soft
                    for (int c = 0; c < 4; ++c) wrong += std::abs(seen->At(x, y)[c] - drawn.At(x, y)[c]) > NEAR;
                }
            EXPECT_EQ(wrong, 0) << "width " << width << ", picture " << count;
        }
        EXPECT_EQ(count, COUNT);
        std::filesystem::remove(file);
    }
}

} // namespace
} // namespace Quillmont::Platform
