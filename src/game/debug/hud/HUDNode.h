#pragma once
#include "platform/scene/Ref.h"
#include "platform/ui/Button.h"
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace Quillmont::Game {

class HUDWidget;

/// What the tree of tools says about one entry of its menu; NodeTree.cpp has them all.
struct NodeRow {
    std::string_view name;        ///< "LivesNode"
    std::string_view title = {};  ///< as the menu shows it
    std::string_view widget = {}; ///< the panel that it opens, by its name; empty: none
    std::vector<NodeRow> includeNodes = {};
    bool isActiveOnStart = false;
    bool (*isVisible)() = nullptr;
    std::string (*getTitle)() = nullptr;
    void (*onToggle)(bool isOn) = nullptr;
};

/// An entry of the menu. One with entries of its own opens them; any other switches its panel on and off.
class HUDNode {
public:
    enum class NodeType { Toggle = 0, Button = 1 };
    static constexpr std::string_view postfix = "_hud"; ///< ends the names of panels that are open

    explicit HUDNode(const NodeRow& row);

    int Id = 0; ///< given each time its button is shown
    bool isActive = false;
    const NodeType nType;
    const std::vector<std::unique_ptr<HUDNode>>& IncludeNodes() const { return _includeNodes; }
    std::string_view Name() const { return _row.name; }
    bool IsActiveOnStart() const { return _row.isActiveOnStart; }

    bool IsVisible() const { return !_row.isVisible || _row.isVisible(); }
    std::string GetTitle() const { return _row.getTitle ? _row.getTitle() : std::string(_row.title); }
    void OnToggle(bool isOn);
    void OnClick();

    /// The panel goes, and the entry stays switched on.
    void DismissWidget();
    /// For the panel's own button: as if the entry were switched off.
    void DismissWidgetFromCode();

    void SetButton(Platform::Button& button);
    void ClickButton(); ///< as a tap on the entry does

private:
    void MakeWidget();
    void Tint() const;

    const NodeRow& _row;
    std::vector<std::unique_ptr<HUDNode>> _includeNodes;
    Platform::Ref<Platform::Button> _button;
};

/// The first level of the menu; lives as long as the program.
const std::vector<NodeRow>& NodeTree();

} // namespace Quillmont::Game
