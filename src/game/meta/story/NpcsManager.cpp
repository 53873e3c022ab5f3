/*
 * Keeps the people of a location, one controller to an id, and walks, shows, hides and animates
 * them singly or all together. The manager owns the controllers and hands out plain pointers,
 * which hold until the person is removed or the manager is deactivated. The scene objects belong
 * to others and may go first, so the group calls pass over whoever has lost theirs or lacks an
 * animator. Showing and hiding give back processes that someone has to run, while walking starts
 * at once as a tween.
 */
#include "game/meta/story/NpcsManager.h"
#include "base/Text.h"
#include "core/process/ParallelProcess.h"
#include "core/process/SerialProcess.h"
#include "game/people/Figure.h"
#include "game/player/library/CharacterLibraries.h"
#include "ui/framework/tweens/DebugTweenShortcutExtensions.h"

namespace Quillmont::Game {

using namespace Platform;

namespace {

/// Nobody pops up out of nothing.
void FadeIn(Figure& figure) {
    constexpr float SECONDS = 0.25f;
    figure.SetColor(figure.GetColor().WithAlpha(0));
    Ui::DOFadeDbg(figure, "SceneNpcController::Show", 1, SECONDS);
}

} // namespace

SceneNpcController::SceneNpcController(SceneObject& character, const NpcLibItem& item)
    : _character(character), _libItem(&item), _animator(character.FindInChildren<Animator>(true)) {}

int SceneNpcController::Id() const { return _libItem->id; }

// The hips follow the animation even where the object itself stays in place; without them the
// object's own position has to do.
Vec3 SceneNpcController::AnimatedPosition() const {
    const SceneObject* hips = _character->FindDescendant("hips");
    return (hips ? *hips : *_character).GetTransform().Position();
}

void SceneNpcController::Play() {
    if (!_animator) return;
    _animator->SetEnabled(true);
    _animator->Rebind();
}

void SceneNpcController::Stop() {
    if (_animator) _animator->SetBool("Talk", false);
    // Without a walk the emotion is left alone, so that stopping does not wipe out a face that
    // something else has set.
    if (!_walk.IsActive()) return;
    _walk.Kill();
    if (_character) _character->Get<Figure>().ShowEmotion("idle");
}

void SceneNpcController::MoveTo(Vec3 position, Base::Action<> onDone) {
    constexpr float PACE = 1.1f; // metres a second
    // Comes before the checks: an earlier walk ends even if the person may not begin this one.
    Stop();
    auto* figure = _character ? _character->Find<Figure>() : nullptr;
    if (!figure || !_agent.mayWalk) return;
    Transform& place = _character->GetTransform();
    const float metre = place.WorldScale().y;
    const Vec3 way = position - place.Position();
    // The stopping distance is in metres and is scaled to the size of the person. At scale 1 and a
    // distance of 0.4, a way of 3 leaves 2.6 to walk, which takes 2.6 / 1.1, about 2.4 seconds. As
    // `left` is above zero only when `length` is, the division below is sound.
    const float length = way.Length(), left = std::max(0.0f, length - _agent.stoppingDistance * metre);
    if (left > 0) {
        figure->ShowEmotion("walk");
        place.SetLocalAngles({0, way.x < 0 ? 180.0f : 0, 0});
        position = place.Position() + way * (left / length);
    }
    _walk = Ui::DOMoveDbg(place, "SceneNpcController::MoveTo", position, left / (PACE * metre));
    _walk.SetEase(EEase::Linear).OnComplete([figure = Ref<Figure>(figure), onDone = std::move(onDone)] {
        if (figure) figure->ShowEmotion("idle");
        onDone();
    });
}

void SceneNpcController::SetBlendParam(float value) {
    if (!_animator) return;
    // Switched off while the value changes and on afterwards, so an animator that was off before
    // is on after this call.
    _animator->SetEnabled(false);
    _animator->SetFloat("Blend", value);
    _animator->SetEnabled(true);
}

std::shared_ptr<Core::Process> SceneNpcController::Switch(bool isHided) {
    const auto process = std::make_shared<Core::SerialProcess>();
    // The state changes now, not when the process runs. A second Hide in a row gets an empty
    // process, as does Show for someone who was never hidden; a process that is dropped leaves the
    // state ahead of the scene.
    if (std::exchange(_isHided, isHided) == isHided) return process;
    process->AddSyncAction([character = _character, isHided] {
        if (!character) return;
        character->SetActive(!isHided);
        if (auto* figure = isHided ? nullptr : character->Find<Figure>()) FadeIn(*figure);
    });
    return process;
}

SceneNpcController* NpcsManager::AddNpcController(SceneObject& character, const NpcLibItem& item) {
    constexpr float STOPPING_DISTANCE = 0.4f;
    if (FindNpc(item.id)) return nullptr;
    SceneNpcController& npc = *_npcs.emplace_back(std::make_unique<SceneNpcController>(character, item));
    npc.Stop();
    // The first person gets 50, the next 49 and so on; below 0 the setter clamps. Deactivate does
    // not begin the count anew.
    npc.SetAgentPriority(_agentPriorityLastVal--);
    npc.SetAgentStoppingDistance(STOPPING_DISTANCE);
    return &npc;
}

void NpcsManager::RemoveNpcController(int npcId) {
    if (SceneNpcController* npc = FindNpc(npcId)) npc->Stop();
    std::erase_if(_npcs, [npcId](const auto& npc) { return npc->Id() == npcId; });
}

SceneNpcController* NpcsManager::FindNpc(int npcId) const {
    for (const auto& npc : _npcs)
        if (npc->Id() == npcId) return npc.get();
    return nullptr;
}

SceneNpcController* NpcsManager::FindNpc(const std::string& scenePath) const {
    for (const auto& npc : _npcs)
        if (Base::EqualsIgnoreCase(npc->GetLibItem().scenePath, scenePath)) return npc.get();
    return nullptr;
}

void NpcsManager::SwitchAll(std::shared_ptr<Core::Process> (SceneNpcController::*way)(), Base::Action<> onDone) {
    const auto all = std::make_shared<Core::ParallelProcess>();
    // Whoever has lost the object is not asked at all, and so keeps the old hidden state.
    for (const auto& npc : _npcs)
        if (npc->GO()) all->AddItem((*npc.*way)());
    all->Execute(std::move(onDone));
}

void NpcsManager::StopAll() {
    for (const auto& npc : _npcs) npc->Stop();
}

void NpcsManager::PlayAll() {
    for (const auto& npc : _npcs) npc->Play();
}

void NpcsManager::SetBlendParam(float value) {
    for (const auto& npc : _npcs) npc->SetBlendParam(value);
}

void NpcsManager::Deactivate() {
    StopAll();
    _npcs.clear();
}

void NpcsManager::Dispose() {
    Deactivate();
    ReleaseInstance();
}

// Goes down one name at a time and stays where it is when a name is missing. With a root named
// "Room", the path "Room/Left/Chair" skips "Room", enters "Left" and ends there if it has no
// "Chair". A name equal to that of the current object is skipped at any depth, so a child named
// like its parent is not entered.
Transform& NpcsManager::GetParent(const std::string& path, Transform& root) {
    SceneObject* current = &root.Owner();
    for (const std::string& part : Base::Split(path, '/'))
        if (SceneObject* next = part == current->Name() ? nullptr : current->FindChild(part)) current = next;
    return current->GetTransform();
}

} // namespace Quillmont::Game
