#pragma once
#include "game/meta/home/SkinPanelItem.h"
#include "game/shell/MainScreen.h"
#include "platform/ui/ScrollView.h"
#include "ui/framework/panels/Panel.h"

namespace Quillmont::Game {

/// The strip in which players choose a look: of a thing in a place, or of a part of somebody's body. It tells which one
/// is looked at and which one is kept. The back key does not close it.
class SkinsPanel final : public Ui::OverlayPanel, public Base::Instance<SkinsPanel> {
    COMPONENT(SkinsPanel)
public:
    using Done = Base::Action<>;

    SkinsPanel();

    /// An item was tapped; whoever hears it calls back when the look is shown.
    Base::Event<SkinPanelItem&, Done> OnSkinClick;
    Base::Event<SkinPanelItem&> OnSkinAccept;
    Base::Event<> ReadyForInteractionEvent;
    bool IsReadyForInteraction() const { return _isReady; }

    // What is offered; show the panel afterwards.

    void Load(const NpcLibItem& npc, int bodyPartId, MainScreenType mainSceneType, const NpcSkinLibItem* initialSkin);
    void Load(const std::vector<const NpcSkinLibItem*>& skins, MainScreenType mainSceneType);
    void Load(SceneDecor& currentDecor, const QuestLibItem* hubQuest);

    static bool CanShowAds(bool now);
    static bool NpcSkinFilter(const NpcSkinLibItem& skin, bool canShowAds);
    /// Free ones first, then what is owned, then what costs something.
    template<class Skin>
    static std::vector<const Skin*> SortSkins(std::vector<const Skin*> skins) {
        std::stable_sort(skins.begin(), skins.end(),
                         [](const Skin* a, const Skin* b) { return SkinScore(*a) < SkinScore(*b); });
        return skins;
    }

    void ScrollToItem(const SkinPanelItem& item, Done onDone) { ScrollTo(item, 0.5f, std::move(onDone)); }
    SkinPanelItem* GetItemById(int id) const; ///< of clothes
    const std::vector<Platform::Ref<SkinPanelItem>>& Items() const { return _items; }
    void PreventDoubleClearing();
    void Close() override {}

protected:
    void PerformInit() override;
    void PerformBeforeShow() override;
    void PerformAfterShow() override;
    void PerformBeforeHide() override { _isReady = false; }
    void PerformAfterHide() override;

private:
    class SkinsPanelAnimator;

    static int SkinScore(const Game::SkinLibItem& skin);
    void TakePlace();
    void Begin(MainScreenType type);
    void ClearItems();
    SkinPanelItem& AddItem();
    void LoadNpcSkins(const std::vector<const NpcSkinLibItem*>& skins, const NpcSkinLibItem* initialSkin);
    /// Reports count the films that could be watched.
    template<class Skin>
    void ReportFilms(const std::vector<const Skin*>& skins) const {
        if (std::ranges::any_of(skins, &Skin::IsAvailableAds)) ReportFilms();
    }
    void ReportFilms() const;
    void Choose(SkinPanelItem* initial);
    void ShowSoon(SkinPanelItem& item);
    void OnItemTapped(SkinPanelItem& item);
    void SetItemsTappable(bool isTappable) { _isTappable = isTappable; }
    void Accept(SkinPanelItem& item);
    void WatchAds(Done onWatched);
    std::string GetAdsPlace() const;
    void ScrollTo(const SkinPanelItem& item, float seconds, const Done& onDone);

    std::shared_ptr<const Platform::Template> _itemTemplate;
    Platform::Ref<Platform::ScrollView> _scrollRect;
    Platform::Ref<Platform::UiRect> _place, _shelf;
    float _verticalScale = 1, _horizontalScale = 1; ///< wide screens have less room above it
    std::vector<Platform::Ref<SkinPanelItem>> _items;
    Platform::Ref<SkinPanelItem> _selectedItem;
    MainScreenType _currentMainSceneType = MainScreenType::Location;
    bool _dontClear = false, _isReady = false;
    bool _isTappable = true; ///< not while somebody shows what was tapped, or a film
    Base::Subscription _screenChanged;
};

} // namespace Quillmont::Game
