#pragma once
#include "platform/draw/Renderer.h"

namespace Quillmont::Platform {

/// Everything below its object is drawn as one thing: the orders inside count among themselves only. Groups may lie
/// in groups.
class SortingGroup final : public DrawPart {
    COMPONENT(SortingGroup)
public:
    SortingGroup() : DrawPart(SORTING_GROUP) {}
    int SortingLayer() const { return _sortingLayer; }
    void SetSortingLayer(int layer) { _sortingLayer = layer; }
    int Order() const { return _order; }
    void SetOrder(int order) { _order = order; }

private:
    int _sortingLayer = 0, _order = 0;
};

} // namespace Quillmont::Platform
