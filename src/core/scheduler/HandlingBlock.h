#pragma once
#include "platform/loop/Loop.h"
#include <algorithm>
#include <list>
#include <vector>

namespace Quillmont::Core {

template<class Handler>
class HandlingBlock;

/// Base of a handler interface: a handler that is destroyed while it still stands in its block leaves it.
template<class Handler>
class BlockMember {
public:
    BlockMember() = default;
    BlockMember(const BlockMember&) {}
    BlockMember& operator=(const BlockMember&) { return *this; }

protected:
    ~BlockMember() {
        while (_block) _block->RemoveHandler(*static_cast<Handler*>(this));
    }

private:
    friend class HandlingBlock<Handler>;
    HandlingBlock<Handler>* _block = nullptr;
    int _memberships = 0;
};

/// Handlers that are called in the order in which they joined. They may join and leave during a pass: who joins is
/// first called in the next one, who leaves is not called again. Each call has its own error boundary. A handler that
/// joins twice is called twice; one removal takes one membership. A pass allocates nothing.
template<class Handler>
class HandlingBlock {
public:
    HandlingBlock() = default;
    HandlingBlock(const HandlingBlock&) = delete;
    HandlingBlock& operator=(const HandlingBlock&) = delete;
    ~HandlingBlock() { Clear(); }

    void AddHandler(Handler& handler) {
        if (_nextForDispatch != _handlers.end() || !_pendingHandlers.empty()) _pendingHandlers.push_back(&handler);
        else _handlers.push_back(&handler);
        Member& member = handler;
        member._block = this;
        ++member._memberships;
    }

    void RemoveHandler(Handler& handler) {
        if (!Take(handler)) return;
        Member& member = handler;
        if (--member._memberships == 0) member._block = nullptr;
    }

    bool IsEmpty() const { return _handlers.empty() && _pendingHandlers.empty(); }

    /// Calls `call(handler)` for each handler; `origin` is named in the log when one fails.
    template<class Call>
    void Dispatch(const char* origin, Call call) {
        _handlers.insert(_handlers.end(), _pendingHandlers.begin(), _pendingHandlers.end());
        _pendingHandlers.clear();
        for (auto current = _handlers.begin(); current != _handlers.end(); current = _nextForDispatch) {
            _nextForDispatch = std::next(current);
            Platform::Loop::Guard(origin, [&] { call(**current); });
        }
    }

    void Clear() {
        Forget(_handlers);
        Forget(_pendingHandlers);
        _nextForDispatch = _handlers.end();
    }

private:
    using Member = BlockMember<Handler>;

    bool Take(Handler& handler) {
        if (_nextForDispatch != _handlers.end() && *_nextForDispatch == &handler) {
            _nextForDispatch = _handlers.erase(_nextForDispatch);
            return true;
        }
        return TakeFrom(_handlers, handler) || TakeFrom(_pendingHandlers, handler);
    }

    template<class List>
    static bool TakeFrom(List& list, Handler& handler) {
        const auto found = std::ranges::find(list, &handler);
        if (found == list.end()) return false;
        list.erase(found);
        return true;
    }

    template<class List>
    static void Forget(List& list) {
        for (Handler* handler : list) {
            Member& member = *handler;
            member._block = nullptr;
            member._memberships = 0;
        }
        list.clear();
    }

    std::list<Handler*> _handlers;
    std::vector<Handler*> _pendingHandlers;
    typename std::list<Handler*>::iterator _nextForDispatch = _handlers.end(); ///< the end outside a pass
};

} // namespace Quillmont::Core
