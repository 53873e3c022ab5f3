/*
 * Takes a quest from the player's choice to the chosen thing being set up. SelectVariant splits
 * into decor, makeup or neither, and both kinds of choice end in OnChosen, which moves the quest
 * to SetVariant. That change comes back as an event of the quest's controller and leads to
 * SetVariant here, where SetUpDecor or SetUpDressing plays a setup timeline if one is found. With
 * or without a timeline the quest then goes on to After, so missing assets cost a scene but do not
 * hold up the story.
 */
#include "core/logging/Debug.h"
#include "core/process/ParallelProcess.h"
#include "core/process/SerialProcess.h"
#include "core/scene/SceneExtensions.h"
#include "game/people/IPeopleGame.h"
#include "game/meta/story/IStoryGame.h"
#include "game/meta/story/quests/IQuestStage.h"
#include "game/meta/story/quests/QuestsCutscenesController.h"
#include "ui/framework/overlays/CutsceneHider.h"
// What the player chooses for a quest, and how that is set up.

namespace Quillmont::Game {

using namespace Platform;
using Core::Debug;

namespace {

constexpr const char* SETUP = "setup"; ///< the scene in which somebody is dressed

// Takes the first object found under the path. A miss is logged and gives null, which SelectDecor
// passes on to the stage and to its listeners.
ISceneDecor* FindSceneDecor(const DecorLibItem& decor) {
    const auto found = Core::Extensions::FindTransformInScene(decor.scenePath);
    auto* place = found.empty() ? nullptr : found.front()->Owner().Find<ISceneDecor>();
    if (!place) Debug::Log("Can't find SceneDecor component by path=" + decor.scenePath);
    return place;
}

/// Skins of quests that the player gets with them.
std::vector<const NpcSkinLibItem*> SkinsOf(const QuestLibItem& quest) {
    std::vector<const NpcSkinLibItem*> skins;
    for (const int id : quest.makeup)
        if (const NpcSkinLibItem* skin = NpcSkinLibrary::Get().GetItem(id)) skins.push_back(skin);
    return skins;
}

// Skins without a bundle are left out, and outside dressing nothing is added at all. The process
// is executed even when empty, so onDone is handed over in each case.
void PreInstantiateSkins(const QuestLibItem& quest, Base::Action<> onDone) {
    const auto all = std::make_shared<Core::ParallelProcess>();
    if (IQuestStage::Get().IsDressing())
        for (const NpcSkinLibItem* skin : SkinsOf(quest))
            if (skin->AssetBundle())
                all->AddAsyncAction(
                    [skin](Base::Action<> done) { IQuestStage::Get().PreInstantiateSkin(*skin, std::move(done)); });
    all->Execute(std::move(onDone));
}

/// Shown where it stands by other means than a scene.
bool HasNoSetup(const std::string& variant) {
    // Both words may stand anywhere in the name; "paid" is looked for in lower case, so "Paid_2"
    // counts too.
    return variant.find("showroom") != std::string::npos || Base::ToLower(variant).find("paid") != std::string::npos;
}

} // namespace

// ---- choosing

void QuestsCutscenesController::SelectVariant(const QuestLibItem& quest) {
    Debug::Log(Base::Format("PlayQuestSelectVariant: quest: {0}", quest.id));
    if (auto* hider = Ui::HiderController::TryGet()) hider->Hide();
    SetDuringActive(false);
    // Decor wins when a quest has both decor and makeup. With neither there is nothing to choose
    // and the quest moves straight on.
    if (quest.DecorItem()) SelectDecor(quest);
    else if (!quest.makeup.empty()) SelectMakeup(quest);
    else SetQuestState(quest, QuestState::SetVariant);
}

void QuestsCutscenesController::SelectDecor(const QuestLibItem& quest) {
    ISceneDecor* decor = FindSceneDecor(*quest.DecorItem());
    const auto onDone = Bind(this, [this, &quest](std::string variant) { OnChosen(quest, variant); });
    IQuestStage::Get().ChooseDecor(quest, decor, onDone, [] { IQuestStage::Get().SwitchToDefaultState(); });
    OnPlayStateSelectVariant.Raise(decor);
}

void QuestsCutscenesController::SelectMakeup(const QuestLibItem& quest) {
    const Done onDone = Bind(this, [this, &quest] { OnChosen(quest, {}); });
    // A quest with a dressing setup offers no items here: it counts as chosen once its skins are
    // ready. The others wait for the player's pick. If the stage has stopped dressing by the time
    // the skins are there, onDone is not called and this callback leaves the state as it is.
    PreInstantiateSkins(quest, [&quest, onDone] {
        if (quest.IsDressingSetup()) return onDone();
        IQuestStage& stage = IQuestStage::Get();
        if (!stage.IsDressing()) return;
        stage.CharacterPlayDefaultEmotion();
        stage.ShowQuestItems(quest, onDone);
    });
}

/// A choice that was put off may have been offered twice; the first answer counts.
void QuestsCutscenesController::OnChosen(const QuestLibItem& quest, const std::string& variant) {
    const QuestController::QuestItem* item = FindCurrent(quest.id);
    if (!item || item->state != QuestState::SelectVariant) return;
    // Stored before the state changes, because that change leads to SetUpDecor, which reads the
    // name. Makeup passes an empty string and so stores nothing.
    if (!variant.empty()) GetControllerByQuest(quest)->SetQuestSelectedVariant(quest, variant);
    SetQuestState(quest, QuestState::SetVariant);
}

// ---- setting up

void QuestsCutscenesController::SetVariant(const QuestLibItem& quest) {
    Debug::Log(Base::Format("PlayQuestSetVariantCutscene: quest: {0}", quest.id));
    if (quest.DecorItem()) SetUpDecor(quest);
    else if (quest.BundleLibItem()) SetUpDressing(quest);
    else {
        OnShowCutscenesStarted.Raise(_currentState);
        SetNextState(quest);
    }
}

void QuestsCutscenesController::PlaySetup(const QuestLibItem& quest, const CutscenesController::Asset& timeline,
                                          Done onDone) {
    const ChainRef chain = BeginChain(quest, QuestState::SetVariant);
    const bool movesCamera = quest.DecorItem() != nullptr; // on to whoever admires what was chosen
    // The chain ends before onDone, which moves the quest to After and may begin a chain with a
    // player of its own.
    ShowQuestStep(chain, {nullptr, timeline, movesCamera}, Bind(this, [this, chain, onDone] {
                      EndChain(*chain);
                      onDone();
                  }));
}

void QuestsCutscenesController::SetUpDecor(const QuestLibItem& quest) {
    // PlayQuestCutscene has just found this quest among the current ones, so the item is there to
    // be read.
    const std::string variant = FindCurrent(quest.id)->selectedVariantName;
    TellStarted();
    const Done goOn = Bind(this, [this, &quest] {
        SetQuestState(quest, QuestState::After);
        SetDuringActive(true);
    });
    if (HasNoSetup(variant)) {
        Debug::Log("Showroom variant selected");
        return goOn();
    }
    const int decorId = quest.DecorItem()->id;
    // The last character of the variant picks the timeline: "wall_2" gives "Setup_2". An empty
    // variant is kept apart because size() - 1 would wrap around and substr would throw.
    const std::string name = "Setup_" + (variant.empty() ? variant : variant.substr(variant.size() - 1));
    const IPeopleGame::OnBundle onBundle = Bind(this, [this, &quest, goOn, name,
                                                       decorId](std::shared_ptr<Bundle> bundle) {
        const auto timeline = bundle ? bundle->Find<Timeline>(name) : nullptr;
        if (timeline) return PlaySetup(quest, timeline, goOn);
        Debug::Log(Base::Format("Play_StateSetVariant_Cutscene -> CreateAssetAsync -> Cutscene:{0} not found, setup "
                                "animation not showing in Decor.id:{1}",
                                name, decorId));
        goOn();
    });
    const DecorSkinLibItem* skin = DecorSkinLibrary::Get().GetItem(decorId, variant);
    // An unknown skin or a missing bundle takes the same way as a failed load: onBundle gets null,
    // logs it and goes on.
    const Core::BundleLibItem* bundle = skin ? DecorSkinLibrary::FindBundleById(decorId, variant) : nullptr;
    if (bundle && IPeopleGame::TryGet()) IPeopleGame::Get().LoadBundle(*bundle, onBundle);
    else onBundle(nullptr);
}

void QuestsCutscenesController::SetUpDressing(const QuestLibItem& quest) {
    const std::shared_ptr<Bundle> bundle = _bundles.Find(quest);
    const auto timeline = bundle ? bundle->Find<Timeline>(SETUP) : nullptr;
    // No bundle or no setup scene: the quest goes on without announcing that anything is shown.
    if (!timeline) return SetNextState(quest);
    TellStarted();
    IQuestStage& stage = IQuestStage::Get();
    stage.CharacterPlayDefaultEmotion();
    const Done play = Bind(this, [this, &quest, timeline] {
        PlaySetup(quest, timeline, Bind(this, [this, &quest] { SetNextState(quest); }));
    });
    // With a dressing setup the skins must be there before the scene plays; otherwise it plays at
    // once.
    if (!quest.IsDressingSetup()) return play();
    stage.PlaySparkles();
    PreInstantiateSkins(quest, play);
}

void QuestsCutscenesController::SetNextState(const QuestLibItem& quest) {
    IQuestStage& stage = IQuestStage::Get();
    const QuestRangeLibItem* range = GetControllerByQuest(quest)->CurrentRange();
    // Having no current range counts like a range that is not for decorating: the body part is
    // still shown.
    if (stage.IsDressing() && (!range || range->Type() != EQuestType::Decorating)) {
        if (quest.IsDressingSetup()) stage.ShowQuestItems(quest, Bind(this, [this, &quest] { ShowBodyPart(quest); }));
        else ShowBodyPart(quest);
        // This does not wait for ShowQuestItems to call back, and neither does the move to After
        // below.
        stage.DeleteTempSkins();
    }
    SetQuestState(quest, QuestState::After);
    SetDuringActive(true);
}

void QuestsCutscenesController::ShowBodyPart(const QuestLibItem& quest) {
    const auto skins = SkinsOf(quest);
    // Only the first skin that the library knows decides the body part; without one nothing is
    // animated.
    const NpcBodyPartLibItem* part = skins.empty() ? nullptr : skins.front()->NpcBodyPartLibItem();
    if (part) IQuestStage::Get().ShowBodyPartAnimation(*part, [] { IQuestStage::Get().CharacterPlayIdleEmotion(); });
}

} // namespace Quillmont::Game
