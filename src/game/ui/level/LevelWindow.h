#pragma once
#include "game/services/ads/GameAdsController.h"
#include "game/shell/StartLevelEventData.h"
#include "game/ui/level/ChooseBoostPanel.h"
#include "game/ui/level/LevelGoals.h"
#include "game/ui/level/LevelMultipliers.h"
#include "game/ui/level/MegaBoostReminder.h"
#include "game/ui/level/WindowCounters.h"
#include "ui/framework/buttons/IconButton.h"
#include "ui/framework/buttons/TextButtons.h"

namespace Quillmont::Game {

/// What the windows have in common from which a level begins: what there is to do, the boosts to take along, and one
/// more of them for an advertisement.
class LevelWindow : public Ui::Window, public IStartLevelWindow {
    COMPONENT(LevelWindow)
public:
    const LevelLibItem* Level() const { return _level; }
    const ChooseBoostPanel& Boosts() const { return *_boostPanel; }
    Ui::BaseButton& GetStartButton() const { return *_startButton; }
    Ui::BaseButton& GetAdvWatchButton() const { return *_advWatchButton; }
    Ui::BaseButton* GetCloseButton() const { return Dummy().closeButton.TryGet(); }

protected:
    struct Place {
        EAdsPlace ads;
        std::string_view tag; ///< for the shop and for reports
        bool adNeedsLife;
        bool adEndsChain; ///< what else was to come before the HUD waits for another time
    };
    explicit LevelWindow(Place place) : _place(place) {}

    void LoadLevel(const LevelLibItem& level, const ChooseBoostButton::Mode& mode);
    void SetStartText(const std::string& text) { _startButton->SetText(text); }
    const ChooseBoostButton::Mode& Mode() const { return _mode; }
    /// A lesson gives these away.
    void SetInfiniteBoosts(std::vector<int> ids);

    /// All that the player has chosen here.
    StartLevelEventData StartData();
    virtual void Begin() = 0;

    void AttachListeners() override;
    void PrepareForAnimation() override;
    void BeginShow() override;
    void ClearOnDestroy(bool restart) override;

private:
    /// A ribbon and what is written on it.
    struct Design {
        std::shared_ptr<const Platform::Sprite> band, tail;
        std::shared_ptr<const Platform::Sprite> plate; ///< behind the word for how hard the level is
        std::shared_ptr<const Platform::Material> letters;
        void Fields(Platform::RecordFields& f);
    };
    const Design& DesignFor(LevelDifficulty difficulty) const;
    void ShowEvents();
    void SetAdOffer();
    const BoostLibItem* BoostForAd();
    void OnStartClick(Ui::BaseButton&) { Begin(); }
    void OnAdvWatchClick(Ui::BaseButton&);
    void OnAdDone(const ShowAdResult& result);
    void OnBoostClick(const BoostLibItem& boost);

    Place _place;
    Platform::Ref<Ui::SimpleTextButton> _startButton;
    Platform::Ref<Ui::IconButton> _advWatchButton;
    Platform::Ref<ChooseBoostPanel> _boostPanel;
    Platform::Ref<LevelGoalsPanel> _goals;
    Platform::Ref<Platform::SceneObject> _bonusPanel; ///< in place of the goals: it only pays
    Platform::Ref<LevelMultipliers> _multipliers;
    Platform::Ref<MegaBoostLevelWindowReminder> _megaBoostReminder;
    Platform::Ref<WindowCounters> _counters;
    Platform::Ref<Platform::SceneObject> _events, _stickerPanel, _gachaPanel;
    Platform::Ref<Platform::Image> _sticker; ///< missing where nothing is said of it
    Platform::Ref<Platform::Label> _gachaCounter;
    Platform::Ref<Platform::Image> _ribbonBand, _ribbonLeft, _ribbonRight;
    Design _regular, _medium, _hard, _bonus;

    const LevelLibItem* _level = nullptr;
    ChooseBoostButton::Mode _mode;
    std::vector<int> _infiniteBoostIds;
    const BoostLibItem* _randomBoostForAdv = nullptr;
    std::optional<Drops> _advDrop; ///< that reports name
};

} // namespace Quillmont::Game
