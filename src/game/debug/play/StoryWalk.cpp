/*
 * Plays the story by completing one open quest after another through the same controllers that the
 * game uses, until none is open. The seed decides which quest comes next. Stage stands in as the
 * quest game and counts the prizes shown, and Run then compares quests and prizes with what the
 * libraries list. A failure is thrown as an error.
 */
#include "game/debug/play/StoryWalk.h"
#include "base/Text.h"
#include "game/player/economy/MoneyController.h"
#include "game/player/economy/PriceController.h"
#include "game/player/quests/IQuestGame.h"
#include "game/player/quests/QuestController.h"
#include "game/player/save/PlayerData.h"
#include <algorithm>

namespace Quillmont::Game {
namespace {

using QuestState = QuestController::QuestState;

QuestController& Story() { return *Player::Get().Quests; }

/// The chapters that are out.
std::vector<QuestChapterLibItem*> ChaptersToPlay() {
    auto chapters = Story().Chapters();
    // A negative order counts as 0, and one beyond the list leaves it whole: of 12 chapters an
    // order of 10 keeps the first 10, and -1 keeps none.
    chapters.resize(std::min(chapters.size(), static_cast<std::size_t>(std::max(Story().MaxChapterOrder(), 0))));
    return chapters;
}

} // namespace

/// Counts the prizes by the address that all of one kind share.
class StoryWalk::Stage final : public IQuestGame {
public:
    void ShowReward(const Drops& drops, const std::string& chapterTitle, Base::Action<> onDone) const override {
        ++shown[&drops];
        IQuestGame::ShowReward(drops, chapterTitle, onDone);
    }
    mutable std::map<const Drops*, int> shown;
};

StoryWalk::StoryWalk(std::uint64_t seed, bool restarts, Earn earn)
    : _random(seed), _restarts(restarts), _earn(std::move(earn)), _stage(std::make_shared<Stage>()) {
    // The stage is set before the game starts, so that a prize shown during the start is counted
    // too.
    IQuestGame::Set(_stage);
    _game.Start();
}

StoryWalk::~StoryWalk() { IQuestGame::Set(nullptr); }

void StoryWalk::Run() {
    while (!Story().CurrentQuests().empty()) {
        CompleteOneQuest();
        if (_restarts) _game.Restart();
    }
    for (const QuestChapterLibItem* chapter : ChaptersToPlay())
        for (const QuestLibItem* quest : chapter->GetQuests())
            if (const auto times = std::ranges::count(_quests, quest->id); times != 1)
                throw Base::Error(Base::Format("chapter {0} \"{1}\": quest {2} \"{3}\" was played {4} times",
                                               chapter->id, chapter->title, quest->id, quest->title,
                                               static_cast<int>(times)));
    if (Story().HasActiveQuestChapter()) throw Base::Error("the story has ended, and a chapter is still open");
    CheckPrizes();
}

void StoryWalk::CompleteOneQuest() {
    std::vector<int> open;
    for (const auto& quest : Story().CurrentQuests()) open.push_back(quest.id);
    // Sorting makes the choice depend on the seed and on which quests are open, not on the order
    // in which the controller lists them.
    std::ranges::sort(open);
    const QuestLibItem& quest =
        *QuestLibrary::Get().GetItem(open[static_cast<std::size_t>(_random.Range(0, static_cast<int>(open.size())))]);

    if (const auto showPresent = Story().TryGiveChapterRewards()) showPresent([] {}); // as its window does
    Story().SetQuestState(quest, QuestState::During);
    Pay(quest);
    // The state is read again because Pay has started the completion. The variant is the same in
    // each walk, so it makes no difference between end states.
    if (Story().FindQuest(quest.id)->state == QuestState::SelectVariant) {
        Story().SetQuestSelectedVariant(quest, "Var_1");
        Story().SetQuestState(quest, QuestState::SetVariant);
        Story().SetQuestState(quest, QuestState::After);
    }
    Story().AddCompletedQuest(quest);
    _quests.push_back(quest.id);
}

void StoryWalk::Pay(const QuestLibItem& quest) {
    const Player& player = Player::Get();
    const Price& price = quest.Price();
    if (_earn) _earn(_game, price);
    else
        for (const PriceItem& item : price.moneyPriceItems) player.Money->ChangeMoneyDatas(item.id, item.value);
    if (!player.Price->CheckCanPayPrice(price)) throw Base::Error(Base::Format("quest {0} can't be paid", quest.id));
    // The second value is what will be left, so it is worked out before paying: with 500 and a
    // price of 300 it is 200. After the payment the price would be taken off twice.
    Story().StartQuestCompletion(quest, player.Money->GetSoftCount() - price.GetSoft());
    player.Price->PayInstantPrice(price);
}

void StoryWalk::CheckPrizes() const {
    std::map<const Drops*, int> expected;
    for (const QuestChapterLibItem* chapter : ChaptersToPlay()) {
        if (const Drops* present = chapter->Drops()) ++expected[present];
        for (const int rangeId : chapter->Ranges())
            if (const Drops* prize = QuestRangeLibrary::Get().GetItem(rangeId)->Drops()) ++expected[prize];
    }
    // Comparing whole maps finds a prize that is missing, one that came twice and one that nobody
    // expected.
    if (_stage->shown != expected) throw Base::Error("not every prize of the story came once");
}

std::string StoryWalk::EndState() const {
    Save::PlayerData data = Player::Get().GetData();
    std::ranges::sort(data.quests.completedQuests, {}, &QuestController::QuestItem::id);
    std::ranges::sort(data.moneyData.currencyCounts, {}, &Save::CurrencyCounts::currencyId);
    // These two depend on which quest came last, so they are levelled in the copy to let walks in
    // different orders compare equal.
    data.quests.lastCompletedQuestId = 0;
    data.quests.hasQuestsToRemind = false;
    return Base::ToJson(data.quests) + Base::ToJson(data.moneyData) + Base::ToJson(data.npcData);
}

} // namespace Quillmont::Game
