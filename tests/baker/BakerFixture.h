/*
 * Gives a baker test its own folder on disk, filled with a small icon package when the fixture is
 * made and removed when it goes. A test writes its recipes with Write first and then asks for Book
 * or GetPainter, which work on that folder.
 */
#pragma once
#include "baker/Files.h"
#include "baker/pictures/Painter.h"
#include <filesystem>
#include <gtest/gtest.h>
#include <unistd.h>

namespace Quillmont::Bake {

/// A folder of its own with an icon package of one picture: a circle of 20 on the ground of 32.
class BakerFixture : public testing::Test {
protected:
    // Process and test name are both in the path, so that tests that run side by side stay apart.
    BakerFixture()
        : _folder(
              std::filesystem::path(testing::TempDir()) /
              ("baker-" + std::to_string(getpid()) + testing::UnitTest::GetInstance()->current_test_info()->name())) {
        std::filesystem::remove_all(_folder);
        WriteFile(_folder / "package" / "package.json", R"({"version": "1"})");
        // The hidden icon has a brace inside its text, which must not end the object early.
        WriteFile(
            _folder / "package" / "icons.json",
            R"({"prefix": "x", "icons": {"other": {"hidden": true, "body": "<path d=\"}\"/>"}, "ball": {"body": "<circle cx=\"14\" cy=\"14\" r=\"10\" fill=\"#f00\"/>"}}, "width": 32})");
    }
    ~BakerFixture() override { std::filesystem::remove_all(_folder); }

    void Write(const std::string& name, const std::string& recipes) { WriteFile(_folder / "recipes" / name, recipes); }
    RecipeBook Book() const { return RecipeBook({_folder / "recipes"}); }
    Painter& GetPainter() {
        if (!_painter) {
            _icons = std::make_unique<IconSet>(_folder / "package", _folder / "icons.txt");
            _painter = std::make_unique<Painter>(*_icons);
        }
        return *_painter;
    }

    std::filesystem::path _folder;

private:
    std::unique_ptr<IconSet> _icons;
    // Declared after the icons it is built on, so that it is destroyed before them.
    std::unique_ptr<Painter> _painter;
};

} // namespace Quillmont::Bake
