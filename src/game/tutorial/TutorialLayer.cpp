/*
 * Converts places of the screen, of interface objects and of the board into units of the lessons'
 * layer, so that holes, hands and arrows can share them.
 */
#include "game/tutorial/TutorialLayer.h"
#include "game/match3/hud/ILevelHud.h"
#include "platform/device/Screen.h"

namespace Quillmont::Game {

using namespace Platform;

Rect TutorialLayer::SafeRect() const {
    const Rect whole = _layer->LocalRect(), safe = Screen::SafeArea();
    // Pixels become units by the width alone: a layer 1000 wide on 2000 pixels gives 0.5, so 100
    // covered pixels on the left become 50 units.
    const float unit = whole.width / Screen::Size().x;
    return {whole.x + safe.x * unit, whole.y + safe.y * unit, safe.width * unit, safe.height * unit};
}

Rect TutorialLayer::RectOf(const UiRect& object, float padSize) const {
    const Rect own = object.LocalRect();
    const float pad = padSize / 2;
    // Padding is added before the conversion, so it scales with the object.
    const Vec2 low = _layer->FromOther(object, {own.x - pad, own.y - pad}).XY();
    const Vec2 high = _layer->FromOther(object, {own.XMax() + pad, own.YMax() + pad}).XY();
    return {low.x, low.y, high.x - low.x, high.y - low.y};
}

Vec2 TutorialLayer::FromBoard(Vec3 boardPoint) const {
    return _layer->ToLocalPoint(M3::ILevelHud::Get().FromBoard(boardPoint)).XY();
}

} // namespace Quillmont::Game
