/*
 * Offers a button for each overlay that lies above the windows. OverlaysPage adds an Overlays
 * component, and its Open makes the overlays once from their templates, keeps them for later
 * presses and ties each button to one of them. Only the curtain is made anew at each press. A tap
 * controller for the effects under the fingers is added last.
 */
#include "app/gallery/Gallery.h"
#include "app/gallery/Widgets.h"
#include "game/services/ads/AdCard.h"
#include "platform/assets/Assets.h"
#include "platform/scene/Template.h"
#include "ui/framework/buttons/TextButtons.h"
#include "ui/framework/overlays/CutsceneHider.h"
#include "ui/framework/overlays/FatalErrorOverlay.h"
#include "ui/framework/overlays/HintOverlay.h"
#include "ui/framework/overlays/ScreenSwitchOverlay.h"
#include "ui/framework/tweens/DebugTweenShortcutExtensions.h"

namespace Quillmont::App {

using namespace Platform;
using Base::Bind;

namespace {

// The children's names are what AddAction looks for and also writes on the buttons, so both places
// have to change together.
constexpr std::string_view PAGE =
    R"({"rect": {"anchors": "bottom", "pivot": [0.5, 0], "position": [0, 140], "size": [700, 480]},
    "components": {"GridLayout": {"cellSize": [330, 150], "spacing": [10, 10], "align": [0.5, 0.5], "columns": 2}}, "children": [
        {"name": "Fatal", "template": "ButtonRedMedium"}, {"name": "Curtain", "template": "ButtonBlueMedium"}, {"name": "Switch", "template": "ButtonGreenMedium"}, {"name": "Hint", "template": "ButtonOrangeMedium"}, {"name": "Ad", "template": "ButtonPurpleMedium"}]})";
// Starts inactive, which the Hint button reads as no hint being shown, so its first press shows
// one.
constexpr std::string_view CAPTION =
    R"({"active": false, "rect": {"anchors": "top", "position": [0, -70], "size": [600, 80]},
    "components": {"LoaderText": {"loaderText": ""}, "Label": {"text": "Did you know?", "size": 56, "color": "#7b3b2e"}}})";

class Overlays final : public Component {
    COMPONENT(Overlays)
public:
    void Open() {
        SceneObject& page = MakeFromText(Owner().GetRect(), PAGE);
        _hint = Make<Ui::HintOverlay>("HintOverlay");
        // Hangs the hint from the middle of the top edge, 350 below it, clear of the caption at
        // 70.
        _hint->Owner().GetRect().SetAnchors({0.5f, 1}, {0.5f, 1});
        _hint->Owner().GetRect().SetAnchoredPosition({0, -350});
        _caption = MakeFromText(Owner().GetRect(), CAPTION);
        _error = Make<Ui::FatalErrorOverlay>("FatalErrorOverlay");
        _switch = Make<Ui::ScreenSwitchOverlay>("ScreenSwitchOverlay");
        // Init comes once, here, ahead of any press that calls Show.
        _switch->Init();
        _curtains = std::make_unique<Ui::HiderController>(GetTransform());
        AddAction(page, "Fatal", [this] { _error->Show(42, [] {}); });
        AddAction(page, "Curtain", [this] {
            Ui::CutsceneHider& curtain = _curtains->CreateCutsceneHider(2);
            curtain.Load("Some time later");
            curtain.Show();
        });
        AddAction(page, "Switch", [this] {
            _switch->Show(true, [] {});
            // Nothing else on this page takes the switch away again, so its hiding is queued along
            // with the showing, 2 later.
            Ui::DOVirtualDbg::DelayedCall("Overlays::Switch", 2, Bind(this, [this] { _switch->Hide([] {}); }));
        });
        AddAction(page, "Hint", [this] {
            if (_caption->IsActive()) _hint->HideHint();
            else _hint->ShowHint(*_caption, nullptr);
        });
        // The card is made when the button is set up, not when it is pressed, and has no field:
        // the listener's copy of the Ref is what refers to it. The banner is hidden when the ad
        // reports back, whichever result it gives.
        AddAction(page, "Ad", [ad = Make<Game::AdCard>("AdCard")] {
            ad->SetBannerVisible(true);
            ad->Show(Game::EAdType::Rewarded, [ad](bool) { ad->SetBannerVisible(false); });
        });
        MakeFromText(Owner().GetRect(), R"({"rect": {"anchors": "center", "size": [0, 0]},
            "components": {"TapController": {"tapEffect": "TapEffect", "swipeEffect": "SwipeEffect"}}})");
    }

private:
    template<class C>
    Ref<C> Make(std::string_view name) {
        return Assets::Get<Template>(name)->Instantiate<C>(&GetTransform());
    }
    // A template, since each lambda has a type of its own. The action is copied into the listener
    // and so outlives this call.
    template<class Act>
    void AddAction(SceneObject& page, const char* name, Act act) {
        auto& button = page.FindChild(name)->Get<Ui::SimpleTextButton>();
        button.SetText(name);
        button.AddClickListener(Bind(this, [act](Ui::BaseButton&) { act(); }));
    }

    // These fields are empty until Open has run; the button actions use them unchecked, which
    // holds because Open fills them before it adds the buttons.
    Ref<Ui::FatalErrorOverlay> _error;
    Ref<Ui::ScreenSwitchOverlay> _switch;
    std::unique_ptr<Ui::HiderController> _curtains;
    Ref<Ui::HintOverlay> _hint;
    Ref<SceneObject> _caption;
};
DECLARE_COMPONENT(Overlays, Component) {}

} // namespace

/// What lies above all windows, and sparks under the fingers.
void OverlaysPage(const GalleryStage& stage) {
    stage.canvas.SetOffsetMin({}); // over the bar, too
    stage.canvas.Owner().Add<Overlays>().Open();
}

} // namespace Quillmont::App
