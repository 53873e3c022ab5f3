#pragma once
#include "base/Instance.h"
#include "core/process/Process.h"
#include "platform/animation/Animator.h"
#include "platform/scene/SceneObject.h"
#include "platform/tween/Tween.h"

namespace Quillmont::Game {

struct NpcLibItem;

/// A person who stands at a point of the location.
class SceneNpcController final {
public:
    SceneNpcController(Platform::SceneObject& character, const NpcLibItem& item);

    int Id() const;
    const NpcLibItem& GetLibItem() const { return *_libItem; }
    Platform::SceneObject* GO() const { return _character.TryGet(); }
    Platform::Vec3 AnimatedPosition() const; ///< of the middle of the body

    void Play(); ///< at rest, from the beginning
    void Stop(); ///< no more walking and talking
    /// Goes there on foot and calls back. Who may not walk stays, and nobody is called.
    void MoveTo(Platform::Vec3 position, Base::Action<> onDone);
    void SetAgentFlag(bool mayWalk) { _agent.mayWalk = mayWalk; }
    void SetAgentPriority(int priority) { _agent.priority = std::clamp(priority, 0, 99); }
    int AgentPriority() const { return _agent.priority; }
    void SetAgentStoppingDistance(float distance) { _agent.stoppingDistance = distance; }

    /// Processes that switch the person off or on; the caller runs them.
    std::shared_ptr<Core::Process> Hide() { return Switch(true); }
    std::shared_ptr<Core::Process> Show() { return Switch(false); }
    void SetBlendParam(float value);

private:
    std::shared_ptr<Core::Process> Switch(bool isHided);

    Platform::Ref<Platform::SceneObject> _character;
    const NpcLibItem* _libItem;
    Platform::Ref<Platform::Animator> _animator;
    bool _isHided = false;
    struct Agent {
        bool mayWalk = true;
        int priority = 50;          ///< nobody steps aside for others yet
        float stoppingDistance = 0; ///< before the place, in metres
    } _agent;
    Platform::Tween _walk;
};

/// All people in the location, one for each id; the location brings them and takes them.
class NpcsManager final : public Base::Instance<NpcsManager> {
public:
    /// Null when that person is there already.
    SceneNpcController* AddNpcController(Platform::SceneObject& character, const NpcLibItem& item);
    void RemoveNpcController(int npcId);
    /// Null when nobody is there.
    SceneNpcController* FindNpc(int npcId) const;
    SceneNpcController* FindNpc(const std::string& scenePath) const;

    void ShowAll(Base::Action<> onDone) { SwitchAll(&SceneNpcController::Show, std::move(onDone)); }
    void HideAll(Base::Action<> onDone) { SwitchAll(&SceneNpcController::Hide, std::move(onDone)); }
    void StopAll();
    void PlayAll();
    void SetBlendParam(float value);
    void Deactivate();
    void Dispose();

    /// The point that a path leads to: the deepest object below the root that bears its names; missing ones are passed
    /// over.
    static Platform::Transform& GetParent(const std::string& path, Platform::Transform& root);

private:
    void SwitchAll(std::shared_ptr<Core::Process> (SceneNpcController::*way)(), Base::Action<> onDone);

    std::vector<std::unique_ptr<SceneNpcController>> _npcs;
    int _agentPriorityLastVal = 50; ///< for whoever comes next
};

} // namespace Quillmont::Game
