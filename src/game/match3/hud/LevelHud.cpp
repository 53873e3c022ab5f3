/*
 * Builds the panels of a level from one template, finds their pieces by name and places them to
 * suit the shape of the screen. The constructor makes the parts, lays them out and hides the
 * whole. SwitchToLevel shows it again, loads the goals, lays out and only then slides the panels
 * in, since the slide takes its end places from the layout. Slides in and out share one sequence,
 * which Arrange completes before it moves anything. _isWon, set when the boosts leave and cleared
 * for the next level, keeps later layouts from bringing them back.
 */
#include "game/match3/hud/LevelFinale.h"
#include "game/match3/hud/LevelHudParts.h"
#include "game/match3/screen/LevelBackground.h"
#include "platform/assets/Assets.h"
#include "platform/device/Screen.h"
#include "platform/draw/Canvas.h"
#include "platform/scene/Template.h"

namespace Quillmont::Game::M3 {

LevelHud::LevelHud(UiRect& canvas) {
    // Comes first: the constructors of both boost panels look up pieces below it.
    _root = Assets::Get<Template>("LevelHud")->Instantiate(&canvas);
    _conditions = std::make_unique<LevelConditionPanel>(*this);
    _boosts = std::make_unique<LevelBoostPanel>(*this);
    _megaBoost = std::make_unique<LevelMegaBoostPanel>(*this);
    _popups = std::make_unique<LevelPopupTextController>(*this);
    _finale = std::make_unique<Finale>(*this);
    Part("Pause").Owner().Get<Button>().clicked.Add(Bind(this, [this] { PauseEvent(); }));
    _screenChanged = Screen::Changed().Subscribe(Bind(this, &LevelHud::Arrange));
    Arrange();
    SwitchToEmpty();
}

LevelHud::~LevelHud() {
    if (_root) _root->Destroy();
}

// The name may be a path such as Conditions/Moves. A missing piece throws, so callers use the
// result unchecked.
UiRect& LevelHud::Part(const char* name) const {
    if (SceneObject* part = _root->FindChild(name)) return part->GetRect();
    throw Base::Error(std::string("the level's panels have no ") + name);
}

ILevelConditionPanel& LevelHud::ConditionPanel() { return *_conditions; }
ILevelBoostPanel& LevelHud::BoostPanel() { return *_boosts; }
IMegaBoostPanel& LevelHud::MegaBoostPanel() { return *_megaBoost; }
ILevelPopupTextController& LevelHud::PopupTexts() { return *_popups; }
Camera& LevelHud::UiCamera() { return *Canvas::RootOf(*_root)->GetCamera(); }

void LevelHud::SwitchToLevel(LevelRound& round, bool withMegaBoost) {
    _root->SetActive(true);
    _isWon = false;
    // SlideOutBoosts has faded it to 0 if the last level was won.
    Part("Pause").Owner().Get<CanvasGroup>().alpha = 1;
    // Must precede Arrange, which asks whether the globe is active: on a wide screen the boosts
    // stand at height 50 with it and at -40 without.
    _megaBoost->SetShown(withMegaBoost);
    _conditions->Load(round);
    _boosts->ClearState();
    Arrange();
    SlideIn();
}

void LevelHud::SlideIn() {
    constexpr float TIME = 0.5f;
    const Vec2 boostsSide = BoostsSide();
    // Until the slide is over the panels report that they are not ready.
    _hasArrived = false;
    _slide = Sequence::Create();
    const auto add = [&](const char* name, Vec2 from, float delay) {
        UiRect& part = Part(name);
        // The place that Arrange has just set is where the slide ends; the piece itself starts
        // away from it.
        const Vec2 place = part.AnchoredPosition();
        part.SetAnchoredPosition(place + from);
        _slide.Insert(delay, Tweens::MoveAnchored(part, place, TIME).SetEase({EEase::OutBack, 1.1f}));
    };
    add("Conditions", -boostsSide, 0);
    // On an upright screen the button stands at the top and comes from above with the goals; on a
    // wide one it comes from the right with the boosts.
    add("Pause", Screen::IsPortrait() ? -boostsSide : boostsSide, 0);
    add("Boosts", boostsSide, 0.12f);
    add("MegaBoost", boostsSide, 0.2f);
    _slide.OnComplete(Bind(this, [this] {
        // Set before the events, so that a listener who asks a panel finds it ready.
        _hasArrived = true;
        for (ILevelPanel* panel : std::initializer_list<ILevelPanel*>{&*_conditions, &*_boosts, &*_megaBoost})
            panel->ReadyForInteractionEvent();
    }));
}

void LevelHud::SlideOutBoosts() {
    constexpr float TIME = 0.35f;
    // A slide in that still runs is brought to its end, as the way out is measured from where the
    // pieces stand.
    _slide.Complete();
    // Must be set before SetTurnCount, which reads it to choose the colour.
    _isWon = true;
    _conditions->SetTurnCount(_conditions->ShownTurns()); // few are no danger any more
    _slide = Sequence::Create();
    for (const char* name : {"Boosts", "MegaBoost"}) {
        UiRect& part = Part(name);
        _slide.Insert(0,
                      Tweens::MoveAnchored(part, part.AnchoredPosition() + BoostsSide(), TIME).SetEase(EEase::InQuad));
    }
    _slide.Insert(0, Tweens::Fade(Part("Pause").Owner().Get<CanvasGroup>(), 0, TIME));
}

Vec2 LevelHud::BoostsSide() {
    constexpr float FAR = 420;
    return Screen::IsPortrait() ? Vec2{0, -FAR} : Vec2{FAR, 0};
}

void LevelHud::SwitchToEmpty() {
    _slide.Kill();
    _conditions->Clear();
    _popups->Hide();
    _finale->Hide();
    _root->SetActive(false);
}

void LevelHud::Arrange() {
    _slide.Complete(); // what is on its way has another place now
    const bool isPortrait = Screen::IsPortrait();
    const UiRect& canvas = *_root->GetRect().Parent()->Owner().TryRect();
    const float unitsPerPixel = canvas.Size().y / Screen::Size().y;
    const Rect safe = Screen::SafeArea();
    // Screen heights grow upwards, so the top margin is what lies above YMax. At 0.8 units to a
    // pixel, a notch of 100 pixels gives 80, and the goals of an upright screen move from -150 to
    // -230.
    const float top = (Screen::Size().y - safe.YMax()) * unitsPerPixel, bottom = safe.y * unitsPerPixel;
    const float left = safe.x * unitsPerPixel, right = (Screen::Size().x - safe.XMax()) * unitsPerPixel;

    // When the screen turns in the bonus phase, the boosts stay outside: upright, with no margin,
    // at 170 - 420 = -250.
    const Vec2 boostsAway = _isWon ? BoostsSide() : Vec2{};
    const auto place = [this](const char* name, Vec2 anchor, Vec2 position) {
        UiRect& part = Part(name);
        part.SetAnchors(anchor, anchor);
        part.SetAnchoredPosition(position);
    };
    if (isPortrait) {
        place("Conditions", {0.5f, 1}, {0, -150 - top});
        place("Pause", {0.5f, 1}, {438, -150 - top});
        place("Boosts", {0.5f, 0}, Vec2{0, 170 + bottom} + boostsAway);
        place("MegaBoost", {0.5f, 0}, Vec2{330, 170 + bottom} + boostsAway);
    } else {
        place("Conditions", {0, 0.5f}, {158 + left, 0});
        place("Pause", {1, 1}, {-92 - right, -92 - top});
        place("Boosts", {1, 0.5f}, Vec2{-130 - right, _megaBoost->IsInLevel() ? 50.0f : -40.0f} + boostsAway);
        place("MegaBoost", {1, 0.5f}, Vec2{-130 - right, -406} + boostsAway);
    }
    place("Finale/Skip/Hint", isPortrait ? Vec2{0.5f, 0} : Vec2{1, 0.5f},
          isPortrait ? Vec2{0, 150 + bottom} : Vec2{-130 - right, 0});
    Part("Finale/Skip/Hint").SetSize({isPortrait ? 700.0f : 200.0f, 140});
    UiRect& board = BoardArea();
    board.SetOffsetMin(isPortrait ? Vec2{30, 300 + bottom} : Vec2{330 + left, 40 + bottom});
    board.SetOffsetMax(isPortrait ? Vec2{-30, -290 - top} : Vec2{-264 - right, -40 - top});
    // Texts are centred on the board, not on the screen. On a wide canvas of 1920 units without
    // margins the board's middle lies (330 - 264) / 2 = 33 units to the right, which gives an
    // anchor of about 0.517.
    const float boardMiddle = 0.5f + (board.OffsetMin().x + board.OffsetMax().x) / 2 / canvas.Size().x;
    for (const char* name : {"Popup", "Finale/Banner", "Finale/Glory"})
        Part(name).SetAnchors({boardMiddle, 0.5f}, {boardMiddle, 0.5f});
    _conditions->Arrange(isPortrait);
    _boosts->Arrange(isPortrait, _megaBoost->IsInLevel());
}

void LevelHud::ShowHiderPanel(EHidden hidden) {
    constexpr float DIMMED = 0.35f, TIME = 0.25f;
    // ClearState asks for Nothing each time it runs; an unchanged state must not start the fades
    // again.
    if (std::exchange(_hidden, hidden) == hidden) return;
    const auto dim = [this](const char* name, bool isDimmed) {
        Tweens::Fade(Part(name).Owner().Get<CanvasGroup>(), isDimmed ? DIMMED : 1, TIME);
    };
    dim("Conditions", hidden != EHidden::Nothing);
    dim("Pause", hidden != EHidden::Nothing);
    dim("Boosts", hidden == EHidden::AllButMegaBoost);
    // While a boost is aimed the buttons stay open to touches, so that the choice can be changed
    // or taken back.
    Part("Boosts").Owner().Get<CanvasGroup>().interactable = hidden != EHidden::AllButMegaBoost;
    if (LevelBackground* background = LevelBackground::TryGet())
        background->SetDimmed(hidden != EHidden::Nothing, TIME);
}

void LevelHud::ShowAllGoalCompleteOverlay(int coins, Action<> onShowDone) {
    // Goes before SlideOutBoosts: it calls Arrange, which would bring a slide out that has just
    // begun to its end at once.
    _conditions->ShowMagicTime();
    SlideOutBoosts();
    _finale->ShowGoalsComplete(coins, std::move(onShowDone));
}

void LevelHud::ShowMagicTimeOverlay(Action<> onSkip) {
    // After ShowAllGoalCompleteOverlay they are gone already; a second slide would start from
    // beyond the edge.
    if (!_isWon) SlideOutBoosts();
    _finale->ShowSkip(std::move(onSkip));
}
void LevelHud::HideMagicTimeOverlay() { _finale->HideSkip(); }

// --- Texts over the board

void LevelHud::LevelPopupTextController::Show(std::string_view text, float time) {
    // Ends a text that is still up, so that its sequence does not work on the same popup as the
    // new one.
    Hide();
    SceneObject& popup = _hud.Part("Popup").Owner();
    popup.SetActive(true);
    popup.FindChild("Ribbon/Title")->Get<Label>().SetText(text);
    CanvasGroup& group = popup.Get<CanvasGroup>();
    group.alpha = 0;
    popup.GetTransform().SetLocalScale({0.4f, 0.4f, 1});
    _show = Sequence::Create();
    _show.Append(Tweens::Fade(group, 1, 0.12f))
        .Join(Tweens::Scale(popup.GetTransform(), 1, 0.32f).SetEase(EEase::OutBack))
        .AppendInterval(time)
        .Append(Tweens::Fade(group, 0, 0.22f).SetEase(EEase::InQuad))
        .Join(Tweens::Scale(popup.GetTransform(), 1.25f, 0.22f).SetEase(EEase::InQuad));
    // Holds a Ref and tests it, in case the popup is gone when the sequence ends.
    _show.OnComplete([popup = Ref<SceneObject>(popup)] {
        if (popup) popup->SetActive(false);
    });
}

void LevelHud::LevelPopupTextController::Hide() {
    _show.Kill();
    _hud.Part("Popup").Owner().SetActive(false);
}

} // namespace Quillmont::Game::M3
