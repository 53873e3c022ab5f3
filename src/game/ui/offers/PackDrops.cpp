/*
 * Turns what a pack holds into cards. Both groups take their card data from DropsOnCards and deal
 * it out in order into a fixed number of cells from the scene, switching off the cells that stay
 * empty. One group leaves money out, the other keeps a cell of its own for it.
 */
#include "game/ui/offers/PackDrops.h"
#include "game/player/library/LocaleLibrary.h"
#include "platform/scene/FieldCodecs.h"

namespace Quillmont::Game {
namespace {

/// In the largest unit that tells it whole.
std::string ShortTime(int minutes) {
    // The remainder decides: 2880 gives 2 days and 120 gives 2 hours, but 1500 stays 25 hours and
    // 90 stays 90 minutes.
    constexpr int HOUR = 60, DAY = 24 * HOUR;
    if (minutes % DAY == 0) return std::to_string(minutes / DAY) + LocaleLibrary::Text("shared.time.days");
    if (minutes % HOUR == 0) return std::to_string(minutes / HOUR) + LocaleLibrary::Text("shared.time.hours");
    return std::to_string(minutes) + LocaleLibrary::Text("shared.time.minutes");
}

} // namespace

std::vector<UIDrop::Data> DropsOnCards(const Drops& drops) {
    std::vector<UIDrop::Data> datas = UIDrop::DatasOf(drops);
    for (UIDrop::Data& data : datas)
        if (data.dropItem.type == DropItem::INFINITE_LIVES_DROP) data.label = ShortTime(data.dropItem.value);
    return datas;
}

DECLARE_COMPONENT(BankItemStartLevelBoostsGroup, Component) {
    type.Field("boostItems", &BankItemStartLevelBoostsGroup::_boostItems);
}

bool BankItemStartLevelBoostsGroup::Load(const Drops& drops) {
    std::vector<UIDrop::Data> datas = DropsOnCards(drops);
    // Money goes before the cells are dealt out, so it neither takes one nor makes the answer
    // true.
    std::erase_if(datas, [](const UIDrop::Data& data) { return data.dropItem.type == DropItem::CURRENCY_DROP; });
    for (std::size_t i = 0; i < _boostItems.size(); ++i) {
        _boostItems[i]->Owner().SetActive(i < datas.size());
        if (i < datas.size()) _boostItems[i]->SetData(datas[i]);
    }
    return !datas.empty();
}

DECLARE_COMPONENT(OfferDrops, Component) {
    type.Field("currencyDrop", &OfferDrops::_currencyDrop)
        .Field("skinDrop", &OfferDrops::_skinDrop)
        .Field("topSimpleDrops", &OfferDrops::_topSimpleDrops)
        .Field("bottomSimpleDrops", &OfferDrops::_bottomSimpleDrops)
        .Field("bottomSimpleDropsLayout", &OfferDrops::_bottomSimpleDropsLayout)
        .Field("simpleDrops", &OfferDrops::_simpleDrops);
}

void OfferDrops::Load(const Drops& drops) {
    std::vector<Platform::Ref<UIDrop>> places = _topSimpleDrops;
    places.insert(places.end(), _bottomSimpleDrops.begin(), _bottomSimpleDrops.end());
    for (const auto& place : places) place->Owner().SetActive(false);
    for (const auto& place : {_currencyDrop, _skinDrop})
        if (place) place->Owner().SetActive(false);
    std::size_t count = 0;
    for (const UIDrop::Data& data : DropsOnCards(drops)) {
        const bool isSkin = _skinDrop && (data.IsSkinDrop() || data.IsDecorDrop());
        const bool isMoney = data.dropItem.type == DropItem::CURRENCY_DROP;
        // Skips and does not stop, since money or a skin further on still has its own place.
        if (!isSkin && !isMoney && count == places.size()) continue;
        // Only simple drops move the count on. Two drops of money would land in the same cell, and
        // the later one stays.
        UIDrop& place = isSkin ? *_skinDrop : isMoney ? *_currencyDrop : *places[count++];
        place.SetData(data);
        place.Owner().SetActive(true);
    }
    // With 3 cells on top, 3 simple drops leave the bottom row off, and a fourth brings it on.
    _bottomSimpleDropsLayout->SetActive(count > _topSimpleDrops.size());
    if (_simpleDrops) _simpleDrops->SetActive(count > 0);
}

} // namespace Quillmont::Game
