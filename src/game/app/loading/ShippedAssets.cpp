#include "game/app/loading/ShippedAssets.h"
#include "core/process/SerialProcess.h"
#include "platform/files/Files.h"

namespace Quillmont::Game {

using Base::Bind;
using Core::SerialProcess;
using Platform::Bundle;

ShippedAssets::ProcessRef ShippedAssets::Open(std::string name) {
    auto process = std::make_shared<SerialProcess>();
    const auto opening = std::make_shared<std::shared_ptr<Platform::LoadOperation<Bundle>>>();
    process->AddAsyncOperation([opening, name] {
        return *opening = Bundle::OpenAsync(Platform::Files::ShippedFolder() + "/bundles/" + name + ".bundle");
    });
    process->AddSyncAction(Bind(this, [this, opening] {
        if (!(*opening)->result) throw Base::Error((*opening)->Fault());
        _bundles.push_back((*opening)->result);
    }));
    process->AddLazyItem([opening] {
        return Core::ProcessFactory::FromAsyncOperation([opening] { return (*opening)->result->LoadAll(); });
    });
    return process;
}

ShippedAssets::ProcessRef ShippedAssets::CreateInitProcess() {
    auto process = std::make_shared<SerialProcess>();
    process->AddItem(Open("MainUi"));
    process->AddItem(Open("AudioShared"));
    return process;
}

void ShippedAssets::PreloadMainM3(Done onDone) {
    if (_bundles.size() > 2) return onDone();
    Open("MainM3")->Execute(std::move(onDone));
}

} // namespace Quillmont::Game
