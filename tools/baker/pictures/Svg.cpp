/*
 * Draws a string of SVG elements into a Picture. DrawSvg first turns the gradient shorthand into
 * real definitions, then wraps the elements in a document whose group carries the placement
 * matrix, and has librsvg paint it through cairo straight into the picture's memory. Placement
 * holds an affine matrix that callers build up by chaining moves, scales and turns. A failure to
 * load or to render ends in one exception that quotes the start of the elements.
 */
#include "baker/pictures/Svg.h"
#include "base/Error.h"
#include "base/Text.h"
#include <algorithm>
#include <cairo.h>
#include <cmath>
#include <librsvg/rsvg.h>
#include <memory>
#include <regex>

namespace Quillmont::Bake {

// The inner offset passes through the outer matrix too, so order matters: Scale(2, 2).Then(Move(3,
// 0)) moves by 6 pixels, Move(3, 0).Then(Scale(2, 2)) by 3.
Placement Placement::Then(const Placement& inner) const {
    return {xx * inner.xx + xy * inner.yx, yx * inner.xx + yy * inner.yx,      xx * inner.xy + xy * inner.yy,
            yx * inner.xy + yy * inner.yy, xx * inner.x0 + xy * inner.y0 + x0, yx * inner.x0 + yy * inner.y0 + y0};
}

Placement Placement::Turn(double degrees) {
    const double angle = degrees * 3.14159265358979323846 / 180;
    return {std::cos(angle), std::sin(angle), -std::sin(angle), std::cos(angle), 0, 0};
}

// The root of the determinant is the mean scale: under Scale(2, 8) a length of 3 becomes 12.
// Mirroring makes the determinant negative, hence the abs.
double Placement::Length(double units) const { return units * std::sqrt(std::abs(xx * yy - xy * yx)); }

namespace {

// The given offset, from 0 to 1, is only the fallback: "#fff 30%" replaces it with 0.3, as stod
// stops at the percent sign.
std::string Stop(std::string text, double offset) {
    text.erase(0, text.find_first_not_of(' '));
    const std::size_t space = text.find(' ');
    if (space != std::string::npos) {
        offset = std::stod(text.substr(space)) / 100;
        text.resize(space);
    }
    const Colour colour = Colour::Parse(text);
    // A hash and eight digits make nine characters; the last two are cut because the opacity is
    // written separately.
    const std::string solid = text.size() == 9 ? text.substr(0, 7) : text;
    return Base::Format("<stop offset='{0}' stop-color='{1}' stop-opacity='{2}'/>", offset, solid, colour.a);
}

/// Puts gradients written in place into <defs>.
std::string WithGradients(const std::string& elements) {
    static const std::regex call(R"((down|right|round|turn)\(([^)]*)\))");
    std::string defs, body;
    std::size_t from = 0;
    int count = 0;
    for (std::sregex_iterator it(elements.begin(), elements.end(), call), end; it != end; ++it) {
        std::vector<std::string> parts = Base::Split((*it)[2].str(), ',');
        const std::string kind = (*it)[1], id = "own" + std::to_string(count++);
        if (kind == "round") {
            defs += "<radialGradient id='" + id + "' cx='.5' cy='.5' r='.5'>";
        } else {
            // An SVG linear gradient runs from left to right by itself, so `right` needs no
            // rotation and `down` a quarter turn.
            double degrees = kind == "down" ? 90 : 0;
            if (kind == "turn") {
                degrees = std::stod(parts.front());
                parts.erase(parts.begin());
            }
            defs += Base::Format("<linearGradient id='{0}' gradientTransform='rotate({1} .5 .5)'>", id, degrees);
        }
        // Colours spread evenly: three get 0, 0.5 and 1. A lone one gets 0, which avoids dividing
        // by zero.
        for (std::size_t i = 0; i < parts.size(); ++i)
            defs +=
                Stop(parts[i], parts.size() > 1 ? static_cast<double>(i) / static_cast<double>(parts.size() - 1) : 0);
        defs += kind == "round" ? "</radialGradient>" : "</linearGradient>";
        body.append(elements, from, static_cast<std::size_t>(it->position()) - from);
        body += "url(#" + id + ")";
        from = static_cast<std::size_t>(it->position() + it->length());
    }
    return (defs.empty() ? "" : "<defs>" + defs + "</defs>") + body + elements.substr(from);
}

} // namespace

Picture DrawSvg(const std::string& elements, const Placement& placement, int width, int height) {
    // The placement stands inside the document: the library sizes its layers by the outer matrix, which must not turn.
    const std::string document = Base::Format(
        "<svg xmlns='http://www.w3.org/2000/svg' xmlns:xlink='http://www.w3.org/1999/xlink' width='{0}' height='{1}'>"
        "<g transform='matrix({2} {3} {4} {5} {6} {7})'>{8}</g></svg>",
        width, height, placement.xx, placement.yx, placement.xy, placement.yy, placement.x0, placement.y0,
        WithGradients(elements));

    GError* error = nullptr;
    // The stream reads the document's memory without copying it, so `document` must outlive the
    // handle.
    const std::unique_ptr<GInputStream, decltype(&g_object_unref)> stream(
        g_memory_input_stream_new_from_data(document.data(), static_cast<gssize>(document.size()), nullptr),
        g_object_unref);
    const std::unique_ptr<RsvgHandle, decltype(&g_object_unref)> handle(
        rsvg_handle_new_from_stream_sync(stream.get(), nullptr, RSVG_HANDLE_FLAG_UNLIMITED, nullptr, &error),
        g_object_unref);
    Picture picture(width, height);
    if (handle) {
        cairo_surface_t* surface = cairo_image_surface_create_for_data(
            reinterpret_cast<unsigned char*>(picture.Pixels().data()), CAIRO_FORMAT_ARGB32, width, height, width * 4);
        cairo_t* cairo = cairo_create(surface);
        const RsvgRectangle viewport{0, 0, static_cast<double>(width), static_cast<double>(height)};
        rsvg_handle_render_document(handle.get(), cairo, &viewport, &error);
        cairo_destroy(cairo);
        cairo_surface_flush(surface);
        cairo_surface_destroy(surface);
    }
    if (error) {
        const std::string text = error->message;
        g_error_free(error);
        throw Base::Error("cannot draw: " + text + " in " + elements.substr(0, 300));
    }
    return picture;
}

} // namespace Quillmont::Bake
