#pragma once
#include "game/app/loading/IAssetSteps.h"
#include "platform/assets/Bundle.h"

namespace Quillmont::Game {

/// The bundles that came with the program, opened once and for good.
class ShippedAssets final : public IAssetSteps, public Base::Trackable {
public:
    ProcessRef CreateInitProcess() override;
    void PreloadMainM3(Done onDone) override;

private:
    ProcessRef Open(const std::string& name, bool waitsForContent);

    bool _hasMainM3 = false;
    std::vector<std::shared_ptr<Platform::Bundle>> _bundles;
};

} // namespace Quillmont::Game
