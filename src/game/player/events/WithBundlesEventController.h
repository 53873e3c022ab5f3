#pragma once
#include "core/library/BundleLibrary.h"
#include "game/player/IBundles.h"
#include "game/player/events/BaseEventController.h"
#include <array>

namespace Quillmont::Game {

enum class EBundleName : std::uint8_t { UI = 0, Art = 1 };

/// What an event shows lies in two bundles of its own: one for its windows, one for the pictures of the season. Nobody
/// sees the event before both are there.
class WithBundlesEventController : public BaseEventController {
public:
    void Init() override;
    void Clear() override;

    bool IsReadyToShow() const override { return BaseEventController::IsReadyToShow() && _allBundlesReady; }
    bool IsReadyToShowNoConnection() const override;

    /// Brings in what is missing, unless it is on its way. What lies on the device may also be had without a
    /// connection; with one it is asked for again.
    void LoadBundles(bool fromNoConnection) override;

    // Null until they are there.

    Platform::Bundle* UIFactory() const { return BundleOf(EBundleName::UI).get(); }
    Platform::Bundle* ArtFactory() const { return BundleOf(EBundleName::Art).get(); }
    using Picture = std::shared_ptr<const Platform::Sprite>;
    Picture UISprite(const std::string& name) const; ///< null without it
    Picture ArtSprite(const std::string& name) const;

protected:
    using BaseEventController::BaseEventController;
    void Reinit() override;
    void SetBundles();
    virtual void OnBundlesReady() {} ///< all of them are loaded

private:
    struct BundleData {
        const Core::BundleLibItem* item = nullptr;
        IBundles::BundleRef bundle = {};
        bool isLoading = false, isReady = false;
    };
    using Bundles = std::array<std::shared_ptr<BundleData>, 2>; ///< by their names; null for one that does not exist

    Core::BundleLibItem* GetBundleLibItem(EBundleName name) const;
    IBundles::BundleRef BundleOf(EBundleName name) const;
    void OnLoaded(BundleData& data, IBundles::BundleRef bundle, bool fromNoConnection);
    void ClearBundles();

    Bundles _bundles;
    bool _allBundlesReady = false, _cashedBundlesReady = false; ///< with a connection; without one
    double _nextLoad = 0;                                       ///< in real time
};

/// Knows its part of the save by its own type.
template<class T>
class WithBundlesAndSaveEventController : public WithBundlesEventController {
protected:
    using WithBundlesEventController::WithBundlesEventController;
    T* DerivedSaveItem() const { return static_cast<T*>(EventSaveItem()); } ///< null after `Clear`
    Save::EventItem& GetSaveData(Save::PlayerData& data) const final { return Record(data); }
    virtual T& Record(Save::PlayerData& data) const = 0;
};

} // namespace Quillmont::Game
