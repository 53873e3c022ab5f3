#pragma once
#include "platform/animation/Animator.h"
#include "platform/ui/Label.h"
#include "ui/framework/overlays/Overlay.h"

namespace Quillmont::Game {

/// Crystals of a level that was won fall into a box, where they are already. It goes by itself when its clip has ended,
/// which tells it so.
class DoggyBankLevelOverlay : public Ui::Overlay {
    COMPONENT(DoggyBankLevelOverlay)
public:
    void Load(Base::Action<> onDone);
    virtual void OnHideChestDone() { Hide(); }
    void PlaySound(const std::string& name);

protected:
    void AnimateShowChildren() override;

    int Added() const { return _added; }
    int Collected() const { return _collected; } ///< with those
    Platform::Animator& ChestAnimator() const { return *_animator; }
    virtual const char* StateToPlay() const { return "in"; }

private:
    Platform::Ref<Platform::SceneObject> _chest;
    Platform::Ref<Platform::Animator> _animator;
    int _added = 0, _collected = 0;
};

/// The one that the player may open for money. A tap hurries it.
class MoneyBoxLevelOverlay final : public DoggyBankLevelOverlay {
    COMPONENT(MoneyBoxLevelOverlay)
public:
    void Load(Base::Action<> onDone);
    void OnHideChestDone() override;

protected:
    void AnimateHideChildren() override;
    const char* StateToPlay() const override { return _wasFull ? "in2" : "in"; }

private:
    static constexpr float HURRY = 5;
    bool IsHurried() const { return ChestAnimator().Speed() == HURRY; }

    Platform::Ref<Platform::Label> _currentCoinsCountLabel, _addCount, _takeLabel;
    bool _wasFull = false, _hasEnded = false;
};

} // namespace Quillmont::Game
