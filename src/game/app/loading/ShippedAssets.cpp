/*
 * Opens the asset bundles that lie in the program's own folder and holds on to them in _bundles.
 * CreateInitProcess opens two of them side by side, and PreloadMainM3 opens a third on demand,
 * both through the two-step process that Open builds.
 */
#include "game/app/loading/ShippedAssets.h"
#include "core/process/ParallelProcess.h"
#include "core/process/SerialProcess.h"
#include "platform/files/Files.h"

namespace Quillmont::Game {

using Base::Bind;
using Core::SerialProcess;
using Platform::Bundle;

/// Its content is read beside the game; what is asked for earlier is read then.
ShippedAssets::ProcessRef ShippedAssets::Open(const std::string& name, bool waitsForContent) {
    auto process = std::make_shared<SerialProcess>();
    // The operation exists only once the first step runs, so both steps share this holder; their
    // captures keep it alive after Open has returned.
    const auto opening = std::make_shared<std::shared_ptr<Platform::LoadOperation<Bundle>>>();
    process->AddAsyncOperation([opening, name] {
        return *opening = Bundle::OpenAsync(Platform::Files::ShippedFolder() + "/bundles/" + name + ".bundle");
    });
    process->AddAsyncAction(Bind(this, [this, opening, waitsForContent](Done onDone) {
        const std::shared_ptr<Bundle> bundle = (*opening)->result;
        if (!bundle) throw Base::Error((*opening)->Fault());
        _bundles.push_back(bundle);
        const auto loading = bundle->LoadAll();
        if (waitsForContent) loading->WhenDone(std::move(onDone));
        else onDone();
    }));
    return process;
}

ShippedAssets::ProcessRef ShippedAssets::CreateInitProcess() {
    auto process = std::make_shared<Core::ParallelProcess>();
    process->AddItem(Open("MainUi", true));
    process->AddItem(Open("AudioShared", false));
    return process;
}

/// The player needs it only when the first level begins.
void ShippedAssets::PreloadMainM3(Done onDone) {
    // The flag is set before the opening starts, so a second call reports done at once, even if
    // the first is still under way.
    if (std::exchange(_hasMainM3, true)) return onDone();
    Open("MainM3", false)->Execute(std::move(onDone));
}

} // namespace Quillmont::Game
