/*
 * Holds one HUDDelegate between Begin and End, made at once if the tools may be used already, or
 * else when Testers confirms somebody.
 */
#include "game/debug/DebugTools.h"
#include "core/config/Testers.h"
#include "game/debug/hud/HUDDelegate.h"

namespace Quillmont::Game {
namespace {

std::unique_ptr<HUDDelegate> hud;
Base::Subscription confirmed;

void TryOpen() {
    if (!hud && Core::Testers::MayUseTools()) hud = std::make_unique<HUDDelegate>();
}

} // namespace

void DebugTools::Begin() {
    confirmed = Core::Testers::OnConfirmed().Subscribe(&TryOpen);
    TryOpen();
}

void DebugTools::End() {
    confirmed.Reset();
    hud.reset();
}

} // namespace Quillmont::Game
