/*
 * Answers what lower layers ask through small interfaces such as IHudGame, IQuestStage and
 * IQuestGame, by passing each question on to the screens, controllers and windows of the app. Give
 * puts one object into each interface's slot before the questions come, and TakeBack empties slots
 * again. The classes defined here have no fields: an answer is worked out at the moment of the
 * call from shared singletons, above all ScreenManager and Player. Many of those may be absent, so
 * the methods have a fallback such as null, false, the interface's base answer or an immediate
 * callback. QuestStage and QuestGame share GoToPresentQuests, which waits through GoOn until
 * ScreenManager is ready.
 */
#include "game/app/root/GameAnswers.h"
#include "core/audio/AudioController.h"
#include "core/logging/Debug.h"
#include "core/scheduler/Juggler.h"
#include "game/app/assets/AssetsManager.h"
#include "game/app/root/SideItemList.h"
#include "game/app/screens/LevelScreen.h"
#include "game/app/screens/LevelWindows.h"
#include "game/app/screens/ScreenManager.h"
#include "game/debug/SetQuestHelper.h"
#include "game/events/EventAnswers.h"
#include "game/match3/screen/Match3Screen.h"
#include "game/meta/MainScreenHelper.h"
#include "game/meta/dressing/DressingScreen.h"
#include "game/meta/home/FeatureBundles.h"
#include "game/meta/home/IShowroom.h"
#include "game/meta/home/LocationScreen.h"
#include "game/meta/home/SceneDecorController.h"
#include "game/meta/home/SkinsPanel.h"
#include "game/meta/story/CurtainController.h"
#include "game/meta/story/quests/IQuestStage.h"
#include "game/meta/story/quests/QuestsCutscenesController.h"
#include "game/offers/OfferGame.h"
#include "game/passes/LevelPasses.h"
#include "game/passes/PassGame.h"
#include "game/people/NpcsStorage.h"
#include "game/player/IPlayerGame.h"
#include "game/player/Player.h"
#include "game/player/economy/IGameClock.h"
#include "game/player/economy/NpcController.h"
#include "game/player/events/BattlePassDecorEventController.h"
#include "game/player/events/EventsController.h"
#include "game/player/library/ControlLibrary.h"
#include "game/player/library/HomeLibraries.h"
#include "game/player/library/LocaleLibrary.h"
#include "game/player/passes/BattlePassController.h"
#include "game/player/quests/IQuestGame.h"
#include "game/player/quests/QuestController.h"
#include "game/runner/IRunnerGame.h"
#include "game/runner/RunnerService.h"
#include "game/runner/Screens.h"
#include "game/services/consent/ConsentInformation.h"
#include "game/services/rating/RateUsController.h"
#include "game/shell/AppContent.h"
#include "game/shell/IWindowGame.h"
#include "game/shell/windows/MessageWindows.h"
#include "game/tutorial/Lessons.h"
#include "game/ui/GameUIController.h"
#include "game/ui/HudEconomyGame.h"
#include "game/ui/hud/IHudGame.h"
#include "platform/scene/Scene.h"
#include "ui/framework/IUiGame.h"
#include "ui/framework/overlays/CutsceneHider.h"

namespace Quillmont::Game {
namespace {

class UiGame final : public Ui::IUiGame {
public:
    // An empty text counts as missing, and the framework's own answer for the same place is used
    // instead.
    std::string Text(std::string_view place) const override {
        const std::string& text = LocaleLibrary::Text(place);
        return text.empty() ? IUiGame::Text(place) : text;
    }
    void PlaySound(Platform::Component& owner, const std::string& clip, float volume) const override {
        Core::AudioController::PlayClip(owner, clip, volume);
    }
    // Framework code gets its time from IGameClock, so it agrees with game code that reads the
    // same clock.
    std::int64_t Timestamp() const override { return IGameClock::Get().Now(); }
};

class WindowGame final : public LevelWindowGame {
public:
    bool HasTexts() const override { return LocaleLibrary::Locale() != nullptr; }
    // Player::Get is reached only after TryGet has found a player; until then the answer is null
    // and the window code has to expect that.
    IRateUs* RateUs() const override { return Player::TryGet() ? Player::Get().RateUs : nullptr; }
    std::shared_ptr<BattlePass> RegularBattlePass() const override { return CurrentPass(false); }
    std::shared_ptr<BattlePass> ShortBattlePass() const override { return CurrentPass(true); }
    // A null pass gives an empty PassWindows instead of failing. Otherwise the braces fill it by
    // position, so the order of window, buy window and template must follow its declaration.
    PassWindows WindowsOf(const BattlePass* pass) const override {
        if (!pass) return {};
        return {pass->KindNames().WindowName, pass->KindNames().BuyWindowName, pass->WindowTemplate()};
    }
    // The layer is looked up on each call, not remembered, so the object goes under the uiUpper
    // layer that exists now.
    void ToUpperLayer(Platform::SceneObject& object) const override {
        object.GetTransform().SetParent(AppContent::Get().Layers().uiUpper.TryGet());
    }

private:
    // Both pass getters end here and differ only in the flag. Null has three possible causes that
    // the caller can't tell apart: no player, no pass controller, or no current pass of that kind.
    static std::shared_ptr<BattlePass> CurrentPass(bool isShort) {
        const BattlePassController* passes = Player::TryGet() ? Player::Get().BattlePasses : nullptr;
        return passes ? passes->Current(isShort) : nullptr;
    }
};

class EconomyGame final : public HudEconomyGame {
public:
    // Without an assets controller onDone gets false at once, before this method returns. Callers
    // must therefore have their own state ready before they call.
    void LoadBundle(Core::BundleLibItem& item, Base::Action<bool> onDone) const override {
        AssetsController* assets = AssetsController::TryGet();
        if (assets) assets->WaitFor(assets->GetAssetFactory(&item, false), onDone);
        else onDone(false);
    }
    // An empty list is ignored, not taken as a reset: the multipliers set earlier stay in force,
    // and Player isn't touched.
    void ChangeTokenMultipliers(const std::vector<DropItem>& multipliers) const override {
        if (!multipliers.empty()) Player::Get().Events->BattlePassDecorEvent().ChangeBPTokenMultipluier(multipliers);
    }
    void DressNpc(int npcId) const override {
        if (auto* people = NpcsStorage::TryGet()) people->UpdateSkins(npcId);
    }
    // False also when there is no match3 screen at all, so the answer has to be asked for while
    // that screen still exists.
    bool InGameBoostUsedInLastRound() const override {
        const auto* level = M3::Match3Screen::TryGet();
        return level && level->inGameBoostUsedInLastRound;
    }
};

/// Where the player is, and the ways to other places.
class HudGame final : public IHudGame {
public:
    // No value means that the player is on no main screen, for example in a level. The last line
    // takes any main screen that is neither LOCATION nor WARDROBE for Makeup, so a new name
    // accepted by ScreenNames::IsMain needs a branch of its own here.
    std::optional<MainScreenType> CurrentMainScreen() const override {
        const BaseScreen* screen = ScreenManager::Get().CurrentScreen();
        if (!screen || !ScreenNames::IsMain(screen->Name())) return std::nullopt;
        if (screen->Name() == ScreenNames::LOCATION) return MainScreenType::Location;
        return screen->Name() == ScreenNames::WARDROBE ? MainScreenType::Wardrobe : MainScreenType::Makeup;
    }
    bool HasStory() const override { return IQuestsCutscenes::TryGet() != nullptr; }
    // True tells the caller not to play the quest here, because it waits or the player is being
    // taken to it; false means that it can go on where the player is. A Decorating quest asked for
    // in the current location gives false. The same quest asked for from the wardrobe starts a
    // switch and gives true.
    bool PlayQuestElsewhere(const QuestLibItem& quest) const override {
        if (!ScreenManager::Get().MayLeave()) return true; // the quest waits, unpaid, until the player is back
        const EQuestType type = quest.GetQuestType(true);
        const auto* screen = dynamic_cast<const IMainScreen*>(ScreenManager::Get().CurrentScreen());
        // The screen type is checked before the ids are compared, because PlaceId holds a location
        // id on the location screen but an npc id on the dressing screens. Without that check, npc
        // 3 in the wardrobe would pass for location 3.
        const bool isHere = CurrentMainScreen() == MainScreenType::Location && screen &&
                            screen->PlaceId() == Player::Get().CurrentLocationId;
        if (type == EQuestType::Empty || (type == EQuestType::Decorating && isHere)) return false;
        ScreenManager::Get().AutoSwitchToCurrentRangeScreen(&quest, nullptr, false, nullptr);
        return true;
    }
    // Without a story controller there is no cutscene either, so the answer is a plain false.
    bool IsCutsceneShowing() const override {
        const auto* story = IQuestsCutscenes::TryGet();
        return story && story->IsCutsceneShowing();
    }
    void HideCurtain() const override {
        if (auto* curtain = CurtainController::TryGet()) curtain->HideCurtain();
    }
    // Looks back one screen only: once another switch has made the location the previous screen,
    // this is false again.
    bool ComesFromLevel() const override {
        const BaseScreen* before = ScreenManager::Get().PreviousScreen();
        return before && before->Name() == ScreenNames::MATCH3;
    }
    // A request made while the current screen may not be left is dropped, not kept for later.
    // Location needs no parameters; the other types open the dressing screen for the npc who
    // belongs to the current location.
    void GoTo(MainScreenType type) const override {
        ScreenManager& screens = ScreenManager::Get();
        if (!screens.MayLeave()) return;
        if (type == MainScreenType::Location) return screens.SwitchToLocationScreen();
        const LocationLibItem* location = LocationLibrary::Get().GetItem(Player::Get().CurrentLocationId);
        auto params = std::make_shared<DressingScreenParamsForLoad>();
        // The location id may have no entry in the library; the main npc is dressed then, so the
        // screen always gets somebody.
        params->npcId = location ? location->npc : NpcLibrary::MAIN_NPC_ID;
        params->enteredManually = true;
        screens.SwitchToDressingScreen(MainScreenTypeUtil::GetDressingType(type), std::move(params), false);
    }
    void GoToPlace(const LocationLibItem& location) const override { GoToPlace(location, nullptr); }
    // onDone is called at once both when there is no default location and, inside GoToPlace, when
    // the screen may not be left. Its call is therefore no proof that the player has arrived;
    // IsAtHome tells that.
    void GoHome(Base::Action<> onDone) const override {
        const LocationLibItem* home = LocationLibrary::Get().GetDefaultLocation();
        if (home) GoToPlace(*home, std::move(onDone));
        else onDone();
    }
    // With no default location, or on a screen that is not a main one, the answer is true.
    bool IsAtHome() const override {
        const LocationLibItem* home = LocationLibrary::Get().GetDefaultLocation();
        const auto* screen = dynamic_cast<const IMainScreen*>(ScreenManager::Get().CurrentScreen());
        if (!home || !screen) return true;
        // The id to compare with depends on the screen. If home has id 1 and npc 5, the location
        // screen must show place 1, while the wardrobe or makeup screen must show npc 5.
        return screen->PlaceId() == (CurrentMainScreen() == MainScreenType::Location ? home->id : home->npc);
    }
    std::string PlaceForLog() const override { return ScreenManager::Get().ScreenForLog(); }
    std::string SceneState() const override {
        const ILocationStates* states = ILocationStates::TryGet();
        // The location's state is used only while a main screen is showing. In a level the states
        // object may still exist, but the base answer is given.
        return states && CurrentMainScreen() ? states->CurrentType() : IHudGame::SceneState();
    }
    /// Only places that a side story shares are changed by bubbles.
    bool CanShowSelection() const override {
        // An open dressing screen decides alone; the hub conditions below are for the location
        // screen.
        if (const DressingScreen* dressing = DressingScreen::Current()) return dressing->CanShowSelection();
        const ControlClient* control = ControlLibrary::Client();
        const auto* decors = SceneDecorController::TryGet();
        // The order matters: control and decors are checked for null before anything is read from
        // them, and the player's targeting is asked for last, when all else already agrees.
        return CurrentMainScreen() == MainScreenType::Location && control && control->hubEnabled && decors &&
               decors->IsHubLocation() && Player::Get().CheckTargeting(control->decorPanelTargeting);
    }
    bool IsDecorOpen(const DecorSkinLibItem& skin) const override { return FindOpen(skin); }
    // Uses the same search as IsDecorOpen, so a decor that is locked or stands elsewhere is passed
    // over without a word. Ask IsDecorOpen first if the player should be told.
    void GoToDecor(const DecorSkinLibItem& skin) const override {
        SceneDecor* decor = FindOpen(skin);
        if (decor && LocationScreen::TryGet()) LocationScreen::Get().GoAndEditDecor(*decor, nullptr);
    }
    // MayLeave stands first so that no switch is even tried when the current screen must stay.
    // False means that the level has not been started.
    bool StartLevel(const StartLevelEventData& start) const override {
        ScreenManager& screens = ScreenManager::Get();
        return screens.MayLeave() && screens.TrySwitchToMatch3Screen(start);
    }
    // The pointer leads to data that belongs to the level screen, so use it at once and don't keep
    // it beyond that screen. Null means that the current screen is not a level.
    const StartLevelEventData* LevelInPlay() const override {
        const auto* screen = dynamic_cast<const LevelScreen*>(ScreenManager::Get().CurrentScreen());
        return screen ? &screen->Start() : nullptr;
    }
    // Goes through the slot that RunnerGame fills, so it needs Give to have set that one as well.
    bool IsRunnerReady() const override { return IRunnerGame::Get().IsRunnerMetaReady(); }
    void LeaveLevel() const override {
        // A run is looked for first and ends the method either way: if its pause button can't be
        // pressed now, nothing happens, and the match3 checks below are not reached. Clicking the
        // button takes the same way as the player's own press.
        if (const auto* run = Platform::Scenes::FindComponent<Runner::GameScreen>()) {
            if (run->PauseBtn().IsActiveAndEnabled()) run->PauseBtn().Click();
            return;
        }
        if (GameUIController::Get().State() == GameUIController::UIState::Empty) return; // something is being told
        auto* level = M3::Match3Screen::TryGet();
        const auto* round = M3::RoundInteractions::TryGet();
        // All of these must hold: the screen exists and allows an exit, and a round exists and is
        // being played. Before the round starts or after it ends the request is ignored.
        if (!level || !level->ExitActionAllowed() || !round || !round->M3RoundPlayingInProgress()) return;
        // A real round is left by the screen's own TryQuit. Only the playback of a replay goes on
        // to the confirm window below.
        if (!level->Round().IsReplayPlaybackMode()) return level->TryQuit();
        // Captures nothing and looks up Player and ScreenManager when it runs, because the answer
        // may come long after this method has returned. The level is aborted first, while its
        // screen is still there, and then the screen is left.
        const auto leave = [] {
            Player::Get().AbortLevel();
            ScreenManager::Get().SwitchOutFromMatch3Screen();
        };
        OpenDebugConfirmWindow("Exit replay?", leave, nullptr, true);
    }

private:
    /// Null when it stands in another place, or is not to be changed yet.
    static SceneDecor* FindOpen(const DecorSkinLibItem& skin) {
        // Three things give null: no decor controller, a skin without a decor, or a decor that the
        // controller doesn't find in the scene. A locked decor is then turned into null too, so
        // callers need only one check.
        const auto* decors = SceneDecorController::TryGet();
        SceneDecor* decor = decors && skin.Decor() ? decors->FindDecor(skin.Decor()) : nullptr;
        return decor && !decor->IsLocked() ? decor : nullptr;
    }
    static void GoToPlace(const LocationLibItem& location, Base::Action<> onDone) {
        ScreenManager& screens = ScreenManager::Get();
        // Comes before any change, so a refused move leaves CurrentLocationId as it was.
        if (!screens.MayLeave()) return onDone();
        // Set before the switch begins, so whatever reads the current location while the screen
        // loads already gets the new one. PlayQuestElsewhere compares the shown place with this
        // value.
        Player::Get().CurrentLocationId = location.id;
        auto params = std::make_shared<LocationScreenParamsForLoad>();
        params->locationId = location.id;
        screens.SwitchToLocationScreen(std::move(params), true, std::move(onDone));
    }
};

/// A screen that is still on its way comes first, as when the story goes on after a start. Whoever waits for it goes
/// with the story that asked: a restart begins another one.
void GoOn(Base::Action<Base::Action<>> way, Base::Action<> onDone) {
    // When the screens are ready the way is taken at once, within this call.
    if (ScreenManager::Get().IsReady()) return way(std::move(onDone));
    // The wait below is tied to the story controller. Without one there is nothing to tie it to,
    // so onDone is called and no switch takes place.
    auto* story = QuestsCutscenesController::TryGet();
    if (!story) return onDone();
    // Asks again one frame later, and so on until the screens are ready. Both actions are captured
    // by copy because the caller's ones are gone by then. If the story controller goes in the
    // meantime, neither of them is called.
    Core::Juggler::InvokeAfterWaitFrame(Base::Bind(story, [way, onDone] { GoOn(way, onDone); }), 0);
}

// Names no quest, unlike PlayQuestElsewhere, and so leaves the choice of screen to ScreenManager.
// The done action travels with the switch.
void GoToPresentQuests(Base::Action<> onDone) {
    const auto way = [](Base::Action<> done) {
        ScreenManager::Get().AutoSwitchToCurrentRangeScreen(nullptr, nullptr, true, std::move(done));
    };
    GoOn(way, std::move(onDone));
}

/// A game without places shows whose chapter is over.
void GoToWardrobe(Base::Action<> onDone) {
    // The body runs when the screens are ready, not when the wardrobe was asked for, so it reads
    // the location that is current at that later moment.
    const auto way = [](Base::Action<> done) {
        auto params = std::make_shared<DressingScreenParamsForLoad>();
        const LocationLibItem* place = LocationLibrary::Get().GetItem(Player::Get().CurrentLocationId);
        // An unknown location gives npc 0 here, while HudGame::GoTo takes MAIN_NPC_ID, so the two
        // can't simply be merged.
        params->npcId = place ? place->npc : 0;
        ScreenManager::Get().SwitchToDressingScreen(DressingType::Wardrobe, std::move(params), true, std::move(done));
    };
    GoOn(way, std::move(onDone));
}

// The overrides are private, so they are reached through IRunnerGame and not through this class.
class RunnerGame final : public IRunnerGame {
    bool IsRunnerMetaReady() const override {
        const GameAssetsController* assets = GameAssetsController::TryGet();
        return assets && assets->IsRunnerMetaReady;
    }
    // A run counts as seen only when no screen change holds the player and no hider lies over the
    // picture.
    bool IsRunSeen() const override {
        const auto* curtain = Ui::HiderController::TryGet();
        return ScreenManager::Get().MayLeave() && !(curtain && curtain->Hider());
    }
    // A request that comes while the screen may not be left is dropped; the caller isn't told.
    void SwitchToRunnerScreen(const std::string& levelSceneName) const override {
        if (ScreenManager::Get().MayLeave()) ScreenManager::Get().SwitchToRunnerScreen(levelSceneName);
    }
};

// Lets the story act on the screen the player is looking at. Decor work goes through Place and
// clothes through DressingScreen::Current, and both may be null. Methods that take a Done then
// call it at once or hand it to the base class, since a lost Done would leave the story waiting.
class QuestStage final : public IQuestStage {
public:
    void GoToCurrentRange(Done onDone) override { GoToPresentQuests(std::move(onDone)); }
    /// The main story finds its way from any place; a side story stays in its own.
    bool CanTell(const QuestLibItem& quest) const override {
        // A quest without a chapter is treated like the main story, for which any main screen will
        // do. For a hub chapter the location screen must be current and show the chapter's own
        // location: chapter location 4 is refused while place 2 is showing.
        const QuestChapterLibItem* chapter = QuestChapterLibrary::Get().GetByQuest(quest.id);
        if (chapter && chapter->IsHub()) return Place() && Place()->PlaceId() == chapter->location;
        return dynamic_cast<const IMainScreen*>(ScreenManager::Get().CurrentScreen());
    }
    std::shared_ptr<Core::Process> AfterDialogue(const QuestStep& step) override {
        return RunnerService::CheckAvailability(step);
    }
    void PrepareJump(int questId) override { SetQuestHelper::SetQuestData(questId); }
    bool TryFinishJump(const Done& onDone) override { return SetQuestHelper::TrySetQuest(onDone); }
    void UpdateDecorStates() override {
        if (Place() && SceneDecorController::TryGet()) SceneDecorController::Get().UpdateDecorStates();
    }
    void ChooseDecor(const QuestLibItem& quest, ISceneDecor* decor, Base::Action<std::string> onSelectDone,
                     Done onSelectAborted) override {
        // Gives null both for a null decor and for an ISceneDecor of another class, so one check
        // covers the two.
        auto* thing = dynamic_cast<SceneDecor*>(decor);
        // Logged only when the location screen is showing. Elsewhere a missing decor is nothing
        // unusual and the base class takes over quietly.
        if (!thing && Place()) Core::Debug::LogError("LocationScreen -> SetupQuestDecor: decor must be not null!");
        // The return matters: both callbacks are moved away here and must not be used again below.
        if (!thing || !Place())
            return IQuestStage::ChooseDecor(quest, decor, std::move(onSelectDone), std::move(onSelectAborted));
        // The quest itself is handed on only if the hub's controller knows its id. For a quest of
        // the main story, or without a hub controller, the screen gets null.
        const QuestController* hub = Player::Get().HubQuests;
        const bool isOfHub = hub && hub->FindQuest(quest.id);
        Place()->SetupQuestDecor(*thing, std::move(onSelectDone), std::move(onSelectAborted),
                                 isOfHub ? &quest : nullptr);
    }
    void SwitchToDefaultState() override {
        if (Place()) Place()->SwitchToDefaultState();
    }
    // Sends a list of one skin with an empty completion, as nobody waits for the decor to appear.
    void ShowDecor(const DecorSkinLibItem& skin) override {
        if (Place() && SceneDecorController::TryGet()) SceneDecorController::Get().SetSceneDecors({&skin}, [] {});
    }

    bool IsDressing() const override { return DressingScreen::Current(); }
    void PreInstantiateSkin(const NpcSkinLibItem& skin, Done onDone) override {
        if (DressingScreen* room = DressingScreen::Current()) room->PreInstantiateSkin(skin, std::move(onDone));
        else onDone();
    }
    // Unlike PreInstantiateSkin, this leaves the case without a dressing screen to the base class,
    // which gets the callback too.
    void ShowQuestItems(const QuestLibItem& quest, Done onDone) override {
        if (DressingScreen* room = DressingScreen::Current()) room->ShowQuestItems(quest, std::move(onDone));
        else IQuestStage::ShowQuestItems(quest, std::move(onDone));
    }
    void CharacterPlayDefaultEmotion() override {
        if (DressingScreen* room = DressingScreen::Current()) room->CharacterPlayDefaultEmotion();
    }
    void CharacterPlayIdleEmotion() override {
        if (DressingScreen* room = DressingScreen::Current()) room->CharacterPlayIdleEmotion();
    }
    void ShowBodyPartAnimation(const NpcBodyPartLibItem& part, Done onDone) override {
        if (DressingScreen* room = DressingScreen::Current()) room->ShowBodyPartAnimation(part, std::move(onDone));
        else onDone();
    }
    void SetSkinFromRestore(const NpcSkinLibItem& skin) override {
        if (DressingScreen* room = DressingScreen::Current()) room->SetSkinFromRestore(skin);
    }
    // Both the room and its character may be missing, and the sound needs the character as its
    // owner, so nothing is played without one.
    void PlaySparkles() override {
        DressingScreen* room = DressingScreen::Current();
        if (SceneCharacter* character = room ? room->Character() : nullptr)
            Core::AudioController::PlayClip(*character, "sparkle_shine");
    }
    void DeleteTempSkins() override {
        DressingScreen* room = DressingScreen::Current();
        if (SceneCharacter* character = room ? room->Character() : nullptr) character->DeleteTempSkins();
    }

private:
    /// Null unless the player is there.
    static LocationScreen* Place() {
        // A location screen can exist without being the current one. Comparing it with
        // CurrentScreen keeps the story from changing a place that the player isn't looking at.
        LocationScreen* place = LocationScreen::TryGet();
        return place && ScreenManager::Get().CurrentScreen() == place ? place : nullptr;
    }
};

// Takes the player to where a decor or a garment can be seen. For decors the place comes from
// PlaceOf; when it finds none, the waiting callback is called at once, as no screen will do it.
class Showroom final : public IShowroom {
    void PreviewDecors(std::shared_ptr<const Game::PreviewDecors> decors, Done onReturn) override {
        // What is in the middle decides: the others may stand elsewhere.
        const auto& skins = decors->decors;
        // Compares decorId of the listed skins with the wanted centre. With decor ids 4, 7 and 9,
        // centre 7 picks the second skin and an unknown centre 5 falls back to the first. An empty
        // list gives null, so PlaceOf finds no place and onReturn is called.
        const auto middle = std::ranges::find(skins, decors->centerDecorId, &DecorSkinLibItem::decorId);
        const LocationLibItem* place = PlaceOf(middle != skins.end() ? *middle : skins.empty() ? nullptr : skins[0]);
        // The list in skins belongs to decors, which is moved away here, so it must not be read
        // after this call.
        if (place)
            ScreenManager::Get().SwitchToLocationScreenForDecorPreview(place->id, std::move(decors), nullptr,
                                                                       std::move(onReturn));
        else onReturn();
    }
    // There is no callback to answer, so an offer whose decor has no place simply isn't shown.
    void OfferDecor(std::shared_ptr<const BPEventDecor> decor) override {
        if (const LocationLibItem* place = PlaceOf(decor->decor))
            ScreenManager::Get().SwitchToLocationScreenForBPEventDecorBuy(place->id, std::move(decor));
    }
    void ShowNewDecor(const DecorSkinLibItem& skin, Done onShown) override {
        const LocationLibItem* place = PlaceOf(&skin);
        if (place) ScreenManager::Get().SwitchToLocationScreenForDecorDropSet(place->id, skin, std::move(onShown));
        else onShown();
    }
    // Clothes need no place: the body part decides which dressing screen opens, and the skin's
    // owner decides whom it shows.
    void ShowNewClothes(const NpcSkinLibItem& skin) override {
        ScreenManager::Get().SwitchToDressingScreenForDropSet(NpcBodyPartLibrary::GetDressingType(skin.npcBodyPart),
                                                              NpcController::OwnerOf(skin), skin);
    }
    // Follows skin, decor and location in turn; a null at any step gives null, so callers may pass
    // a null skin.
    static const LocationLibItem* PlaceOf(const DecorSkinLibItem* skin) {
        const DecorLibItem* decor = skin ? skin->Decor() : nullptr;
        return decor ? decor->Location() : nullptr;
    }
};

class QuestGame final : public IQuestGame {
public:
    // Without an assets controller the quest counts as ready. PreloadAssets fits this: it then
    // reports done at once.
    bool HasAssets(const QuestLibItem& quest) const override {
        return !GameAssetsController::TryGet() || GameAssetsController::HasAssetsForQuest(quest);
    }
    void PreloadAssets(const QuestLibItem& quest, Base::Action<> onDone) const override {
        if (auto* assets = GameAssetsController::TryGet()) assets->PreloadAssetsForQuest(quest)->Execute(onDone);
        else onDone();
    }
    void CheckAssetsForUpdate() const override {
        if (auto* updater = AssetsManager::TryGet()) updater->CheckAssetsForUpdate(false);
    }
    // The chapter title comes last in the overlay's call but before the callback in the base one,
    // so mind the order when changing either.
    void ShowReward(const Drops& drops, const std::string& chapterTitle, Base::Action<> onDone) const override {
        if (auto* hud = GameUIController::TryGet())
            hud->ShowQuestRewardOverlay(drops, std::move(onDone), Reward::DropManagement::Fake, chapterTitle);
        else IQuestGame::ShowReward(drops, chapterTitle, std::move(onDone));
    }
    // Only a client that is there and has locations switched off leads to the wardrobe. A missing
    // client counts as locations being on.
    void GoToCurrentLocation(Base::Action<> onDone) const override {
        const ControlClient* client = ControlLibrary::Client();
        if (client && !client->locationsEnabled) GoToWardrobe(std::move(onDone));
        else GoToPresentQuests(std::move(onDone));
    }
};

// Hands each question to a static function, so no instance has to be looked up or checked first.
class PlayerGame final : public IPlayerGame {
public:
    bool CanEverShowAdsForDecor() const override { return SkinsPanel::CanShowAds(false); }
    void FixTrashQuest(const QuestLibItem& quest) const override { SceneDecorController::AddTrashQuestToFix(quest); }
    void RequestConsent(const std::vector<std::string>& testDevices, Base::Action<bool> onDone) const override {
        ConsentInformation::RequestConsent(testDevices, std::move(onDone));
    }
};

} // namespace

// Must run before lower layers start asking. The classes defined above do nothing when they are
// made, so their order here is free. Their calls do depend on each other's slots, though:
// HudGame::IsRunnerReady asks IRunnerGame.
void GameAnswers::Give() {
    ILessons::Set(std::make_shared<Lessons>());
    IPlayerGame::Set(std::make_shared<PlayerGame>());
    IBundles::Set(std::make_shared<FeatureBundles>());
    IEconomyGame::Set(std::make_shared<EconomyGame>());
    IOfferGame::Set(std::make_shared<OfferGame>());
    IHudGame::Set(std::make_shared<HudGame>());
    ISideItems::Set(std::make_shared<SideItemList>());
    IShowroom::Set(std::make_shared<Showroom>());
    IPassGame::Set(std::make_shared<PassGame>());
    ILevelPasses::Set(std::make_shared<LevelPasses>());
    EventAnswers::Give();
    IQuestGame::Set(std::make_shared<QuestGame>());
    IQuestStage::Set(std::make_shared<QuestStage>());
    IRunnerGame::Set(std::make_shared<RunnerGame>());
    Ui::IUiGame::Set(std::make_shared<UiGame>());
    IWindowGame::Set(std::make_shared<WindowGame>());
}

// Setting nullptr gives up the slot's share of an object, which goes once nobody else holds it.
// Call this when the askers have stopped, as an emptied slot no longer leads to an answer from
// here.
void GameAnswers::TakeBack() {
    IPlayerGame::Set(nullptr);
    IBundles::Set(nullptr);
    IEconomyGame::Set(nullptr);
    IOfferGame::Set(nullptr);
    IHudGame::Set(nullptr);
    ISideItems::Set(nullptr);
    IShowroom::Set(nullptr);
    IPassGame::Set(nullptr);
    ILevelPasses::Set(nullptr);
    EventAnswers::TakeBack();
    IQuestGame::Set(nullptr);
    IQuestStage::Set(nullptr);
    IRunnerGame::Set(nullptr);
    Ui::IUiGame::Set(nullptr);
    IWindowGame::Set(nullptr);
}

} // namespace Quillmont::Game
