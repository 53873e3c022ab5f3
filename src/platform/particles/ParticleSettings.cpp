/*
 * Gives particle settings their field names for templates and reads the short forms of spans and
 * curves. The codecs stand above the Fields methods because a specialization must be declared
 * before its first use.
 */
#include "platform/particles/ParticleSettings.h"
#include "platform/math/Keys.h"
#include "platform/scene/FieldCodecs.h"

namespace Quillmont::Platform {

template<>
struct FieldCodec<Span> : PlainCodec<Span> {
    static void Read(Span& to, const Base::Json& json, TemplateReader& r) {
        if (!json.IsArray()) {
            // A single number sets both ends: 3 becomes 3 to 3.
            to = static_cast<float>(FieldReaders::Number(json, r));
            return;
        }
        const Vec2 ends = FieldReaders::Two(json, r);
        to = {ends.x, ends.y};
    }
};

template<>
struct FieldCodec<Curve> : PlainCodec<Curve> {
    static void Read(Curve& to, const Base::Json& json, TemplateReader& r) {
        // In [[0, 1], [1, 0]] each pair is a key, with the place as x and the factor as y.
        FieldCodec<std::vector<Vec2>>::Read(to.keys, json, r);
    }
};

// Without keys the factor is 1. With the keys above, place 0.25 gives 0.75.
float Curve::At(float place) const { return ValueAt(keys, place, &Vec2::x, &Vec2::y, 1.f); }

void ParticleSettings::Burst::Fields(RecordFields& fields) { fields("time", time)("count", count); }

void ParticleSettings::Fields(RecordFields& fields) {
    fields("duration", duration)("loops", loops)("delay", delay)("rate", rate)("bursts", bursts)("most", most);
    fields("life", life)("speed", speed)("size", size)("angle", angle)("spin", spin);
    fields("color", color)("otherColor", otherColor)("shape", shape)("shapeSize", shapeSize)("direction", direction);
    fields("gravity", gravity)("drag", drag)("stretch", stretch)("facesWay", facesWay);
    fields("sizeOverLife", sizeOverLife)("colorOverLife", colorOverLife);
    fields("sprites", sprites)("spriteRate", spriteRate)("adds", adds)("worldSpace", worldSpace)("warm", warm);
}

} // namespace Quillmont::Platform
