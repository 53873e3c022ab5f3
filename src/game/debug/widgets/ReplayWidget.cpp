/*
 * Builds a debug panel that turns the current match-3 round into a replay code and starts a level
 * from such a code. The code field is what the buttons share: Get and Paste write it, while Copy,
 * Check and Play read it, the last two decoding it anew at each press. Beside it stand a level id
 * and a kind of library, which Get and Check fill from the replay and which can be changed by hand
 * before Play. Answers appear in a message line that Draw clears when its time is up.
 */
#include "base/Text.h"
#include "core/logging/Debug.h"
#include "engine/core/M3Exception.h"
#include "engine/core/ReplayText.h"
#include "game/debug/widgets/Widgets.h"
#include "game/match3/screen/Match3Screen.h"
#include "game/player/library/LevelLibraries.h"
#include "game/shell/IGameScreens.h"
#include "game/shell/ScreenNames.h"
#include "game/shell/windows/LevelWindows.h"
#include "platform/device/Clipboard.h"
#include "platform/device/Outside.h"
#include "platform/loop/Time.h"

namespace Quillmont::Game {

using namespace Platform;

namespace {

constexpr int EVENT_LEVELS = 2; ///< as replays name their library

/// "lvl:12, lib:1, ...": all that decides how the replay goes, in one line.
std::string Summary(const Match3::Replay& replay) {
    const auto yes = [](bool is) { return is ? "Y" : "N"; };
    // Boosts of type None are empty places, so a list with nothing else in it gives N.
    const bool hasBoosts = std::ranges::any_of(
        replay.startBoostsInfos, [](const auto& boost) { return boost.type != Match3::EStartAndFailBoostsType::None; });
    const auto& actions = replay.inputActionLogItems;
    // The length is the time of the last action divided by 1000: 95000 gives "95s". Without
    // actions there is no last element to read, hence the plain "0".
    const std::string time = actions.empty() ? "0" : Base::ToText(actions.back().time / 1000) + "s";
    return Base::Format("lvl:{0}, lib:{1}, seed:{2}, bsts:{3}, strk:{4}, ovr:{5}, acts:{6}, t:{7}", replay.levelId,
                        replay.levelLib, replay.randomSeed, yes(hasBoosts), yes(!replay.winStreakStartBonuses.empty()),
                        yes(!replay.genColorWeightOverrides.empty() || replay.turnCountOverride > 0), actions.size(),
                        time);
}

/// Takes the replay of the level that is played, hands it on, and plays one back.
class ReplayWidget final : public HUDWidget {
    void Initialize() override {
        SetTitle("Replay");
        _codeInputField = AddField("Code");
        Transform& codes = AddRow();
        AddButton("Get", Bind(this, &ReplayWidget::OnGetReplayBtnClick), &codes);
        AddButton("Copy", Bind(this, &ReplayWidget::OnCopyCodeBtnClick), &codes);
        AddButton("Paste", Bind(this, &ReplayWidget::OnPasteCodeBtnClick), &codes);
        AddButton("Check", Bind(this, &ReplayWidget::OnCheckCodeBtnClick), &codes);
        Transform& level = AddRow();
        _levelIdInputField = AddField("Level", "0", &level);
        _levelIdInputField->changed.Add(Bind(this, [this](const std::string&) { OnLevelIdInputFieldValueChanged(); }));
        _levelLibBtn = AddButton("", Bind(this, &ReplayWidget::OnLevelLibBtnClick), &level);
        AddButton("Play", Bind(this, &ReplayWidget::OnExecuteReplayBtnClick), &AddRow());
        _messageText = AddText();
        // Comes last because it needs the level field and the library button made above, and gives
        // that button its caption.
        UpdateLevelInfo();
    }
    bool WantsFrames() const override { return true; }
    void Draw() override {
        // HideMessage sets the end to 0, so the text is cleared once and not again at each frame.
        if (_messageEnd > 0 && Time::UnscaledNow() >= _messageEnd) HideMessage();
    }

    // The level.

    static const char* GetLevelLibTitle(LevelLibraryType type) {
        switch (type) {
        case LevelLibraryType::Usual:
            return "Обычный";
        case LevelLibraryType::Event:
            return "Ивентовый";
        }
        // Reached only with a value outside the two cases, where the function would otherwise end
        // without a result.
        throw Base::Error("there is no such library of levels");
    }
    void UpdateLevelInfo() {
        // Blue means that nobody has changed the level by hand since it was last filled in, black
        // that somebody has. The id and the library share one mode, so changing either turns both
        // black.
        const Color color = _autoDetectLevelMode ? Color{0, 0, 0.6f, 1} : Color{0, 0, 0, 1};
        _levelIdInputField->Owner().FindDescendant("Text")->Get<Label>().SetColor(color);
        _levelLibBtn->Owner().FindChild("Text")->Get<Label>().SetColor(color);
        SetCaption(*_levelLibBtn, GetLevelLibTitle(_levelLibraryType));
    }
    void TryAutoDetectLevelInfo(const Match3::Replay& replay) {
        // A change raised by SetText is not typing. The flag makes OnLevelIdInputFieldValueChanged
        // ignore it, which would otherwise switch the automatic mode off.
        _skipLevelIdInputFieldEvents = true;
        _levelIdInputField->SetText(Base::ToText(replay.levelId));
        _skipLevelIdInputFieldEvents = false;
        _autoDetectLevelMode = true;
        // Library 2 becomes Event, and any other number Usual.
        _levelLibraryType = replay.levelLib == EVENT_LEVELS ? LevelLibraryType::Event : LevelLibraryType::Usual;
        UpdateLevelInfo();
    }
    void OnLevelIdInputFieldValueChanged() {
        if (_skipLevelIdInputFieldEvents) return;
        _autoDetectLevelMode = false;
        UpdateLevelInfo();
    }
    void OnLevelLibBtnClick() {
        using enum LevelLibraryType;
        // Choosing the library counts as a change by hand, just like typing an id.
        _autoDetectLevelMode = false;
        _levelLibraryType = _levelLibraryType == Usual ? Event : Usual;
        UpdateLevelInfo();
    }

    // The replay.

    void OnGetReplayBtnClick() {
        const auto* screen = M3::Match3Screen::TryGet();
        // Outside a loaded match-3 screen a default Replay is taken instead. A seed of 0 is
        // treated as having no round, so past the next test the code can be asked from the round.
        const Match3::Replay replay =
            screen && screen->IsLoaded() ? M3::Match3Screen::Get().Round().GetReplay() : Match3::Replay();
        if (replay.randomSeed == 0) return ShowError("Получить реплей можно только\nнаходясь на экране матч3!");
        const std::string code = M3::Match3Screen::Get().Round().GetEncodedReplay();
        _codeInputField->SetText(code);
        Core::Debug::Log("M3 Info\nLevel: " + Match3Core::M3Exception::CurrentContext().currentLevelInfo +
                         "\nReplay: " + code);
        TryAutoDetectLevelInfo(replay);
    }
    // A null result means that the reason is already on the screen, so callers just return. The
    // decoder fills the object made here, and after a fault that object is dropped.
    std::shared_ptr<const Match3::Replay> TryGetReplayWithCheck() {
        // ShowError returns nothing; the comma lets one statement show the message and return
        // null.
        if (_codeInputField->Text().empty()) return ShowError("Не вставлен код реплея!"), nullptr;
        auto replay = std::make_shared<Match3::Replay>();
        const auto fault = Match3::TryLoadReplayFromString(_codeInputField->Text(), *replay);
        if (fault == Match3::EDecodeErrorType::None) return replay;
        ShowError("Не удалось распознать код реплея!\n" + std::string(Match3::ErrorToDebugString(fault)));
        return nullptr;
    }
    void OnCheckCodeBtnClick() {
        // The summary takes longer to read than an error, which stays for 3 seconds.
        constexpr float LONG = 10;
        const auto replay = TryGetReplayWithCheck();
        if (!replay) return;
        ShowMessage(Summary(*replay), {1, 0.92156863f, 0.015686275f, 1}, LONG);
        TryAutoDetectLevelInfo(*replay);
    }
    void OnCopyCodeBtnClick() {
        if (_codeInputField->Text().empty()) return;
        Outside::Get().PushToClipboard(_codeInputField->Text());
        ShowHint("Скопировано в буфер обмена");
    }
    void OnPasteCodeBtnClick() {
        const std::string text = Clipboard::Text();
        if (text.empty()) return ShowError("Буфер обмена пуст!");
        // A quick look at the first letter before the field is overwritten, so unrelated text does
        // not replace a code that is already there. The real decoding follows in
        // OnCheckCodeBtnClick, after the field has been set, so a damaged code beginning with R
        // does replace the old one.
        if (!text.starts_with('R')) return ShowError("В буфере обмена что-то не то!");
        _codeInputField->SetText(text);
        OnCheckCodeBtnClick();
    }
    void OnExecuteReplayBtnClick() {
        // The screens may not exist yet, which is answered like being on the wrong one.
        const BaseScreen* screen = IGameScreens::TryGet() ? IGameScreens::Get().CurrentScreen() : nullptr;
        if (!screen || !ScreenNames::IsMain(screen->Name()))
            return ShowError("Запуск реплея возможен только\nна одном из 'главных' экранов");
        const auto replay = TryGetReplayWithCheck();
        if (!replay) return;
        // The level comes from the fields, not from the replay. With a replay of level 12 and 15
        // typed in, level 15 is looked up and opened with that replay. A code typed in without
        // Check leaves the id and the library as they were.
        const auto id = Base::ParseInt(_levelIdInputField->Text());
        if (!id) throw Base::Error("no whole number: \"" + _levelIdInputField->Text() + "\"");
        const LevelLibItem* level = GlobalLevelLibrary::GetItem(*id, _levelLibraryType);
        if (!level) return ShowError(Base::Format("Нужный уровень не найден!\nid = {0}", *id));
        // The replay is shared, so the window may keep it after CloseAll has closed the panels.
        OpenStartLevelWindow("ReplayWidget : OnExecuteReplayBtnClick", level, nullptr, true, replay, true);
        CloseAll();
    }

    // What it answers, for some seconds of real time.

    void ShowMessage(const std::string& text, Color color, float seconds) {
        _messageText->SetText(text);
        _messageText->SetColor(color);
        // Counted anew for each message, so one that replaces another gets its full time: a hint
        // at second 5 ends at 6, whatever was shown before.
        _messageEnd = Time::UnscaledNow() + seconds;
    }
    void ShowError(const std::string& text) { ShowMessage(text, {1, 0.5f, 0.5f, 1}, 3); }
    void ShowHint(const std::string& text) { ShowMessage(text, {0.5f, 0.5f, 1, 1}, 1); }
    void HideMessage() {
        _messageText->SetText("");
        _messageEnd = 0;
    }

    Ref<TextInput> _codeInputField, _levelIdInputField;
    Ref<Button> _levelLibBtn;
    Ref<Label> _messageText;
    LevelLibraryType _levelLibraryType = LevelLibraryType::Usual;
    // The automatic mode is on at first, as nothing has been changed by hand yet.
    bool _autoDetectLevelMode = true, _skipLevelIdInputFieldEvents = false;
    double _messageEnd = 0; ///< 0: there is none
};

} // namespace

Widgets::Made Widgets::Replay() { return std::make_unique<ReplayWidget>(); }

} // namespace Quillmont::Game
