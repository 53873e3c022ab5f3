/*
 * Opens bundles from the shipped folder and shares each by title among those who hold it. The map
 * has only weak references, so once the last holder lets go, the next request opens the file
 * again.
 */
#include "game/meta/home/PlaceBundles.h"
#include "core/logging/Debug.h"
#include "game/shell/windows/MessageWindows.h"
#include "platform/files/Files.h"

namespace Quillmont::Game {

using namespace Platform;

void PlaceBundles::OpenSurely(const Core::BundleLibItem& item, OnBundle onDone) {
    // The item is kept by reference through every retry, so it must outlive them; library items
    // are meant here.
    Open(item, Base::Bind(this, [this, &item, onDone](const BundleRef& bundle) {
             if (bundle) return onDone(bundle);
             Core::Debug::LogWarning("ALERT: location art scene");
             const auto again = Base::Bind(this, [this, &item, onDone] { OpenSurely(item, onDone); });
             OpenInternetAlertWindow(again, true);
         }));
}

void PlaceBundles::Open(const Core::BundleLibItem& item, OnBundle onDone) {
    if (auto open = _open[item.title].lock()) return onDone(open);
    const auto file = Files::Inside(Files::ShippedFolder() + "/bundles", item.title + ".bundle");
    if (!file || !Files::Exists(*file)) {
        Core::Debug::LogErrorFormat("the bundle \"{0}\" did not come with the game", item.title);
        return onDone(nullptr);
    }
    const auto opening = Bundle::OpenAsync(*file);
    opening->WhenDone([this, life = LifeToken(), opening, title = item.title, onDone] {
        // If this object has gone meanwhile, the map is left alone, but the caller still gets its
        // answer.
        if (!life.expired() && opening->result) {
            // Somebody else may have asked meanwhile: two open ones would both answer to every name.
            if (auto open = _open[title].lock()) return onDone(open);
            _open[title] = opening->result;
        }
        onDone(opening->result);
    });
}

} // namespace Quillmont::Game
