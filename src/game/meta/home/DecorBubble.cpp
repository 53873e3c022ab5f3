/*
 * Keeps a button of the interface over a point in the scene and turns a tap into a camera move, an
 * edit or a step of a quest. Init comes first and leaves it hidden; a Load then decides whether it
 * stands for one decor or for a cluster, and Show makes it ready. From then on its position is
 * worked out anew in each late frame, from the game camera to the UI camera. A cluster takes its
 * notification from its members, so theirs must be up to date before its own.
 */
#include "game/meta/home/DecorBubble.h"
#include "core/process/ProcessFactory.h"
#include "game/shell/AppContent.h"
#include "game/meta/home/CameraController.h"
#include "game/meta/home/LocationScreen.h"
#include "game/meta/home/SceneDecorController.h"
#include "game/player/Player.h"
#include "game/player/economy/DecorController.h"
#include "game/player/library/ControlLibrary.h"
#include "game/player/quests/QuestController.h"
#include "platform/scene/FieldCodecs.h"

namespace Quillmont::Game {

using namespace Platform;
using Base::Bind;

DECLARE_COMPONENT(DecorBubble, Component) {
    type.Field("button", &DecorBubble::_button)
        .Field("notification", &DecorBubble::_notification)
        .Field("icon", &DecorBubble::_icon)
        .Field("background", &DecorBubble::_background)
        .Field("trashIcon", &DecorBubble::_trashIcon)
        .Field("questBackground", &DecorBubble::_questBackground)
        .Field("trashBackground", &DecorBubble::_trashBackground);
}

void DecorBubble::Init() {
    _button->AddClickListener(Bind(this, &DecorBubble::OnBubbleTap));
    _notification->SetActive(false);
    Hide();
}

// A quest that names no decor, with 0 in that field, clears something away; without a quest this
// is false.
bool DecorBubble::IsTrash() const { return _quest && _quest->decor == 0; }

void DecorBubble::Load(SceneDecor& decor, const QuestLibItem* quest) {
    _group = false;
    _decor = decor;
    // Set before the pictures are chosen, since IsTrash reads it.
    _quest = quest;
    _icon->SetSprite(IsTrash() ? _trashIcon : decor.BubbleIco());
    _background->SetSprite(IsTrash() ? _trashBackground : _questBackground);
    _bubblePlace = decor.Bubble();
    Place();
}

void DecorBubble::Load(std::vector<Ref<DecorBubble>> bubbles, Transform& place, std::shared_ptr<const Sprite> icon) {
    _group = true;
    _bubbles = std::move(bubbles);
    _icon->SetSprite(std::move(icon));
    _background->SetSprite(_questBackground);
    _bubblePlace = place;
    // Placed at once, so that it need not wait for the next late frame to leave its former
    // position.
    Place();
}

void DecorBubble::UpdateNotification() {
    // Trash is news by itself. A cluster overwrites this with the state of its members; a decor
    // without trash has news while one of its offered skins is unseen.
    bool hasNews = IsTrash();
    if (_group) {
        hasNews = std::any_of(_bubbles.begin(), _bubbles.end(),
                              [](const auto& bubble) { return bubble && bubble->NotificationActive(); });
    } else if (!hasNews && _decor) {
        DecorController& record = *Player::Get().Decor;
        for (const DecorSkinLibItem* skin : _decor->OfferedSkins())
            hasNews = hasNews || !record.HasSeenSkin(_decor->ScenePath(), skin->systemId);
    }
    _notification->SetActive(hasNews);
}

bool DecorBubble::CheckAnyRelatedBubblesActive(const std::vector<DecorBubble*>& bubbles) const {
    // A single bubble answers true without looking; a cluster without members answers false.
    return !_group || std::any_of(_bubbles.begin(), _bubbles.end(), [&](const Ref<DecorBubble>& own) {
        return std::find(bubbles.begin(), bubbles.end(), own.TryGet()) != bubbles.end();
    });
}

void DecorBubble::Show(const Done& onDone) {
    UpdateNotification();
    // Set before the event, so that listeners who ask already find the bubble ready, though its
    // object is switched on only after them.
    _isReady = true;
    ReadyForInteractionEvent.Raise();
    Owner().SetActive(true);
    if (onDone) onDone();
}

void DecorBubble::Hide(const Done& onDone) {
    _isReady = false;
    Owner().SetActive(false);
    if (onDone) onDone();
}

/// Over its place, wherever the camera looks.
void DecorBubble::Place() {
    const Transform* parent = GetTransform().Parent();
    if (!_bubblePlace || !parent) return;
    const AppContent::CameraRefs& cameras = AppContent::Get().Cameras();
    // The viewport is what both cameras share: a point in the middle of the game view is (0.5,
    // 0.5) and lands in the middle of the UI view, whatever the size of either camera.
    const Vec3 seen = cameras.game->WorldToViewport(_bubblePlace->Position());
    Vec3 place = parent->ToLocalPoint(cameras.ui->ViewportToWorld(seen));
    // The parent's local space is needed for SetLocalPosition; z is then dropped to keep the
    // bubble in the parent's plane.
    place.z = 0;
    GetTransform().SetLocalPosition(place);
}

std::shared_ptr<Core::Process> DecorBubble::GetScrollToBubbleProcess() {
    constexpr float NEARER = 0.5f, SECONDS = 0.5f;
    return Core::ProcessFactory::FromAsyncAction(Bind(this, [this](Done done) {
        // Ends below the limit at which clusters are shown: with a clusterZoom of 6 the camera
        // goes to 5.5, where DecorBubbles picks the single bubbles.
        const float size = ControlLibrary::Client()->clusterZoom - NEARER;
        CameraController::Get().ScrollMainCamera(_bubblePlace->Position(), size, SECONDS, std::move(done));
    }));
}

void DecorBubble::OnBubbleTap(Ui::BaseButton&) {
    if (_group) return GetScrollToBubbleProcess()->Execute();
    LocationScreen* screen = LocationScreen::TryGet();
    if (!screen || !_decor) return;
    // Without a quest the tap only edits the decor, and no quest is touched.
    if (!_quest) return screen->EditDecor(*_decor, true, nullptr);
    SceneDecorController::Get().HideBubbles();
    // The quest is captured by value, because a later Load may change the member before the player
    // has chosen. The quests are looked up only at the choice, and the variant is stored before
    // the state moves on.
    const auto chosen = [quest = _quest](const std::string& variant) {
        QuestController* quests = Player::Get().HubQuests;
        if (!quests) return;
        quests->SetQuestSelectedVariant(*quest, variant);
        quests->SetQuestState(*quest, QuestController::QuestState::SetVariant);
    };
    screen->SetupQuestDecor(*_decor, chosen, Bind(screen, &LocationScreen::SwitchToEditDecorState), _quest);
}

} // namespace Quillmont::Game
