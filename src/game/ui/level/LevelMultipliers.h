#pragma once
#include "game/ui/level/ILevelEvents.h"
#include "game/ui/rewards/PrizeBubble.h"
#include "ui/framework/buttons/BaseButton.h"

namespace Quillmont::Game {

/// How hard a level is and how many times it pays, and for how long events multiply that. A tap tells what else is
/// multiplied. With nothing to say it is switched off.
class LevelMultipliers final : public Platform::Component {
    COMPONENT(LevelMultipliers)
public:
    /// What is to be seen of a level and the events around it.
    struct Plan {
        int shown = 0; ///< 0: nothing
        bool isOfTokens = false;
        int timeLeft = 0; ///< of what is shown; 0 without a clock
        bool hasBubble = false;
        bool hasX3 = false; ///< beside it
        int x3TimeLeft = 0;
        int tokens = 1; ///< how many times they count, for the bubble

        bool operator==(const Plan&) const = default;
    };
    static Plan PlanFor(int levelMultiplier, const std::optional<ILevelEvents::TokenMultipliers>& tokens);

    void Load(const LevelLibItem& level, std::shared_ptr<const Platform::Sprite> plate,
              std::shared_ptr<const Platform::Material> letters);
    void Clear();

protected:
    void OnAwake() override;
    void OnFrame() override;

private:
    void Show();
    void FillBubble(int multiplier, bool hasTokens);
    void ShowTimes(const Plan& plan);

    /// Empty for one that is not hard.
    static std::string NameOf(LevelDifficulty difficulty);

    Platform::Ref<Platform::SceneObject> _plate, _multiplierObject, _x3Object, _timerPlate;
    Platform::Ref<Platform::Label> _difficulty, _multiplierText, _timer, _x3Text, _x3Timer;
    Platform::Ref<Platform::Image> _currencyIcon;
    Platform::Ref<PrizeBubble> _bubble;
    Platform::Ref<Ui::BaseButton> _bubbleShowButton;
    const LevelLibItem* _level = nullptr;
    Plan _plan;
};

} // namespace Quillmont::Game
