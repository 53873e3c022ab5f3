#pragma once
#include "game/passes/BattlePassDropItem.h"

namespace Quillmont::Game {

/// A bubble that points at a reward: it shows what a chest holds, or says why something stays shut.
class BattlePassWindowHelpPanel final : public Platform::Component {
    COMPONENT(BattlePassWindowHelpPanel)
public:
    void ShowDrop(const BattlePassDropItem& item);
    void ShowText(const BattlePassDropItem& item, const std::string& text);
    void Hide();

protected:
    void OnDestroyed() override { _sequence.Kill(); }

private:
    void Clear();
    void Show(const Platform::UiRect& target);

    std::shared_ptr<Platform::Template> _dropItem;
    Platform::Ref<Platform::Transform> _dropLayout1, _dropLayout2;
    Platform::Ref<Platform::Label> _text;
    Platform::Ref<Platform::UiRect> _bg, _topArrow, _bottomArrow;
    Platform::Ref<Platform::CanvasGroup> _canvas;
    Platform::Sequence _sequence;
};

} // namespace Quillmont::Game
