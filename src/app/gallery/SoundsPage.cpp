#include "app/gallery/Exhibits.h"
#include "platform/assets/Assets.h"
#include "platform/audio/AudioSource.h"
#include "platform/draw/Camera.h"
#include "platform/input/Input.h"
#include "platform/scene/Scene.h"
#include "platform/tween/Tween.h"

namespace Quillmont::App {

using namespace Platform;

namespace {

constexpr Vec2 KEY{230, 120};

/// A key that plays its sound when it is touched, and shows how far it is.
class SoundKey final : public Component {
    COMPONENT(SoundKey)
public:
    void Load(const std::string& name, bool loops) {
        _source = Owner().Add<AudioSource>();
        _source->SetClip(Assets::Find<AudioClip>(name));
        _source->SetLoops(loops);
        _key = AddPicture(GetTransform(), "white", {});
        _bar = AddPicture(GetTransform(), "white", {0, -KEY.y / 2});
        _bar->SetColor(ParseHtmlColor("#ffb35c"));
        AddCaption(GetTransform(), name, {});
        for (const auto& box : {_key, _bar}) box->SetMode(ESpriteMode::Sliced);
    }

private:
    void OnAwake() override { WantFrames(true); }
    void OnFrame() override {
        if (Input::ButtonWentDown() && IsTouched()) Press();
        const float length = _source->GetClip() ? _source->GetClip()->Length() : 0;
        _bar->SetSize(Vec2{length > 0 ? KEY.x * _source->PlaybackTime() / length : 0, 8} / Sprite::PIXELS_PER_UNIT);
        _key->SetSize(KEY / Sprite::PIXELS_PER_UNIT);
        _key->SetColor(ParseHtmlColor(_source->IsPlaying() ? "#3fae4a" : "#9a5532"));
    }
    bool IsTouched() const {
        const Vec3 touch = Scenes::FindComponent<Camera>()->ScreenToWorld(Input::PointerPosition());
        const Vec3 place = GetTransform().ToLocalPoint(touch);
        return std::abs(place.x) < KEY.x / 2 && std::abs(place.y) < KEY.y / 2;
    }
    void Press() {
        if (_source->IsPlaying() && _source->Loops()) return _source->Stop();
        _source->Play();
        Tweens::KillTarget(GetTransform(), true);
        Tweens::PunchScale(GetTransform(), {0.12f, 0.12f, 0}, 0.25f);
    }

    Ref<AudioSource> _source;
    Ref<SpriteRenderer> _key, _bar;
};
DECLARE_COMPONENT(SoundKey, Component) {}

} // namespace

/// Touch a key to hear it; music goes on until it is touched again.
void SoundsPage(const GalleryStage& stage) {
    const char* const names[] = {"match_1",  "match_2",   "match_3",        "match_4",          "match_5",
                                 "match_6",  "swap",      "gem_jump",       "rocket",           "bomb",
                                 "bee",      "spinner_1", "boost_hammer",   "ice_destroy",      "duck_tap",
                                 "coin_fly", "water_up",  "bubble_destroy", "level_background", "map_background",
                                 "missing"};
    for (std::size_t i = 0; i < std::size(names); ++i) {
        SceneObject& key = SceneObject::Create(names[i], &stage.canvas);
        key.GetTransform().SetLocalPosition(
            {static_cast<float>(i % 4) * 255 - 382, 750 - static_cast<float>(i / 4) * 150});
        key.Add<SoundKey>().Load(names[i], std::string_view(names[i]).ends_with("background"));
    }
}

} // namespace Quillmont::App
