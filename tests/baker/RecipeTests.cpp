/*
 * Writes recipe files, lets Book read them and checks what their placeholders become: names, sizes
 * and layers where the filling in works, and the text of the error where it does not. Files of one
 * folder are read together, so a picture can use values and parts that another file defines.
 */
#include "baker/BakerFixture.h"
#include "base/Error.h"

namespace Quillmont::Bake {

using RecipeTests = BakerFixture;

TEST_F(RecipeTests, FamiliesPartsAndValuesAreFilledIn) {
    // With w at 20 the expression gives 20 * 2 + (4 - 1) = 43, and the ink follows it directly, so
    // the svg becomes 43#123456.
    Write(
        "a.json",
        R"({"values": {"ink": "#123456", "sizes": [{"size": "big", "w": 20}, {"size": "small", "w": 10}], "more": [{"flat": "#111111"}, {"blur": 2}]},
        "parts": {"frame": {"given": {"w": 1, "inner": null}, "layers": ["{inner}", {"svg": "{= {w} * 2 + (4 - 1)}{ink}"}]}}})");
    Write(
        "b.json",
        R"({"bundle": "B", "pictures": {"{paint}-{size}": {"each": {"rows": ["sizes"], "paint": ["red", "blue"]}, "canvas": ["{w}", 8],
        "layers": [{"use": "frame", "with": {"w": "{w}", "inner": {"flat": "{ink}"}}, "at": [1, 2]}, "{more}"]}}})");
    const RecipeBook book = Book();
    std::vector<std::string> names;
    for (const PictureRecipe& picture : book.Pictures()) names.push_back(picture.name);
    // A row brings its size and its w together. Paint changes faster than the rows, so both paints
    // come for big before small begins.
    EXPECT_EQ(names, (std::vector<std::string>{"red-big", "blue-big", "red-small", "blue-small"}));
    EXPECT_EQ(book.Pictures()[0].width, 20);
    // A used part becomes a layer of its own inside the one that holds "at". The list behind
    // {more} is not nested: its two entries join the other layers one by one.
    EXPECT_EQ(
        book.Pictures()[0].layer.Write(),
        R"({"layers":[{"layers":[{"layers":[{"flat":"#123456"},{"svg":"43#123456"}]}],"at":[1,2]},{"flat":"#111111"},{"blur":2}]})");
}

TEST_F(RecipeTests, FaultsNameFileAndRecipe) {
    const std::pair<const char*, const char*> faults[] = {
        {R"({"pictures": {"x": {"canvas": [8, 8], "layers": [{"svg": "{nothing}"}]}}})", "no value {nothing}"},
        {R"({"pictures": {"x": {"canvas": [8, 8], "layers": [{"use": "nothing"}]}}})", "no part nothing"},
        {R"({"pictures": {"x": {"canvas": [8]}}})", "needs a canvas"},
        {R"({"parts": {"p": {"layers": [{"use": "p"}]}}, "pictures": {"x": {"canvas": [8, 8], "layers": [{"use": "p"}]}}})",
         "in a ring"},
        {R"({"pictures": {"x": {"each": [{"a": 1}, {"a": 2}], "canvas": [8, 8]}}})", "another x"}};
    for (const auto& [recipe, text] : faults) {
        // Each fault overwrites the same file, so the book never holds more than one of them.
        Write("faulty.json", recipe);
        try {
            Book();
            ADD_FAILURE() << text;
        } catch (const Base::Error& error) {
            EXPECT_NE(error.Message().find(text), std::string::npos) << error.Message();
            EXPECT_EQ(error.Message().find("faulty.json: x: "), 0u) << error.Message();
        }
    }
}

} // namespace Quillmont::Bake
