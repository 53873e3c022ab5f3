/*
 * Turns the goals of a level into a row of pictures with numbers. A mech's id leads to a sprite's
 * name, the name to a sprite, and that with a count to an item of the panel. The panel is filled
 * from a level's file, whose answer may come late, or directly from a round in play. Both ways
 * share the same items and one load number, which tells stale answers apart.
 */
#include "game/ui/level/LevelGoals.h"
#include "base/Text.h"
#include "core/logging/Debug.h"
#include "engine/core/Level.h"
#include "engine/mechs/flow/GoalMech.h"
#include "engine/rules/MechRegistry.h"
#include "game/match3/screen/LevelImporterFactory.h"
#include "game/player/library/LevelLibraries.h"
#include "platform/assets/Assets.h"
#include "platform/scene/FieldCodecs.h"

namespace Quillmont::Game {

using namespace Platform;
namespace MechId = Match3::MechId;

// --- Pictures

/// An element's picture bears the element's own name: that of "donut-box" is "donutBox.png".
std::string LevelGoalFactory::GetGoalImagePath(int mechId, int subId) {
    switch (mechId) {
    case MechId::SIMPLE_TILE:
        return Base::Format("simpleTile_{0}.png", subId);
    case MechId::BOOST_TILE_GOAL:
        return Base::Format("boostTile_{0}.png", subId);
    case MechId::GIFT:
        return "flower.png";
    case MechId::WATER:
        return subId == Match3Core::GridDir::UP ? "water_up.png" : "water_down.png";
    default:
        break;
    }
    // Mechs that the registry does not know and those without round goals get an empty name;
    // PictureOf takes it for no picture and logs nothing.
    const Match3::MechDescriptor* mech = Match3::FindMechById(mechId);
    if (!mech || mech->roundGoals == Match3::ERoundGoals::None) return {};
    std::string name(mech->name);
    // Two characters give way to one, so each pass removes a dash and the loop ends: "a-b-c"
    // becomes "aB-c", then "aBC".
    for (auto dash = name.find('-'); dash != std::string::npos; dash = name.find('-'))
        name.replace(dash, 2, Base::ToUpper(name.substr(dash + 1, 1)));
    return name + ".png";
}

std::string LevelGoalFactory::GetGoalImagePath(const Match3::Goal& goal) {
    return GetGoalImagePath(goal.ProviderMechId(), goal.SubId());
}

// --- A goal

DECLARE_COMPONENT(LevelGoalItem, Component) {
    type.Field("image", &LevelGoalItem::_image)
        .Field("count", &LevelGoalItem::_count)
        .Field("completeIcon", &LevelGoalItem::_completeIcon);
}

namespace {

LevelGoalItem::Picture PictureOf(const std::string& name) {
    LevelGoalItem::Picture picture = name.empty() ? nullptr : Assets::Find<Sprite>(name);
    if (!picture && !name.empty()) Core::Debug::LogWarning("no picture of the goal " + name);
    return picture;
}

} // namespace

void LevelGoalItem::Load(int mechId, int subId, int count) {
    Show(PictureOf(LevelGoalFactory::GetGoalImagePath(mechId, subId)), count, false);
}

void LevelGoalItem::Load(const Match3::Goal& goal) { Load(goal, PictureOf(LevelGoalFactory::GetGoalImagePath(goal))); }

void LevelGoalItem::Load(const Match3::Goal& goal, Picture picture) {
    const bool isCollection = goal.Mode() == Match3::EGoalMode::Collect;
    // Keeps the number between nothing and the whole: with a total of 20, a left count of -3 is
    // shown as 0.
    const int left = std::clamp(goal.progress.LeftCount(), 0, goal.progress.TotalCount());
    Show(std::move(picture), isCollection ? goal.progress.CurrentCount() : left, goal.IsComplete());
}

/// Without a picture it keeps the one that it has.
void LevelGoalItem::Show(Picture picture, int count, bool isComplete) {
    if (picture) _image->SetSprite(std::move(picture));
    _count->SetText(std::to_string(count));
    _count->Owner().SetActive(!isComplete);
    if (_completeIcon) _completeIcon->SetActive(isComplete);
    Owner().SetActive(true);
}

// --- All of them

DECLARE_COMPONENT(LevelGoalsPanel, Component) {
    type.Field("itemTemplate", &LevelGoalsPanel::_itemTemplate).Field("content", &LevelGoalsPanel::_content);
}

LevelGoalItem& LevelGoalsPanel::Item(std::size_t index) {
    // Grows by one item at most, so callers have to count up from 0; an index beyond the size
    // would read past the end.
    if (index == _items.size()) _items.emplace_back(_itemTemplate->Instantiate<LevelGoalItem>(_content.TryGet()));
    return *_items[index];
}

void LevelGoalsPanel::HideFrom(std::size_t index) {
    for (std::size_t i = index; i < _items.size(); ++i) _items[i]->Owner().SetActive(false);
}

void LevelGoalsPanel::Load(const LevelLibItem& level, Base::Action<> onDone) {
    HideFrom(0);
    // The number is taken before the request goes out, so even an answer that comes at once
    // matches. The file's name is copied for the error text.
    const auto onFile = [this, id = ++_loadId, file = level.file,
                         onDone](const M3::LevelImporterFactory::Importer& importer, const std::string& error) {
        // Stands before the check for errors, so a failed import that nobody waits for any more
        // throws nothing; its onDone is not called either.
        if (id != _loadId) return;
        if (!importer) throw Base::Error("failed to import from file: " + file + ", errorMsg: " + error);
        Match3Core::Level content;
        content.Import(*importer);
        std::size_t count = 0;
        for (const auto& goal : content.Goals()) Item(count++).Load(goal.mechId, goal.subId, goal.count);
        onDone();
    };
    M3::LevelImporterFactory::Get().CreateImporterFromFileAsync(level.file, level.order, Base::Bind(this, onFile));
}

void LevelGoalsPanel::Load(const Match3::LevelRound& round, bool onlyIncomplete) {
    // Makes a file's answer that is still on its way stale, or it would overwrite the goals of the
    // round.
    ++_loadId;
    std::size_t count = 0;
    for (const Match3::Goal* goal : round.FindMech<Match3::GoalMech>()->RoundGoals())
        if (!onlyIncomplete || !goal->IsComplete()) Item(count++).Load(*goal);
    // With 4 items and 2 goals to show, the items at 2 and 3 are hidden and kept for later.
    HideFrom(count);
}

} // namespace Quillmont::Game
