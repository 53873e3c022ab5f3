#pragma once
#include "game/debug/hud/HUDWidget.h"
#include <functional>
#include <span>

namespace Quillmont::Game {

/// What a tester has written into the fields of a plain panel.
class PanelInput {
public:
    PanelInput(std::span<const Platform::Ref<Platform::TextInput>> fields, int sign) : _fields(fields), _sign(sign) {}

    const std::string& Text(std::size_t field) const { return _fields[field]->Text(); }
    bool IsEmpty(std::size_t field) const { return Text(field).empty(); }
    /// As it stands there. What is no whole number ends the change at this place, with an error in the log.
    int Number(std::size_t field) const;
    /// With the sign of the button: how much is to be added.
    int Change(std::size_t field) const { return _sign * Number(field); }
    void Write(std::size_t field, std::string_view text) const { _fields[field]->SetText(text); }

private:
    std::span<const Platform::Ref<Platform::TextInput>> _fields;
    int _sign;
};

/// What a button does: a function of what was written, or of nothing. One that answers false has changed nothing, and
/// its panel stays.
class PanelAct {
public:
    template<class F>
    PanelAct(F act)
        : _act([act](const PanelInput& input) {
              if constexpr (!std::is_invocable_v<F, const PanelInput&>) return Run([&] { return act(); });
              else return Run([&] { return act(input); });
          }) {}
    bool operator()(const PanelInput& input) const { return _act(input); }

private:
    template<class F>
    static bool Run(F&& act) {
        if constexpr (std::is_void_v<std::invoke_result_t<F>>) return act(), true;
        else return act();
    }
    std::function<bool(const PanelInput&)> _act;
};

struct PanelButton {
    enum class EThen { CloseAll, Close, Stay };

    std::string_view caption;
    PanelAct act;
    EThen then = EThen::CloseAll;
    int sign = 1;
    bool (*isThere)() = nullptr; ///< when the panel comes
};

struct PanelField {
    std::string_view caption, text = "0";
    std::vector<PanelButton> buttons = {}; ///< beside it
    bool (*isThere)() = nullptr;           ///< else it is not seen when the panel comes, and stays as it is
};

/// Buttons of which one at most is chosen; pressed again it is not any more.
struct PanelChoice {
    std::vector<std::string_view> options = {};
    std::function<void(int)> choose = nullptr; ///< -1: none
    std::function<int()> chosen = nullptr;     ///< what holds, whatever was pressed; empty: what was pressed last
    bool endsWithPanel = false;                ///< its cross clears the choice
};

/// All of a panel that consists of texts, fields and buttons; Panels.h lists them.
struct PlainPanel {
    static constexpr float ONCE = -1, ALWAYS = 0;

    std::string_view name; ///< "LivesWidget"
    std::string_view title;
    std::function<std::string()> text = nullptr;
    float textEvery = ONCE; ///< seconds of game time until it is asked for again
    std::vector<PanelField> fields = {};
    std::vector<PanelButton> buttons = {};
    PanelChoice choice = {};
};

/// Shows a row of the list.
class PlainWidget final : public HUDWidget {
public:
    explicit PlainWidget(const PlainPanel& panel) : _row(panel) {}
    /// Null when the list has no such panel.
    static const PlainPanel* Find(std::string_view name);

private:
    void Initialize() override;
    void Draw() override;
    bool WantsFrames() const override { return _row.textEvery >= 0; }
    void Close() const override;

    void AddButtons(std::span<const PanelButton> buttons, Platform::Transform* row);
    void Press(const PanelButton& button);
    void AddOptions();
    void Choose(int option);
    void ShowText();

    const PlainPanel& _row;
    Platform::Ref<Platform::Label> _text;
    std::vector<Platform::Ref<Platform::TextInput>> _fields;
    std::vector<Platform::Ref<Platform::Button>> _options;
    int _chosen = -1;
    double _nextText = 0;
};

} // namespace Quillmont::Game
