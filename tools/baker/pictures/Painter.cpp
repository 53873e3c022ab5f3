/*
 * Turns the JSON layers of a recipe into pixels. Draw reaches DrawWhole, which settles size and
 * smoothing and hands the outermost layer to DrawLayer; that one gets raw pixels from DrawSource,
 * then runs the layer's other keys over them as effects. DrawSource calls DrawLayer again for
 * nested layers, so inner effects are finished before outer ones begin. Placements are combined on
 * the way down, and every layer is painted on a picture of the full canvas size. The measured
 * bounds of icons are the only state that threads change together, and _lock guards them.
 */
#include "baker/pictures/Painter.h"
#include "baker/pictures/Effects.h"
#include "baker/pictures/Shapes.h"
#include <algorithm>
#include <cmath>
#include <set>

namespace Quillmont::Bake {

using Base::Json;

namespace {

/// What a layer is and where it stands; every other key is something done to it.
const std::set<std::string, std::less<>> LAYER_KEYS = {"at",  "scale",  "angle", "flip",   "size",  "repeat", "icon",
                                                       "svg", "layers", "area",  "cracks", "about", "room",   "soft"};

constexpr int ICON_GROUND = 32; ///< width and height that all icons are drawn on

// A point passes through the last placement of the chain first: it is flipped, scaled, turned and
// at last moved. So `at` is not touched by the layer's own scale: with at [10, 0] and scale 2, the
// point (5, 0) lands on (20, 0), not on (30, 0).
Placement PlaceOf(const Json& layer) {
    Placement place;
    if (const Json* at = layer.Find("at")) place = Placement::Move((*at)[0].AsDouble(), (*at)[1].AsDouble());
    if (layer.Has("angle")) place = place.Then(Placement::Turn(NumberOf(layer, "angle", 0)));
    if (const Json* scale = layer.Find("scale"))
        place = place.Then(scale->IsArray() ? Placement::Scale((*scale)[0].AsDouble(), (*scale)[1].AsDouble())
                                            : Placement::Scale(scale->AsDouble(1), scale->AsDouble(1)));
    if (layer["flip"].AsText() == "x") place = place.Then(Placement::Scale(-1, 1));
    if (layer["flip"].AsText() == "y") place = place.Then(Placement::Scale(1, -1));
    return place;
}

Colour ColourOf(const Json& how) {
    Colour colour = Colour::Parse(how["colour"].AsText());
    colour.a *= static_cast<float>(NumberOf(how, "alpha", 1));
    return colour;
}

// All lengths go through the placement, because the pixels they are used on are already zoomed and
// scaled. x and y are converted one by one, so turning a layer never mixes one into the other. A
// misspelt key throws instead of being passed over.
Shadow ShadowOf(const Json& how, const Placement& placement) {
    for (const auto& [key, value] : how.Members())
        if (key != "x" && key != "y" && key != "blur" && key != "width" && key != "colour" && key != "alpha")
            throw Base::Error("unknown value of an effect: " + key);
    return {placement.Length(NumberOf(how, "x", 0)), placement.Length(NumberOf(how, "y", 0)),
            placement.Length(NumberOf(how, "blur", 0)), placement.Length(NumberOf(how, "width", 0)), ColourOf(how)};
}

// Keys that are not given leave the defaults of Recolour in place. `only` is the one key that
// fills two fields, the ends of a range of hues.
Recolour RecolourOf(const Json& how) {
    Recolour change;
    for (const auto& [key, value] : how.Members()) {
        if (key == "hue") change.hue = value.AsDouble();
        else if (key == "toHue") change.toHue = value.AsDouble();
        else if (key == "chroma") change.chroma = value.AsDouble();
        else if (key == "light") change.light = value.AsDouble();
        else if (key == "contrast") change.contrast = value.AsDouble();
        else if (key == "only") {
            change.fromHue = value[0].AsDouble();
            change.untilHue = value[1].AsDouble();
        } else throw Base::Error("unknown change of colours: " + key);
    }
    return change;
}

/// The part that starts at `from` with every block of `finer` x `finer` pixels mixed into one.
Picture Shrunk(const Picture& picture, int from, int finer, int width, int height) {
    Picture result(width, height);
    const std::uint32_t count = static_cast<std::uint32_t>(finer * finer);
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x) {
            // Starting at half the divisor rounds to nearest: 10, 11, 11 and 10 sum to 42, and (42
            // + 2) / 4 gives 11. The largest result is (4 * 255 + 2) / 4 = 255, so no channel
            // spills into the next. Plain means are right because the pixels are premultiplied: a
            // transparent one adds no colour.
            std::uint32_t sums[4] = {count / 2, count / 2, count / 2, count / 2}, pixel = 0;
            for (int i = 0; i < finer * finer; ++i) {
                // `from` counts fine pixels and is skipped on both axes. Within a block, i / finer
                // is the row and i % finer the column; with `finer` 1 this only cuts out the part.
                const std::uint32_t value = picture.Row(from + y * finer + i / finer)[from + x * finer + i % finer];
                for (int part = 0; part < 4; ++part) sums[part] += (value >> (8 * part)) & 255;
            }
            for (int part = 0; part < 4; ++part) pixel |= sums[part] / count << (8 * part);
            result.Row(y)[x] = pixel;
        }
    return result;
}

/// With straight steps between the pixels.
Picture Enlarged(const Picture& picture, int width, int height) {
    Picture result(width, height);
    // Gives the first of two neighbouring pixels and the share of the second, measured between
    // pixel centres. From 2 to 4 pixels the places are 0 (clamped from -0.25), 0.25, 0.75 and 1
    // (clamped from 1.25). The last one yields first 0 and share 1, as `first` stops at from - 2
    // to leave room for a neighbour.
    const auto split = [](int at, int size, int from) {
        const double place = std::clamp((at + 0.5) * from / size - 0.5, 0.0, from - 1.0);
        const int first = std::min(static_cast<int>(place), std::max(0, from - 2));
        return std::pair(first, place - first);
    };
    for (int y = 0; y < height; ++y) {
        const auto [row, down] = split(y, height, picture.Height());
        const std::uint32_t *upper = picture.Row(row), *lower = picture.Row(std::min(row + 1, picture.Height() - 1));
        for (int x = 0; x < width; ++x) {
            const auto [column, along] = split(x, width, picture.Width());
            // Only matters for a picture one pixel wide, where both neighbours are the same
            // column; `lower` does the same for rows.
            const int next = std::min(column + 1, picture.Width() - 1);
            std::uint32_t pixel = 0;
            for (int shift = 0; shift < 32; shift += 8) {
                const auto part = [shift](std::uint32_t from) { return static_cast<double>((from >> shift) & 255); };
                const double top = part(upper[column]) * (1 - along) + part(upper[next]) * along;
                const double bottom = part(lower[column]) * (1 - along) + part(lower[next]) * along;
                pixel |= static_cast<std::uint32_t>(std::lround(top * (1 - down) + bottom * down)) << shift;
            }
            result.Row(y)[x] = pixel;
        }
    }
    return result;
}

// Only shadows and blur hold lengths that must follow the placement; colours and fade go in as
// they are. A key that is no effect throws, so whatever describes a layer without changing its
// pixels has to stand in LAYER_KEYS.
void Apply(const std::string& effect, const Json& how, Picture& picture, const Placement& placement) {
    // Several names for one effect let a layer have it more than once; they work in the order in which they stand.
    if (effect == "outline" || effect == "edge" || effect == "glow" || effect == "shadow")
        CastShadow(picture, ShadowOf(how, placement));
    else if (effect == "rim" || effect == "shade" || effect == "gleam") CastInward(picture, ShadowOf(how, placement));
    else if (effect == "colours" || effect == "tone") ChangeColours(picture, RecolourOf(how));
    else if (effect == "flat") Flatten(picture, Colour::Parse(how.AsText()));
    else if (effect == "blur") Blur(picture, placement.Length(how.AsDouble()));
    else if (effect == "fade") Fade(picture, how.AsDouble());
    else throw Base::Error("unknown key of a layer: " + effect);
}

} // namespace

Picture Painter::Draw(const PictureRecipe& recipe, double zoom) {
    try {
        return DrawWhole(recipe, zoom);
    } catch (const Base::Error& error) {
        throw Base::Error(recipe.sheet + ".json: " + recipe.name + ": " + error.Message());
    }
}

/// A rough drawing tells enough, since drawing costs by area.
Picture::Box Painter::Measure(const PictureRecipe& recipe) {
    // One drawn pixel stands for 8 x 8 of the recipe's canvas. The threshold 0 counts even the
    // faintest pixel, so soft edges are not cut off later.
    constexpr int COARSE = 8;
    Picture::Box box = Draw(recipe, 1.0 / COARSE).Bounds(0);
    if (box.IsEmpty()) throw Base::Error(recipe.sheet + ".json: " + recipe.name + ": nothing can be seen");
    // One coarse pixel of air on each side, then back to canvas pixels: 3 to 10 becomes 16 to 88.
    // The box may reach past the canvas, as a left of 0 gives -8.
    return {(box.left - 1) * COARSE, (box.top - 1) * COARSE, (box.right + 1) * COARSE, (box.bottom + 1) * COARSE};
}

Picture Painter::DrawWhole(const PictureRecipe& recipe, double zoom) {
    // Draws fewer pixels and stretches them: a width of 2000 with soft 4 is drawn at 500 and
    // enlarged to 2000. "soft" has to leave the copy, or the call would repeat itself without end.
    if (const double soft = NumberOf(recipe.layer, "soft", 1); soft > 1) {
        PictureRecipe smaller = recipe;
        smaller.layer.Remove("soft");
        return Enlarged(DrawWhole(smaller, zoom / soft), static_cast<int>(std::lround(recipe.width * zoom)),
                        static_cast<int>(std::lround(recipe.height * zoom)));
    }
    const auto& [width, height, layer] = std::tie(recipe.width, recipe.height, recipe.layer);
    // Twice as large first: some icons have edges without smoothing. Large scenes are soft enough without it.
    const int finer = std::max(width, height) * zoom > 1100 ? 1 : 2;
    // The final size is rounded before it is multiplied by `finer`, so the canvas holds whole
    // blocks for Shrunk. A width of 800 at zoom 1 is drawn at 1600, one of 1200 stays at 1200.
    const int right = static_cast<int>(std::lround(width * zoom)),
              bottom = static_cast<int>(std::lround(height * zoom));
    // `room` is an extra border on all sides that is drawn, seen by the effects and then dropped
    // by Shrunk. With width 100, room 10 and finer 2 the canvas is 200 + 2 * 20 = 240 wide and the
    // result starts at pixel 20. Rounding up comes before `finer`, which keeps the border a whole
    // number of blocks too.
    const int room = static_cast<int>(std::ceil(NumberOf(layer, "room", 0) * zoom)) * finer;
    const Canvas canvas{right * finer + 2 * room, bottom * finer + 2 * room};
    const Placement middle = Placement::Move(canvas.width / 2.0, canvas.height / 2.0);
    const Picture drawn = DrawLayer(layer, middle.Then(Placement::Scale(zoom * finer, zoom * finer)), canvas);
    return Shrunk(drawn, room, finer, right, bottom);
}

// Effects run once the whole source is there, so an outline goes around all copies and inner
// layers together, not around each of them.
Picture Painter::DrawLayer(const Json& layer, const Placement& outer, const Canvas& canvas) {
    if (!layer.IsObject()) throw Base::Error("a layer must be an object, not " + layer.Write());
    const Placement placement = outer.Then(PlaceOf(layer));
    Picture picture;
    if (const Json* repeat = layer.Find("repeat")) {
        picture = Picture(canvas.width, canvas.height);
        const Json& move = (*repeat)["move"];
        for (int i = 0; i < (*repeat)["count"].AsInt(); ++i) {
            // Copy 0 stands unchanged. Copy i is shrunk, then moved, then turned around the
            // layer's origin, so its move is turned as well: with turn 90 and move [10, 0], copy 1
            // lands at 10 along y. A shrink of 0.5 gives the sizes 1, 0.5 and 0.25.
            const Placement step = Placement::Turn(i * NumberOf(*repeat, "turn", 0))
                                       .Then(Placement::Move(i * move[0].AsDouble(), i * move[1].AsDouble()))
                                       .Then(Placement::Scale(std::pow(NumberOf(*repeat, "shrink", 1), i),
                                                              std::pow(NumberOf(*repeat, "shrink", 1), i)));
            picture.DrawOver(DrawSource(layer, placement.Then(step), canvas));
        }
    } else {
        picture = DrawSource(layer, placement, canvas);
    }
    // Order counts: an outline before `inside` is cut by it, one after it follows the new edge.
    // The masks are layers of their own, drawn with this layer's placement on the same canvas so
    // that the pixels match. `placement` leaves out the steps of `repeat`, so effects do not
    // shrink with the copies.
    for (const auto& [key, value] : layer.Members()) {
        if (LAYER_KEYS.contains(key)) continue;
        if (key == "inside") KeepInside(picture, DrawLayer(value, placement, canvas));
        else if (key == "without") CutOut(picture, DrawLayer(value, placement, canvas));
        else Apply(key, value, picture, placement);
    }
    return picture;
}

// The first key found wins: a layer with both an icon and an svg shows only the icon. Inner layers
// are painted in their order, later ones on top.
Picture Painter::DrawSource(const Json& layer, const Placement& placement, const Canvas& canvas) {
    if (layer.Has("icon")) return DrawIcon(layer, placement, canvas);
    if (const Json* svg = layer.Find("svg")) return DrawSvg(svg->AsText(), placement, canvas.width, canvas.height);
    if (const Json* area = layer.Find("area")) return DrawSvg(AreaShape(*area), placement, canvas.width, canvas.height);
    if (const Json* cracks = layer.Find("cracks"))
        return DrawSvg(CrackShape(*cracks), placement, canvas.width, canvas.height);
    Picture picture(canvas.width, canvas.height);
    for (const Json& inner : layer["layers"].Items()) picture.DrawOver(DrawLayer(inner, placement, canvas));
    return picture;
}

/// `size` is the longest side of what can be seen of it, which stands centred on the layer's place.
Picture Painter::DrawIcon(const Json& layer, const Placement& placement, const Canvas& canvas) {
    const std::string name = layer["icon"].AsText(), body = _icons.Body(name);
    const Bounds seen = IconBounds(name, body);
    const double size = NumberOf(layer, "size", 0);
    // A missing size falls back to 0 and ends here as well, before it could make an invisible
    // icon.
    if (size <= 0) throw Base::Error("an icon needs a size");
    // If 4 to 28 across and 8 to 24 down can be seen, the longest side is 24, and size 48 gives
    // scale 2. The centre (16, 16) is moved to the origin before scaling, so empty space in the
    // fragment does not push the icon aside.
    const double scale = size / std::max(seen.right - seen.left, seen.bottom - seen.top);
    const Placement fitted = placement.Then(Placement::Scale(scale, scale))
                                 .Then(Placement::Move(-(seen.left + seen.right) / 2, -(seen.top + seen.bottom) / 2));
    return DrawPart(body, fitted, canvas);
}

/// Icons are full of filters, which cost by area: only the part of the canvas that the icon covers is drawn.
Picture Painter::DrawPart(const std::string& body, const Placement& placement, const Canvas& canvas) {
    // All four corners are needed, since a turned icon can have its extremes at any of them. The
    // limits start at the opposite edges of the canvas, so that the first corner inside replaces
    // them.
    double left = canvas.width, top = canvas.height, right = 0, bottom = 0;
    for (const auto& [x, y] : {std::pair{0, 0}, {ICON_GROUND, 0}, {0, ICON_GROUND}, {ICON_GROUND, ICON_GROUND}}) {
        left = std::min(left, placement.xx * x + placement.xy * y + placement.x0);
        right = std::max(right, placement.xx * x + placement.xy * y + placement.x0);
        top = std::min(top, placement.yx * x + placement.yy * y + placement.y0);
        bottom = std::max(bottom, placement.yx * x + placement.yy * y + placement.y0);
    }
    // One spare pixel on each side keeps smoothed edges: corners from 100.4 to 150.7 give columns
    // 99 to 151, a width of 53. The fragment is shifted by the same from_x and from_y that
    // DrawOver adds again.
    const int from_x = std::max(0, static_cast<int>(left) - 1), from_y = std::max(0, static_cast<int>(top) - 1);
    const int width = std::min(canvas.width, static_cast<int>(right) + 2) - from_x;
    const int height = std::min(canvas.height, static_cast<int>(bottom) + 2) - from_y;
    Picture picture(canvas.width, canvas.height);
    if (width > 0 && height > 0)
        picture.DrawOver(DrawSvg(body, Placement::Move(-from_x, -from_y).Then(placement), width, height), from_x,
                         from_y);
    return picture;
}

// The lock is not held while drawing, so other threads need not wait. Two of them may measure the
// same icon at once; emplace keeps the first result and both return it.
Painter::Bounds Painter::IconBounds(const std::string& name, const std::string& body) {
    {
        const std::lock_guard guard(_lock);
        if (const auto found = _bounds.find(name); found != _bounds.end()) return found->second;
    }
    constexpr int ZOOM = 8;
    // Measured at 8 times the size, so bounds are exact to an eighth of an icon unit: a left of 20
    // pixels is 2.5. The default threshold of Bounds leaves out faint haze, which would make the
    // icon look smaller than its size.
    const Picture::Box box =
        DrawSvg(body, Placement::Scale(ZOOM, ZOOM), ICON_GROUND * ZOOM, ICON_GROUND * ZOOM).Bounds();
    if (box.IsEmpty()) throw Base::Error("the icon " + name + " is empty");
    const Bounds bounds{box.left / double(ZOOM), box.top / double(ZOOM), box.right / double(ZOOM),
                        box.bottom / double(ZOOM)};
    const std::lock_guard guard(_lock);
    return _bounds.emplace(name, bounds).first->second;
}

} // namespace Quillmont::Bake
