#pragma once
#include "ui/framework/panels/BasePanel.h"
#include <array>

namespace Quillmont::Game {

/// Every panel that the HUD knows, in the order in which they are made and lie above each other.
enum class EHudPanel : std::uint8_t {
    Lives,
    HardCurrency,
    SoftCurrency,
    HubCurrency,
    Skins,
    Rotate,
    BodyParts,
    Settings,
    Menu,
    Selection,
    SelectionEnd,
    RightSide,
    LeftSide,
    LevelStart,
    Map,
    Quest,
    DecorPreviewBack,
    DecorPreviewTitle,
    LevelCondition,
    LevelBoost,
    LevelHider,
    ComplexHider,
    // Those of events and friends are made when they are first shown.
    MegaBoost,
    BPDecorSkin,
    BPDecorClose,
    BPTokenCurrency,
    Collection,
    FriendsFeed,
    COUNT,
};

/// A panel that says what is looked at.
class ITitledPanel {
public:
    virtual ~ITitledPanel() = default;
    /// Empty: what it always says.
    virtual void SetTitle(const std::string& title) = 0;
};

/// Panels are made by the names of their templates. A feature that does not exist has none: its panel is absent, and
/// whoever shows it is answered at once. So a new panel needs a template of the name that stands for it in the list,
/// whose root bears a component derived from `Ui::BasePanel`, and nothing else.
class HudPanels final {
public:
    /// All that the game's HUD needs, or only what follows `first`.
    explicit HudPanels(Platform::Transform& layer, EHudPanel first = EHudPanel::Lives);
    ~HudPanels();

    void Show(EHudPanel panel, Base::Action<> onDone = nullptr);
    void Hide(EHudPanel panel);
    /// Those around the board of a level.
    void ShowLevel(bool withMegaBoost);
    void HideLevel();
    /// Null when it is absent.
    Ui::BasePanel* At(EHudPanel panel) const { return _panels[Index(panel)].TryGet(); }
    template<class Panel>
    Panel* Find() const {
        for (const auto& panel : _panels)
            if (auto* found = dynamic_cast<Panel*>(panel.TryGet())) return found;
        return nullptr;
    }

private:
    static std::size_t Index(EHudPanel panel) { return static_cast<std::size_t>(panel); }
    void Make(EHudPanel panel);

    Platform::Ref<Platform::Transform> _layer;
    std::array<Platform::Ref<Ui::BasePanel>, static_cast<std::size_t>(EHudPanel::COUNT)> _panels;
};

} // namespace Quillmont::Game
