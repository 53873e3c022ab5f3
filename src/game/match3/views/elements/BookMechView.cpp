/*
 * Shows books that fly from the board into bookcases. BookMechView takes the picture off the tile,
 * moves it with a tween sequence and, on arrival, has the BookcaseView add an inner book at the
 * place of the slot. From then on the bookcase keeps that book, stirs it with the others and gives
 * them all back when it is removed itself. Places, draw orders and the picture of a bookcase
 * follow from the entry of BOOK_GRIDS that fits its size.
 */
#include "base/Text.h"
#include "engine/mechs/transfer/BookMech.h"
#include "game/match3/views/elements/TileElementView.h"
#include "platform/draw/TrailRenderer.h"

namespace Quillmont::Game::M3 {
namespace {

/// Where the books of a bookcase stand, row by row.
struct BookGrid {
    int height, width; ///< of the bookcase, in cells
    Vec2 origin, step;
    int rowCount, colCount;

    Vec3 PlaceOf(int index) const {
        // Index 4 in the first grid is column 1 of row 1, so x is -0.64 + 0.56 = -0.08 and y is
        // 0.385 - 0.95 = -0.565.
        return {origin.x + step.x * static_cast<float>(index % colCount),
                origin.y + step.y * static_cast<float>(index / colCount), 0};
    }
    /// Lower rows lie in front.
    int OrderOf(int index) const { return 1 + index % colCount + (colCount + 1) * (index / colCount); }
};
// The pools in _bookcases follow the order of these entries, so both must be changed together.
constexpr BookGrid BOOK_GRIDS[] = {
    {2, 2, {-0.64f, 0.385f}, {0.56f, -0.95f}, 2, 3},
    {3, 2, {-0.64f, 0.875f}, {0.56f, -1}, 3, 3},
    {2, 3, {-1.2f, 0.385f}, {0.56f, -0.95f}, 2, 5},
};

const BookGrid& GridOf(const GridRect& rect) {
    for (const BookGrid& grid : BOOK_GRIDS)
        if (grid.height == rect.rowCount && grid.width == rect.colCount) return grid;
    throw Base::Error(Base::Format("invalid bookcase size: h={0}, w={1}", rect.rowCount, rect.colCount));
}

class BookMechGfx final : public ColoredTileGfx<BookMechGfx> {
public:
    BookMechGfx() : ColoredTileGfx("Book_Element", "book-") {}
    ByActivationM3GfxAnimationPool innerBookFx{"Book_InnerBookFx", 0.6f};

    M3GfxAnimation& GetBookcase(const BookGrid& grid, Transform& parent) {
        // The distance from the start of BOOK_GRIDS is the index of the pool, so grid must be the
        // table's own entry, as GridOf returns it. A copy would give a meaningless index.
        return _bookcases[static_cast<std::size_t>(&grid - BOOK_GRIDS)].GetInstance(parent);
    }
    M3GfxAnimation& GetInnerBook(int colorId, Transform& parent) {
        M3GfxAnimation& book = _innerBooks.GetInstance(parent);
        BodyOf(book).SetSprite(_innerSprites[colorId]);
        return book;
    }
    /// It begins in the colour of the book, and fades into light.
    M3GfxImage& GetTrail(int colorId, Transform& parent) {
        static constexpr Color GOLDEN{1, 0.965f, 0.157f}, WHITE{1, 1, 1};
        static constexpr std::array<std::pair<Color, Color>, M3Diff::COLOR_COUNT> COLORS = {
            {{{0.98f, 0.239f, 0.133f}, GOLDEN},
             {{1, 0.655f, 0.239f}, GOLDEN},
             {{1, 0.953f, 0.118f}, WHITE},
             {{0.122f, 0.867f, 0.055f}, GOLDEN},
             {{0.118f, 0.561f, 1}, WHITE}}};
        M3GfxImage& trail = _trails.GetInstance(parent);
        auto* line = trail.Display().Owner().Find<TrailRenderer>();
        // A pooled trail can still have the line of its last flight, which would show up at the
        // start of this one.
        line->Clear();
        Gradient colors = line->Colors();
        // Colours count from 1 here. A 0 would wrap to a huge index, and at() throws instead of
        // reading outside the array.
        const auto& [first, last] = COLORS.at(static_cast<std::size_t>(colorId - 1));
        colors.colors.front().color = first;
        colors.colors.back().color = last;
        line->SetColors(std::move(colors));
        return trail;
    }
    void Populate(LevelRound& round) override {
        const BookMech& mech = *round.FindMech<BookMech>();
        elements.Populate(static_cast<int>(mech.Tiles().size()) + 5);
        std::size_t slotCount = 0;
        for (const Bookcase* bookcase : mech.Receivers()) slotCount += bookcase->slots.size();
        _innerBooks.Populate(static_cast<int>(slotCount));
        innerBookFx.Populate(5);
        _trails.Populate(8);
    }

private:
    ByAnimatorM3GfxAnimationPool _innerBooks{"Book_InnerBook"};
    M3ColorSprites _innerSprites = GetColorSprites("book-inner-");
    M3GfxImagePool _trails{"Book_Trail"};
    std::array<ByAnimatorM3GfxAnimationPool, std::size(BOOK_GRIDS)> _bookcases{{
        ByAnimatorM3GfxAnimationPool("Book_Bookcase_2x2"),
        ByAnimatorM3GfxAnimationPool("Book_Bookcase_2x3"),
        ByAnimatorM3GfxAnimationPool("Book_Bookcase_3x2"),
    }};
};

class BookTileView final : public ColoredElementTileView<BookMechGfx> {
public:
    BookTileView() : ColoredElementTileView({"book_tap", "book_fly"}) {}
};

/// A bookcase, with the books that have come. They stir one after the other.
class BookcaseView final : public IIdleEventHandler {
public:
    explicit BookcaseView(const Bookcase& bookcase)
        : _grid(GridOf(bookcase.rect)), _anim(BookMechGfx::Get().GetBookcase(_grid, Layers().fig2)) {
        _anim.Display().SetLocalPosition(BoardView::GetLocalPosition(bookcase.rect.CenterPoint()));
        _anim.GotoAndStop("idle");
        for (const TileSlot& slot : bookcase.slots)
            if (slot.state == TileSlot::EState::Filled) AddBook(slot).GotoAndStop("idle");
        _standingCount = _books.size();
        _stirs.ActivateWithProgress();
    }
    // The place of the bookcase is added to that of the slot, since the flying picture and the
    // burst are not children of the bookcase.
    Vec3 PlaceOf(const TileSlot& slot) const { return _anim.Display().LocalPosition() + _grid.PlaceOf(slot.index); }

    void ShowLanding(const TileSlot& slot) {
        // A book that lands too late is not added, as ShowRemoval has already gone through the
        // list.
        if (_isRemoved) return;
        _stirs.Deactivate();
        // The book is in the list at once but counts as standing only after its clip. With 3
        // standing and two landing, a stir reaches indexes 0 to 2 and leaves the landing ones
        // alone. All play the same clip, so they finish in the order in which they came.
        AddBook(slot).PlayOnce("on", [this] {
            ++_standingCount;
            _stirs.Activate();
        });
        _anim.PlayOnce("land");
        ShowBurst(BookMechGfx::Get().innerBookFx.GetInstance(Layers().explosion.fx), PlaceOf(slot));
    }
    /// Once: one that a page leaves behind goes without a beginning.
    void ShowRemoval() {
        if (std::exchange(_isRemoved, true)) return;
        _stirs.Deactivate();
        for (M3GfxAnimation* book : _books) book->PlayOnce("off");
        _anim.PlayOnce("off", [this] {
            // The books hang on the bookcase, so they go back to their pool before it does.
            for (M3GfxAnimation* book : _books) book->Release();
            _anim.Release();
        });
    }

private:
    void HandleIdleEvent() override {
        constexpr float STEP = 0.1f;
        // Each starts 0.1 after the one before it, so the fourth waits 0.3.
        for (std::size_t i = 0; i < _standingCount; ++i)
            _books[i]->PlayOnce("idle", {}, 1, 0, static_cast<float>(i) * STEP);
    }
    M3GfxAnimation& AddBook(const TileSlot& slot) {
        M3GfxAnimation& book = BookMechGfx::Get().GetInnerBook(slot.colorId, _anim.Display().Child(0));
        book.Display().SetLocalPosition(_grid.PlaceOf(slot.index));
        BodyOf(book).SetOrder(_grid.OrderOf(slot.index));
        _books.push_back(&book);
        return book;
    }

    const BookGrid& _grid;
    M3GfxAnimation& _anim;
    std::vector<M3GfxAnimation*> _books; ///< in the order in which they came
    std::size_t _standingCount = 0;      ///< how many of them have landed
    // It is given a reference to this view, so the view must not move; the map builds it in place.
    IdleEventGenerator _stirs{*this, 6, 10};
    bool _isRemoved = false;
};

/// Books fly into the bookcases.
class BookMechView final : public MechViewOf<BookMech>, public IBookMechListener, public IGoalAffectMechView {
public:
    using MechViewOf::MechViewOf;

    void OnBookTransferringStarted(Tile& book, TileSlot& targetSlot, int duration) override {
        constexpr float LANDING_TIME = 0.4f, SHRINK_TIME = 0.233f, APPEAR_DELAY = 0.017f;
        M3GfxAnimation* anim = TakePictureOf(book);
        if (!anim) return;
        // The duration is in milliseconds: 1000 leaves 0.6 seconds to fly, shows the landing at
        // 0.617 and releases the picture at 0.833. It must be more than 400, or no time is left
        // for the flight.
        const float flyTime = static_cast<float>(duration) / 1000 - LANDING_TIME;
        Transform& display = anim->Display();
        BoardView::TransferToExplosionLayer(display, Layers().explosion.fig1);
        M3GfxImage& trail = BookMechGfx::Get().GetTrail(targetSlot.colorId, display);
        // The callbacks below keep references to this view and to the slot, so both must outlive
        // the flight. The view does, as it stays in the map after removal.
        BookcaseView& bookcase = ViewOf(targetSlot);
        const Vec3 target = bookcase.PlaceOf(targetSlot);
        // x only slows down towards the end while y also starts slowly, so the path is a curve.
        M3TweenManager::Get()
            .GetNewSequence()
            .Insert(0, Tweens::MoveLocalX(display, target.x, flyTime)
                           .SetEase(EEase::OutQuad)
                           .SetDebugText("BookFlyView::LoadAndStart"))
            .Insert(0, Tweens::MoveLocalY(display, target.y, flyTime)
                           .SetEase(EEase::InOutQuad)
                           .SetDebugText("BookFlyView::LoadAndStart"))
            .Insert(flyTime, Tweens::ScaleX(display, 0.2f, SHRINK_TIME))
            .Insert(flyTime, Tweens::ScaleY(display, 0.5f, SHRINK_TIME))
            .InsertCallback(flyTime + APPEAR_DELAY, [&bookcase, &targetSlot] { bookcase.ShowLanding(targetSlot); })
            .InsertCallback(flyTime + SHRINK_TIME, [anim, &trail] {
                trail.Release();
                anim->Release();
            });
        PlayLevelClip("book_fly");
    }
    // Sound alone: the picture of the landing comes from the sequence begun at the start of the
    // transfer.
    void OnBookTransferringFinished(TileSlot&) override { PlayLevelClip("book_land"); }
    void OnBookcaseRemovalStarted(Bookcase& bookcase) override { _bookcases.at(&bookcase).ShowRemoval(); }
    void OnBookcaseRemoved(Bookcase& bookcase, bool) override { _bookcases.at(&bookcase).ShowRemoval(); }

    M3Sprite GetSpriteForGoalPanel(const Goal&) override { return GetSprite("book.png"); }

private:
    void PerformLoad() override {
        for (const Bookcase* bookcase : _mech.Receivers()) _bookcases.try_emplace(bookcase, *bookcase);
        ListenTo(_mech.listener, *this);
    }
    // The receivers of this mech are bookcases, which the unchecked cast relies on.
    BookcaseView& ViewOf(const TileSlot& slot) { return _bookcases.at(static_cast<const Bookcase*>(slot.receiver)); }

    std::map<const Bookcase*, BookcaseView> _bookcases; ///< removed ones too: they play on
};

} // namespace

extern const MechViewKind BOOK_VIEW = MechViewKindOf<BookMechView, BookMechGfx, BookTileView>;

} // namespace Quillmont::Game::M3
