/*
 * Describes the steps of tutorials and the library that searches them. A step pairs a trigger,
 * which says when it starts, with an object to point at and a bubble of text. Steps form a lesson
 * through their triggers alone: each follower waits for the finish of the step before it. Both
 * trigger and object carry a params string whose meaning depends on the typeId beside it.
 */
#pragma once
#include "core/library/Library.h"

namespace Quillmont::Game {

/// What starts a step.
enum class TutorialTrigger : std::int32_t {
    None = 0,
    // Params holds the id of the finished step, written as a decimal number. This is the trigger
    // that links a chain.
    TutorialStepFinished = 1,
    // Params holds the level number as text; the search for a level's boost lesson starts here.
    Match3UsualLevelStarted = 2,
    LevelStartWinOpenForStartBoosts = 3,
    MainSceneEnteredWithCurrentQuestCompletable = 4,
    MainSceneEnteredWithCurrentQuestNotCompletable = 5,
    MainSceneEnteredWithCurrentQuestCompletableAndAnotherQuestCompleted = 6,
    NotHomeSceneEnteredWithCurrentQuestAndAnotherStepOpen = 7,
    HomeSceneEnteredWithCurrentQuestAndAnotherStepOpen = 8,
    NotWardrobeSceneEnteredWithCurrentQuestAndAnotherStepOpen = 9,
    WardrobeSceneEnteredWithCurrentQuestAndAnotherStepOpen = 10,
    WardrobeSceneEnteredWithCompletedQuestAndAnotherStepOpen = 11,
    MakeupSceneEnteredWithCompletedQuestAndAnotherStepOpen = 12,
    MainSceneEnteredWithCompletedQuest = 13,
    MainSceneEnteredWithCurrentLocationIsNotMatchingCurrentQuests = 14,
    ShortBattlePassWindowOpen = 15,
    MysteryBoxChooseBoxesStart = 16,
    MysteryCaseBadBoxWindowOpen = 17,
    StickerAlbumWindowOpenWithFirstClaimableSticker = 18,
    BattlePassDecorEventWindowOpen = 19,
    // 20 is left out. Without the written value this entry would take it and the following ones
    // would move too.
    MainSceneEnteredAndBattlePassDecorEventActive = 21,
    MegaBoostFilled = 22,
    LocationScreenEnteredWithDecorSelectionPanelActive = 23,
    EditDecorStateActiveWithNoUI = 24,
    WinStreakStarted = 25,
    GachaEventWindowOpen = 26,
    CascadeOfferWindowOpen = 27,
};

/// What a step points at.
enum class TutorialObject : std::int32_t {
    None = 0,
    LevelGoalsAndTurns = 1,
    // The one object whose params is read as a boost id when a lesson is searched for its boost.
    BoostButtonOfInGameBoostPanel = 2,
    BoostButtonsOfStartLevelWindow = 3,
    QuestsButtonOfMainScene = 4,
    QuestItemOfQuestsWindow = 5,
    PlayButtonOfMainScene = 6,
    PlayButtonOfStartLevelWindow = 7,
    SkinsPanelOfAnyScene = 8,
    HomeButtonOfMainScene = 9,
    WardrobeButtonOfMainScene = 10,
    MakeupButtonOfMainScene = 11,
    SelectionButtonOfMainScene = 12,
    MapButtonOfMainScene = 13,
    CharsPanelOfNavigationWindow = 14,
    FirstCellSelectionForGloveBoost = 15,
    GoldDropLineOfBattlePassWindow = 16,
    ActivateBPButtonOfBattlePassWindow = 17,
    // 18 is skipped here and 25 further down, so the values can't be used as a dense index.
    BoxesPlaceOfMysteryCaseWindow = 19,
    UnclaimedStickerPlaceOfStickerAlbumWindow = 20,
    NewStickerPlaceOfStickerAlbumWindow = 21,
    CurrencyPanelOfBattlePassDecorEventWindow = 22,
    DecorsOfBattlePassDecorEventWindow = 23,
    ChestsPanelOfBattlePassDecorEventWindow = 24,
    BPTokenCurrencyPanel = 26,
    MegaBoostPanel = 27,
    HubCurrencyPanelOfMainScene = 28,
    DecorBubble = 29,
    SelectionEndButtonOfMainScene = 30,
    BodyPartBubble = 31,
    SkinsPanelItem = 32,
    AllAreaOfStartLevelWindow = 33,
    WinStreakPanel = 34,
    SkinAndMachineGachaEventWindow = 35,
    LoupSelectionGachaEventWindow = 36,
    DropSelectionGachaEventWindow = 37,
    OpenButtonSelectionGachaEventWindow = 38,
    CascadeOfferItem = 39,
    // Stands far outside the run above, which ends at 39; a table sized by the highest value would
    // be mostly empty.
    Match3Step = 10000,
};

struct TutorialStepLibItem final : Core::BaseLibItem {
    struct Trigger {
        TutorialTrigger typeId = TutorialTrigger::None;
        std::string params; ///< such as the number of a level or the id of the step before
        void Fields(Base::JsonFields& f);
    };
    // The values do not run from left to right: Center is 2, after Right. Compare for equality,
    // not for order. VAlign is numbered the same way.
    enum class HAlign : std::int32_t { Left = 0, Right = 1, Center = 2, LeftOfCenter = 3, RightOfCenter = 4 };
    enum class VAlign : std::int32_t { Top = 0, Bottom = 1, Center = 2, AboveCenter = 3, UnderCenter = 4 };
    struct Padding {
        int x = 0, y = 0;
        void Fields(Base::JsonFields& f);
    };
    struct Layout {
        HAlign hAlign = HAlign::Left;
        VAlign vAlign = VAlign::Top;
        Padding padding;
        void Fields(Base::JsonFields& f);
    };
    // Each layout is a complete one with both alignments and a padding, so hLayout has a vAlign of
    // its own. The h and v of the two names do not mean the axes.
    struct Bubble {
        std::string text;
        Layout hLayout, vLayout; ///< on wide and on upright screens
        void Fields(Base::JsonFields& f);
    };
    struct Obj {
        TutorialObject typeId = TutorialObject::None;
        std::string params; ///< the id of a boost, for its button
        void Fields(Base::JsonFields& f);
    };

    // To put step 9 between 5 and 6, the trigger of 9 must name 5 and that of 6 must be changed to
    // name 9. If 6 still names 5, two steps wait for the same finish and only one of them gets
    // into the chain.
    Trigger trigger;
    bool m3Mode = false;
    Bubble bubble;
    Obj object;
    bool actionMode = false;
    bool hiderEnabled = false;

    void Fields(Base::JsonFields& f);
};

class TutorialStepLibrary final : public Core::BaseItemListLibrary<TutorialStepLibrary, TutorialStepLibItem> {
public:
    TutorialStepLibrary();

    // Null when no step has this trigger with exactly these params.
    TutorialStepLibItem* FindItemByTrigger(TutorialTrigger trigger, std::string_view params);
    /// The step and all that follow it. Fails when they go round in a circle.
    std::vector<TutorialStepLibItem*> EnumerateChainedItems(TutorialStepLibItem& first);
    /// The boost that the lesson beginning with this step teaches.
    std::optional<int> TestStepChainUsesBoost(TutorialStepLibItem& first);
    // Empty both when no step waits for this level and when its lesson points at no boost button.
    // Errors from walking the chain or reading the boost id reach the caller.
    std::optional<int> HasBoostTutorialForUsualLevel(int levelNumber);
};

} // namespace Quillmont::Game
