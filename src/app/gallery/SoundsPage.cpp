/*
 * Lays out one key for each named sound and plays the sound when its key is touched. A component
 * on each key makes an audio source, ties it to the button, and on every frame draws how far
 * playback has come as a bar. Names that end in "background" loop and can be stopped by a second
 * touch.
 */
#include "app/gallery/Cards.h"
#include "app/gallery/Gallery.h"
#include "app/gallery/Widgets.h"
#include "platform/assets/Assets.h"
#include "platform/audio/AudioSource.h"
#include "platform/ui/Button.h"
#include "platform/ui/Image.h"

namespace Quillmont::App {

using namespace Platform;

namespace {

constexpr std::string_view KEY =
    R"({"rect": {"size": [190, 96]}, "components": {"Button": {"face": "Face", "travel": 6}}, "children": [
    {"name": "Face", "rect": {"anchors": "stretch", "size": [0, 0]}, "components": {"Image": {"sprite": "frame-row", "mode": "Sliced"}}, "children": [
        {"name": "Sign", "rect": {"size": [52, 52], "position": [0, 6]}, "components": {"Image": {"sprite": "sign-sound", "color": "#b9783f"}}},
        {"name": "Played", "rect": {"anchors": "bottom-stretch", "position": [0, 20], "size": [-50, 10]}, "components": {"Image": {"color": "#ee5a52", "fill": 0}}}]}]})";

/// Plays its sound when it is touched, and shows how far it is.
class SoundKey final : public Component {
    COMPONENT(SoundKey)
public:
    // The object must already have a Button and a descendant called Played, as the text for a key
    // provides. Frames are asked for last, when both fields that OnFrame uses are set.
    void Load(const std::string& name, bool loops) {
        _source = Owner().Add<AudioSource>();
        _source->SetClip(Assets::Find<AudioClip>(name));
        _source->SetLoops(loops);
        _played = Owner().FindDescendant("Played")->Get<Image>();
        Owner().Get<Button>().clicked.Add(Base::Bind(this, [this] {
            // Only a loop is stopped by a touch. A short sound gets Play again even while it is
            // still playing.
            if (_source->IsPlaying() && _source->Loops()) _source->Stop();
            else _source->Play();
        }));
        WantFrames(true);
    }

private:
    void OnFrame() override {
        // Without a clip the length is 0, and the check below then keeps the bar empty instead of
        // dividing by it. At 1.5 into a clip of 6 the bar is a quarter full.
        const float length = _source->GetClip() ? _source->GetClip()->Length() : 0;
        _played->SetFill(length > 0 && _source->IsPlaying() ? _source->PlaybackTime() / length : 0);
    }

    Ref<AudioSource> _source;
    Ref<Image> _played;
};
DECLARE_COMPONENT(SoundKey, Component) {}

} // namespace

/// Touch a key to hear it; music goes on until it is touched again.
void SoundsPage(const GalleryStage& stage) {
    Cards cards(stage.canvas, {250, 172});
    // Each name is both the title of the card and the name under which the clip is looked up.
    for (const char* name : {"match_1",  "match_2",   "match_3",        "match_4",          "match_5",
                             "match_6",  "swap",      "gem_jump",       "rocket",           "bomb",
                             "bee",      "spinner_1", "boost_hammer",   "ice_destroy",      "duck_tap",
                             "coin_fly", "water_up",  "bubble_destroy", "level_background", "map_background",
                             "missing"})
        cards.Add(name, KEY).Add<SoundKey>().Load(name, std::string_view(name).ends_with("background"));
}

} // namespace Quillmont::App
