#pragma once
#include "base/Instance.h"
#include "game/debug/hud/HUDNode.h"
#include "game/debug/hud/ToolKit.h"
#include <map>

namespace Quillmont::Game {

/// The menu of the tools, above everything else: a small button opens a ring of entries around the name of their level.
/// An entry leads to a level of its own or opens a panel, and the panels stay when the menu closes. While it is closed
/// it does nothing but show its button.
class HUDDelegate final : public Base::Instance<HUDDelegate>, public Base::Trackable {
public:
    static constexpr int NODES_LIMIT = 10; ///< more of them in a ring are drawn smaller

    HUDDelegate();
    ~HUDDelegate();

    bool IsPresented() const { return _isPresented; }
    void CloseHUD();
    void SetOpenCondition(int clicks) { _openCondition = clicks; } ///< so many open the menu

    using Nodes = std::vector<std::unique_ptr<HUDNode>>;
    void ShowHUDRoot(const std::string& title, const Nodes& nodes);
    void RootNodeClick(); ///< back by a level
    void CleanNodes();
    /// Everywhere in the tree, as taps on all entries of this title would.
    void ForceNodeClick(std::string_view title) { SimulateNodeClick(_rootNodes, title); }
    static void SimulateNodeClick(const Nodes& nodes, std::string_view title);
    /// On an ellipse, clockwise from its top.
    static Platform::Vec3 CalculateRadiusPos(int index, int count, Platform::Vec3 center, float xRadius, float yRadius);

    void ShowLevelOf(HUDNode& node);
    void OpenWidget(std::string_view name, HUDNode& node);
    void ShowWarning(const std::string& text);
    Platform::Transform& Root() const { return _root->GetTransform(); }
    Platform::Transform& WidgetsRoot() const { return *_widgetsRoot; }
    ToolKit& Kit() { return _kit; }

private:
    /// A level on the way from the first one to the one that is shown.
    struct Node {
        int prevNodeID;
        std::string title;
        const Nodes* includedNodes;
    };
    void OnOpenClick();
    void ShowOpenButton();
    static void RecursivePass(const Nodes& nodes);
    void AddButton(HUDNode& node, int index, int count);
    void KeepPanelsInSight();
    void Show(std::string_view name, std::unique_ptr<HUDWidget> widget, HUDNode* node);

    ToolKit _kit;
    Nodes _rootNodes;
    Platform::Ref<Platform::SceneObject> _root, _rootNode, _openBtn;
    Platform::Ref<Platform::Transform> _widgetsRoot;
    std::vector<Platform::Ref<Platform::SceneObject>> _nodes; ///< the buttons that are shown
    std::map<int, Node> _currentNodeInfo;
    int _currentNodeID = 0, _lastNodeIndex = 0;
    int _openCondition = 1, _openCurrentClicks = 0;
    bool _isInited = false, _isPresented = false;
    Base::Subscription _screenChanged;
};

} // namespace Quillmont::Game
