/*
 * Fills an empty library with offers drawn at random, together with the skins, bundles, market
 * gifts and groups that they refer to. The constructor does all of it, and Take hands the library
 * over. Every value that varies comes through Upto from the caller's generator, so the order of
 * the calls is part of the result: a draw added in the middle shifts what a seed gives after it.
 */
#include "game/debug/play/RandomShop.h"
#include "game/debug/play/EmptyLibrary.h"
#include "game/player/offers/SpecialOffersController.h"

namespace Quillmont::Game {
namespace {

constexpr int HOUR = 3600;
constexpr int PASSES = 3;

DropData Money(int count) {
    DropData drop;
    drop.id = DropItem::CURRENCY_DROP;
    drop.data.currency = {{.currencyID = 2, .count = count}};
    return drop;
}
DropData Furniture() {
    DropData drop;
    drop.id = DropItem::DECOR_SKIN;
    drop.data.decorSkin = {{.decor = 1}};
    return drop;
}
DropData Clothes() {
    DropData drop;
    drop.id = DropItem::WARDROBE_SKIN;
    drop.data.wardrobeSkin = {{.wardrobe = 1}};
    return drop;
}

class RandomShop {
public:
    explicit RandomShop(Base::Random& random) : _random(random), _shop(MakeEmptyLibrary()) {
        ControlClient& control = _shop->control->client;
        control.maxSlotsOffer = 1 + Upto(3);
        control.lives.max = 5;
        control.lives.autoIncrementTime = 1800;
        control.piggyBank.firstCheckPoint = 3;
        control.piggyBank.secondCheckPoint = 6;
        control.piggyBank.lastCheckPoint = 10;
        control.showOffersOnStart = Upto(1);
        AddSkins();
        AddKinds();
        AddPacks();
        AddGroups();
    }
    // The library is moved out, so it can be taken once; after that _shop is null.
    std::shared_ptr<LibrariesData> Take() { return std::move(_shop); }

private:
    // Range leaves out its upper bound, and the one added here lets `most` itself come up: Upto(3)
    // gives 0 to 3, and 1 + Upto(3) gives 1 to 4.
    int Upto(int most) { return _random.Range(0, most + 1); }

    int AddBundle() {
        Core::BundleLibItem& bundle = _shop->bundle->emplace_back();
        // The size after the entry was added serves as its id, so an empty list gives 1, 2, 3 and
        // so on. Nothing may be taken out in between, or an id would come twice.
        bundle.id = static_cast<int>(_shop->bundle->size());
        return bundle.id;
    }

    void AddSkins() {
        _shop->npc->emplace_back().id = NpcLibrary::MAIN_NPC_ID;
        NpcSkinLibItem& dress = _shop->npcSkins->emplace_back();
        // Clothes() drops wardrobe 1 and Furniture() decor 1, so the ids here and in those drops
        // have to change together.
        dress.id = 1;
        dress.bundle = AddBundle();
        DecorSkinLibItem& sofa = _shop->decorSkins->emplace_back();
        sofa.id = sofa.decorId = 1;
        sofa.bundleId = AddBundle();
        _shop->decor->emplace_back().id = 1;
    }

    void AddKinds() {
        auto& kinds = *_shop->bankType;
        for (const BankType type : SpecialOffersController::SupportedTypes())
            kinds.emplace_back().id = static_cast<int>(type);
        for (int i = Upto(6); i > 0; --i) {
            BankTypeLibItem& one = kinds[static_cast<std::size_t>(Upto(kinds.size() - 1))];
            BankTypeLibItem& other = kinds[static_cast<std::size_t>(Upto(kinds.size() - 1))];
            // Both draws can hit the same kind. Such a pair is left out, so that no kind excludes
            // itself; any other pair is entered on both sides.
            if (&one == &other) continue;
            one.incompatibility.push_back(static_cast<BankType>(other.id));
            other.incompatibility.push_back(static_cast<BankType>(one.id));
        }
    }

    void AddGroups() {
        auto& groups = *_shop->bankTypeGroup;
        for (int i = Upto(3); i > 0; --i) {
            BankTypeGroupLibItem& group = groups.emplace_back();
            group.id = i;
            group.count = 1 + Upto(1);
            // A kind joins when a draw from 0 to 3 gives 0, so a group may also stay empty.
            for (const BankType type : SpecialOffersController::SupportedTypes())
                if (Upto(3) == 0) group.bankTypeGroup.push_back(type);
        }
    }

    BankLibItem& AddPack(const BankLibItem& like, DropData drop) {
        BankLibItem& pack = _shop->bank->emplace_back(like);
        pack.id = static_cast<int>(_shop->bank->size());
        pack.price = static_cast<float>(1 + Upto(50));
        pack.drop = {std::move(drop)};
        return pack;
    }

    /// What packs have in common that are sold together.
    BankLibItem MakeTerms(BankType type) {
        BankLibItem terms;
        terms.type = type;
        terms.bundle = AddBundle();
        terms.duration = (1 + Upto(72)) * HOUR;
        terms.cdShop = Upto(48) * HOUR;
        terms.cdTimeout = Upto(48) * HOUR;
        terms.limitShop = Upto(5);
        terms.limitShow = Upto(1) * Upto(40);
        terms.sequence = Upto(9);
        terms.linkBattlePass = 1 + Upto(PASSES - 1);
        terms.linkBattlePassSecond = 1 + Upto(PASSES - 1);
        terms.minCurrency = 100;
        terms.maxCurrency = 300;
        // One draw in five sets ranges. The first ends at 41 at the latest and the second begins
        // at 60, so they never overlap.
        if (Upto(4) == 0) terms.showRanges = {{1, 1 + Upto(40)}, {60, 200}};
        return terms;
    }

    void AddPacks() {
        using enum BankType;
        for (const BankType type : SpecialOffersController::SupportedTypes()) {
            for (int i = Upto(3); i > 0; --i) {
                const BankLibItem terms = MakeTerms(type);
                const bool isPair =
                    type == DoubleSpecialOffer || type == ShortBPExtension || type == RegularBPExtension;
                const bool isRoom = type == DecorSkinConversion || type == ShorBPOffer || type == RegularBPOffer;
                const DropData drop = isRoom ? Furniture() : type == NpcSkinConversion ? Clothes() : Money(100);
                const int count = isPair ? 2 : type == TripleSpecialOffer ? 4 : type == Cascade ? 5 : 1;
                // The parts of a set share their terms, the bundle among them, and differ in id
                // and price; only the first has availablePB. A cascade makes five packs, and its
                // seven gifts get the same bundle.
                for (int part = 0; part < count; ++part) AddPack(terms, drop).availablePB = part == 0;
                if (type != Cascade) continue;
                AddGifts(terms.bundle);
                break; // only the last cascade of a library would be found
            }
        }
    }

    void AddGifts(int bundle) {
        for (int i = 1; i <= 7; ++i) {
            MarketLibItem& gift = _shop->market->emplace_back();
            gift.id = 100 + i;
            gift.bundle = bundle;
            gift.drop = {Money(i)};
        }
    }

    Base::Random& _random;
    std::shared_ptr<LibrariesData> _shop;
};

} // namespace

std::shared_ptr<LibrariesData> MakeRandomShop(Base::Random& random) { return RandomShop(random).Take(); }

} // namespace Quillmont::Game
