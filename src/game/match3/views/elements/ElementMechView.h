#pragma once
#include "game/match3/views/MechView.h"
#include "game/match3/views/elements/CellElementView.h"

namespace Quillmont::Game::M3 {

/// The view of a mech whose elements stand in single cells, with a picture for each. It places them, lets them ride on
/// belts and answers taps; what a hit looks like, says the kind.
template<class Mech, class Listener = IElementListener<typename Mech::Element>>
class ElementMechView : public MechViewOf<Mech>,
                        public Listener,
                        public CellElementViews<typename Mech::Element>,
                        public ITappedMechView {
public:
    using Element = typename Mech::Element;
    using MechViewOf<Mech>::MechViewOf;

    void OnMoved(Element& element) override { this->FindView(element)->PutIntoCell(element.cell->Pos()); }
    bool TryShowTapEffectAtCell(BoardCell& tapCell, GridPoint tapPoint) override {
        const Element* element = tapCell.Find<Element>();
        return element && this->FindView(*element) && ShowTap(*element, tapPoint);
    }

protected:
    /// From a pool, at rest; it is put into the cell afterwards.
    virtual M3GfxAnimation& MakePicture(const Element& element) = 0;
    /// True when nobody else shall answer.
    virtual bool ShowTap(const Element&, GridPoint /*tapPoint*/) { return false; }

    void PerformLoad() override {
        for (const Element* element : this->_mech.Elements()) this->AddView(*element, MakePicture(*element));
        this->ListenTo(this->_mech.listener, *this);
    }

    M3GfxAnimation& AnimOf(const Element& element) { return *this->FindView(element)->Anim(); }
    /// It is no element any more, and plays its end in another layer.
    void ShowEnd(const Element& element, Transform& layer, std::string_view state) {
        M3GfxAnimation& anim = *this->FindView(element)->TakeAnim();
        this->RemoveView(element);
        BoardView::TransferToLayer(anim.Display(), layer);
        anim.PlayOnceAndRelease(state);
    }
    /// The same with what it was, while a new picture takes its place in the cell.
    M3GfxAnimation& ShowChange(const Element& element, Transform& layer, std::string_view state) {
        ShowEnd(element, layer, state);
        return *this->AddView(element, MakePicture(element)).Anim();
    }
    static Vec3 PlaceOf(const Element& element) { return BoardView::GetCellCenter(element.cell->Pos()); }
};

/// For what wraps the tile of its cell: that can be neither moved nor tapped.
template<class Element>
struct TileCover : ITileMobilityAffectMechView {
    bool AllowsTileMobilityAtCell(const BoardCell& targetCell) const override { return !targetCell.Find<Element>(); }
};

} // namespace Quillmont::Game::M3
