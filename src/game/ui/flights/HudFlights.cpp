/*
 * Splits rewards and costs into parts, lets them fly across the HUD layer and books the real ones
 * with the player's Drop or Price controller as they land. For each part the order is PutAt(),
 * Add(), AnimateFlightTo(), and SetOnDone() closes the batch once they are all added. The parts of
 * a batch share a Flight that counts them down, and the last landing closes the transaction and
 * calls onDone. Batches may overlap, as each has its own Flight.
 */
#include "game/ui/flights/HudFlights.h"
#include "game/player/Player.h"
#include "game/player/economy/DropController.h"
#include "game/player/economy/DropKinds.h"
#include "game/player/economy/PriceController.h"
#include "game/player/economy/UIDropData.h"
#include "game/player/library/EconomyLibraries.h"
#include "platform/loop/Loop.h"
#include "ui/framework/IUiGame.h"

namespace Quillmont::Game {

using namespace Platform;
using Base::Bind;

namespace {

/// In the order in which they are shown.
Drops::Items PartsOf(const Drops& drop, int countPerPart, std::vector<int>& itemOfPart) {
    // The list itemOfPart runs parallel to the result and tells which shown thing a part came
    // from. Things of 0 or less take no index. A thing of 3 cut by 2, followed by an uncut 5,
    // gives parts 2, 1, 5 and indices 0, 0, 1.
    Drops::Items parts;
    int item = 0;
    for (const UIDropData& shown : ToUIDrops(drop)) {
        DropItem thing = shown.dropItem;
        if (thing.value <= 0) continue;
        const bool isCut = DropKind::Find(thing.type)->fliesInParts;
        for (const int count : isCut ? GetParts(countPerPart, thing.value) : std::vector{thing.value}) {
            thing.value = count;
            parts.push_back(thing);
            itemOfPart.push_back(item);
        }
        ++item;
    }
    return parts;
}

// A place that was not registered, or is gone since, counts as the origin of the world.
Vec3 PlaceOf(const std::map<int, Ref<Transform>>& places, int key) {
    const auto place = places.find(key);
    return place != places.end() && place->second ? place->second->Position() : Vec3{};
}

} // namespace

void HudFlights::PutAt(FlyingPart& part, Vec3 from) const {
    const Vec2 place = InLayer(from);
    part.GetTransform().SetLocalPosition({place.x, place.y, 0});
}

void HudFlights::Add(FlyingPart& part, Base::Action<> onLanded) {
    _flying.emplace_back(part);
    ++_flight->parts;
    // The lambda keeps the Flight alive after SetOnDone() has replaced it, so a landing counts
    // against its own batch.
    part.SetOnLanded(Bind(this, [this, part = Ref(part), flight = _flight, onLanded = std::move(onLanded)] {
        OnLanded(part, flight, onLanded);
    }));
}

void HudFlights::SetOnDone(Base::Action<> onDone) {
    // A fresh Flight takes over for the next batch. An empty batch has no landing to wait for, so
    // onDone runs inside this call.
    const std::shared_ptr<Flight> flight = std::exchange(_flight, std::make_shared<Flight>());
    if (flight->parts == 0) return onDone();
    flight->onDone = std::move(onDone);
}

void HudFlights::OnLanded(Ref<FlyingPart> part, const std::shared_ptr<Flight>& flight, const Base::Action<>& onLanded) {
    // Taken out before the callbacks run, so IsIdle() already holds for those of the last part in
    // the air.
    std::erase_if(_flying, [&](const auto& other) { return !other || other == part; });
    constexpr int TONES = 8; // of a scale that they climb
    constexpr float VOLUME = 0.5f;
    // The tones follow the order of landing, 1, 2 and so on; from the eighth part on it stays at
    // 8.
    const std::string tone = std::to_string(std::min(++flight->landed, TONES));
    if (part) Ui::IUiGame::Get().PlaySound(*part, "reward_coin_" + tone, VOLUME);
    Loop::Guard("a flight to the HUD", onLanded);
    // A part also lands while it is being destroyed, and must not be destroyed a second time.
    if (part && !part->Owner().IsDestroyed()) part->Owner().Destroy();
    // Counted down only after the part was booked, so that the transaction is closed after its
    // last booking.
    if (--flight->parts == 0) Loop::Guard("a flight to the HUD", std::exchange(flight->onDone, nullptr));
}

void HudFlights::CheckDropProcess() {
    // A copy, because each landing erases from _flying. The destructors of both controllers call
    // this, so whatever still flies is booked before they go.
    const std::vector<Ref<FlyingPart>> flying = _flying;
    for (const auto& part : flying)
        if (part) part->Land();
}

Vec3 GameHudDropController::ReceiverOf(const DropItem& item) const {
    switch (DropKind::PlaceOf(item)) {
    case EDropPlace::Money:
        return PlaceOf(_moneyReceivers, item.id);
    case EDropPlace::Lives:
        return PlaceOf(_receivers, DropItem::LIVES_DROP);
    case EDropPlace::House:
        return PlaceOf(_receivers, DropItem::DECOR_SKIN);
    case EDropPlace::Wardrobe:
        return PlaceOf(_receivers, DropItem::WARDROBE_SKIN);
    case EDropPlace::Play:
        break;
    }
    return PlaceOf(_receivers, DropItem::BOOST_DROP);
}

void GameHudDropController::ShowHudDrop(const Drops& drop, Points fromPositions, int transactionId,
                                        const Options& options, Base::Action<> onDone) {
    std::vector<int> itemOfPart;
    const Drops::Items parts = PartsOf(drop, options.countPerPart, itemOfPart);
    // The index below is capped by size() - 1, which would wrap around for an empty list.
    if (fromPositions.empty()) fromPositions.emplace_back();
    for (std::size_t i = 0; i < parts.size(); ++i) {
        HudDrop& flying = HudDrop::CreateHudDrop(parts[i], Layer(), options.previewType);
        // All parts of one thing share its point: with two points, the third thing and those after
        // it start from the second.
        PutAt(flying, fromPositions[std::min(fromPositions.size() - 1, static_cast<std::size_t>(itemOfPart[i]))]);
        Add(flying, [part = parts[i], transactionId] {
            // Looked up on landing, not captured, as the player may be gone by then.
            const Player* player = Player::TryGet();
            if (player && player->Drop) player->Drop->ApplyDropPart(part, transactionId);
        });
        flying.AnimateFlightTo(InLayer(ReceiverOf(parts[i])), options.fadeImmediate, options.duration,
                               static_cast<float>(i) * TIME_BETWEEN);
    }
    SetOnDone([transactionId, onDone = std::move(onDone)] {
        const Player* player = Player::TryGet();
        if (player && player->Drop) player->Drop->CloseTransaction(transactionId);
        onDone();
    });
}

static Drops::Items FakePartsOf(const Drops& drop, GameHudDropController::DropFakeType type, int countPerPart) {
    using enum GameHudDropController::DropFakeType;
    Drops::Items parts;
    if (type == Boost)
        std::ranges::copy_if(drop.boosts, std::back_inserter(parts),
                             [](const DropItem& item) { return item.value != 0; });
    if (type == Key) {
        // One part for each coin, whatever countPerPart says. Each copy still carries the whole
        // amount, which nothing books.
        const DropItem coins = drop.GetMoneyDropByCurrencyId(CurrencyLibrary::SOFT_ID);
        parts.assign(static_cast<std::size_t>(std::max(0, coins.value)), coins);
    }
    if (type != Money) return parts;
    DropItem crystals = drop.GetMoneyDropByCurrencyId(CurrencyLibrary::HARD_ID);
    if (crystals.value <= 0) return parts;
    for (const int count : GetParts(countPerPart, crystals.value)) {
        crystals.value = count;
        parts.push_back(crystals);
    }
    return parts;
}

void GameHudDropController::ShowSomeFakeHudDrop(const Drops& drop, Vec3 fromPosition, Vec3 toPosition,
                                                DropFakeType type, const Options& options, Base::Action<> onDone) {
    float delay = 0;
    for (const DropItem& part : FakePartsOf(drop, type, options.countPerPart)) {
        HudDrop& flying = HudDrop::CreateHudDrop(part, Layer(), options.previewType);
        PutAt(flying, fromPosition);
        // Without a callback nothing is booked, but the part still counts towards onDone.
        Add(flying, nullptr);
        flying.AnimateFlightTo(InLayer(toPosition), true, options.duration, delay);
        delay += TIME_BETWEEN;
    }
    SetOnDone(std::move(onDone));
}

void GameHudPriceController::ApplyHudPrice(const Price& price, Vec3 toPosition, int transactionId,
                                           const Options& options, Base::Action<> onDone) {
    constexpr float VOLUME = 0.6f;
    if (!price.moneyPriceItems.empty()) Ui::IUiGame::Get().PlaySound(Layer(), "coins", VOLUME);
    // Shared by all calls of the lambda, so lives leave after the money: two money parts at 0 and
    // 0.1 s, then the first of the lives at 0.2 s.
    int index = 0;
    const auto fly = [&](PriceItem item, const Vec3& from) {
        for (const int count : GetParts(options.countPerPart, item.value)) {
            item.value = count;
            HudPrice& flying = HudPrice::CreateHudPrice(item, Layer(), options.previewType);
            PutAt(flying, options.from ? options.from->Position() : from);
            Add(flying, [item, transactionId] {
                const Player* player = Player::TryGet();
                if (player && player->Price) player->Price->PayPricePart(item, transactionId);
            });
            flying.AnimateFlightTo(InLayer(toPosition), options.duration, static_cast<float>(index++) * TIME_BETWEEN);
        }
    };
    for (const PriceItem& item : price.moneyPriceItems) fly(item, PlaceOf(_moneyGenerators, item.id));
    if (price.lives.value > 0) fly(price.lives, PlaceOf(_generators, PriceItem::LIVES));
    SetOnDone([transactionId, onDone = std::move(onDone)] {
        const Player* player = Player::TryGet();
        if (player && player->Price) player->Price->CloseTransaction(transactionId);
        onDone();
    });
}

} // namespace Quillmont::Game
