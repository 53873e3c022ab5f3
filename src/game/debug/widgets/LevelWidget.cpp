/*
 * A widget that sets the player's next level, opens a level by id, or ends the one being played.
 * Setting goes by place in the level order and restarts the game softly; opening goes by id within
 * the type picked with the arrows. Each action closes the debug windows once it has gone through,
 * whereas unusable input ends it earlier.
 */
#include "base/Text.h"
#include "game/debug/widgets/Widgets.h"
#include "game/match3/screen/Match3Screen.h"
#include "game/player/Player.h"
#include "game/player/library/LevelLibraries.h"
#include "game/shell/IGameScreens.h"
#include "game/shell/windows/LevelWindows.h"

namespace Quillmont::Game {

using namespace Platform;

namespace {

// Text that is no whole number throws, which ends the calling handler before it has changed
// anything.
int NumberOf(const TextInput& field) {
    if (const auto number = Base::ParseInt(field.Text())) return *number;
    throw Base::Error("no whole number: \"" + field.Text() + "\"");
}

/// To any level, and out of the one that is played.
class LevelWidget final : public HUDWidget {
    // The highest type index; Step() wraps around after it.
    static constexpr int typeMax = 1;

    void Initialize() override {
        SetTitle("Levels");
        Transform& setRow = AddRow();
        _inputSetLevelField = AddField("Next one", "", &setRow);
        AddButton("Set", Bind(this, &LevelWidget::OnSetLevelApply), &setRow);
        Transform& startRow = AddRow();
        _inputStartLevelField = AddField("Play id", "", &startRow);
        AddButton("Open", Bind(this, &LevelWidget::OnStartLevelApply), &startRow);
        Transform& typeRow = AddRow();
        AddButton("<", Bind(this, [this] { Step(-1); }), &typeRow);
        _typeText = AddText("", &typeRow);
        AddButton(">", Bind(this, [this] { Step(1); }), &typeRow);
        // Moves nowhere, but fills the label, which was created empty.
        Step(0);
        // Finish() needs a round to act on, so its two buttons exist only if a loaded match-3
        // screen was there when the widget was built.
        if (!M3::Match3Screen::TryGet() || !M3::Match3Screen::Get().IsLoaded()) return;
        Transform& finishRow = AddRow();
        AddButton("Win", Bind(this, [this] { Finish(Match3::InputActionId::DBG_WIN); }), &finishRow);
        AddButton("Lose", Bind(this, [this] { Finish(Match3::InputActionId::DBG_LOSE); }), &finishRow);
    }

    void Step(int way) {
        // Adding typeMax + 1 keeps the left side from going negative, since % in C++ keeps the
        // sign: from 0, a step of -1 gives (0 - 1 + 2) % 2 = 1.
        _currentType = (_currentType + way + typeMax + 1) % (typeMax + 1);
        _typeText->SetText(_currentType == 0 ? "Обычный" : "Ивентовый");
    }
    void OnSetLevelApply() {
        const auto& levels = LevelLibrary::Get().LevelsByOrder();
        const int place = NumberOf(*_inputSetLevelField);
        // The place counts from 0. The negative case has to be ruled out first, because the cast
        // would turn it into a huge index.
        if (place < 0 || static_cast<std::size_t>(place) >= levels.size())
            throw Base::Error(Base::Format("there is no level {0}", place));
        const LevelLibItem* level = levels[static_cast<std::size_t>(place)];
        if (!level) return;
        // The level's own order is stored, not the place typed in. This must precede the restart,
        // which is to begin with the new level.
        Player::Get().SetLevel(static_cast<std::uint32_t>(level->order));
        CloseAll();
        IGameScreens::Get().DoSoftRestart(false, false);
    }
    void OnStartLevelApply() {
        // The index is cast directly, so its values have to match those of LevelLibraryType.
        const auto type = static_cast<LevelLibraryType>(_currentType);
        const LevelLibItem* level = GlobalLevelLibrary::GetItem(NumberOf(*_inputStartLevelField), type);
        if (!level) return;
        OpenStartLevelWindow("LevelWidget : OnStartLevelApply", level, nullptr, true, nullptr, true);
        CloseAll();
    }
    void Finish(int action) {
        M3::Match3Screen::Get().Round().TryTriggerInputAction({.id = action});
        CloseAll();
    }

    Ref<TextInput> _inputSetLevelField, _inputStartLevelField;
    Ref<Label> _typeText;
    int _currentType = 0; ///< 0 is the story's levels, 1 those of events
};

} // namespace

Widgets::Made Widgets::Level() { return std::make_unique<LevelWidget>(); }

} // namespace Quillmont::Game
