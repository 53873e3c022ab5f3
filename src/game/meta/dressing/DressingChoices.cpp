/*
 * Leads the player through the states of the UI, from Main to EditSkin, where a body part is
 * chosen, to SelectSkin, where its skins are tried on and accepted. Attach connects the character,
 * the HUD and the panels to the handlers here, and Detach lets them go. Accepting a skin stores
 * it, while hiding the skins reloads the character from what is stored. Won skins and quest items
 * enter at SelectSkin, and _skinDropGet and _onCompleteQuest decide where accepting leads from
 * there. Delayed calls look again whether the screen still works.
 */
#include "core/logging/Debug.h"
#include "game/meta/dressing/BodyPartsPanel.h"
#include "game/meta/dressing/DressingScreen.h"
#include "game/meta/home/ChangingPanels.h"
#include "game/player/Player.h"
#include "game/player/economy/NpcController.h"
#include "game/player/quests/QuestController.h"
#include "game/shell/IGameScreens.h"
#include "game/ui/GameUIController.h"
#include "ui/framework/tweens/DebugTweenShortcutExtensions.h"
// What the player does in a dressing room.

namespace Quillmont::Game {

using namespace Platform;
using Base::Bind;
using Core::Debug;

namespace {

constexpr bool WITH_SIDE_MONEY = false; ///< clothes are never paid with it, so its counter stays away

} // namespace

// ---- turning and choosing

void DressingScreen::Attach() {
    _listening.push_back(
        _scene->characterClickDragHandler->OnClicked.Subscribe(Bind(this, &DressingScreen::OnCharacterTap)));
    _listening.push_back(ListenToPanel(EHudPanel::Selection, Bind(this, &DressingScreen::OnSelectionClick)));
    _listening.push_back(ListenToPanel(EHudPanel::SelectionEnd, Bind(this, &DressingScreen::OnSelectionEndClick)));
    if (auto* skins = GameUIController::Find<SkinsPanel>()) {
        _listening.push_back(skins->OnSkinClick.Subscribe(Bind(this, &DressingScreen::OnClick_SkinPanelItem)));
        _listening.push_back(skins->OnSkinAccept.Subscribe(Bind(this, &DressingScreen::OnAccept_SkinPanelItem)));
    }
    if (auto* rotate = GameUIController::Find<RotatePanel>()) {
        const auto listen = [this](Ui::BaseButton& button, bool isLeft) {
            // Kept under names because the same two actions are needed to remove the listeners
            // again.
            const Done down = Bind(this, [this, isLeft] { HoldTurnButton(isLeft, true); });
            const Done up = Bind(this, [this, isLeft] { HoldTurnButton(isLeft, false); });
            button.AddDownListener(down);
            button.AddUpListener(up);
            // Wrapped as a subscription so that clearing _listening undoes it with the rest. The
            // button may be gone by then, hence the Ref and its check.
            _listening.push_back(Base::Subscription([button = Ref(button), down, up] {
                if (!button) return;
                button->RemoveDownListener(down);
                button->RemoveUpListener(up);
            }));
        };
        listen(rotate->LeftRotateBtn(), true);
        listen(rotate->RightRotateBtn(), false);
    }
}

void DressingScreen::Detach() { _listening.clear(); }

// Keeps both buttons in an array indexed by isLeft, so 0 is right and 1 is left, and turns by the
// difference: left alone gives 0 - 1, or -1.5 degrees a frame, and both together stand still.
void DressingScreen::HoldTurnButton(bool isLeft, bool isHeld) {
    constexpr float SPEED = 1.5f; // degrees a frame
    _heldTurnButtons[isLeft] = isHeld;
    const auto [toRight, toLeft] = _heldTurnButtons;
    if (_npcRotator) _npcRotator->SetAdditionalRotation(SPEED * static_cast<float>(toRight - toLeft));
}

void DressingScreen::RestoreRotation() {
    if (_npcRotator) _npcRotator->RestoreDefaultRotation();
}

bool DressingScreen::CanShowSelection() const {
    const auto* parts = GameUIController::Find<BodyPartsPanel>();
    return parts && parts->HasEnabledParts();
}

void DressingScreen::OnCharacterTap(const Ui::ClickDragHandler::ClickEventData& click) {
    if (IsDressingTap(click)) OnSelectionClick();
}

/// A finger that rests on them, and nothing else.
bool DressingScreen::IsDressingTap(const Ui::ClickDragHandler::ClickEventData& click) const {
    constexpr float MIN_DELTA_TO_MOVE = 10, MIN_TIME_TO_DRESS = 0.3f, REACH = 1.5f;
    // A press of 0.5 s that moved 3 passes; a quick one of 0.2 s, or one that moved 10, is
    // refused.
    if (click.clickMovement.Length() >= MIN_DELTA_TO_MOVE || click.clickDuration < MIN_TIME_TO_DRESS) return false;
    const GameUIController* ui = GameUIController::TryGet();
    const auto* parts = GameUIController::Find<BodyPartsPanel>();
    const SceneCharacter* character = Character();
    if (!ui || ui->State() != GameUIController::UIState::Main || !ui->CanShowSelectionPanel()) return false;
    if (!parts || parts->State() != Ui::BasePanel::PanelState::Hided || !character) return false;
    // The click lies in the UI camera's world, so it goes through the screen to become a ray of
    // the main camera, which may be zoomed and moved differently.
    const Vec3 onScreen = _scene->uiCamera->WorldToScreen(click.clickWorldPosition);
    const Ray ray = _scene->mainCamera->ScreenRay(onScreen.XY());
    const float distance =
        (character->GetTransform().Position() - _scene->mainCamera->GetTransform().Position()).Length();
    // The ray's length grows with the distance of the character: 10 units away makes it 15.
    return character->IsHitBy(ray, REACH * distance, _dressingType);
}

void DressingScreen::ShowPartsPanel() {
    if (auto* parts = GameUIController::Find<BodyPartsPanel>(); parts && _npcLibItem) {
        // Skins may have been added since Load, so parts may have to be enabled before they pop
        // up.
        parts->UpdateParts(*_npcLibItem);
        parts->Show();
    }
    if (auto* rotate = GameUIController::Find<RotatePanel>()) rotate->Show();
}

void DressingScreen::OnSelectionClick() {
    ShowPartsPanel();
    CharacterPlayDefaultEmotion();
    GameUIController::Get().SwitchToEditSkin(WITH_SIDE_MONEY);
}

// Goes back one state: from SelectSkin to EditSkin, from EditSkin to Main, and elsewhere just the
// rotation is restored. A won skin has no EditSkin to return to and leaves the room instead.
void DressingScreen::OnSelectionEndClick() {
    constexpr float SWITCH_DELAY = 0.2f;
    using enum GameUIController::UIState;
    RestoreRotation();
    GameUIController& ui = GameUIController::Get();
    if (ui.State() == SelectSkin) {
        HideSkinsPanel();
        if (_skinDropGet) return ReturnFromSkinDrop();
        // The state changes at once and the parts follow 0.2 s later, if the player is still in
        // EditSkin.
        ui.SwitchToEditSkin(WITH_SIDE_MONEY);
        Ui::DOVirtualDbg::DelayedCall("DressingScreen::OnSelectionEndClick", SWITCH_DELAY, Bind(this, [this] {
                                          if (IsWorking() && GameUIController::Get().State() == EditSkin)
                                              ShowPartsPanel();
                                      }));
    } else if (ui.State() == EditSkin) {
        HidePanels();
        CharacterPlayIdleEmotion();
        ui.SwitchToMain(GameUIController::ScreenEnterType::NotEnter);
    }
}

void DressingScreen::OnBodyPartClick(int bodyPartId) {
    constexpr float SWITCH_DELAY = 0.2f;
    RestoreRotation();
    // Comes first, since ShowSkins at the end of the chain gives up in any state but SelectSkin.
    GameUIController::Get().SwitchToSelectSkin(true, WITH_SIDE_MONEY);
    HideSkinsPanel(Bind(this, [this, bodyPartId] {
        Ui::DOVirtualDbg::DelayedCall("DressingScreen::OnBodyPartClick", SWITCH_DELAY, Bind(this, [this, bodyPartId] {
                                          ShowSkins([this, bodyPartId](SkinsPanel& skins) {
                                              skins.Load(*_npcLibItem, bodyPartId, MainScreenType(), nullptr);
                                          });
                                      }));
    }));
}

/// Unless the player has gone on meanwhile.
void DressingScreen::ShowSkins(const Base::Action<SkinsPanel&>& load) {
    auto* skins = GameUIController::Find<SkinsPanel>();
    GameUIController& ui = GameUIController::Get();
    if (!skins || !IsWorking() || ui.State() != GameUIController::UIState::SelectSkin) return;
    _scene->StepBack(true);
    // Runs before this method returns, so callers may capture locals by reference.
    load(*skins);
    ui.ShowOverlayPanel(*skins);
    ui.Panels().Show(EHudPanel::HardCurrency, [] {}); // with which clothes are paid
}

/// Whatever was only tried on is taken off.
void DressingScreen::HideSkinsPanel(Done onDone) {
    // Without a panel onDone is called directly, so a chain such as that of OnBodyPartClick does
    // not stop here.
    if (auto* skins = GameUIController::Find<SkinsPanel>()) skins->Hide(std::move(onDone));
    else if (onDone) onDone();
    _scene->StepBack(false);
    // A skin accepted before is already stored and survives the reload. While somebody else shows
    // the character it is left alone.
    if (SceneCharacter* character = Character(); character && !_npcTaken)
        character->Reload(Bind(this, &DressingScreen::OnSkinTried));
}

void DressingScreen::HidePanels() {
    for (const bool isLeft : {true, false}) HoldTurnButton(isLeft, false); // one that has gone is never let go
    if (auto* rotate = GameUIController::Find<RotatePanel>()) rotate->Hide();
    if (auto* parts = GameUIController::Find<BodyPartsPanel>()) parts->Hide();
    HideSkinsPanel();
}

void DressingScreen::OnClick_SkinPanelItem(SkinPanelItem& item, Done onDone) {
    RestoreRotation();
    SceneCharacter* character = Character();
    if (!character || !item.SkinLibItem()) return onDone();
    character->TryOnSkin(*item.SkinLibItem(), Bind(this, [this, onDone] {
        if (!Character()) return Debug::LogWarning("[MG-14756] OnClick_SkinPanelItem : _character is null");
        // The shoes may have changed, so the height is set before the panel hears that it is done.
        OnSkinTried();
        onDone();
    }));
}

void DressingScreen::OnAccept_SkinPanelItem(SkinPanelItem& item) {
    constexpr float PAUSE = 0.1f;
    const NpcSkinLibItem* skin = item.SkinLibItem();
    if (!skin || !_npcLibItem) return;
    RestoreRotation();
    // Stored before the pause, so the choice is kept even if the screen stops working in the
    // meantime.
    Player::Get().Npc->SetSkin(_npcLibItem->id, skin->id);
    Ui::DOVirtualDbg::DelayedCall("DressingScreen::OnAccept_SkinPanelItem", PAUSE,
                                  Bind(this, [this, skin] { OnAccepted(*skin); }));
}

void DressingScreen::OnAccepted(const NpcSkinLibItem& skin) {
    if (!IsWorking()) return;
    HideSkinsPanel();
    if (_skinDropGet) return ReturnFromSkinDrop();
    GameUIController& ui = GameUIController::Get();
    // Taken out before the call, so a quest is completed once even if the callback leads to
    // another accept.
    if (const Done onCompleteQuest = std::exchange(_onCompleteQuest, nullptr)) {
        onCompleteQuest();
        // The quest may have brought skins for parts that were empty until now.
        if (auto* parts = GameUIController::Find<BodyPartsPanel>()) parts->UpdateParts(*_npcLibItem);
        const QuestController* quests = Player::Get().Quests;
        if (!quests || !quests->HasCurrentCutscenes()) ui.SwitchToMain(GameUIController::ScreenEnterType::NotEnter);
        return;
    }
    ui.SwitchToEditSkin(WITH_SIDE_MONEY);
    ShowPartsPanel();
    if (const NpcBodyPartLibItem* part = skin.NpcBodyPartLibItem()) ShowBodyPartAnimation(*part, [] {});
}

// ---- what was won

void DressingScreen::SetSkinDrop() {
    // Bound to the skin itself, not to the member, so it can still be used in the callback. An
    // empty member there tells that the visit has ended.
    const NpcSkinLibItem& skin = *_skinDropGet;
    PreInstantiateSkin(
        skin, Bind(this, [this, &skin] {
            if (!_skinDropGet)
                return Debug::LogWarning("[MG-15113] SetSkinSetDrop -> OnPreInstantiateSkinDone : "
                                         "_skinDropGet is null");
            const Game::NpcLibItem* wearer = NpcLibrary::Get().GetItem(NpcController::OwnerOf(skin));
            if (!wearer) return;
            GameUIController::Get().SwitchToSelectSkin(true, false);
            // The skin decides on the kind of panel, not the room the player is in.
            const bool isMakeup = NpcBodyPartLibrary::GetDressingType(skin.npcBodyPart) == Game::DressingType::Makeup;
            ShowSkins([&skin, wearer, isMakeup](SkinsPanel& skins) {
                skins.Load(*wearer, skin.npcBodyPart,
                           isMakeup ? Game::MainScreenType::Makeup : Game::MainScreenType::Wardrobe, &skin);
            });
        }));
}

void DressingScreen::ReturnFromSkinDrop() {
    if (IGameScreens::Get().MayLeave())
        IGameScreens::Get().SwitchToPreviousScreenFromPreviewOrDropSetLocationState(false);
}

// ---- what a quest brings

void DressingScreen::ShowQuestItems(const QuestLibItem& quest, Done onCompleteQuest) {
    SceneCharacter::Skins skins;
    for (const int id : quest.makeup) {
        const NpcSkinLibItem* skin = NpcSkinLibrary::Get().GetItem(id);
        if (!skin) continue;
        // A paid skin is given too when it could be had for an ad and no ad can be shown. Other
        // paid ones are offered without being given.
        const bool isGiven = !skin->IsPaid() || (!SkinsPanel::CanShowAds(false) && skin->IsAvailableAds());
        if (isGiven) Player::Get().Npc->AddSkin(NpcController::OwnerOf(*skin), id);
        skins.push_back(skin);
    }
    // Unknown ids are passed over, so the list can be empty, and the quest must not wait for a
    // choice that cannot be made.
    if (skins.empty()) return onCompleteQuest();
    SceneCharacter* character = Character();
    if (quest.IsDressingSetup()) {
        if (!character) return onCompleteQuest();
        return SceneCharacter::SetSkins(
            skins,
            [character = Ref(character)](const NpcSkinLibItem& skin, Done done) {
                // The answer has to come even if the character is gone, or the end of the quest
                // would wait for it.
                if (character) character->SetSkin(skin, std::move(done));
                else done();
            },
            std::move(onCompleteQuest));
    }
    _onCompleteQuest = std::move(onCompleteQuest);
    GameUIController::Get().SwitchToSelectSkin(false, false);
    ShowSkins([this, &skins](SkinsPanel& panel) { panel.Load(skins, MainScreenType()); });
}

} // namespace Quillmont::Game
