/*
 * Plays the quest stories from an empty save to their last quest with random taps, choices, failed
 * loads and restarts, and checks one cutscene's camera separately. StoryPlay drives it: each round
 * of Run does one random action on the StoryStage and, when neither cutscene nor dialogue is
 * showing, GoOn pushes a quest forward. Choosers and WeakSignal stand between the game and its
 * surroundings and share the stage's generator, so the seed decides their answers as well as the
 * taps. A player and its cutscenes are built and torn down together by Start and End.
 */
#include "Luck.h"
#include "base/Log.h"
#include "game/meta/StoryStage.h"
#include "game/meta/story/IStoryGame.h"
#include "game/meta/story/NpcsManager.h"
#include "game/meta/story/quests/IQuestStage.h"
#include "game/meta/story/quests/QuestsCutscenesController.h"
#include "game/player/Player.h"
#include "game/player/economy/MoneyController.h"
#include "game/player/save/PlayerData.h"
#include "platform/loop/Workers.h"

namespace Quillmont::Game {
namespace {

using namespace Platform;
using QuestState = QuestController::QuestState;

/// Players who take their time to choose, and sometimes would rather think about it.
class Choosers final : public IQuestStage {
public:
    explicit Choosers(Base::Random& random) : _random(random) {}
    void ChooseDecor(const QuestLibItem& quest, ISceneDecor*, Base::Action<std::string> onSelectDone,
                     Done onSelectAborted) override {
        // One time in four the choice is put off, and at once, within the caller's own call. GoOn
        // later opens such a quest again.
        if (_random.Range(0, 4) == 0) return onSelectAborted();
        const auto skins = DecorSkinLibrary::Get().EnumerateItemsForDecor(quest.decor);
        const std::string variant =
            skins[static_cast<std::size_t>(_random.Range(0, static_cast<int>(skins.size())))]->systemId;
        // The variant is captured by value, because the call comes after this method has returned.
        Later([onSelectDone, variant] { onSelectDone(variant); });
    }
    void ShowQuestItems(const QuestLibItem& quest, Done onDone) override {
        // The quest is captured by reference and so has to outlive the delay, as items of the
        // library do.
        Later([this, &quest, onDone] {
            if (onDone.IsAlive()) IQuestStage::ShowQuestItems(quest, onDone); // else the game has ended meanwhile
        });
    }
    void GoToCurrentRange(Done onDone) override { Later(onDone); }

private:
    // Waits 0 to 0.9 seconds in steps of a tenth, so answers may come at once or after other taps.
    void Later(Done what) { Core::Juggler::Invoke(static_cast<float>(_random.Range(0, 10)) / 10, std::move(what)); }
    Base::Random& _random;
};

/// A network that is often away: bundles of scenes, people and clothes do not come then.
class WeakSignal final : public IPeopleGame {
public:
    WeakSignal(IPeopleGame& people, Base::Random& random) : _people(people), _random(random) {}
    void LoadBundle(const Core::BundleLibItem& item, OnBundle done) override {
        // One load in five fails immediately with a null bundle. The others go to the real loader
        // with the same callback.
        if (_random.Range(0, 5) == 0) return done(nullptr);
        _people.LoadBundle(item, std::move(done));
    }
    int SelectedSkin(int npc, int bodyPart) const override { return _people.SelectedSkin(npc, bodyPart); }
    void SelectSkin(int npc, const NpcSkinLibItem& skin) override { _people.SelectSkin(npc, skin); }
    bool IsQuestCompleted(int quest) const override { return _people.IsQuestCompleted(quest); }

private:
    IPeopleGame& _people;
    Base::Random& _random;
};

/// The stories from their first quests on, on a device that may be switched off at any time.
class StoryPlay {
public:
    explicit StoryPlay(std::uint64_t seed) : _stage(seed) {
        IQuestStage::Set(std::make_shared<Choosers>(_stage.random));
        // Must come before Start, which builds a player that would otherwise find what an earlier
        // test had saved.
        Save::PlayerStore().RemoveAll();
        Start();
    }
    ~StoryPlay() {
        End();
        IQuestStage::Set(nullptr);
        // The sink holds a pointer to this object, so it has to be removed before the members go.
        // Being last, it still counts what is logged during End.
        Base::Log::RemoveSink(_sink);
    }

    /// Empty, or what never went on.
    std::string Run() {
        // Counts rounds since GoOn last moved a quest. Rounds in which a scene or dialogue is
        // showing count too, so one that never ends is reported as well.
        for (int rests = 0; !HasEnded();) {
            // About once in 150 rounds, and also in the middle of a scene or dialogue.
            if (_stage.random.Range(0, 150) == 0) Restart();
            _stage.DoSomething();
            const bool isAtRest = !_cutscenes->IsCutsceneShowing() && !_stage.dialogues->HasActiveDialogue();
            if (isAtRest && GoOn()) rests = 0;
            else if (++rests > 600) return State();
        }
        // Lets the closing scene run out before the test counts who is left.
        _stage.Wait(6);
        return {};
    }
    std::size_t Players() const { return _cutscenes->PlayerCount(); }
    bool IsShowing() const { return _cutscenes->IsCutsceneShowing(); }
    // Asks the current Player, so it can be called only between Start and End.
    static bool HasEnded() { return Story().CurrentQuests().empty() && SideStory().CurrentQuests().empty(); }
    int Exceptions() const { return _exceptions; }

private:
    static QuestController& Story() { return *Player::Get().Quests; }
    static QuestController& SideStory() { return *Player::Get().HubQuests; }

    void Start() {
        _player = std::make_unique<Player>();
        _player->CreateInitProcess()->Execute();
        _player->CreateFinalizationProcess()->Execute();
        _cutscenes = std::make_unique<QuestsCutscenesController>();
        // The cutscenes are given the player's quest controllers, so the player must have finished
        // both of its processes by now.
        _cutscenes->CreateInitProcess(_player->QuestControllers())->Execute();
        _stage.Wait(0.5f);
        _cutscenes->Activate();
        _cutscenes->RestorePreviousSessionCutscenes();
    }
    void End() {
        // The cutscenes go before the player whose quest controllers they were given.
        _cutscenes.reset();
        _player->Dispose();
        _player.reset();
        Workers::Finish();
        Preferences::Reload();
    }
    void Restart() {
        End();
        // The dialogue manager is replaced while neither player nor cutscenes exist, so none of
        // them meets the old one.
        _stage.StartAnew();
        Start();
    }

    /// Pays for a quest that waits, or opens again what was put off. False when nothing can be done.
    bool GoOn() {
        _cutscenes->RestorePreviousSessionCutscenes(); // a level was won, and the player is home again
        // Loops over a copy, since the calls inside may change the controller's own list.
        for (const QuestController::QuestItem& item : std::vector(Story().CurrentQuests())) {
            const QuestLibItem& quest = *QuestLibrary::Get().GetItem(item.id);
            // Resumed one time in three. Otherwise the next check passes over it, and the quest
            // stays put off for another round.
            if (item.state == QuestState::SelectVariant && _stage.random.Range(0, 3) == 0) {
                Story().ResumeQuest(quest);
                return true;
            }
            if (item.state != QuestState::During) continue;
            // Hands over exactly the price, so that paying does not depend on what was earned
            // before.
            for (const PriceItem& price : quest.Price().moneyPriceItems)
                _player->Money->ChangeMoneyDatas(price.id, price.value);
            _player->PayAndProcessQuest(quest);
            _player->ExecuteLastQuestProcess();
            return true;
        }
        // Reached only when the main story had nothing to pay for or resume.
        for (const QuestController::QuestItem& item : std::vector(SideStory().CurrentQuests())) {
            if (item.state != QuestState::During) continue;
            const QuestLibItem& quest = *QuestLibrary::Get().GetItem(item.id);
            SideStory().SetQuestSelectedVariant(quest, "Var_1"); // as the bubble over the thing does
            // The variant has to be stored first, since this state puts the selected one in place.
            SideStory().SetQuestState(quest, QuestState::SetVariant);
            return true;
        }
        return false;
    }

    std::string State() const {
        std::string text = "it waits:";
        for (const QuestController* story : _player->QuestControllers())
            for (const auto& quest : story->CurrentQuests())
                text += Base::Format(" quest {0} in state {1}", quest.id, static_cast<int>(quest.state));
        return text + Base::Format("; showing {0}, dialogue {1}", _cutscenes->IsCutsceneShowing(),
                                   _stage.dialogues->HasActiveDialogue());
    }

    int _exceptions = 0;
    // Declared after the counter it writes to and before the stage, so exceptions logged while the
    // stage is being built count too.
    const int _sink = Base::Log::AddSink(
        [this](const Base::LogEntry& entry) { _exceptions += entry.level == Base::ELogLevel::Exception; });
    // Members are destroyed in reverse order, so the stage outlives the signal, which keeps
    // references to its people and generator.
    StoryStage _stage;
    WeakSignal _signal{_stage.people, _stage.random};
    NpcsManager _people;
    std::unique_ptr<Player> _player;
    std::unique_ptr<QuestsCutscenesController> _cutscenes;
};

/// Whatever is tapped, chosen, skipped, and however often the game ends in between: every quest comes to its end, and
/// nobody is left on the screen.
TEST(QuestStoryTests, TheWholeStoryCanBePlayed) {
    // Each value of Luck gives its own pair of seeds: 3 gives 6 and 7, 4 gives 8 and 9.
    for (std::uint64_t seed = 2 * Luck(); seed < 2 * Luck() + 2; ++seed) {
        SCOPED_TRACE(seed);
        StoryPlay play(seed);
        EXPECT_EQ(play.Run(), "");
        EXPECT_TRUE(play.HasEnded());
        EXPECT_EQ(play.Players(), 0u);
        EXPECT_FALSE(play.IsShowing());
        EXPECT_EQ(play.Exceptions(), 0);
    }
}

// Counts how often a scene asks for the scene camera to be switched off.
struct Cameras final : IStoryGame {
    void DisableSceneCamera() override { ++scenes; }
    int scenes = 0;
};

TEST(QuestStoryTests, ASceneBehindADialogueBringsItsCamera) {
    constexpr int PAPER = 312; // begins with a dialogue, a scene and another dialogue
    StoryStage stage(1);
    NpcsManager people;
    const auto cameras = std::make_shared<Cameras>();
    IStoryGame::Set(cameras);
    Save::PlayerStore().RemoveAll();
    Player player;
    player.CreateInitProcess()->Execute();
    player.CreateFinalizationProcess()->Execute();
    // This and the next three calls bring the story to PAPER without playing it: the completed
    // quests are written to the player's data, and the controller is emptied and filled again from
    // there. The ASSERT below checks that PAPER is then the current quest.
    player.Quests->FillCompletedQuestList(*QuestLibrary::Get().GetItem(PAPER));
    player.Quests->Clear();
    player.Quests->ReloadData(player.GetData());
    player.Quests->Init();
    {
        // Lives in a scope of its own, so that it is gone before the player is disposed of.
        QuestsCutscenesController cutscenes;
        cutscenes.CreateInitProcess(player.QuestControllers())->Execute();
        stage.Wait(0.5f);
        cutscenes.Activate();
        cutscenes.RestorePreviousSessionCutscenes();
        const auto state = [&player] { return player.Quests->CurrentQuests().front().state; };
        ASSERT_EQ(player.Quests->CurrentQuests().front().id, PAPER);
        // One tap in the middle of the screen per second, until the quest leaves Before. After 200
        // rounds the loop stops, and the state check fails instead of hanging.
        for (int i = 0; i < 200 && state() == QuestState::Before; ++i) {
            stage.Wait(1);
            stage.driver.Tap({540, 960});
        }
        EXPECT_EQ(state(), QuestState::During);
        EXPECT_EQ(cameras->scenes, 1);
    }
    // The registration is global and would otherwise reach the tests that follow.
    IStoryGame::Set(nullptr);
    player.Dispose();
    Workers::Finish();
}

} // namespace
} // namespace Quillmont::Game
