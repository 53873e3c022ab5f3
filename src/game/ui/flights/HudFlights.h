#pragma once
#include "base/Instance.h"
#include "game/ui/flights/FlyingPart.h"
#include <map>

/// What flies between the counters of the HUD and the rest of the screen. The player has or has paid everything from
/// the start; each part brings the counters up to date as it lands.
namespace Quillmont::Game {

class HudFlights : public Base::Trackable {
public:
    using Points = std::vector<Platform::Vec3>;

    /// Everything on its way lands inside this call.
    void CheckDropProcess();
    bool IsIdle() const { return _flying.empty(); }

protected:
    explicit HudFlights(Platform::UiRect& uiUpperLayer) : _layer(uiUpperLayer) {}
    ~HudFlights() = default;
    static constexpr float TIME_BETWEEN = 0.1f;

    /// `onLanded` pays or gives the part. The flight ends, and calls `onDone`, with its last part.
    void Add(FlyingPart& part, Base::Action<> onLanded);
    void SetOnDone(Base::Action<> onDone);
    Platform::UiRect& Layer() const { return *_layer; }
    void PutAt(FlyingPart& part, Platform::Vec3 from) const;
    Platform::Vec2 InLayer(Platform::Vec3 point) const { return _layer->ToLocalPoint(point).XY(); }

private:
    struct Flight {
        int parts = 0, landed = 0;
        Base::Action<> onDone;
    };
    void OnLanded(Platform::Ref<FlyingPart> part, const std::shared_ptr<Flight>& flight,
                  const Base::Action<>& onLanded);

    Platform::Ref<Platform::UiRect> _layer;
    std::vector<Platform::Ref<FlyingPart>> _flying;
    std::shared_ptr<Flight> _flight = std::make_shared<Flight>(); ///< that is being put together
};

/// Rewards on their way to the counters.
class GameHudDropController final : public HudFlights, public Base::Instance<GameHudDropController> {
public:
    explicit GameHudDropController(Platform::UiRect& uiUpperLayer) : HudFlights(uiUpperLayer) {}
    ~GameHudDropController() { CheckDropProcess(); }

    /// Where things of a type of `DropItem` fly to, and each currency. The last one that was told counts.
    void RegisterReceiver(int dropType, Platform::Transform& place) { _receivers[dropType] = place; }
    void RegisterMoneyReceiver(int currencyId, Platform::Transform& place) { _moneyReceivers[currencyId] = place; }
    bool HasRecievers() const { return !_receivers.empty(); }

    struct Options {
        int countPerPart = 1; ///< of money and lives
        PreviewType previewType = PreviewType::size100x100;
        bool fadeImmediate = false;
        float duration = HudDrop::ANIM_DURATION;
    };
    /// Of what `DropController::ApplyAnimatedDrop` was given, with the number that it answered. Each thing starts from
    /// a point of its own, in the world; those without one from the last.
    void ShowHudDrop(const Drops& drop, Points fromPositions, int transactionId, const Options& options,
                     Base::Action<> onDone);

    enum class DropFakeType : std::int32_t { Money = 0, Key = 1, Boost = 2 };
    /// Hard money, soft money coin by coin, or boosts, only to look at: nobody gets anything.
    void ShowSomeFakeHudDrop(const Drops& drop, Platform::Vec3 fromPosition, Platform::Vec3 toPosition,
                             DropFakeType type, const Options& options, Base::Action<> onDone = nullptr);

private:
    Platform::Vec3 ReceiverOf(const DropItem& item) const;

    std::map<int, Platform::Ref<Platform::Transform>> _receivers, _moneyReceivers;
};

/// Costs on their way from the counters to what is bought.
class GameHudPriceController final : public HudFlights, public Base::Instance<GameHudPriceController> {
public:
    explicit GameHudPriceController(Platform::UiRect& uiUpperLayer) : HudFlights(uiUpperLayer) {}
    ~GameHudPriceController() { CheckDropProcess(); }

    void RegisterGenerator(int priceType, Platform::Transform& place) { _generators[priceType] = place; }
    void RegisterMoneyGenerator(int currencyId, Platform::Transform& place) { _moneyGenerators[currencyId] = place; }

    struct Options {
        int countPerPart = 1;
        PreviewType previewType = PreviewType::size100x100;
        float duration = HudPrice::ANIM_DURATION;
        Platform::Ref<Platform::Transform> from{}; ///< in place of the counters
    };
    /// Of what `PriceController::PayAnimatedPrice` was given, with the number that it answered.
    void ApplyHudPrice(const Price& price, Platform::Vec3 toPosition, int transactionId, const Options& options,
                       Base::Action<> onDone);

private:
    std::map<int, Platform::Ref<Platform::Transform>> _generators, _moneyGenerators;
};

} // namespace Quillmont::Game
