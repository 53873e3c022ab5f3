/*
 * Fades and scales short texts in and out, each with its own sequence, so that different ones may
 * overlap.
 */
#include "game/ui/board/LevelPopupText.h"
#include "platform/scene/FieldCodecs.h"

namespace Quillmont::Game::M3 {

DECLARE_COMPONENT(LevelPopupText, Component) { type.Field("items", &LevelPopupText::_items); }

void LevelPopupText::Show(EText text, float time) {
    constexpr float SMALL = 0.4f, LARGE = 1.25f;
    CanvasGroup& group = *_items[text];
    Transform& transform = group.GetTransform();
    Sequence& show = _shows[text];
    // The old run must stop first, or it would go on changing the same group and could switch it
    // off in the middle of the new one.
    show.Kill();
    group.Owner().SetActive(true);
    group.alpha = 0;
    transform.SetLocalScale({SMALL, SMALL, 1});
    show = Sequence::Create();
    show.Append(Tweens::Fade(group, 1, 0.12f))
        .Join(Tweens::Scale(transform, 1, 0.32f).SetEase(EEase::OutBack))
        .AppendInterval(time)
        .Append(Tweens::Fade(group, 0, 0.22f).SetEase(EEase::InQuad))
        .Join(Tweens::Scale(transform, LARGE, 0.22f).SetEase(EEase::InQuad));
    show.OnComplete([object = Ref<SceneObject>(group.Owner())] {
        if (object) object->SetActive(false);
    });
}

void LevelPopupText::HideAll() {
    for (Sequence& show : _shows) show.Kill();
    // Stopping a run halfway leaves its object on, so each is switched off here.
    for (const auto& item : _items) item->Owner().SetActive(false);
}

} // namespace Quillmont::Game::M3
