/*
 * Holds three small debug panels: a frame counter, a warning and a wipe of the saved data. They
 * share no state and are made by the functions at the end. The counter works at each frame in
 * Draw, the warning only shows its text, and the wipe offers a way back before it removes the data
 * and restarts the game.
 */
#include "base/Random.h"
#include "base/Text.h"
#include "core/logging/Debug.h"
#include "game/debug/widgets/Widgets.h"
#include "game/player/Player.h"
#include "game/shell/IGameScreens.h"
#include "platform/assets/BundleCache.h"
#include "platform/files/Files.h"
#include "platform/loop/Time.h"

namespace Quillmont::Game {

using namespace Platform;

namespace {

/// Frames in a second, by the real time that they took.
class FpsWidget final : public HUDWidget {
    static constexpr float PERIOD = 0.5f; ///< of game time

    void Initialize() override {
        SetTitle("Frames per second");
        SetWidth(420);
        _fpsText = AddText("-");
        _next = Time::Now() + PERIOD;
    }
    bool WantsFrames() const override { return true; }
    void Draw() override {
        // A step of 0 would divide by zero. Each frame adds its own rate, so steps of 0.01 and
        // 0.04 seconds add 100 and 25 and show 62.5, the mean of the rates.
        if (Time::UnscaledStep() > 0) {
            _accum += 1 / Time::UnscaledStep();
            ++_frames;
        }
        // While the game stands still the shown number stays, but the frames above go on being
        // summed and count in the next result.
        if (_frames == 0 || Time::Scale() <= 0 || Time::Now() < _next) return;
        const float fps = _accum / static_cast<float>(_frames);
        _fpsText->SetText(Base::Format("{0:F1}", fps));
        // 30 is still green, while 10 is already red.
        _fpsText->SetColor(fps >= 30  ? Color{0, 1, 0, 1}
                           : fps > 10 ? Color{1, 0.92156863f, 0.015686275f, 1}
                                      : Color{1, 0, 0, 1});
        _accum = 0;
        _frames = 0;
        _next = Time::Now() + PERIOD;
    }

    Ref<Label> _fpsText;
    float _accum = 0;
    int _frames = 0;
    double _next = 0;
};

class WarningWidget final : public HUDWidget {
public:
    explicit WarningWidget(std::string text) : _text(std::move(text)) {}

private:
    void Initialize() override {
        SetTitle("!");
        SetText(_text);
    }
    // Adds another label at each call and replaces none.
    void SetText(const std::string& text) { AddText(text); }
    void Close() const override { Panel().Destroy(); } ///< it has no entry in the menu

    std::string _text;
};

/// Everything that the game has kept on this device goes.
class ClearDataWidget final : public HUDWidget {
    struct Words {
        const char *title, *description, *cancel, *apply;
    };
    void Initialize() override {
        constexpr float SELDOM = 0.01f;
        constexpr Words USUAL{"Clear all data", "The game begins anew, as on a new device.", "Cancel", "Clear"},
            ODD{"A bit tired today?", "A housekeeping plan", "No scrubbing", "Sparkling"};
        // A value under 0.01 picks the odd wording. The buttons do the same with either set.
        const Words& words = Base::Random::Shared().Value() < SELDOM ? ODD : USUAL;
        SetTitle(words.title);
        AddText(words.description);
        Transform& row = AddRow();
        AddButton(words.cancel, Bind(this, [this] { Close(); }), &row);
        AddButton(words.apply, Bind(this, &ClearDataWidget::OnApply), &row);
    }
    void OnApply() {
        CloseAll();
        Player::Get().RemoveAllData();
        bool isClean = true;
        // &= calls Clear for every bundle even after one has failed, and keeps the failure. With
        // no bundles the result stays true.
        for (const std::string& bundle : Files::List(BundleCache::Folder())) isClean &= BundleCache::Clear(bundle);
        Core::Debug::Log(isClean ? "DLC removal is successful" : "DLC removal failed");
        // Restarts after a failed removal too, since the player's data is already gone by then.
        IGameScreens::Get().DoSoftRestart(true, false);
    }
};

} // namespace

Widgets::Made Widgets::Fps() { return std::make_unique<FpsWidget>(); }
Widgets::Made Widgets::Warning(std::string text) { return std::make_unique<WarningWidget>(std::move(text)); }
Widgets::Made Widgets::ClearData() { return std::make_unique<ClearDataWidget>(); }

} // namespace Quillmont::Game
