/*
 * Turns the contents of a reward into pictures with labels and arranges them in rows. Drops become
 * Data records, which InstantiateDrops sorts by weight; their number then picks one of the
 * layouts, and that layout supplies the templates for rows and drops. Every new drop gets its
 * record through SetData, which loads a picture later if the record brings none.
 */
#include "game/ui/rewards/UIDrop.h"
#include "game/player/library/EconomyLibraries.h"
#include "game/ui/rewards/DropPictures.h"
#include "platform/loop/Loop.h"
#include "platform/scene/FieldCodecs.h"
#include "ui/framework/tweens/DebugTweenShortcutExtensions.h"

namespace Quillmont::Game {

using namespace Platform;
using Base::Bind;

DECLARE_COMPONENT(UIDrop, Component) {
    type.Field("image", &UIDrop::_image)
        .Field("label", &UIDrop::_label)
        .Field("unlimitedContent", &UIDrop::_unlimitedContent)
        .Field("unlimitedLabel", &UIDrop::_unlimitedLabel);
}

UIDrop::Data UIDrop::Data::CreateCurrencyMultiplierData(const DropItem& money) {
    Data data;
    data.label = "x" + std::to_string(money.value);
    data.sprite = MainPicture(money.Picture());
    return data;
}

UIDrop::Data UIDrop::Data::CreateBPCurrencyData(int earnedTickets, Picture sprite) {
    return CreateCollectionData(earnedTickets, std::move(sprite));
}

UIDrop::Data UIDrop::Data::CreateCollectionData(int collected, Picture sprite) {
    Data data = CreateStickerData(std::move(sprite));
    data.label = "x" + std::to_string(collected);
    return data;
}

UIDrop::Data UIDrop::Data::CreateStickerData(Picture sprite) {
    Data data;
    data.sprite = std::move(sprite);
    return data;
}

std::vector<UIDrop::Data> UIDrop::DatasOf(const Drops& drops) {
    std::vector<Data> datas;
    // Only the base part is copied; the sprite stays null, which makes SetData load the picture by
    // the item.
    for (const UIDropData& record : ToUIDrops(drops)) static_cast<UIDropData&>(datas.emplace_back()) = record;
    return datas;
}

// With setImage false the picture of the template stays as it is. Otherwise the image is switched
// off while there is no sprite, and SetPicture switches it on once one has been loaded. A record
// with neither sprite nor item shows just its label.
void UIDrop::SetData(const Data& data, bool setImage) {
    _data = data;
    _label->SetText(data.label);
    if (setImage && _image) {
        _image->SetSprite(data.sprite);
        _image->SetEnabled(data.sprite != nullptr);
        if (!data.sprite && data.HasItem()) LoadDropPicture(data.dropItem, Bind(this, &UIDrop::SetPicture));
    }
    // Drops without this part show the plain label, even for unlimited boosts.
    if (!_unlimitedContent) return;
    const bool isUnlimited = data.isInfinite && data.dropItem.type == DropItem::UNLIMITED_BOOST_DROP;
    _unlimitedContent->SetActive(isUnlimited);
    _label->Owner().SetActive(!isUnlimited);
    if (isUnlimited) _unlimitedLabel->SetText(data.label);
}

/// One that was missing pops up.
void UIDrop::SetPicture(Picture picture) {
    _image->SetSprite(std::move(picture));
    _image->SetEnabled(true);
}

DECLARE_COMPONENT(DropInstantiator, Component) {
    type.Field("small", &DropInstantiator::_small)
        .Field("middle", &DropInstantiator::_middle)
        .Field("big", &DropInstantiator::_big)
        .Field("bp", &DropInstantiator::_bp);
}

void DropInstantiator::Layout::Fields(RecordFields& f) {
    f("topPadding", topPadding)("bottomPadding", bottomPadding)("spacing", spacing);
    f("row", row)("drop", drop)("crystal", crystal);
}

// Looks for money at the front only, so the records must be sorted already. Four drops without
// money are Big; with money in front they count as five and become Middle, and seven with money
// count as eight and become Small.
DropInstantiator::DropType DropInstantiator::GetDropType(const std::vector<UIDrop::Data>& sorted, bool fromBp) {
    if (fromBp) return DropType::Bp;
    // Money has a larger picture.
    const std::size_t extra = !sorted.empty() && sorted.front().dropItem.type == DropItem::CURRENCY_DROP ? 1 : 0;
    const std::size_t count = sorted.size() + extra;
    return count < 5 ? DropType::Big : count < 8 ? DropType::Middle : DropType::Small;
}

bool DropInstantiator::IsCrystalDrop(DropType type, const UIDrop::Data& data) {
    return type != DropType::Bp && data.dropItem.type == DropItem::CURRENCY_DROP &&
           data.dropItem.id == CurrencyLibrary::HARD_ID;
}

// With constrained rows the number is rounded up: 5 drops in 2 rows give (5 + 1) / 2 = 3 for each
// row. Hard money is left out, as it ends its row anyway, and Big puts all the others in one row.
// The number of rows must not be 0 here, since it divides.
int DropInstantiator::CalculateDropsPerRow(DropType type, const std::vector<UIDrop::Data>& datas,
                                           const Options& options) {
    if (!options.constrainRowsCount) return options.dropsPerRowOrColumn;
    const bool hasCrystal = std::ranges::any_of(datas, [type](const auto& data) { return IsCrystalDrop(type, data); });
    const int others = static_cast<int>(datas.size()) - (hasCrystal ? 1 : 0), rows = options.dropsPerRowOrColumn;
    return type == DropType::Big ? others : (others + rows - 1) / rows;
}

std::vector<Ref<UIDrop>> DropInstantiator::InstantiateDrops(std::vector<UIDrop::Data> datas, LinearLayout& dropLayout,
                                                            const Options& options,
                                                            std::vector<Ref<SceneObject>>& rows) const {
    // Stable, so drops of equal weight keep the order in which they came. The result follows the
    // sorted order, not that of the argument.
    std::ranges::stable_sort(datas, {}, &UIDrop::Data::weight);
    const DropType type = GetDropType(datas, options.fromBp);
    const Layout& layout = type == DropType::Bp       ? _bp
                           : type == DropType::Big    ? _big
                           : type == DropType::Middle ? _middle
                                                      : _small;
    dropLayout.SetSpacing(layout.spacing);
    dropLayout.SetPadding({.top = std::trunc(layout.topPadding), .bottom = std::trunc(layout.bottomPadding)});

    const auto addRow = [&] {
        SceneObject& row = layout.row->Instantiate(&dropLayout.GetTransform());
        auto& rowLayout = row.Get<LinearLayout>();
        // Multiplies the spacing that the row template brings, so 1 leaves it unchanged.
        rowLayout.SetSpacing(rowLayout.Spacing() * options.horizontalSpacingMultiplier);
        rows.emplace_back(row);
    };
    rows.clear();
    addRow();
    const int length = CalculateDropsPerRow(type, datas, options);
    std::vector<Ref<UIDrop>> drops;
    int inRow = 0;
    for (const UIDrop::Data& data : datas) {
        const bool isCrystal = IsCrystalDrop(type, data);
        auto& drop = (isCrystal ? layout.crystal : layout.drop)->Instantiate<UIDrop>(&rows.back()->GetTransform());
        // Hard money keeps the picture of its own template; only the label is filled in.
        drop.SetData(data, !isCrystal);
        drops.emplace_back(drop);
        // A row is closed as soon as it is full, even after the last drop: with a length of 3, six
        // drops leave an empty third row, five do not.
        if (!isCrystal && ++inRow < length) continue;
        addRow();
        inRow = 0;
    }
    // Runs the layout now, so that callers can read the places of the new drops.
    Loop::RunLayout();
    return drops;
}

} // namespace Quillmont::Game
