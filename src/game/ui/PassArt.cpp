/*
 * Looks up sprites and templates by name in one of the two bundles that a pass hands out. The
 * season's pictures and own templates come from the art bundle, the ticket and the common
 * templates from the UI bundle.
 */
#include "game/ui/PassArt.h"
#include "platform/assets/Bundle.h"
#include "platform/draw/Sprite.h"

namespace Quillmont::Game {

using namespace Platform;

namespace {

template<class A>
std::shared_ptr<A> FindIn(const IBundles::BundleRef& bundle, std::string_view name) {
    // A bundle that is not there counts as a missing asset, so callers have just one null to
    // check.
    return bundle ? bundle->Find<A>(name) : nullptr;
}

} // namespace

PassArt::Picture PassArt::Find(const BattlePass& pass, std::string_view name) {
    return FindIn<Sprite>(pass.ArtBundleFactory(), name);
}

PassArt::Picture PassArt::Ticket(const BattlePass& pass) {
    // The name depends on the kind of pass.
    return FindIn<Sprite>(pass.UiBundleFactory(), pass.KindNames().TicketSpriteName);
}

void PassArt::Show(Image* image, const Picture& picture) {
    if (image && picture) image->SetSprite(picture);
}

std::shared_ptr<Template> PassArt::FindTemplate(const BattlePass& pass, std::string_view name) {
    return FindIn<Template>(pass.UiBundleFactory(), name);
}

std::shared_ptr<Template> PassArt::FindOwnTemplate(const BattlePass& pass, std::string_view name) {
    return FindIn<Template>(pass.ArtBundleFactory(), name);
}

} // namespace Quillmont::Game
