/*
 * Supplies the default factory for windows, which looks templates up by name among the loaded
 * assets. The source, offer and pass are ignored, so all requests share one factory.
 */
#include "game/shell/IWindowGame.h"
#include "platform/assets/Assets.h"
#include "platform/scene/Template.h"

namespace Quillmont::Game {
namespace {

using namespace Platform;

class OpenBundles final : public IObjectFactory {
    SceneObject* InstantiateObject(const std::string& name, Transform* parent, bool nullResultAllowed) override {
        const auto found = Assets::Find<Template>(name);
        if (!found && !nullResultAllowed) throw Base::Error("asset '" + name + "' not found");
        return found ? &found->Instantiate(parent) : nullptr;
    }
};

} // namespace

IObjectFactory* IWindowGame::Factory(EWindowSource, BankType, const BattlePass*) const {
    // Made on the first call and kept until the program ends; callers get a plain pointer and must
    // not delete it.
    static OpenBundles bundles;
    return &bundles;
}

} // namespace Quillmont::Game
