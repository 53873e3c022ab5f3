/*
 * Shows the chosen option in a label and builds the open list anew each time. Open puts a backdrop
 * over the canvas and clones one item per option; a click on either ends in Close, which destroys
 * them all. The reference to the backdrop doubles as the mark that the list is open.
 */
#include "platform/ui/DropDown.h"
#include "platform/draw/Canvas.h"
#include "platform/scene/FieldCodecs.h"
#include "platform/ui/Button.h"
#include "platform/ui/Image.h"
#include <algorithm>

namespace Quillmont::Platform {
namespace {

constexpr int OVER_EVERYTHING = 30000;

void Lift(SceneObject& object, int order) {
    auto& canvas = object.GetOrAdd<Canvas>();
    canvas.SetOwnOrder(true);
    canvas.SetOrder(order);
}

} // namespace

DECLARE_COMPONENT(DropDown, Control) {
    type.Field("options", &DropDown::_options)
        .Field("value", &DropDown::_value)
        .Field("label", &DropDown::_label)
        .Field("list", &DropDown::_list)
        .Field("item", &DropDown::_item);
}

void DropDown::OnAwake() { Show(); }

void DropDown::SetOptions(std::vector<std::string> options) {
    Close();
    _options = std::move(options);
    // With 3 options a value of 4 becomes 2; without options it becomes 0. The event is not raised
    // for this.
    _value = std::clamp(_value, 0, std::max(0, static_cast<int>(_options.size()) - 1));
    Show();
}

void DropDown::SetValue(int value) {
    if (value < 0 || value >= static_cast<int>(_options.size())) throw Base::Error("there is no such option");
    if (value == _value) return;
    _value = value;
    Show();
    changed.Raise(value);
}

void DropDown::Show() {
    // A negative value turns into a huge index, so it too shows an empty text.
    const auto index = static_cast<std::size_t>(_value);
    if (_label) _label->SetText(index < _options.size() ? _options[index] : std::string());
}

void DropDown::OnPointerClick(const PointerEvent&) {
    if (!IsInteractable()) return;
    if (_backdrop) Close();
    else Open();
}

void DropDown::Open() {
    if (_backdrop || !_list || !_item) return;
    AddBackdrop();
    Lift(*_list, OVER_EVERYTHING);
    _list->SetActive(true);
    for (int i = 0; i < static_cast<int>(_options.size()); ++i) AddItem(i);
}

/// Over the whole canvas and below the list.
void DropDown::AddBackdrop() {
    SceneObject& backdrop = SceneObject::Create("Backdrop", &Canvas::RootOf(Owner())->GetTransform());
    _backdrop = backdrop;
    backdrop.GetRect().SetAnchors({0, 0}, {1, 1});
    backdrop.GetRect().SetSizeDelta({});
    // Invisible, but gives touches beside the list something to hit.
    backdrop.Add<Image>().SetColor({0, 0, 0, 0});
    backdrop.Add<Button>().clicked.Add(Base::Bind(this, &DropDown::Close));
    Lift(backdrop, OVER_EVERYTHING - 1);
}

void DropDown::AddItem(int index) {
    SceneObject& item = Template::Clone(*_item, _item->GetTransform().Parent());
    _items.emplace_back(item);
    if (auto* label = item.FindInChildren<Label>(true)) label->SetText(_options[static_cast<std::size_t>(index)]);
    item.Get<Button>().clicked.Add(Base::Bind(this, [this, index] {
        // Closed first, so listeners to the change already find the list gone.
        Close();
        SetValue(index);
    }));
    item.SetActive(true);
}

void DropDown::Close() {
    // The member is emptied before anything is destroyed, so a Close called from within finds no
    // items to destroy twice.
    for (const Ref<SceneObject>& item : std::exchange(_items, {}))
        if (item) item->Destroy();
    if (_list) _list->SetActive(false);
    if (_backdrop) _backdrop->Destroy();
}

} // namespace Quillmont::Platform
