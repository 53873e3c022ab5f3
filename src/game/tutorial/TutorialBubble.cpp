/*
 * Shows a sentence of a lesson in a bubble, with the face and name of its speaker if the text
 * names one. Show calls Arrange, which splits the text, sets the speaker, grows the bubble until
 * the words fit and then looks for a place that covers as little as possible of the kept
 * rectangles. Hide and ForceHide both end in Rest, which makes the bubble ready for the next Show.
 */
#include "game/tutorial/TutorialBubble.h"
#include "game/player/library/CharacterLibraries.h"
#include "game/tutorial/TutorialLayer.h"
#include "platform/assets/Assets.h"
#include "platform/device/Screen.h"
#include "platform/scene/FieldCodecs.h"
#include "ui/framework/tweens/DebugTweenShortcutExtensions.h"
#include <algorithm>
#include <cmath>

namespace Quillmont::Game {

using namespace Platform;

namespace {

constexpr float MARGIN = 20;
constexpr float EDGE = 50; // around the words

Rect Grown(const Rect& rect, float by) { return {rect.x - by, rect.y - by, rect.width + 2 * by, rect.height + 2 * by}; }

float SharedArea(const Rect& a, const Rect& b) {
    const float width = std::min(a.XMax(), b.XMax()) - std::max(a.x, b.x);
    const float height = std::min(a.YMax(), b.YMax()) - std::max(a.y, b.y);
    // Each side is cut at zero before multiplying: rectangles apart in both directions, say by -10
    // and -5, would otherwise share an area of 50.
    return std::max(width, 0.0f) * std::max(height, 0.0f);
}

/// "Hazel: Three of a kind go together."
struct Sentence {
    const NpcLibItem* speaker = nullptr;
    std::string words;
};

Sentence Split(const std::string& text) {
    // Only a title that matches exactly counts as a speaker. In "Hazel: Three" the colon is at 5
    // and the words start at 7; if no character is called Hazel, the whole text stays as words.
    const std::size_t colon = text.find(": ");
    if (colon != std::string::npos)
        for (const NpcLibItem& npc : NpcLibrary::Get().EnumerateItems())
            if (npc.title == std::string_view(text).substr(0, colon)) return {&npc, text.substr(colon + 2)};
    return {nullptr, text};
}

} // namespace

DECLARE_COMPONENT(TutorialBubble, Component) {
    type.Field("text", &TutorialBubble::_text)
        .Field("name", &TutorialBubble::_name)
        .Field("face", &TutorialBubble::_face)
        .Field("speaker", &TutorialBubble::_speaker)
        .Field("speakerWidth", &TutorialBubble::_speakerWidth);
}

// --- Coming and going

void TutorialBubble::Show(const TutorialStepLibItem::Bubble& data, const Rects& kept, Base::Action<> onDone) {
    // The bubble stays active until Rest, so a Show during the closing animation throws too.
    if (_isActive) throw Base::Error("already active!");
    _isActive = true;
    Owner().SetActive(true);
    Arrange(data, kept);
    GetTransform().SetLocalScale({0.85f, 0.85f, 1});
    _seq.Kill();
    _seq = Sequence::Create()
               .Append(Ui::DOScaleDbg(GetTransform(), "TutorialBubble::Show1", 1.05f, 0.1f).SetEase(EEase::OutCubic))
               .Append(Ui::DOScaleDbg(GetTransform(), "TutorialBubble::Show2", 1, 0.2f).SetEase(EEase::InOutCubic));
    _seq.OnComplete(std::move(onDone));
}

void TutorialBubble::Hide(Base::Action<> onDone) {
    // A bubble that is not shown still answers, so whoever waits for it goes on.
    if (!_isActive) return onDone();
    _seq.Kill();
    _seq = Sequence::Create()
               .Append(Ui::DOScaleDbg(GetTransform(), "TutorialBubble::Hide1", 1.05f, 0.075f).SetEase(EEase::OutCubic))
               .Append(Ui::DOScaleDbg(GetTransform(), "TutorialBubble::Hide2", 0.85f, 0.1f).SetEase(EEase::InCubic));
    _seq.OnComplete([self = Ref(this), onDone] {
        // Rest needs the bubble, but `onDone` is called even if the bubble has gone.
        if (self) self->Rest();
        onDone();
    });
}

void TutorialBubble::ForceHide() {
    _seq.Kill();
    Rest();
}

void TutorialBubble::Rest() {
    Owner().SetActive(false);
    _text->SetText("");
    _isActive = false;
}

// --- Size and place

void TutorialBubble::Arrange(const TutorialStepLibItem::Bubble& data, const Rects& kept) {
    const Rect room = TutorialLayer::Get().SafeRect();
    // The speaker stands on the side away from the first kept rectangle, so the order of `kept`
    // matters. With nothing kept he stands on the left.
    const bool isRight = !kept.empty() && kept.front().Center().x < room.Center().x;
    const Sentence sentence = Split(data.text);
    // Must come before SetText, which reads the margins set here to know how much width the
    // speaker takes.
    SetSpeaker(sentence.speaker, isRight);
    SetText(sentence.words, room.Size());
    auto& rect = Owner().GetRect();
    const Layout& layout = Screen::IsPortrait() ? data.vLayout : data.hLayout;
    const Vec2 middle = Vec2{room.x, room.YMax()} + PlaceFor(layout, room.Size(), rect.Size());
    // The name plate counts as part of the bubble while a place is sought. For a bubble 280 high
    // with a plate of 30, `wanted` is 310 high and its centre lies 15 below `middle`; the half
    // plate added at the end puts the bubble itself back on `middle`.
    const float plate = sentence.speaker ? PlateBelow() : 0;
    const Vec2 size = {rect.Size().x, rect.Size().y + plate};
    const Rect wanted = {middle.x - size.x / 2, middle.y + rect.Size().y / 2 - size.y, size.x, size.y};
    rect.SetLocalPosition(FindRoom(wanted, Grown(room, -MARGIN), kept).Center() + Vec2{0, plate / 2});
}

/// So much of the speaker's name hangs out below the bubble.
float TutorialBubble::PlateBelow() const {
    const UiRect& plate = _name->GetTransform().Parent()->Owner().GetRect();
    // Measured from the bubble's middle. With a height of 280, a bottom at -160 hangs out by 160 -
    // 140 = 20; one at -100 is still inside and gives 0.
    const float bottom = _speaker->AnchoredPosition().y + plate.AnchoredPosition().y - plate.Size().y / 2;
    return std::max(-bottom - Owner().GetRect().Size().y / 2, 0.0f);
}

/// First wider, then higher, until the words fit beside whoever says them. Two lines are read at a glance.
void TutorialBubble::SetText(const std::string& text, Vec2 room) {
    constexpr float MIN_WIDTH = 700, MIN_HEIGHT = 280, SIZE_GROWTH_STEP = 40, MIN_ASPECT_RATIO = 0.35f;
    constexpr int LINES = 2; ///< more of them make it higher
    _text->SetText(text);
    const Vec2 most = {room.x - 2 * MARGIN, room.y - 2 * MARGIN};
    auto& rect = Owner().GetRect();
    const UiRect& words = _text->Owner().GetRect();
    // What the speaker takes beyond the usual edge. Margins of 200 and 50 make 250, less twice 50
    // leaves 150; with no speaker it is 0.
    const float speaker = std::abs(words.SizeDelta().x) - 2 * EDGE;
    // At height 280 the aspect limit allows widths of 700, 740 and 780, and the words must fit in
    // two lines. From 320 on, any number of lines will do as long as nothing overflows. If no size
    // fits, the last one tried remains.
    for (float height = MIN_HEIGHT; height <= most.y; height += SIZE_GROWTH_STEP)
        for (float width = MIN_WIDTH; width + speaker <= most.x && height / width >= MIN_ASPECT_RATIO;
             width += SIZE_GROWTH_STEP) {
            rect.SetSize({width + speaker, height});
            if (!_text->Overflows() && (height > MIN_HEIGHT || _text->LineCount() <= LINES)) return;
        }
}

/// The face looks at what lies on the other side.
void TutorialBubble::SetSpeaker(const NpcLibItem* npc, bool isRight) {
    _speaker->Owner().SetActive(npc != nullptr);
    const float taken = npc ? _speakerWidth : 0;
    UiRect& words = _text->Owner().GetRect();
    // The side of the speaker leaves his width free, but no less than the usual edge; the other
    // side gets the edge alone.
    words.SetOffsetMin({isRight ? EDGE : std::max(taken, EDGE), words.OffsetMin().y});
    words.SetOffsetMax({-(isRight ? std::max(taken, EDGE) : EDGE), words.OffsetMax().y});
    if (!npc) return;
    // The absolute distance is taken because the sign may be left over from the other side; so
    // repeated calls for one side give the same place.
    const float side = isRight ? 1 : 0, from = std::abs(_speaker->AnchoredPosition().x);
    _speaker->SetAnchors({side, 0.5f}, {side, 0.5f});
    _speaker->SetAnchoredPosition({isRight ? -from : from, _speaker->AnchoredPosition().y});
    _name->SetText(npc->title);
    _face->SetSprite(Assets::Find<Sprite>("lesson-face-" + std::to_string(npc->id)));
}

Vec2 TutorialBubble::PlaceFor(const Layout& layout, Vec2 room, Vec2 size) {
    // Shares of the room and of the size, by the alignment's number.
    constexpr Vec2 SHARES[] = {{0, 0}, {1, 1}, {0.5f, 0.5f}, {0.5f, 1}, {0.5f, 0}};
    // In a room of 1000, a length of 400 with shares {0.5, 0.5} starts at 500 - 200 = 300; a
    // padding of 50 moves it to 350, and its middle is 550. The number of the alignment must be 0
    // to 4, as it picks the share.
    const auto along = [&](int align, float roomLength, float length, int padding) {
        const Vec2 share = SHARES[align];
        // Never below MARGIN, or the clamps would get crossed limits. What is longer than the room
        // starts at MARGIN.
        const float last = std::max(roomLength - MARGIN - length, MARGIN);
        // Clamped before the padding as well, so that the padding counts from a place inside the
        // room: 600 becomes 580, and a padding of -30 gives 550, not 570.
        const float at = std::clamp(share.x * roomLength - share.y * length, MARGIN, last);
        return std::clamp(at + static_cast<float>(padding), MARGIN, last) + length / 2;
    };
    // `along` measures downwards from the top, but y grows upwards, hence the minus.
    return {along(static_cast<int>(layout.hAlign), room.x, size.x, layout.padding.x),
            -along(static_cast<int>(layout.vAlign), room.y, size.y, layout.padding.y)};
}

Rect TutorialBubble::FindRoom(Rect wanted, Rect room, const Rects& kept) {
    constexpr float GAP = 40;
    const auto covered = [&](const Rect& place) {
        float area = 0;
        // An area under two kept rectangles counts twice.
        for (const Rect& rect : kept) area += SharedArea(place, Grown(rect, GAP));
        return area;
    };
    // If the wanted size exceeds the room, the upper limit falls back to the lower one, which
    // keeps the clamps below valid.
    const float right = std::max(room.XMax() - wanted.width, room.x),
                top = std::max(room.YMax() - wanted.height, room.y);
    // Tries the wanted place and twelve more for each kept rectangle: above and below it at three
    // x, right and left of it at three y.
    std::vector<Vec2> places = {{wanted.x, wanted.y}};
    for (const Rect& rect : kept) {
        for (const float x : {wanted.x, room.x, right})
            for (const float y : {rect.YMax() + GAP, rect.y - GAP - wanted.height}) places.push_back({x, y});
        for (const float y : {wanted.y, room.y, top})
            for (const float x : {rect.XMax() + GAP, rect.x - GAP - wanted.width}) places.push_back({x, y});
    }
    Rect best = wanted;
    float least = std::numeric_limits<float>::max();
    for (const Vec2 place : places) {
        const Rect moved = {std::clamp(place.x, room.x, right), std::clamp(place.y, room.y, top), wanted.width,
                            wanted.height};
        // Judged after clamping, as that may push a place back over something. Area weighs far
        // more than distance: an overlap of 10 by 10 costs 10000, a free place 300 away only 300.
        // If all places cover something, the cheapest still wins.
        const float cost = covered(moved) * 100 + (moved.Center() - wanted.Center()).Length();
        // On equal cost the earlier place stays, and the wanted one is tried first.
        if (cost >= least) continue;
        least = cost;
        best = moved;
    }
    return best;
}

} // namespace Quillmont::Game
