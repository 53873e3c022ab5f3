#pragma once

namespace Quillmont::Match3 {

/// What a view hears of the elements of one kind. A mech that has more to tell adds it in a listener of its own, which
/// derives from this.
template<class E>
struct IElementListener {
    virtual void OnLevelChanged(E&) {} ///< after a hit that was not its last, or when it has grown
    virtual void OnDestroyed(E&) {}    ///< it still knows its cell, which may be free already
    virtual void OnMoved(E&) {}        ///< a belt has put it into another cell
    virtual void OnAdded(E&) {}        ///< the round has made a new one
};

/// The same of elements that lie among the tiles. They go as all tiles do, and the board tells of it.
template<class T>
struct ITileElementListener : IElementListener<T> {
    virtual void OnHit(T&) {} ///< its level is still what it was
};

} // namespace Quillmont::Match3
