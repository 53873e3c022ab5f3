/*
 * Compares templates and listed side items both ways: each listed kind needs a template of its
 * name, and each template with a side panel item has to be listed. An empty answer means that both
 * agree.
 */
#include "baker/library/SideItemRules.h"
#include "game/ui/hud/SidePanels.h"
#include "platform/scene/Template.h"
#include <algorithm>

namespace Quillmont::Bake {

std::vector<std::string> FindLostSideItems(const std::vector<std::string>& templates, Platform::IAssetSource& assets,
                                           const Game::ISideItems& list) {
    std::vector<std::string> lost;
    Game::ISideItems::Kinds kinds = list.Left();
    const Game::ISideItems::Kinds right = list.Right();
    kinds.insert(kinds.end(), right.begin(), right.end());
    for (const Platform::ComponentType* kind : kinds)
        if (std::ranges::find(templates, kind->Name()) == templates.end())
            lost.push_back(kind->Name() + ": stands beside the home, but has no template");
    for (const std::string& name : templates) {
        const auto* item = assets.Get<Platform::Template>(name)->Prototype().Find<Game::SidePanelItem>();
        if (!item) continue;
        // The name is checked first, so a template gives one line at most. Kinds are compared by
        // address, not by name.
        if (item->Type().Name() != name)
            lost.push_back(name + ": is made by the name of its class, " + item->Type().Name());
        else if (std::ranges::find(kinds, &item->Type()) == kinds.end())
            lost.push_back(name + ": is on no list of what stands beside the home");
    }
    return lost;
}

} // namespace Quillmont::Bake
