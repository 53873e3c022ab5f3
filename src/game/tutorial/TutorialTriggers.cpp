/*
 * Turns the trigger of a step, a type and a parameter text, into an object that says whether the
 * step may begin. The factory picks the class, has it read the parameters and only then hands it
 * over. Two constant tables cover the triggers but for one: the first joins conditions on quests,
 * screen and another step, the second pairs a moment with a plain test function. The location
 * mismatch has its own class because it must remember that it was asked. The tests read the game's
 * state afresh, so an answer holds only for the moment of the call.
 */
#include "game/tutorial/TutorialTriggers.h"
#include "base/Text.h"
#include "game/match3/screen/Match3Screen.h"
#include "game/meta/home/LocationSceneStateMachine.h"
#include "game/passes/BattlePassWindow.h"
#include "game/player/Player.h"
#include "game/player/economy/FinishedLessons.h"
#include "game/player/economy/PriceController.h"
#include "game/player/economy/WinStreakController.h"
#include "game/player/events/BattlePassDecorEventController.h"
#include "game/player/events/EventsController.h"
#include "game/player/events/IHomeEvents.h"
#include "game/player/events/StickerAlbumEventController.h"
#include "game/player/library/QuestLibraries.h"
#include "game/player/passes/BattlePassController.h"
#include "game/player/quests/QuestController.h"
#include "game/tutorial/TutorialController.h"
#include "game/ui/GameUIController.h"
#include "game/ui/hud/IHudGame.h"
#include "game/ui/level/ILevelEvents.h"
#include "game/ui/level/IMegaBoostEvent.h"
#include "game/ui/level/StartLevelWindow.h"
#include "ui/framework/windows/WindowManager.h"

namespace Quillmont::Game {
namespace {

// Text that cannot be read as a number throws, so a wrong parameter shows when the trigger is
// created and not when its moment comes.
int ToId(std::string_view params) {
    if (const auto id = Base::ParseInt(params)) return static_cast<int>(*id);
    throw Base::Error("trigger params parsing error!");
}

/// Whatever needs no parameter, or one number.
class SimpleTrigger final : public TutorialTriggerController {
public:
    using Test = bool (*)(int number);
    // Without takesNumber the parameters are ignored, and the test gets the 0 that _number starts
    // with.
    SimpleTrigger(Test test, bool takesNumber) : _test(test), _takesNumber(takesNumber) {}
    void Init(const std::string& params) override {
        if (_takesNumber) _number = ToId(params);
    }
    bool TestActivationAllowed() override { return _test(_number); }

private:
    // A plain function pointer keeps no state, and it lets the MOMENTS table be constexpr.
    Test _test;
    bool _takesNumber;
    int _number = 0;
};

/// Which part of the parameters names what; -1 where nothing is asked about it.
struct QuestStatus {
    TutorialTrigger trigger;
    // A set of bits made with Bit, one for each main screen on which the trigger may fire.
    unsigned screens;
    int current = -1, completed = -1, canPay = -1, cannotPay = -1, openStep = -1;
};

// The value of the enum is the number of the bit, so it must stay below the width of unsigned.
constexpr unsigned Bit(MainScreenType type) { return 1u << static_cast<int>(type); }
constexpr unsigned HOME = Bit(MainScreenType::Location), WARDROBE = Bit(MainScreenType::Wardrobe),
                   MAKEUP = Bit(MainScreenType::Makeup), ALL = HOME | WARDROBE | MAKEUP;

using enum TutorialTrigger;
// Places count from 0 in the text split at semicolons, and two conditions may share one. With
// .current = 0, .completed = 1 and .canPay = 0 the text "12;7" asks that quest 12 is current and
// can be paid for, and that quest 7 is complete.
constexpr QuestStatus QUEST_STATUSES[] = {
    {.trigger = MainSceneEnteredWithCurrentQuestCompletable, .screens = ALL, .current = 0, .canPay = 0},
    {.trigger = MainSceneEnteredWithCurrentQuestNotCompletable, .screens = ALL, .current = 0, .cannotPay = 0},
    {.trigger = MainSceneEnteredWithCurrentQuestCompletableAndAnotherQuestCompleted,
     .screens = ALL,
     .current = 0,
     .completed = 1,
     .canPay = 0},
    {.trigger = NotHomeSceneEnteredWithCurrentQuestAndAnotherStepOpen,
     .screens = WARDROBE | MAKEUP,
     .current = 0,
     .openStep = 1},
    {.trigger = HomeSceneEnteredWithCurrentQuestAndAnotherStepOpen, .screens = HOME, .current = 0, .openStep = 1},
    {.trigger = NotWardrobeSceneEnteredWithCurrentQuestAndAnotherStepOpen,
     .screens = HOME | MAKEUP,
     .current = 0,
     .openStep = 1},
    {.trigger = WardrobeSceneEnteredWithCurrentQuestAndAnotherStepOpen,
     .screens = WARDROBE,
     .current = 0,
     .openStep = 1},
    {.trigger = WardrobeSceneEnteredWithCompletedQuestAndAnotherStepOpen,
     .screens = WARDROBE,
     .completed = 0,
     .openStep = 1},
    {.trigger = MakeupSceneEnteredWithCompletedQuestAndAnotherStepOpen,
     .screens = MAKEUP,
     .completed = 0,
     .openStep = 1},
    {.trigger = MainSceneEnteredWithCompletedQuest, .screens = ALL, .completed = 0},
};

// Joins its conditions with "and": one that fails is enough to refuse. An id of 0 means that
// nothing is asked.
class QuestStatusTrigger final : public TutorialTriggerController {
public:
    // Only a reference is kept, so the row must outlive the trigger, as the rows of the constant
    // table do.
    explicit QuestStatusTrigger(const QuestStatus& places) : _places(places) {}

    void Init(const std::string& params) override {
        const std::vector<std::string> parts = Base::Split(params, ';');
        // A place of -1 gives 0, which switches its condition off. A place beyond the last part is
        // handed on as empty text instead of reaching past the end of the vector. For .current = 0
        // and .openStep = 1 the text "15;40" sets the quest to 15 and the step to 40 and leaves
        // the other three ids at 0.
        const auto read = [&parts](int place) {
            if (place < 0) return 0;
            return ToId(static_cast<std::size_t>(place) < parts.size() ? parts[static_cast<std::size_t>(place)] : "");
        };
        _currentQuestId = read(_places.current);
        _completedQuestId = read(_places.completed);
        _canPayQuestId = read(_places.canPay);
        _canNotPayQuestId = read(_places.cannotPay);
        _tutorialOpenStepId = read(_places.openStep);
    }

    bool TestActivationAllowed() override {
        const Player& player = Player::Get();
        const auto screen = IHudGame::Get().CurrentMainScreen();
        // There may be no main screen at all, so that is checked before the value is used for its
        // bit.
        if (!screen || (_places.screens & Bit(*screen)) == 0) return false;
        if (_tutorialOpenStepId != 0 && player.Tutorial->IsStepClosed(_tutorialOpenStepId)) return false;
        const auto& current = player.Quests->CurrentQuests();
        // Several quests may be current at once; it is enough that the wanted one is among them.
        if (_currentQuestId != 0 &&
            std::ranges::none_of(current, [this](const auto& quest) { return quest.id == _currentQuestId; }))
            return false;
        if (_canPayQuestId != 0 && !CanPay(_canPayQuestId)) return false;
        if (_canNotPayQuestId != 0 && CanPay(_canNotPayQuestId)) return false;
        return _completedQuestId == 0 || player.Quests->IsQuestComplete(_completedQuestId);
    }

private:
    // A quest that the library does not have counts as one that cannot be paid for.
    static bool CanPay(int questId) {
        const QuestLibItem* quest = QuestLibrary::Get().GetItem(questId);
        return quest && Player::Get().Price->CheckCanPayPrice(quest->Price());
    }

    const QuestStatus& _places;
    int _currentQuestId = 0, _completedQuestId = 0, _canPayQuestId = 0, _canNotPayQuestId = 0, _tutorialOpenStepId = 0;
};

/// The player comes back and is somewhere else than the story. Only the first sight of a home counts.
class LocationMismatchTrigger final : public TutorialTriggerController {
public:
    bool TestActivationAllowed() override {
        // While no main screen is there the answer is no, but the single chance is kept. The first
        // call with a screen uses it up before anything is compared, so a player who is in the
        // right place then and moves away later does not set this off.
        if (_currentSceneWasMatchedInThisSession || !IHudGame::Get().CurrentMainScreen()) return false;
        _currentSceneWasMatchedInThisSession = true;
        const QuestChapterLibItem* chapter = Player::Get().Quests->CurrentChapter();
        // Without a current chapter there is no place to differ from, so nothing is mismatched.
        return chapter && chapter->location != Player::Get().CurrentLocationId;
    }

private:
    bool _currentSceneWasMatchedInThisSession = false;
};

// --- Single moments

bool IsStepFinished(int stepId) {
    // Only the step finished last counts; one finished before it no longer matches.
    const TutorialStepLibItem* last = TutorialController::Get().LastFinishedStep();
    return last && last->id == stepId;
}

bool IsLevelPlayed(int levelId) {
    const auto* level = M3::Match3Screen::TryGet();
    // Event levels and replays are left out, even if their id is the wanted one.
    return level && !level->TargetLevelLibItem().isEventLevel && !level->Params().replay &&
           level->TargetLevelLibItem().id == levelId;
}

bool IsLevelPlanned(int levelId) {
    const StartLevelWindow* window = StartLevelWindow::CurrentInstance();
    return window && window->Level() && window->Level()->id == levelId;
}

/// Both kinds of passes have such a window.
bool IsShortPassForSale(int) {
    const BattlePassWindow* window = BattlePassWindow::CurrentInstance();
    const auto& pass = Player::Get().BattlePasses->Short;
    // The window's pass must be the player's short one, which tells it from a window for the other
    // kind. That pass is checked for null first, since two missing passes would compare as equal.
    return window && pass && window->Pass() == pass && !pass->IsAllAdvType() && pass->IsForSale();
}

bool IsFirstStickerWaiting(int) {
    const auto& album = Player::Get().Events->StickerAlbumEvent();
    // Holds only before the first claim: with one sticker claimed, others that wait no longer
    // matter.
    return album.ClaimedCount() == 0 && album.FirstUnclaimedSticker();
}

bool IsDecorEventKnown(int) {
    const EventsController* events = Player::Get().Events;
    return IHudGame::Get().CurrentMainScreen() && events && events->BattlePassDecorEvent().IsKnown();
}

bool IsLevelGoingOn(int) {
    auto* level = M3::Match3Screen::TryGet();
    // The round is touched only once it is loaded. A round without a goal mechanic counts as not
    // going on, just like one whose goals are all reached.
    const auto* goals = level && level->LevelRoundIsLoaded() ? level->Round().FindMech<Match3::IGoalMech>() : nullptr;
    return goals && !goals->TestAllRoundGoalsCompleted();
}

/// The lesson lets the player touch nothing else, so it must not cost anything.
bool IsGlobeFree(int) {
    const IMegaBoostEvent* event = ILevelEvents::Get().MegaBoost();
    // The 0 is a filler, since IsLevelGoingOn ignores its number. Without a boost event only the
    // level decides.
    return IsLevelGoingOn(0) && (!event || event->Free());
}

bool IsDecorOffered(int) {
    return IHudGame::Get().CurrentMainScreen() == MainScreenType::Location && GameUIController::TryGet() &&
           GameUIController::Get().CanShowSelectionPanel();
}

bool IsDecorEdited(int) {
    const auto* windows = Ui::WindowManager::TryGet();
    const auto* hud = GameUIController::TryGet();
    // A window manager or HUD that does not exist covers nothing, so its absence does not hold the
    // step back.
    const bool isCovered = (windows && windows->HasOpenedWindows()) || (hud && hud->HasActiveOverlays());
    const auto* states = LocationSceneStateMachine::TryGet();
    const auto isEditing = [](const auto& state) { return state && state->Type() == EditDecorState::TYPE; };
    // The state being switched to counts as well, so the answer can be yes before the switch to
    // editing is over.
    return IHudGame::Get().CurrentMainScreen() == MainScreenType::Location && !isCovered && states &&
           (isEditing(states->CurrentState()) || isEditing(states->SwitchingToState()));
}

bool IsStreakOn(int) {
    return WinStreakController::IsEnabled() && Player::Get().WinStreak->IsAvailable() &&
           WinStreakPanel::CurrentInstance;
}

/// Its window tells the moment, so it is there.
bool Always(int) { return true; }
// Gives the trigger None a row, so that Make builds a controller for it that refuses instead of
// throwing.
bool Never(int) { return false; }

struct Moment {
    TutorialTrigger trigger;
    SimpleTrigger::Test test;
    bool takesNumber = false;
};
// A row such as {TutorialStepFinished, IsStepFinished, true} with the parameters "12" ends in the
// call IsStepFinished(12). The rows with Always leave the whole decision to whoever asks at that
// moment.
constexpr Moment MOMENTS[] = {
    {None, Never},
    {TutorialStepFinished, IsStepFinished, true},
    {Match3UsualLevelStarted, IsLevelPlayed, true},
    {LevelStartWinOpenForStartBoosts, IsLevelPlanned, true},
    {ShortBattlePassWindowOpen, IsShortPassForSale},
    {MysteryBoxChooseBoxesStart, Always},
    {MysteryCaseBadBoxWindowOpen, Always},
    {StickerAlbumWindowOpenWithFirstClaimableSticker, IsFirstStickerWaiting},
    {BattlePassDecorEventWindowOpen, Always},
    {MainSceneEnteredAndBattlePassDecorEventActive, IsDecorEventKnown},
    {MegaBoostFilled, IsGlobeFree},
    {LocationScreenEnteredWithDecorSelectionPanelActive, IsDecorOffered},
    {EditDecorStateActiveWithNoUI, IsDecorEdited},
    {WinStreakStarted, IsStreakOn},
    {GachaEventWindowOpen, Always},
    {CascadeOfferWindowOpen, Always},
};

// The special case comes first, then the quest table, then the moments. A new trigger needs a row
// or a case here, or creating its step throws.
std::unique_ptr<TutorialTriggerController> Make(TutorialTrigger trigger) {
    if (trigger == MainSceneEnteredWithCurrentLocationIsNotMatchingCurrentQuests)
        return std::make_unique<LocationMismatchTrigger>();
    const auto status = std::ranges::find(QUEST_STATUSES, trigger, &QuestStatus::trigger);
    if (status != std::end(QUEST_STATUSES)) return std::make_unique<QuestStatusTrigger>(*status);
    const auto moment = std::ranges::find(MOMENTS, trigger, &Moment::trigger);
    if (moment != std::end(MOMENTS)) return std::make_unique<SimpleTrigger>(moment->test, moment->takesNumber);
    throw Base::Error("trigger: there is no " + std::to_string(static_cast<int>(trigger)));
}

} // namespace

std::unique_ptr<TutorialTriggerController>
TutorialTriggerControllerFactory::CreateController(const TutorialStepLibItem::Trigger& trigger) {
    // Init runs before the controller is handed out, so nobody can ask one that has not read its
    // parameters. If it throws, the unique_ptr frees the controller.
    auto controller = Make(trigger.typeId);
    controller->Init(trigger.params);
    return controller;
}

} // namespace Quillmont::Game
