#pragma once
#include "game/player/economy/UIDropData.h"
#include "platform/scene/Template.h"
#include "platform/ui/Image.h"
#include "platform/ui/Label.h"
#include "platform/ui/LayoutGroup.h"

namespace Quillmont::Game {

/// One thing of a reward: its picture and how much of it.
class UIDrop final : public Platform::Component {
    COMPONENT(UIDrop)
public:
    using Picture = std::shared_ptr<const Platform::Sprite>;

    /// What it shows. Things that are no rewards, such as tickets of an event, bring a picture of their own and have an
    /// item of type 0.
    struct Data : UIDropData {
        Picture sprite;

        bool HasItem() const { return dropItem.type != 0; }
        bool IsSkinDrop() const { return dropItem.type == DropItem::WARDROBE_SKIN; }
        bool IsDecorDrop() const { return dropItem.type == DropItem::DECOR_SKIN; }

        static Data CreateCurrencyMultiplierData(const DropItem& money);
        static Data CreateBPCurrencyData(int earnedTickets, Picture sprite);
        static Data CreateCollectionData(int collected, Picture sprite);
        static Data CreateStickerData(Picture sprite);
    };
    static std::vector<Data> DatasOf(const Drops& drops);

    /// Pictures of skins may come later; until then there is only the number.
    void SetData(const Data& data, bool setImage = true);
    const Data& DropData() const { return _data; }
    Platform::UiRect& ImageRect() const { return _image->Owner().GetRect(); }
    Platform::Label* Label() const { return _label.TryGet(); }

private:
    void SetPicture(Picture picture);

    Platform::Ref<Platform::Image> _image;
    Platform::Ref<Platform::Label> _label;
    Platform::Ref<Platform::SceneObject> _unlimitedContent; ///< in place of the number, for boosts without limit
    Platform::Ref<Platform::Label> _unlimitedLabel;
    Data _data;
};

/// Puts the things of a reward in rows, the larger the fewer there are.
class DropInstantiator final : public Platform::Component {
    COMPONENT(DropInstantiator)
public:
    enum class DropType : std::int32_t { Small = 0, Middle = 1, Big = 2, Bp = 3 };

    struct Options {
        int dropsPerRowOrColumn = 2;
        bool constrainRowsCount = false; ///< the number is that of the rows
        bool fromBp = false;
        float horizontalSpacingMultiplier = 1;
    };
    /// Hard money ends its row. `rows` may get an empty one at the end.
    std::vector<Platform::Ref<UIDrop>> InstantiateDrops(std::vector<UIDrop::Data> datas,
                                                        Platform::LinearLayout& dropLayout, const Options& options,
                                                        std::vector<Platform::Ref<Platform::SceneObject>>& rows) const;

    static DropType GetDropType(const std::vector<UIDrop::Data>& sorted, bool fromBp);
    static bool IsCrystalDrop(DropType type, const UIDrop::Data& data);
    static int CalculateDropsPerRow(DropType type, const std::vector<UIDrop::Data>& datas, const Options& options);

private:
    struct Layout {
        float topPadding = 0, bottomPadding = 0, spacing = 0;
        std::shared_ptr<Platform::Template> row, drop, crystal;
        void Fields(Platform::RecordFields& f);
    };
    Layout _small, _middle, _big, _bp;
};

} // namespace Quillmont::Game
