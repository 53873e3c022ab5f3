#include "base/Event.h"
#include <algorithm>
#include <atomic>

namespace Quillmont::Base {
namespace {

std::atomic<int> total = 0;

} // namespace

int HandlerList::CountAll() { return total; }

void HandlerList::Clear() {
    total -= static_cast<int>(Count());
    _nodes.reset();
}

/// Copies the list first when a raise is walking it.
HandlerList::Nodes& HandlerList::Writable() {
    if (!_nodes) _nodes = std::make_shared<Nodes>();
    else if (_nodes.use_count() > 1) _nodes = std::make_shared<Nodes>(*_nodes);
    return *_nodes;
}

void HandlerList::Add(Node handler) {
    Nodes& nodes = Writable();
    const auto isGone = [](const Node& member) { return !member->IsAlive(); };
    Nodes gone; // what they hold may join or leave here when it goes: that has to wait until the list is in order
    std::ranges::copy_if(nodes, std::back_inserter(gone), isGone);
    if (!gone.empty()) std::erase_if(nodes, isGone);
    nodes.push_back(std::move(handler));
    total += 1 - static_cast<int>(gone.size());
}

bool HandlerList::Remove(const CallbackNode& handler) {
    if (!_nodes) return false;
    for (std::size_t i = _nodes->size(); i-- > 0;) {
        if (!(*_nodes)[i]->IsSameAs(handler)) continue;
        const Node keep = (*_nodes)[i]; // `handler` may live in the very list that changes
        Nodes& nodes = Writable();
        nodes.erase(nodes.begin() + static_cast<std::ptrdiff_t>(i));
        --total;
        return true;
    }
    return false;
}

Subscription HandlerList::Subscribe(Node handler) {
    if (!_life) _life = std::make_shared<char>();
    Add(handler);
    return Subscription([life = std::weak_ptr<char>(_life), this, handler = std::move(handler)] {
        if (life.expired() || !_nodes) return;
        // Its own membership, not that of an equal handler who joined later.
        const auto own = std::ranges::find(*_nodes, handler);
        if (own == _nodes->end()) return;
        const auto place = own - _nodes->begin();
        Nodes& nodes = Writable();
        nodes.erase(nodes.begin() + place);
        --total;
    });
}

} // namespace Quillmont::Base
