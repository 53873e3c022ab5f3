#pragma once
#include "engine/mechs/transfer/FlowerPotMech.h"
#include "game/match3/views/elements/TileElementView.h"

namespace Quillmont::Game::M3 {

class FlowerPotMechGfx final : public ColoredTileGfx<FlowerPotMechGfx> {
public:
    FlowerPotMechGfx() : ColoredTileGfx("FlowerPot_Pot", "flowerPot-") {}
    ByAnimatorM3GfxAnimationPool leaves{"FlowerPot_ShelfMidLeaves"};
    ByActivationM3GfxAnimationPool iconFx{"FlowerPot_ShelfIconFx", 0.6f};
    M3GfxImagePool carriers{"Transfer_Carrier"}, icons{"FlowerPot_FlyingIcon"};
    M3Sprite goal = GetSprite("flowerPot.png");

    void Populate(LevelRound& round) override;
    M3GfxAnimation& GetFlower(int colorId, Transform& parent);
    void ShowPetals(int colorId, Vec3 place);
    enum class EPiece { Single, Left, Middle, Right, Lower };
    M3GfxAnimation& GetPiece(EPiece piece, Transform& parent);

private:
    using Pool = ByActivationM3GfxAnimationPool;
    ByAnimatorM3GfxAnimationPool _flowers{"FlowerPot_ShelfFlower"}, _pieces{"FlowerPot_ShelfPiece"};
    M3ColorSprites _flowerSprites = GetColorSprites("flower-");
    std::array<M3Sprite, 5> _pieceSprites = {GetSprite("flowerShelf-single"), GetSprite("flowerShelf-left"),
                                             GetSprite("flowerShelf-middle"), GetSprite("flowerShelf-right"),
                                             GetSprite("flowerShelf-lower")};
    M3ColorPools<Pool> _petalFx{
        [](int colorId) { return std::make_unique<Pool>(WithColorName("FlowerPot_PetalFx-", colorId), 1.2f); }};
};

/// A shelf in a row or a column of cells, the flowers that have come, and leaves between those that stand side by side.
class FlowerShelfView {
public:
    explicit FlowerShelfView(const Shelf& shelf);

    void ShowLanding(const TileSlot& slot);
    /// `showIcon` is called with the place from which something flies to the goal.
    void StartRemoval(Action<Vec3> showIcon);
    /// Nothing is left of it.
    void Release();

private:
    bool IsHorizontal() const { return _shelf.rect.colCount > 1; }
    bool IsFilled(int index) const;
    Vec3 PlaceOf(int index) const { return BoardView::GetCellCenter(_shelf.cells[AsIndex(index)]->Pos()); }
    static std::size_t AsIndex(int index) { return static_cast<std::size_t>(index); }

    M3GfxAnimation& AddFlower(int index);
    M3GfxAnimation& AddLeaves(int leftIndex);
    void Bounce(int index);
    void ShowSlotOff(int index);
    void StartSqueeze(float duration);
    void Squeeze(float progress);

    const Shelf& _shelf;
    // By their slots; leaves by the one to their left.
    std::vector<M3GfxAnimation*> _pieces, _flowers, _leaves;
    bool _mayBounce = true;
    Action<Vec3> _showIcon;
};

} // namespace Quillmont::Game::M3
