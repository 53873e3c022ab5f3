#pragma once
#include "core/library/BundleLibrary.h"
#include "game/player/economy/Drops.h"
#include "game/player/economy/Price.h"

/// The story as the library tells it: chapters of ranges of quests.
namespace Quillmont::Game {

class QuestChapterLibItem;
struct DecorLibItem;
struct DialogLibItem;
struct LocationLibItem;

enum class EQuestType : std::int32_t { Unknown = 0, Empty = 1, Decorating = 2, Wardrobe = 3, Makeup = 4 };

/// What is shown before or after a quest.
struct QuestStep {
    enum class QuestStepType : std::int32_t { dialog = 0, cutscene = 1, goToCurrentRangeScreen = 2 };
    struct StepDialog {
        int dialog = 0;
        bool closeDialog = false;
        void Fields(Base::JsonFields& f);
    };

    std::string type;
    std::vector<std::string> stepCutscene; ///< its lines
    StepDialog stepDialog;

    static QuestStep CreateCutsceneStep(std::vector<std::string> lines);
    QuestStepType GetQuestStepType() const; ///< fails for an unknown one
    const std::vector<std::string>& Replics() const { return stepCutscene; }
    DialogLibItem* Dialogue() const;
    void Fields(Base::JsonFields& f);
};

class QuestLibItem final : public Core::BaseLibItem {
public:
    std::string title;
    std::vector<QuestStep> before, after;
    int bundle = 0; ///< 0: none
    std::vector<PriceData> price;
    int decor = 0;           ///< that it sets up; 0: none
    std::vector<int> makeup; ///< skins of characters that it puts on

    const std::vector<int>& DressingNpcSkinIds() const { return makeup; }
    Core::BundleLibItem* BundleLibItem() const;
    DecorLibItem* DecorItem() const;
    const Game::Price& Price() const; ///< everybody gets the same one

    /// With `allowEmpty` a quest that shows and changes nothing is `Empty`, else it is of the type of its range.
    EQuestType GetQuestType(bool allowEmpty) const;
    bool IsDressingSetup() const; ///< it dresses different parts of the body, each once
    bool IsDecorTrashRemoval() const;
    std::string SpriteName() const { return "ico_quest_" + std::to_string(id); } ///< in the bundle of its chapter

    void Fields(Base::JsonFields& f);

private:
    mutable std::optional<Game::Price> _price;
};

class QuestRangeLibItem final : public Core::BaseLibItem {
public:
    struct RangeQuestData {
        int questId = 0;
        std::vector<int> requirements; ///< quests of the range that come first
        void Fields(Base::JsonFields& f);
    };

    std::string type;
    int drop = 0; ///< its prize, by id; 0: none
    std::vector<RangeQuestData> quests;

    EQuestType Type() const;
    const Game::Drops* Drops() const;         ///< everybody gets the same one
    int GetQuestOrderById(int questId) const; ///< -1 when it is not there
    bool CheckContainsQuest(int questId) const { return GetQuestOrderById(questId) != -1; }
    /// Those that are open once these are completed.
    std::vector<int> GetActiveQuests(const std::vector<int>& completed) const;

    void Fields(Base::JsonFields& f);
};

class QuestChapterLibItem final : public Core::BaseLibItem {
public:
    struct GuestCharacter {
        int npc = 0;
        int removeAfterQuest = 0;
        bool ShouldBePresent() const; ///< the player has not come so far
        void Fields(Base::JsonFields& f);
    };

    std::string title;
    std::vector<int> quest; ///< its ranges
    int drop = 0;           ///< its prize, by id; 0: none
    int bundle = 0, location = 0;
    int priority = 0; ///< lower comes first
    std::vector<GuestCharacter> guestCharacters;
    bool hubChapter = false;

    bool IsHub() const { return hubChapter; }
    const std::vector<int>& Ranges() const { return quest; }
    Core::BundleLibItem* AssetBundle() const;
    LocationLibItem* LocationLib() const;
    const Game::Drops* Drops() const; ///< everybody gets the same one
    /// Null when none has the quest; `order` is then -1.
    QuestRangeLibItem* GetRangeByQuestId(int questId, int* order = nullptr) const;
    int GetQuestOrderById(int questId) const; ///< among all quests of the chapter; -1 when it is not there
    std::vector<QuestLibItem*> GetQuests() const;
    int QuestCount() const;

    void Fields(Base::JsonFields& f);
};

class QuestDropLibItem final : public Core::BaseLibItem {
public:
    std::vector<DropData> drop;

    const Game::Drops& Drops() const; ///< everybody gets the same one
    void Fields(Base::JsonFields& f);

private:
    mutable std::optional<Game::Drops> _drops;
};

class QuestLibrary final : public Core::BaseItemListLibrary<QuestLibrary, QuestLibItem> {
public:
    QuestLibrary();

    /// The first that sets up the decor at this place of the scene; null when none does.
    QuestLibItem* GetQuestByDecorPath(std::string_view scenePath);
    QuestChapterLibItem* GetChapterByDecorPath(std::string_view scenePath);

    bool TestItemIsValid(QuestLibItem& quest) override;
};

class QuestRangeLibrary final : public Core::BaseItemListLibrary<QuestRangeLibrary, QuestRangeLibItem> {
public:
    QuestRangeLibrary();
    QuestRangeLibItem* GetByQuest(const QuestLibItem& quest);
};

/// Places in the story are counted from 0, for main chapters and those of the hub by themselves.
class QuestChapterLibrary final : public Core::BaseItemListLibrary<QuestChapterLibrary, QuestChapterLibItem> {
public:
    QuestChapterLibrary();

    QuestChapterLibItem* GetByOrder(int order) const; ///< among all chapters
    QuestChapterLibItem* GetByOrder(int order, bool hub) const;
    int GetItemOrder(const QuestChapterLibItem& chapter) const;
    QuestChapterLibItem* GetByQuest(const QuestLibItem* quest) const;
    QuestChapterLibItem* GetByQuest(int questId) const;

protected:
    void OnLoaded() override;
    void OnClear() override { _sortedItems.clear(); }

private:
    std::vector<QuestChapterLibItem*> _sortedItems;
};

class QuestDropLibrary final : public Core::BaseItemListLibrary<QuestDropLibrary, QuestDropLibItem> {
public:
    QuestDropLibrary();
};

} // namespace Quillmont::Game
