#pragma once
#include "game/player/IBundles.h"
#include <vector>

namespace Quillmont::Game {

struct BankLibItem;
struct Drops;

/// What a pack brings to wear or to put up lies in bundles of its own. The offer's window shows it, so the offer waits
/// for them.
class AdditionalFactories final : public Base::Trackable {
public:
    /// Which things of the pack count.
    enum class EWhat : std::uint8_t {
        DecorAndNpcSkins, ///< all of them; there may be none
        NpcSkins,         ///< what people wear; there must be something
        SceneDecor,       ///< the first piece of furniture
        SceneDecorInPlace ///< the same, and it must stand where the player is
    };
    explicit AdditionalFactories(EWhat what) : _what(what) {}

    void Clear(); ///< another pack is to come
    /// Asks for whatever is not there yet.
    void TryGet(const BankLibItem& pack);
    bool AreReady() const;

private:
    struct AdditionalFactoryParams {
        const Core::BundleLibItem* bundle;
        IBundles::BundleRef factory = nullptr;
        bool factoryGetInProcess = false;
    };

    bool AdditionallyCheck() const;
    bool TryAddAdditionalFactories(const BankLibItem& pack, const Drops& drops);
    bool TryAddNpcSkins(const BankLibItem& pack, const Drops& drops);
    bool TryAddDecorSkin(const BankLibItem& pack, int skinId);
    void GetAdditionalAssetFactories();
    bool TellMissing(std::string_view what, int id, const BankLibItem& pack) const; ///< answers false

    const EWhat _what;
    std::vector<AdditionalFactoryParams> _additionalFactories;
    int _pack = 0; ///< counts them: late answers belong to an earlier one
    // Both hold for all later packs, too.
    bool _skipFactorysCheck = false;            ///< nothing is needed
    bool _additionalFactoriesHasErrors = false; ///< nothing is asked for any more
};

} // namespace Quillmont::Game
