#pragma once
#include "platform/draw/SpriteRenderer.h"
#include "platform/ui/FillShape.h"
#include "platform/ui/Graphic.h"
#include "platform/ui/Layouts.h"

namespace Quillmont::Platform {

/// A picture in a canvas; without a sprite a plain rectangle in its colour.
class Image final : public Graphic, public ISpriteHolder, public IFillHolder, public ILayoutWisher {
    COMPONENT(Image)
public:
    Image() : Graphic(true) {}

    const std::shared_ptr<const Sprite>& GetSprite() const override { return _sprite; }
    void SetSprite(std::shared_ptr<const Sprite> sprite) override;
    ESpriteMode Mode() const { return _mode; }
    void SetMode(ESpriteMode mode);
    /// Shows the sprite in its own shape, as large as the rectangle allows.
    void SetKeepsShape(bool keeps);

    /// From 0 to 1; less than 1 shows that part only, cut in the way of `SetFillWay`.
    float Fill() const override { return _fill; }
    void SetFill(float part) override;
    void SetFillWay(EFill way);

    /// Gives the object the size of the sprite, a canvas unit for each pixel.
    void SetNativeSize();

private:
    void Draw(Painter& painter) override;
    LayoutWish Wish(EAxis axis) const override;
    void Build(Rect place);

    std::shared_ptr<const Sprite> _sprite;
    ESpriteMode _mode = ESpriteMode::Simple;
    EFill _fillWay = EFill::Right;
    float _fill = 1;
    bool _keepsShape = false;

    Mesh _mesh;
    Rect _drawnRect; ///< for which the mesh was made
    bool _changed = true;
};

} // namespace Quillmont::Platform
