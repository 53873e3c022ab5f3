#include "game/meta/home/LocationStates.h"
#include "core/audio/AudioController.h"
#include "core/process/ProcessFactory.h"
#include "core/scheduler/Juggler.h"
#include "game/meta/home/CameraController.h"
#include "game/meta/home/ChangingPanels.h"
#include "game/meta/home/DecorBuyPanels.h"
#include "game/meta/home/LocationSceneStateMachine.h"
#include "game/meta/home/LocationScreen.h"
#include "game/meta/home/SceneDecorController.h"
#include "game/meta/home/SceneDecorShowAnimationController.h"
#include "game/meta/story/CurtainController.h"
#include "game/meta/story/NpcsManager.h"
#include "game/meta/story/quests/QuestsCutscenesController.h"
#include "game/player/ILessons.h"
#include "game/player/Player.h"
#include "game/player/economy/DecorController.h"
#include "game/player/economy/PriceController.h"
#include "game/player/economy/Purchase.h"
#include "game/player/events/BattlePassDecorEventController.h"
#include "game/player/events/EventsController.h"
#include "game/player/events/IEventsGame.h"
#include "game/player/quests/QuestController.h"
#include "game/services/analytics/GameAnalyticsController.h"
#include "game/services/analytics/MetaRecords.h"
#include "game/shell/AppContent.h"
#include "game/shell/GameWindowManager.h"
#include "game/shell/IGameScreens.h"
#include "platform/device/Screen.h"
#include "platform/draw/SpriteRenderer.h"
#include "platform/input/Gestures.h"
#include "platform/scene/Scene.h"

namespace Quillmont::Game {

using Base::Bind;
using Platform::SceneObject;

bool BaseLocationState::IsLocationShown() {
    const BaseScreen* screen = IGameScreens::TryGet() ? IGameScreens::Get().CurrentScreen() : nullptr;
    return screen && screen == static_cast<const BaseScreen*>(LocationScreen::TryGet());
}

void BaseLocationState::OnClick(EHudPanel panel, Base::Action<> action) {
    _listening.push_back(ListenToPanel(panel, std::move(action)));
}

void BaseLocationState::HidePeople() {
    if (auto* people = NpcsManager::TryGet()) people->HideAll([] {});
}

void BaseLocationState::BlockSelector(bool isBlocked) {
    if (auto* decors = SceneDecorController::TryGet()) decors->BlockSelector(isBlocked);
}

// Looking around.

namespace {

/// A cat is one of several pictures, wherever the story has put it.
bool IsCatAt(Platform::Vec2 screenPoint, const Platform::Camera& camera) {
    const Platform::Vec3 point = camera.ScreenToWorld({screenPoint.x, screenPoint.y, 0});
    const auto isTouched = [point](const Platform::SpriteRenderer* picture) {
        const auto& sprite = picture->GetSprite();
        if (!sprite || !sprite->Name().starts_with("cat")) return false;
        const Platform::Vec2 size = picture->Size(), pivot = sprite->Pivot();
        const Platform::Vec3 at = picture->GetTransform().ToLocalPoint(point);
        return Platform::Rect{-size.x * pivot.x, -size.y * pivot.y, size.x, size.y}.Contains({at.x, at.y});
    };
    for (const auto& scene : Platform::Scenes::All())
        for (const SceneObject* root : scene->Roots())
            if (std::ranges::any_of(root->FindAllInChildren<Platform::SpriteRenderer>(), isTouched)) return true;
    return false;
}

/// Whatever a finger touches answers.
void AnswerTap(const Platform::Finger& finger) {
    const Platform::Ref<Platform::Camera>& camera = AppContent::Get().Cameras().game;
    if (finger.beganOverUi || !camera) return;
    Core::AudioController::PlayClip(*camera, IsCatAt(finger.position, *camera) ? "cat_purrs" : "touch");
}

} // namespace

void IdleState::Prepare(ScreenEnterType screenEnterType, bool afterDialogue) {
    _screenEnterType = screenEnterType;
    _afterDialogue = afterDialogue;
}

void IdleState::PerformEnter() {
    const bool wasCutscene = LocationSceneStateMachine::Get().CurrentType() == CutsceneState::TYPE;
    if (IsLocationShown()) {
        _listening.push_back(
            SceneDecorController::Get().OnDecorSwitch.Subscribe(Bind(this, &IdleState::OnDecorSwitch)));
        OnClick(EHudPanel::Selection,
                [] { LocationSceneStateMachine::Get().SwitchToEditDecorState("OnSelectionPanelClick"); });
        _listening.push_back(Platform::Gestures::Tapped().Subscribe(&AnswerTap));
        LocationScreen::Get().SetIdleState(false, _afterDialogue && !wasCutscene, true, nullptr);
        if (wasCutscene) CameraController::Get().Rest(); // what has changed is part of the whole again
    }
    const BaseScreen* screen = IGameScreens::TryGet() ? IGameScreens::Get().CurrentScreen() : nullptr;
    if (!screen || screen->Name() != ScreenNames::LOADING) Hud(&GameUIController::SwitchToMain, _screenEnterType);
}

void IdleState::PerformExit() {
    _listening.clear();
    if (auto* people = NpcsManager::TryGet()) people->SetBlendParam(0);
}

void IdleState::OnDecorSwitch(SceneDecor& decor) { LocationScreen::Get().EditDecor(decor, false, nullptr); }

// Leaving.

void LockedIdleState::PerformEnter() {
    if (auto* people = NpcsManager::TryGet()) people->Deactivate();
    if (!IGameScreens::TryGet() || !ScreenNames::IsMain(IGameScreens::Get().NextScreenName()))
        Hud(&GameUIController::SwitchToEmpty);
    if (auto* camera = CameraController::TryGet()) camera->Deactivate();
}

// Cutscenes.

void CutsceneState::PerformEnter() {
    if (IsLocationShown()) HidePeople();
    Hud(&GameUIController::SwitchToEmpty);
    if (auto* windows = GameWindowManager::TryGet()) windows->CloseAllWindows(false);
    if (auto* curtain = CurtainController::TryGet()) curtain->ShowCurtain();
}

void CutsceneState::PerformExit() {
    if (auto* curtain = CurtainController::TryGet()) curtain->HideCurtain();
}

// Everything that can be changed.

void EditDecorState::PerformEnter() {
    const bool wasCutscene = LocationSceneStateMachine::Get().CurrentType() == CutsceneState::TYPE;
    BlockSelector(true);
    Hud(&GameUIController::SwitchToEditSkin, true);
    SceneDecorController::Get().ShowBubbles(true);
    LocationScreen::Get().SetIdleState(false, false, true, nullptr);
    HidePeople();
    OnClick(EHudPanel::SelectionEnd,
            [] { LocationSceneStateMachine::Get().SwitchToIdleState(ScreenEnterType::NotEnter, false); });
    CameraController& camera = CameraController::Get();
    if (!camera.MainCamera()) return;
    if (const auto bubble = SceneDecorController::Get().Bubbles().OutOfSight(*camera.MainCamera()))
        camera.Rest(bubble->x);
    else if (wasCutscene) camera.Rest();
    ILessons::Get().OnMoment(TutorialTrigger::EditDecorStateActiveWithNoUI);
}

void EditDecorState::PerformExit() {
    _listening.clear();
    SceneDecorController::Get().HideBubbles();
    BlockSelector(false);
}

// One thing.

void BuyDecorState::Prepare(Choice choice) {
    const bool isAnother = choice.decor != _currentDecor.TryGet();
    _choice = std::move(choice);
    if (!isAnother || !_choice.decor) return;
    _currentDecor = *_choice.decor;
    _originalState = _currentDecor->CurrentVariantName();
    _preloadDecorProcess =
        _currentDecor->GetDecorLibItem()
            ? Core::ProcessFactory::FromAsyncAction(Bind(_currentDecor.TryGet(), &SceneDecor::InstantiateVariants))
            : Core::ProcessFactory::CreateEmpty();
    const auto process = _preloadDecorProcess;
    process->Execute(Bind(this, &BuyDecorState::OnDecorPreloaded));
}

void BuyDecorState::PerformEnter() {
    CameraController::Get().Activate();
    BlockSelector(true);
    Hud(&GameUIController::SwitchToSelectSkin, !_choice.isFromQuest || _choice.hubQuest, _choice.fromHub);
    HidePeople();
    _listening.push_back(Platform::Screen::Changed().Subscribe(Bind(this, [this] { // it was turned
        if (_currentDecor) LocationScreen::Get().LookAtDecor(*_currentDecor);
    })));
    _isEnterDone = true;
    _onDecorVariantChanged = false;
    TryShowPanel();
}

void BuyDecorState::OnDecorPreloaded() {
    _preloadDecorProcess = nullptr;
    _isDecorPreloadDone = true;
    HidePeople();
    TryShowPanel();
}

void BuyDecorState::TryShowPanel() {
    if (!_isEnterDone || !_isDecorPreloadDone || _panelIsShow || !_currentDecor) return;
    _panelIsShow = true;
    OnClick(EHudPanel::SelectionEnd, Bind(this, &BuyDecorState::OnDecline));
    _decorPanel = GameUIController::Find<SkinsPanel>();
    if (_decorPanel) {
        _listening.push_back(_decorPanel->OnSkinClick.Subscribe(Bind(this, &BuyDecorState::OnChosenDecorChanged)));
        _listening.push_back(_decorPanel->OnSkinAccept.Subscribe(Bind(this, &BuyDecorState::OnAccept)));
        _decorPanel->Load(*_currentDecor, _choice.hubQuest);
        GameUIController::Get().ShowOverlayPanel(*_decorPanel);
    }
    _currentDecor->ShowHighlight();
}

void BuyDecorState::OnChosenDecorChanged(SkinPanelItem& item, const Done& onDone) {
    const std::string& variant = item.DecorVariant();
    if (!variant.empty() && _currentDecor) {
        _currentDecor->ChangeDecorVariant(variant, true, true);
        Core::AudioController::PlayClip(*_currentDecor, "decor_swap");
    }
    if (onDone) onDone();
}

void BuyDecorState::OnAccept(SkinPanelItem& item) {
    const std::string variant = item.DecorVariant();
    if (!_currentDecor || _onDecorVariantChanged) return;
    if (!variant.empty()) Player::Get().Decor->SetState(_currentDecor->ScenePath(), variant);
    _currentDecor->TryUnlock();
    _listening.clear();
    if (_choice.onDone) _choice.onDone();
    _currentDecor->ShowSetAnim();
    Core::AudioController::PlayClip(*_currentDecor, "star");
    _onDecorVariantChanged = true;
    const bool isFromQuest = _choice.isFromQuest;
    const OnChosen done = _choice.onSelectDone; // it may lead to the next choice
    if (done) done(variant);
    // What plays in this place may have held the thing that stood there.
    auto* story = QuestsCutscenesController::TryGet();
    if (!isFromQuest && story) story->RepairBindingsAfterAnyChange([] {});
}

void BuyDecorState::OnDecline() {
    _listening.clear();
    if (_choice.onDone) _choice.onDone();
    const Done aborted = _choice.onSelectAborted;
    if (aborted) aborted();
}

void BuyDecorState::PerformExit() {
    SceneDecorShowAnimationController::Get().StopHighlighting();
    Hud(&GameUIController::SwitchToEmpty);
    if (!_onDecorVariantChanged && _currentDecor) _currentDecor->ChangeDecorVariant(_originalState, true, false);
    _choice = {};
    if (const auto loading = std::exchange(_preloadDecorProcess, nullptr)) loading->KillIfIncomplete();
    _originalState.clear();
    _listening.clear();
    if (_decorPanel) {
        _decorPanel->Hide();
        CameraController::Get().Activate();
    }
    BlockSelector(false);
    if (_currentDecor) _currentDecor->FreeUnusedResources();
    _currentDecor = nullptr;
    _isEnterDone = _isDecorPreloadDone = _panelIsShow = false;
}

// A preview.

void DecorPreviewState::Prepare(std::shared_ptr<const PreviewDecors> decors) {
    _previewDecors = std::move(decors);
    std::vector<SceneObject*> variants;
    for (const DecorSkinLibItem* skin : _previewDecors->decors)
        if (const SceneDecor* decor = SceneDecorController::Get().FindDecor(skin->Decor()))
            if (SceneObject* variant = decor->GetVariantForHighlight()) variants.push_back(variant);
    SceneDecorShowAnimationController::Get().AnimateHighlightings(variants);
}

void DecorPreviewState::PerformEnter() {
    if (auto* people = NpcsManager::TryGet()) people->Deactivate();
    BlockSelector(true);
    Hud(&GameUIController::SwitchToDecorPreview, _previewDecors->title);
    OnClick(EHudPanel::DecorPreviewBack, [] {
        Hud(&GameUIController::SwitchToEmpty);
        IGameScreens::Get().SwitchToPreviousScreenFromPreviewOrDropSetLocationState(false);
    });
}

void DecorPreviewState::PerformExit() {
    _listening.clear();
    SceneDecorShowAnimationController::Get().StopHighlighting();
    for (const DecorSkinLibItem* skin : _previewDecors->decors)
        if (const DecorLibItem* decor = skin->Decor()) SceneDecorController::Get().AddNeedRestoreDecors(*decor);
    BlockSelector(false);
}

// For a battle pass.

void BPEventBuyDecorState::Prepare(std::shared_ptr<const BPEventDecor> decor) {
    _decor = std::move(decor);
    _decorBuyed = false;
    SceneDecor* place = SceneDecorController::Get().FindDecor(_decor->decor->Decor());
    if (place) place->ShowHighlight();
}

void BPEventBuyDecorState::PerformEnter() {
    if (auto* people = NpcsManager::TryGet()) people->Deactivate();
    BlockSelector(true);
    GameUIController* ui = GameUIController::TryGet();
    if (!ui) return;
    for (const EHudPanel panel : {EHudPanel::BPDecorClose, EHudPanel::BPDecorSkin, EHudPanel::BPTokenCurrency})
        ui->Panels().Show(panel, [] {});
    if (auto* panel = ui->Panels().Find<BPDecorSkinPanel>()) panel->Load(*_decor);
    OnClick(EHudPanel::BPDecorClose, [] { Leave(false); });
    OnClick(EHudPanel::BPDecorSkin, Bind(this, &BPEventBuyDecorState::OnBuyDecorClick));
    LeaveWithEvent();
    // Without the event's panels nobody could go on from here.
    if (!ui->Panels().At(EHudPanel::BPDecorClose)) Core::Juggler::InvokeAfterWaitFrame([] { Leave(false); }, 1);
}

/// Tokens that are gone with their event can't be earned any more. Whoever reads how to earn them reads to the end.
void BPEventBuyDecorState::LeaveWithEvent() {
    BattlePassDecorEventController& event = Player::Get().Events->BattlePassDecorEvent();
    _listening.push_back(event.OnTick.Subscribe([&event, item = event.LibItem()] {
        const bool isOver = event.LibItem() != item || event.IsTimeExpired();
        if (isOver && !GameUIController::Get().HasActiveOverlays()) Leave(false);
    }));
}

void BPEventBuyDecorState::OnBuyDecorClick() {
    if (_decorBuyed) return;
    const Purchase purchase{.cost = _decor->price,
                            .goods = Drops(Drops::Items{DropItem::DecorSkin(_decor->decor->id)}),
                            .putsSkinsOn = true};
    if (!purchase.CanPay()) return IEventsGame::Get().ShowHowToEarnTokens();
    _decorBuyed = true;
    purchase.Buy();
    Player::Get().Events->BattlePassDecorEvent().OnDecorCollect();
    GameAnalyticsController::LogEvent(
        Records::BuyDecorInBattlePassEventMetaData(_decor->price.GetBPToken(), purchase.goods));
    LocationScreen::Get().SetAfterBuyDecor(*_decor->decor);
    Leave(true);
}

void BPEventBuyDecorState::Leave(bool afterBuyDecor) {
    if (IGameScreens::Get().MayLeave())
        IGameScreens::Get().SwitchToPreviousScreenFromPreviewOrDropSetLocationState(afterBuyDecor);
}

void BPEventBuyDecorState::PerformExit() {
    _listening.clear();
    SceneDecorShowAnimationController::Get().StopHighlighting();
    const DecorLibItem* decor = _decor->decor->Decor();
    if (!_decorBuyed && decor) SceneDecorController::Get().AddNeedRestoreDecors(*decor);
    BlockSelector(false);
    if (auto* ui = GameUIController::TryGet())
        for (const EHudPanel panel : {EHudPanel::BPDecorClose, EHudPanel::BPDecorSkin, EHudPanel::BPTokenCurrency})
            ui->Panels().Hide(panel);
}

// A quest.

void QuestPopupState::Prepare(int questId, Done onQuestConfirmed, Done onQuestCancelled, Done onPopupDone) {
    _questId = questId;
    _onQuestConfirmed = std::move(onQuestConfirmed);
    _onQuestCancelled = std::move(onQuestCancelled);
    _onPopupDone = std::move(onPopupDone);
}

void QuestPopupState::PerformEnter() {
    BlockSelector(true);
    Hud(&GameUIController::SwitchToEmpty);
    const QuestController* quests = Player::Get().Quests;
    const QuestLibItem* quest = quests && quests->FindQuest(_questId) ? QuestLibrary::Get().GetItem(_questId) : nullptr;
    QuestPopupPanel* panel = quest ? QuestPopupPanel::Create() : nullptr;
    if (!panel) return Core::Juggler::InvokeAfterWaitFrame(Bind(this, [this] { Answer(_onQuestCancelled); }), 1);
    _questPopupPanel = *panel;
    panel->Load(*quest);
    _listening.push_back(panel->OnQuestConfirmed.Subscribe(Bind(this, &QuestPopupState::OnBegun)));
    _listening.push_back(panel->OnDecline.Subscribe(Bind(this, [this] { Answer(_onQuestCancelled); })));
    _listening.push_back(panel->OnDone.Subscribe(Bind(this, [this] { Answer(_onPopupDone); })));
    GameUIController::Get().ShowOverlayPanel(*panel);
}

/// The story leads on from here. If there is nothing to see, the player looks around again.
void QuestPopupState::OnBegun() {
    QuestController& quests = *Player::Get().Quests;
    const Done look = Bind(this, [this, &quests] {
        if (!quests.HasCurrentCutscenes()) Answer(_onQuestConfirmed);
    });
    _listening.push_back(quests.OnQuestStateChanged.Subscribe([look](int, Save::QuestData::QuestState) { look(); }));
    look();
}

void QuestPopupState::Answer(const Done& answer) {
    _listening.clear();
    if (const Done once = answer) once();
}

void QuestPopupState::PerformExit() {
    _listening.clear();
    if (_questPopupPanel) _questPopupPanel->Leave();
    _questPopupPanel = nullptr;
    CameraController::Get().Activate();
    BlockSelector(false);
}

} // namespace Quillmont::Game
