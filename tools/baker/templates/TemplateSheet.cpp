/*
 * Films templates into strips of five pictures spread over the length of a state or effect.
 * FilmTemplates chooses what to play, FilmWhole widens the view until the motion fits, and Film
 * plays it once in a fresh Studio.
 */
#include "baker/templates/TemplateSheet.h"
#include "baker/templates/Studio.h"
#include "platform/animation/Animator.h"
#include "platform/assets/Assets.h"
#include "platform/scene/Template.h"
#include <algorithm>

namespace Quillmont::Bake {

using namespace Platform;

namespace {

constexpr int SIDE = 132, FRAMES = 5;

// Compares four lines, two pixels in from each side, with the colour of the corner pixel, which is
// taken to be bare ground.
bool TouchesEdge(const Picture& picture) {
    const std::uint32_t ground = picture.Row(0)[0];
    for (int i = 0; i < SIDE; ++i)
        for (const std::uint32_t pixel :
             {picture.Row(2)[i], picture.Row(SIDE - 3)[i], picture.Row(i)[2], picture.Row(i)[SIDE - 3]})
            if (pixel != ground) return true;
    return false;
}

/// `seconds` of one state, or of an effect when it has no name; false when it does not fit into the view.
bool Film(const Template& made, const std::string& state, float seconds, float view, Picture& strip) {
    Studio studio(SIDE, SIDE, view);
    // What lies in a canvas counts in pixels.
    SceneObject& ground = SceneObject::Create("Ground");
    if (made.Prototype().TryRect()) ground.GetTransform().SetLocalScale({0.01f, 0.01f, 1});
    SceneObject& object = made.Instantiate(&ground.GetTransform());
    // The instance is switched on by hand, for a template may be stored switched off.
    object.SetActive(true);
    if (!state.empty()) object.Get<Animator>().Play(state, 0);
    // Five pictures of 132 pixels with a gap of one between them: 133 * 5 - 1 = 664.
    strip = Picture((SIDE + 1) * FRAMES - 1, SIDE);
    bool fits = true;
    for (int frame = 0; frame < FRAMES; ++frame) {
        // Photograph runs one frame itself, so about that much is taken off. For one second: 0.25
        // - 0.016 makes 14 steps, and with the picture's own frame 15, a quarter of a second.
        if (frame > 0) studio.Run(std::max(0.f, seconds / (FRAMES - 1) - 0.016f));
        const Picture picture = studio.Photograph();
        fits = fits && !TouchesEdge(picture);
        strip.DrawOver(picture, frame * (SIDE + 1), 0);
    }
    return fits;
}

Picture FilmWhole(const Template& made, const std::string& state, float seconds) {
    Picture strip;
    // Tries views of 1.3, 2.21, 3.76, 6.39 and 10.86 units and stops at the first that fits. If
    // none does, the strip of the widest is kept.
    for (float view = 1.3f; view < 14 && !Film(made, state, seconds, view, strip);) view *= 1.7f;
    return strip;
}

} // namespace

std::vector<std::pair<Picture, std::string>> FilmTemplates(const std::vector<std::string>& names) {
    std::vector<std::pair<Picture, std::string>> strips;
    for (const std::string& name : names) {
        const auto made = Assets::Get<Template>(name);
        const auto* animator = made->Prototype().Find<Animator>();
        // Whatever is stored switched off or has no controller is filmed as an effect, for one
        // second and without choosing a state.
        if (!made->Prototype().IsActive() || !animator || !animator->Controller()) {
            strips.emplace_back(FilmWhole(*made, "", 1), name);
            continue;
        }
        for (const AnimatorState& state : animator->Controller()->states)
            if (state.clip)
                strips.emplace_back(FilmWhole(*made, state.name, state.clip->length / state.speed),
                                    name + " " + state.name);
    }
    return strips;
}

} // namespace Quillmont::Bake
