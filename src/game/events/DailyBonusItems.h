#pragma once
#include "game/player/library/RewardLibraries.h"
#include "game/ui/Timeline.h"
#include "game/ui/rewards/UIDrop.h"

/// The days of the daily present.
namespace Quillmont::Game {

/// One day with what it brings: taken, to be taken now, or still to come.
class DailyBonusBaseItem : public Platform::Component {
    COMPONENT(DailyBonusBaseItem)
public:
    void Load(const DailyLibItem::Day& day, int number); ///< the first is 1
    void SetState();                                     ///< as the player's record says
    /// From "today" to "taken".
    void PlayTake(Base::Action<> onDone);
    void Clear() { _sequence.Kill(); }

    int DailyIndex() const { return _day - 1; }
    Platform::CanvasGroup& Body() const { return *_parts.front(); }
    Platform::UiRect& Shine() const { return *_shine; }

protected:
    DailyBonusBaseItem() = default;
    virtual void CheckDrops() {}
    virtual void SetClaim() {}

    const Drops& DayDrops() const { return _drops; }
    std::vector<Platform::Ref<UIDrop>> _slots;

private:
    void SetDrop();
    void Show(bool isToday, bool isTaken);
    void SetTaking(bool isTaking);

    /// Body, the look of today, the plain one, the tick, what the day brings, and the circles behind that.
    std::vector<Platform::Ref<Platform::CanvasGroup>> _parts;
    Platform::Ref<Platform::SceneObject> _stars;            ///< around a day that can be taken
    Platform::Ref<Platform::SceneObject> _starsClick, _tap; ///< while it is being taken
    Platform::Ref<Platform::Image> _dayBg;
    std::shared_ptr<const Platform::Sprite> _completeDaySprite, _notCompleteDaySprite;
    Platform::Ref<Platform::Label> _todayLabel, _dayLabel;
    Platform::Ref<Platform::UiRect> _shine; ///< a gleam that crosses it now and then
    Drops _drops;
    int _day = 0;
    Platform::Sequence _sequence;
};

class DailyBonusSmalItem final : public DailyBonusBaseItem {
    COMPONENT(DailyBonusSmalItem)
protected:
    void CheckDrops() override;
    void SetClaim() override;

private:
    Platform::Ref<Platform::Label> _timeDropsLabel; ///< for boosts that all last equally long
};

/// The last one.
class DailyBonusBigItem final : public DailyBonusBaseItem {
    COMPONENT(DailyBonusBigItem)
};

} // namespace Quillmont::Game
