/*
 * Builds still scenes from sprites and templates and photographs them through a Studio.
 * PhotographLevel lays out a board with holes, so that its border pieces and tiles can be seen
 * together; PhotographFrame stretches a single sprite. Both count 100 pixels to a world unit.
 */
#include "baker/templates/LevelSheet.h"
#include "baker/templates/Studio.h"
#include "platform/assets/Assets.h"
#include "platform/draw/SpriteRenderer.h"
#include "platform/scene/Template.h"

namespace Quillmont::Bake {

using namespace Platform;

namespace {

constexpr int WIDTH = 1080, HEIGHT = 1920, ROWS = 10, COLUMNS = 9;
constexpr float CELL = 1.12f;

bool IsCell(int row, int column) {
    // Places outside the board are simply no cells, so the border code can ask for neighbours
    // beyond the edge. Without the corners and three holes, 83 of the 90 places are left.
    if (row < 0 || column < 0 || row >= ROWS || column >= COLUMNS) return false;
    const bool isCorner = (row == 0 || row == ROWS - 1) && (column == 0 || column == COLUMNS - 1);
    return !isCorner && !(row == 4 && column == 4) && !(row == 1 && column == 2) && !(row == 2 && column == 3);
}

SpriteRenderer& Show(const std::string& picture, Vec3 place, float scale = 1) {
    SceneObject& object = SceneObject::Create(picture);
    object.GetTransform().SetPosition(place);
    object.GetTransform().SetLocalScale({scale, scale, 1});
    auto& renderer = object.Add<SpriteRenderer>();
    renderer.SetSprite(Assets::Get<Sprite>(picture));
    return renderer;
}

} // namespace

Picture PhotographLevel(const std::string& background, const std::vector<std::string>& pictures) {
    Studio studio(WIDTH, HEIGHT, HEIGHT / 100.f);
    Show(background, {0, 0, 50}, HEIGHT / 2048.f).SetOrder(-100);
    // Gives the upper left corner of a cell; half a cell more each way gives its middle. Row 0,
    // column 0 lies at (-4.5 * 1.12, 5 * 1.12 - 0.6) = (-5.04, 5).
    const auto place = [](float row, float column) {
        return Vec3((column - COLUMNS / 2.f) * CELL, (ROWS / 2.f - row) * CELL - 0.6f, 0);
    };
    const auto put = [&](const std::string& name, Vec3 at) {
        Assets::Get<Template>(name)->Instantiate().GetTransform().SetPosition(at);
    };

    // Goes one past the last row and column, since it visits the corners between cells, and there
    // is one more of them each way.
    for (int row = 0; row <= ROWS; ++row)
        for (int column = 0; column <= COLUMNS; ++column) {
            const auto there = [&](int up, int left) { return IsCell(row - up, column - left) ? 1 : 0; };
            // One bit for each of the four cells that meet at this corner: 1 upper left, 2 upper
            // right, 4 lower left, 8 lower right. At row 1, column 1 only the upper left is
            // missing, which gives 14. With 0 or 15 no edge runs through, so no piece is needed.
            const int code = there(1, 1) + 2 * there(1, 0) + 4 * there(0, 1) + 8 * there(0, 0);
            const auto at_row = static_cast<float>(row), at_column = static_cast<float>(column);
            if (code > 0 && code < 15) put("Board_BgBorderElem" + std::to_string(code), place(at_row, at_column));
            if (IsCell(row, column))
                put((row + column) % 2 ? "Board_BgTileOdd" : "Board_BgTileEven",
                    place(at_row + 0.5f, at_column + 0.5f));
        }
    std::size_t next = 0;
    for (int row = 0; row < ROWS; ++row)
        for (int column = 0; column < COLUMNS; ++column) {
            if (!IsCell(row, column)) continue;
            const char* const tiles[] = {"simpleTile-red", "simpleTile-purple", "simpleTile-yellow", "simpleTile-green",
                                         "simpleTile-blue"};
            // As a row has nine places, this picks columns 1, 4 and 7. That makes room for 29
            // pictures, and further ones don't appear.
            const bool isSpecial = (row * COLUMNS + column) % 3 == 1 && next < pictures.size();
            Show(isSpecial ? pictures[next++] : tiles[(row * 3 + column + column / 2) % 5],
                 place(static_cast<float>(row) + 0.5f, static_cast<float>(column) + 0.5f));
        }
    return studio.Photograph();
}

Picture PhotographFrame(const std::string& picture) {
    const auto sprite = Assets::Get<Sprite>(picture);
    const Borders& border = sprite->Border();
    const Vec2 size{sprite->Size().x + 260, sprite->Size().y + (border.top > 0 ? 120 : 0)};
    Studio studio(static_cast<int>(size.x), static_cast<int>(size.y), size.y / 100);
    // The object stands at the sprite's pivot, so it is moved by the pivot's distance from the
    // middle to keep the frame centred: a pivot at the bottom puts it half a height down.
    SpriteRenderer& frame =
        Show(picture, {(sprite->Pivot().x - 0.5f) * size.x / 100, (sprite->Pivot().y - 0.5f) * size.y / 100, 0});
    frame.SetMode(picture == "frame-stitches" ? ESpriteMode::Tiled : ESpriteMode::Sliced);
    frame.SetSize({size.x / 100, size.y / 100});
    return studio.Photograph();
}

} // namespace Quillmont::Bake
