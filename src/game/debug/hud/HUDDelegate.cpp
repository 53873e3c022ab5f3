/*
 * Builds the menu of the tools in the scene and leads through its levels. The entries come from
 * NodeTree(), and the buttons of one level at a time stand in a ring around a middle button that
 * goes back. Each level on the way down is recorded in _currentNodeInfo under the id of its entry,
 * together with the id it came from, and the way back reads it there. Panels stand on a layer of
 * their own beside the ring, so hiding or rebuilding the ring leaves them alone.
 */
#include "game/debug/hud/HUDDelegate.h"
#include "core/scheduler/Juggler.h"
#include "game/debug/hud/HUDWidget.h"
#include "game/debug/widgets/Widgets.h"
#include "game/shell/AppContent.h"
#include "platform/device/Screen.h"
#include "platform/files/Preferences.h"
#include "platform/ui/Image.h"
#include <cmath>
#include <numbers>

namespace Quillmont::Game {

using namespace Platform;

namespace {

constexpr float NODE_RADIUS = 0.52f; ///< the ring is so many times smaller than the middle
constexpr Color CLOSED{1, 1, 1, 0.5f}, OPEN{1, 1, 1, 1};
constexpr float STEP = 44; ///< between panels that open, and from the edge of the screen

Transform& AddLayer(const char* name, Transform& parent) {
    UiRect& layer = SceneObject::Create(name, &parent).GetRect();
    layer.SetAnchors({0, 0}, {1, 1});
    layer.SetSizeDelta({0, 0});
    return layer;
}

} // namespace

HUDDelegate::HUDDelegate() {
    constexpr int ABOVE_EVERYTHING = 2000;
    Preferences::SetInt("RemoteDebugSession", 0);
    for (const NodeRow& row : NodeTree()) _rootNodes.push_back(std::make_unique<HUDNode>(row));

    Transform& root = AddLayer("HUD", AppContent::Get().UiCanvas().GetTransform());
    _root = root.Owner();
    Canvas& canvas = _root->Add<Canvas>();
    canvas.SetOwnOrder(true);
    canvas.SetOrder(ABOVE_EVERYTHING);
    _rootNode = _kit.Make("RootNode", root);
    _rootNode->SetActive(false);
    _rootNode->Get<Button>().clicked.Add(Bind(this, &HUDDelegate::RootNodeClick));
    _widgetsRoot = AddLayer("Widgets", root);
    _openBtn = _kit.Make("OpenButton", root);
    _openBtn->Get<Button>().clicked.Add(Bind(this, &HUDDelegate::OnOpenClick));
    ShowOpenButton();

    // Id 0 is the first level, which is its own parent, and RootNodeClick stops there. AddButton
    // raises _lastNodeIndex before it uses it, so ids of entries begin at 1.
    _currentNodeInfo.emplace(0, Node{0, "Root", &_rootNodes});
    RecursivePass(_rootNodes);
    _screenChanged = Screen::Changed().Subscribe(
        Bind(this, [this] { Core::Juggler::InvokeAfterWaitFrame(Bind(this, &HUDDelegate::KeepPanelsInSight), 1); }));
}

HUDDelegate::~HUDDelegate() {
    // The ring, the open button and the panels were all made below _root and go with it.
    if (_root) _root->Destroy();
}

void HUDDelegate::RecursivePass(const Nodes& nodes) {
    for (const auto& node : nodes) {
        // Entries that start switched off are told so too, so onToggle runs with false here. One
        // that starts switched on opens its panel at once, which is why the constructor makes
        // _widgetsRoot before this pass.
        node->OnToggle(node->IsActiveOnStart());
        RecursivePass(node->IncludeNodes());
    }
}

// --- Open and closed

void HUDDelegate::ShowOpenButton() {
    Image& image = _openBtn->Get<Image>();
    image.SetColor(_isPresented ? OPEN : CLOSED);
    image.SetSprite(_kit.Picture(_isPresented ? "ring" : "target"));
}

void HUDDelegate::OnOpenClick() {
    // Opening does not reset the count, so one more click closes the menu, and only CloseHUD
    // starts it anew. With a condition of 3 the third click opens and the fourth closes.
    if (++_openCurrentClicks < _openCondition) return;
    if (_isPresented) return CloseHUD();
    _isPresented = true;
    ShowOpenButton();
    _rootNode->SetActive(true);
    // Later openings only show the ring again, at the level where it was left.
    if (!_isInited) ShowHUDRoot("Root", _rootNodes);
}

void HUDDelegate::CloseHUD() {
    _openCurrentClicks = 0;
    _isPresented = false;
    ShowOpenButton();
    _rootNode->SetActive(false);
}

// --- Levels

void HUDDelegate::ShowHUDRoot(const std::string& title, const Nodes& nodes) {
    // Buttons of the level before are not removed here; ShowLevelOf and RootNodeClick call
    // CleanNodes first.
    _rootNode->FindChild("Text")->Get<Label>().SetText(title);
    std::vector<HUDNode*> visible;
    for (const auto& node : nodes)
        if (node->IsVisible()) visible.push_back(node.get());
    // Places are counted among visible entries alone, so a hidden one leaves no gap. Visibility is
    // asked when the level is drawn, not while it stands.
    for (std::size_t i = 0; i < visible.size(); ++i)
        AddButton(*visible[i], static_cast<int>(i), static_cast<int>(visible.size()));
    _isInited = true;
}

void HUDDelegate::AddButton(HUDNode& node, int index, int count) {
    SceneObject& button = _kit.Make("Node", _rootNode->GetTransform());
    button.SetName(std::string(node.Name()));
    // Up to ten entries keep their size; twenty are drawn at 10 / 20 = 0.5.
    const float scale = count > NODES_LIMIT ? static_cast<float>(NODES_LIMIT) / static_cast<float>(count) : 1;
    button.GetTransform().SetLocalScale({scale, scale, 1});
    button.FindChild("Icon")->SetActive(false);
    button.FindChild("Title")->Get<Label>().SetText(node.GetTitle());
    // A middle 104 units wide gives 104 / 0.52 = 200 as the horizontal radius.
    const Vec2 radius = _rootNode->GetRect().Size() / NODE_RADIUS;
    button.GetRect().SetAnchoredPosition(CalculateRadiusPos(index, count, {}, radius.x, radius.y).XY());
    // Ids have to differ only along the way down. The nine entries of the first level get 1 to 9;
    // inside the fourth, its own get 10 to 13; going back sets the counter to 0 and the first
    // level is numbered 1 to 9 again.
    node.Id = ++_lastNodeIndex;
    node.SetButton(button.Get<Button>());
    button.Get<Button>().clicked.Add(Bind(this, [&node] { node.ClickButton(); }));
    _nodes.emplace_back(button);
}

Vec3 HUDDelegate::CalculateRadiusPos(int index, int count, Vec3 center, float xRadius, float yRadius) {
    const float angle = 2 * std::numbers::pi_v<float> * static_cast<float>(index) / static_cast<float>(count);
    // Sine for x and cosine for y put index 0 at the top: of four entries, 1 stands at the right
    // and 2 at the bottom.
    return {center.x + xRadius * std::sin(angle), center.y + yRadius * std::cos(angle), center.z};
}

void HUDDelegate::CleanNodes() {
    for (const auto& button : std::exchange(_nodes, {}))
        if (button) button->Destroy();
}

void HUDDelegate::ShowLevelOf(HUDNode& node) {
    CleanNodes();
    // This has to come before _currentNodeID changes, since the record keeps the level that is
    // being left.
    _currentNodeInfo.insert_or_assign(node.Id, Node{_currentNodeID, std::string(node.Name()), &node.IncludeNodes()});
    _currentNodeID = node.Id;
    ShowHUDRoot(node.GetTitle(), node.IncludeNodes());
}

void HUDDelegate::RootNodeClick() {
    if (_currentNodeID == 0) return;
    CleanNodes();
    // Taken before the record is erased in the next step.
    const int parent = _currentNodeInfo.at(_currentNodeID).prevNodeID;
    _currentNodeInfo.erase(_currentNodeID);
    _lastNodeIndex = _currentNodeID = parent;
    const Node& level = _currentNodeInfo.at(parent);
    ShowHUDRoot(level.title, *level.includedNodes);
}

void HUDDelegate::SimulateNodeClick(const Nodes& nodes, std::string_view title) {
    for (const auto& node : nodes) {
        if (node->GetTitle() == title) node->OnClick();
        SimulateNodeClick(node->IncludeNodes(), title);
    }
}

// --- Panels

/// On a screen that was turned the cross of a panel would stand outside.
void HUDDelegate::KeepPanelsInSight() {
    // Places are measured from the middle. A root of 1080 by 1920 allows x from -496 to 496 and y
    // up to 916; downwards there is no limit.
    const Vec2 most = _root->GetRect().Size() / 2 - Vec2{STEP, STEP};
    for (const Transform* panel : _widgetsRoot->Children()) {
        UiRect& rect = panel->Owner().GetRect();
        const Vec2 place = rect.AnchoredPosition();
        rect.SetAnchoredPosition({std::clamp(place.x, -most.x, most.x), std::min(place.y, most.y)});
    }
}

void HUDDelegate::OpenWidget(std::string_view name, HUDNode& node) { Show(name, MakeWidget(name), &node); }

void HUDDelegate::ShowWarning(const std::string& text) { Show("WarningWidget", Widgets::Warning(text), nullptr); }

void HUDDelegate::Show(std::string_view name, std::unique_ptr<HUDWidget> widget, HUDNode* node) {
    constexpr int PLACES = 6;
    constexpr float TOP = 620;
    // Counted before the new panel is added, so the first gets place 0 and the third stands 88 to
    // the right and 88 lower. The seventh begins at the top again.
    const int place = _widgetsRoot->ChildCount() % PLACES;
    SceneObject& panel = _kit.Make("Panel", *_widgetsRoot);
    // HUDNode::DismissWidget finds the panel by exactly this name.
    panel.SetName(std::string(name) + std::string(HUDNode::postfix));
    const float highest = std::min(TOP, _root->GetRect().Size().y / 2 - STEP);
    panel.GetRect().SetAnchoredPosition(Vec2{0, highest} + Vec2{STEP, -STEP} * static_cast<float>(place));
    panel.Add<HUDPanel>().Show(std::move(widget), node);
}

} // namespace Quillmont::Game
