#pragma once
#include "core/process/Process.h"
#include "game/meta/home/SceneDecor.h"

namespace Quillmont::Game {

class QuestLibItem;

/// Quests that clear something away. They name no decor: what they change is found in their cutscenes.
namespace TrashQuests {

using Decors = std::vector<SceneDecor*>;
/// The decor, and the states of it that the cutscene shows; null when nothing was found.
using OnFound = Base::Action<SceneDecor*, std::vector<std::string>>;

void TryLoadDecorFromCutscene(const QuestLibItem& quest, const Decors& decors, OnFound onDone);

/// Completed by an old record that had not cleared anything: it waits until its place is next shown.
void Add(const QuestLibItem& quest);
std::shared_ptr<Core::Process> CreateFixProcess(int locationId, const Decors& decors);

} // namespace TrashQuests

} // namespace Quillmont::Game
