/*
 * Lays out equal cards in a grid and scales the grid so that all of them fit its parent. Cards
 * sets up the grid with a fitter component, which works out the columns and scale anew after each
 * added card and each change of the rect. The templates must have children called Name and Room,
 * for the caption and the exhibit.
 */
#include "app/gallery/Cards.h"
#include "app/gallery/Widgets.h"
#include "platform/scene/FieldCodecs.h"
#include "platform/ui/Label.h"
#include "platform/ui/LayoutGroup.h"

namespace Quillmont::App {

using namespace Platform;

namespace {

constexpr float GAP = 16;

/// Chooses the number of columns, and the scale with which all cards fill the page.
class CardFitter final : public Component {
    COMPONENT(CardFitter)
public:
    Vec2 size; ///< of a card

    void Fit() {
        const int count = GetTransform().ChildCount();
        const Vec2 room = GetTransform().Parent()->Owner().GetRect().Size() - Vec2{GAP, GAP};
        int columns = 1;
        float scale = 0;
        // Tries each number of columns and keeps the one that allows the largest scale. Five cards
        // of 380 by 320 in a room of 1200 by 800 get 0.79 with two columns, 1.01 with three and
        // 0.76 with four, so three win.
        for (int tried = 1; tried <= count; ++tried) {
            const int rows = (count + tried - 1) / tried;
            const Vec2 needed{static_cast<float>(tried) * (size.x + GAP), static_cast<float>(rows) * (size.y + GAP)};
            const float possible = std::min(room.x / needed.x, room.y / needed.y);
            // On a tie the smaller number of columns stays.
            if (possible <= scale) continue;
            scale = possible;
            columns = tried;
        }
        Owner().Get<GridLayout>().SetColumns(columns);
        GetTransform().SetLocalScale({scale, scale, scale});
        // Dividing by the scale makes the grid cover the room again once it is scaled: 1200 at a
        // scale of 0.5 needs a width of 2400. The room comes from the parent, so this change
        // doesn't alter the next result.
        Owner().GetRect().SetSize(room / scale);
    }

private:
    void OnAwake() override { WantRectChanges(); }
    void OnRectChanged() override { Fit(); }
};
DECLARE_COMPONENT(CardFitter, Component) {}

} // namespace

Cards::Cards(UiRect& page, Vec2 size, ELook look) : _grid(SceneObject::Create("Cards", &page).GetRect()), _look(look) {
    _grid.SetAnchors({0, 0}, {1, 1});
    auto& layout = _grid.Owner().Add<GridLayout>();
    layout.SetCellSize(size);
    layout.SetSpacing({GAP, GAP});
    layout.SetAlign({0.5f, 0.5f});
    _grid.Owner().Add<CardFitter>().size = size;
}

UiRect& Cards::Add(std::string_view name) {
    SceneObject& card =
        MakeFromText(_grid, _look == ELook::Dark ? R"({"extends": "DarkCard"})" : R"({"extends": "Card"})");
    _grid.Owner().Get<CardFitter>().Fit();
    card.FindChild("Name")->Get<Label>().SetText(name);
    return card.FindChild("Room")->GetRect();
}

SceneObject& Cards::Add(std::string_view name, std::string_view text) {
    SceneObject& exhibit = MakeFromText(Add(name), text);
    exhibit.SetName(std::string(name));
    return exhibit;
}

} // namespace Quillmont::App
