/*
 * Reads the tutorial steps of a document into the game's own step type and checks each in two
 * ways: alone, against what the game's controllers accept, and as the end of a chain, walked back
 * from trigger to trigger to the moment where its lesson begins. The same walk counts the steps on
 * the board for each level. Once all steps are counted, the levels are compared with their files.
 * Faults from all checks gather in one list, which is handed over at the end.
 */
#include "baker/library/LessonRules.h"
#include "base/Text.h"
#include "game/tutorial/TutorialController.h"
#include "platform/files/Files.h"
#include <map>

namespace Quillmont::Bake {

using Base::Json;
using Game::TutorialObject;
using Game::TutorialStepLibItem;
using Game::TutorialTrigger;

namespace {

class LessonRules {
public:
    LessonRules(const Json& document, const std::filesystem::path& levels) : _document(document), _levels(levels) {
        for (const Json& record : document["tutorialStep"].Items()) {
            Base::JsonFields reader = Base::JsonFields::Reader(record);
            _steps.emplace_back().Fields(reader);
        }
    }

    std::vector<LibraryFault> Check() {
        // An error from either check becomes a fault of this step, and the next steps are still
        // checked. When CheckAlone throws, CheckChain is skipped, so the step is not counted for
        // its level and CheckLevels may report that level as well.
        for (const TutorialStepLibItem& step : _steps) {
            try {
                CheckAlone(step);
                CheckChain(step);
            } catch (const Base::Error& error) {
                Add(step.id, std::string(error.Message()));
            }
        }
        // Needs the counts that CheckChain leaves in _stepsOfLevels, so it has to follow the loop.
        CheckLevels();
        return std::move(_faults);
    }

private:
    void Add(int id, std::string text) { _faults.push_back({"tutorialStep", id, std::move(text)}); }
    const TutorialStepLibItem* Find(int id) const {
        const auto step = std::ranges::find(_steps, id, &TutorialStepLibItem::id);
        return step == _steps.end() ? nullptr : &*step;
    }
    bool Has(std::string_view library, int id) const {
        return std::ranges::any_of(_document[library].Items(), [id](const Json& r) { return r["id"].AsInt() == id; });
    }

    void CheckAlone(const TutorialStepLibItem& step) {
        Game::TutorialController::CheckStep(step);
        Game::TutorialTriggerControllerFactory::CreateController(step.trigger);
        // In m3Mode the step is checked as a Match3Step, whatever target its record names.
        const TutorialObject object = step.m3Mode ? TutorialObject::Match3Step : step.object.typeId;
        if (object == TutorialObject::None) return;
        const auto target = Game::TutorialObjectControllerFactory::CreateController(object);
        if (step.actionMode && !target->HasAction()) Add(step.id, "it waits for an action, but its target has none");
        // Params that are no number turn into 0, so they are reported unless a record has the id
        // 0.
        const int number = Base::ParseInt(step.object.params).value_or(0);
        if (object == TutorialObject::QuestItemOfQuestsWindow && !Has("quest", number))
            Add(step.id, "there is no quest " + step.object.params);
        if (object == TutorialObject::BoostButtonOfInGameBoostPanel && !Has("boost", number))
            Add(step.id, "there is no boost " + step.object.params);
    }

    /// Back to where it begins.
    void CheckChain(const TutorialStepLibItem& last) {
        const TutorialStepLibItem* step = &last;
        for (std::size_t moves = 0; step->trigger.typeId == TutorialTrigger::TutorialStepFinished; ++moves) {
            // A chain without a repeat has fewer moves than there are steps, so more moves than
            // steps prove a circle. With 3 steps the walk gives up at move 4.
            if (moves > _steps.size()) return Add(last.id, "its lesson goes round in a circle");
            const std::string& before = step->trigger.params;
            step = Find(Base::ParseInt(before).value_or(0));
            if (!step) return Add(last.id, "there is no step " + before + " that it could follow");
        }
        // The glove takes two tiles, and each is a step of the level.
        const bool isOnBoard = last.m3Mode || last.object.typeId == TutorialObject::FirstCellSelectionForGloveBoost;
        const bool isHelper = last.object.typeId == TutorialObject::BoostButtonOfInGameBoostPanel;
        if (!isOnBoard && !isHelper) return;
        if (step->trigger.typeId != TutorialTrigger::Match3UsualLevelStarted)
            return Add(last.id, "it needs a level, and its lesson begins elsewhere");
        const int level = static_cast<int>(Base::ParseInt(step->trigger.params).value_or(0));
        // Only steps on the board count for the level; a helper's button is compared with the
        // level that opens the helper. If that is 5, a lesson in level 4 is a fault and one in
        // level 5 is not.
        if (isOnBoard) ++_stepsOfLevels[level];
        else if (level < OpensAt(last.object.params))
            Add(last.id, "that helper can't be used yet in level " + step->trigger.params);
    }

    /// Of a helper that is used on the board.
    int OpensAt(std::string_view boostId) const {
        const Json& levels = _document["control"]["client"]["boostsMinLevel"];
        // Every id other than 4 and 5 reads the level of the glove.
        const char* name = boostId == "4" ? "hammer" : boostId == "5" ? "maul" : "glove";
        return static_cast<int>(levels[name].AsInt());
    }

    void CheckLevels() {
        for (const Json& level : _document["level"].Items()) {
            const int id = static_cast<int>(level["id"].AsInt()), inFile = StepsInFile(level["file"].AsText());
            // Takes the count away, so that what is left after this loop belongs to levels that
            // the document does not have.
            const int taught = std::exchange(_stepsOfLevels[id], 0);
            if (inFile != taught)
                _faults.push_back(
                    {"level", id,
                     Base::Format("it teaches {0} steps itself, and its lesson speaks of {1}", inFile, taught)});
        }
        for (const auto& [id, count] : _stepsOfLevels)
            if (count > 0) _faults.push_back({"tutorialStep", 0, Base::Format("there is no level {0} to teach", id)});
    }

    int StepsInFile(std::string_view file) const {
        const Json level = Json::Parse(Platform::Files::Read((_levels / file).string()));
        // The block keeps its data as a text that is JSON itself, hence the second parse. The
        // first tutorial block decides, and a file without one teaches 0 steps.
        for (const Json& block : level["blocks"].Items())
            if (block["id"].AsText() == "tutorial")
                return static_cast<int>(Json::Parse(block["data"].AsText())["steps"].Items().size());
        return 0;
    }

    const Json& _document;
    std::filesystem::path _levels;
    std::vector<TutorialStepLibItem> _steps;
    std::map<int, int> _stepsOfLevels;
    std::vector<LibraryFault> _faults;
};

} // namespace

std::vector<LibraryFault> FindLessonFaults(const Json& document, const std::filesystem::path& levels) {
    return LessonRules(document, levels).Check();
}

} // namespace Quillmont::Bake
