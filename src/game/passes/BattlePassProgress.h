#pragma once
#include "game/player/passes/BattlePass.h"
#include "game/ui/rewards/PrizeBubble.h"
#include "platform/draw/Canvas.h"
#include "platform/tween/Tween.h"
#include "ui/framework/buttons/BaseButton.h"

namespace Quillmont::Game {

/// `Ui::Progressbar` shows any value; this one knows the stages of a pass, and moves by itself.
/// Tickets on their way to the next stage, and after the last one to the big prize. What was reached since the window
/// was last open is shown stage by stage.
class ProgressBar final : public Platform::Component {
    COMPONENT(ProgressBar)
public:
    void SetStartValues(const BattlePass& pass);
    /// `onDone` is called once, when the last new stage is reached; the bar then goes on by itself.
    void UpdateValue(BattlePass& pass, Base::Action<> onDone);
    void Stop();

protected:
    void OnAwake() override { WantRectChanges(); }
    void OnRectChanged() override;
    void OnDestroyed() override { Stop(); }

private:
    void AnimateComplete(BattlePass& pass, const Base::Action<>& onDone);
    void ShowBigPrize(bool isShown);
    void ShowStage(int stage);
    void ShowTickets(int tickets, int price);
    void FillTo(float share);
    float FillWidth(float share) const;
    void ShowWhole();

    Platform::Ref<Platform::UiRect> _progressBar, _fill, _badge;
    Platform::Ref<Platform::Label> _ticketsCountLabel, _stageNumber;
    Platform::Ref<Platform::SceneObject> _number, _chest, _particles;
    float _share = 0;
    Platform::Sequence _sequence;
    Platform::Tween _filling;
};

/// The chest at the end of the track, with what is in it and why it is shut.
class BigPrizeBPItem final : public Platform::Component {
    COMPONENT(BigPrizeBPItem)
public:
    void Enable(const BattlePass& pass); ///< not seen when the pass has none
    Platform::UiRect& Chest() const { return _chest->Owner().GetRect(); }

protected:
    void OnAwake() override;

private:
    Platform::Ref<Platform::Label> _title, _description;
    Platform::Ref<Ui::BaseButton> _chest;
    Platform::Ref<PrizeBubble> _helpPanel;
    Platform::Ref<Platform::SceneObject> _shine; ///< while it can be taken
};

} // namespace Quillmont::Game
