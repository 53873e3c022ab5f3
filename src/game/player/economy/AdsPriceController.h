#pragma once
#include "game/player/PlayerSubcontroller.h"
#include "game/player/save/ServiceData.h"
#include <memory>

namespace Quillmont::Game {

struct BankLibItem;
struct DecorSkinLibItem;
struct MarketLibItem;
struct NpcSkinLibItem;

/// Things that are paid by watching ads, and how many were watched for each. The save holds those that have begun and
/// are not paid yet.
class AdsPriceController final : public PlayerSubcontroller {
public:
    /// What a window works with.
    class Transaction {
    public:
        int Price() const { return _state->price; }
        int WatchedAds() const { return _state->watchedAds; }
        bool Complete() const { return WatchedAds() == Price(); }
        bool AlmostComplete() const { return WatchedAds() + 1 == Price(); } ///< with the next ad
        void WatchAd();
        void Reset(int price);

    private:
        friend class AdsPriceController;
        Transaction(AdsPriceController& owner, std::shared_ptr<Save::AdTransaction> state, bool isTemporary)
            : _owner(&owner), _state(std::move(state)), _isTemporary(isTemporary) {}

        AdsPriceController* _owner;
        std::shared_ptr<Save::AdTransaction> _state;
        bool _isTemporary;
    };

    void ReloadData(Save::PlayerData& data) override;
    void Clear() override;
    void Init() override {}
    void Dispose() override { Clear(); }

    /// One that has begun keeps its price unless it is reset. What a temporary one counts is not saved.
    Transaction GetTransaction(const std::string& id, int price, bool reset = false, bool temporary = false);
    void RemoveTransaction(const std::string& id);

    static std::string GetId(const BankLibItem& pack);
    static std::string GetId(const MarketLibItem& item);
    static std::string GetId(int battlePassId, int number);
    static std::string GetId(const DecorSkinLibItem& skin);
    static std::string GetId(const NpcSkinLibItem& skin);

private:
    using State = std::shared_ptr<Save::AdTransaction>;

    State Find(const std::string& id) const;
    /// What everybody who works with this thing shares.
    State Share(const State& state);
    void Store(const Save::AdTransaction& state);
    void RemoveFromSave(const std::string& id);

    std::vector<Save::AdTransaction>* _saved = nullptr;
    std::vector<State> _known; ///< those in the save, and those that were reset
};

} // namespace Quillmont::Game
