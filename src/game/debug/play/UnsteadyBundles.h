/*
 * Writes one bundle without content into the data folder, opens it and hands out that same one
 * whatever is asked for.
 */
#pragma once
#include "game/player/IBundles.h"
#include "platform/assets/BundleFile.h"
#include "platform/files/Files.h"

namespace Quillmont::Game {

/// Gives an empty bundle for everything, or fails to.
class UnsteadyBundles final : public IBundles {
public:
    UnsteadyBundles() {
        const std::string file = Platform::Files::DataFolder() + "/empty.bundle";
        Platform::BundleWriter().Write(file);
        _bundle = Platform::Bundle::Open(file);
    }
    void Open(const Core::BundleLibItem&, Base::Action<BundleRef> onDone) const override {
        // The answer comes before Open returns, and is null while areThere is false.
        onDone(areThere ? _bundle : nullptr);
    }
    bool areThere = true;

private:
    BundleRef _bundle;
};

} // namespace Quillmont::Game
