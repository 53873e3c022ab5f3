#pragma once
#include "game/player/economy/Drops.h"
#include "game/player/events/WithBundlesEventController.h"
#include "platform/scene/Template.h"

namespace Quillmont::Game {

struct BankLibItem;

/// Furniture for tokens. It begins with a short battle pass and ends with it. Levels hold the tokens, and for a while
/// each of them counts several times. With every third of the furniture a chest opens; the last one ends the event.
///
/// Its times follow the server's clock, and the device's until the server has answered.
class BattlePassDecorEventController final : public WithBundlesAndSaveEventController<Save::BattlePassDecorEventItem> {
public:
    static constexpr int MultiplierX2 = 2, MultiplierX3 = 3;
    using DecorItem = EventLibItem::BattlePassDecors;
    using TemplateRef = std::shared_ptr<Platform::Template>;

    BattlePassDecorEventController() : WithBundlesAndSaveEventController(EventType::BattlePassDecor) {}

    void Init() override;
    int Duration() const override;
    int GetLeftTime() const override;
    bool IsActive() const override;
    bool IsReadyToShow() const override;
    bool IsFinished() const override { return DerivedSaveItem() && DerivedSaveItem()->isFinished; }
    bool ShowWindow() const override;
    bool TryOn(int serverTime) override;
    bool TryOff(int serverTime) override;
    /// The short pass with this id runs, and the player has not been through its event.
    bool EventIsEnable(int battlePassId) const;

    // What tokens count.

    bool Isx2Multiplier() const { return x2MultiplierTimeLeft() > 0; }
    bool Isx3Multiplier() const { return x3MultiplierTimeLeft() > 0; }
    int x2MultiplierTimeLeft() const;
    int x3MultiplierTimeLeft() const;
    bool HasMultiplier() const { return Isx2Multiplier() || Isx3Multiplier(); }
    int Multiplier() const { return (Isx2Multiplier() ? MultiplierX2 : 1) * (Isx3Multiplier() ? MultiplierX3 : 1); }
    void SetMultipliers(int multiplier, int minutes); ///< adds to what is left of it
    void ChangeBPTokenMultipluier(const Drops::Items& multipliers);
    /// Of one token in a level that counts so many times.
    int GetTokenMultiplier(int levelMultiplier) const { return levelMultiplier * Multiplier(); }
    int GetCollectedTokensCount(int levelMultiplier) const; ///< of the level that is played
    void OnMultiplierBuy(const BankLibItem& pack);
    int BankItemBuyLockTime(int bankId) const; ///< seconds until it may be bought again

    // The furniture.

    std::vector<int> DecorsIds() const; ///< of its skins
    int DecorsCount() const { return static_cast<int>(Decors().size()); }
    int DecorsCollectCount() const { return DerivedSaveItem()->collectedDecorsCount; }
    int CentralDecor() const { return LibItem()->centralDecor; }
    const std::string& LibItemTitle() const { return LibItem()->title; }
    void SortDecors();                            ///< what the player lacks comes first
    const DecorItem* GetDecorBuyIndex(int index); ///< in that order; null behind the last one
    void OnDecorCollect();                        ///< the player has bought one
    void CheckCollectItems();                     ///< counts what he has

    // The chests.

    const std::vector<EventLibItem::Drop>& ChestsDrop() const { return LibItem()->arrayDrop; }
    int GettedChests() const { return DerivedSaveItem()->gettedChestsCount; }
    int OpenedChestsCount() const;
    bool CanGetChest() const;
    /// Gives the next one that has opened. Answers with what it held, and whether that was the last.
    void TryTakeChests(Base::Action<std::optional<Drops>, bool> onDone);
    bool CheckFinishEvent();

    int DialogId() const { return LibItem()->event.dialog; }
    bool DialogShowed() const { return DerivedSaveItem()->dialogShowed; }
    void SetDialogShowed(bool isShown);
    /// It can be seen, and somebody has told of it.
    bool IsKnown() const { return IsReadyToShow() && (DialogId() == 0 || DialogShowed()); }

    // Null where there is none.

    TemplateRef GetDecor(int number) const;
    TemplateRef GetDecor(int number, bool isVertical) const;
    Picture GetDropItemDecorSprite() const { return ArtSprite("decorInItem"); }
    Picture GetPrizeItemDecorSprite() const { return ArtSprite("decorSkinInPrizeItem"); }

    // What its window remembers.

    float BeforePreviewScrollPosition = -1; ///< while the player looks at a thing in its place; -1 for none
    bool ShowedMainWindow = false;
    bool NeedToShowEventWindowAfterBuy = false;

protected:
    Save::BattlePassDecorEventItem& Record(Save::PlayerData& data) const override;
    bool TurnOnEvent() override;
    void ResetSaveData() override;

private:
    const std::vector<DecorItem>& Decors() const { return LibItem()->event.decors; }
    EventLibItem* FindLibItem();
    EventLibItem* TrySetItem();
    void TryFindCurrentEvent();
    bool IsOver(int itemId) const;
    void OweChests();

    std::vector<const DecorItem*> _sortedDecors;
};

} // namespace Quillmont::Game
