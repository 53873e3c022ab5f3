/*
 * Moves and fills the pieces of the case screen: the cases, the level marks and the scrolling row
 * of gains. The motions are constant tables that methods insert into a sequence supplied by the
 * caller, who places them by the start time it passes and, for Rattle, by the length it gets back.
 * What a case holds has to be set before OpenSuitcase, which chooses pictures, sound and waiting
 * time by _hasBills. The row keeps the drops it creates and destroys them itself.
 */
#include "game/events/MysteryCaseItems.h"
#include "game/ui/ScrollTrack.h"
#include "platform/loop/Loop.h"
#include "platform/scene/FieldCodecs.h"
#include "ui/framework/IUiGame.h"

namespace Quillmont::Game {

using namespace Platform;
using Base::Bind;
using enum KeyTime::EWhat;

// --- Cases

namespace {

// These are indices into _parts, so the list in the scene has to follow the same order; the tables
// below rely on it too.
enum EPart { BODY, LID, GIFT, LIGHT, BACK };

// The tables count start and length in units. {10, LID, Y, 330, 15} starts 10 * 0.015 = 0.15 into
// the motion and lasts 15 * 0.015 = 0.225.
constexpr float UNIT = 0.015f, GROW_UNIT = 0.025f;
constexpr KeyTime RATTLE[] = {
    {0, BODY, Turn, -2, 4},     {4, BODY, Turn, 2, 6},  {4, BODY, ScaleY, 0.97f, 6},
    {10, BODY, Turn, -3, 6},    {16, BODY, Turn, 3, 5}, {16, LIGHT, Fade, 1, 12},
    {21, BODY, Turn, -3.5f, 4}, {25, BODY, Turn, 3, 4}, {29, BODY, Turn, 0, 3},
};
// The last key starts at 29 and lasts 3, hence 32 units or 0.48. Whoever moves the end of the
// table has to change this as well.
constexpr float RATTLE_TIME = 32 * UNIT;
constexpr KeyTime OPEN[] = {
    {0, BODY, ScaleX, 1.2f, 5}, {0, BODY, ScaleY, 0.8f, 5}, {5, BODY, ScaleX, 0.8f, 10}, {5, BODY, ScaleY, 1.2f, 10},
    {10, LID, Y, 330, 15},      {10, LID, X, 69, 25},       {11, BACK, ScaleY, 1, 9},    {15, BODY, Scale, 1, 10},
    {15, LID, Turn, -5, 10},    {25, LID, Turn, -10, 10},   {25, LID, Y, 256, 15},       {25, LID, Fade, 0, 15},
};
// Runs beside OPEN from the same start. Its first key is at 12, just after the lid begins to lift
// at 10.
constexpr KeyTime GIVE[] = {
    {12, LIGHT, Fade, 1, 8}, {15, GIFT, Scale, 1.16f, 10}, {15, GIFT, Y, 72, 10},
    {25, GIFT, Scale, 1, 5}, {25, GIFT, Y, 56, 5},
};
constexpr KeyTime GROW[] = {
    {0, BODY, ScaleY, 1.11f, 10}, {0, BODY, ScaleX, 1.11f, 15}, {10, BODY, ScaleY, 1, 10}, {15, BODY, ScaleX, 1, 5}};
constexpr KeyTime LEAVE[] = {
    {0, BODY, ScaleX, 1.1f, 5}, {0, BODY, ScaleY, 1.1f, 10}, {5, BODY, ScaleX, 0, 15}, {10, BODY, ScaleY, 0, 10}};

} // namespace

DECLARE_COMPONENT(MysteryCaseBoxItem, Component) {
    type.Field("button", &MysteryCaseBoxItem::_button)
        .Field("reward", &MysteryCaseBoxItem::_reward)
        .Field("parts", &MysteryCaseBoxItem::_parts)
        .Field("litBack", &MysteryCaseBoxItem::_litBack)
        .Field("dimBack", &MysteryCaseBoxItem::_dimBack)
        .Field("bills", &MysteryCaseBoxItem::_bills)
        .Field("boxDustParticle", &MysteryCaseBoxItem::_boxDustParticle);
}

void MysteryCaseBoxItem::OnAwake() {
    _button->AddClickListener(Bind(this, [this](Ui::BaseButton&) { OnBoxClick.Raise(*this); }));
}

void MysteryCaseBoxItem::SetReward(const DropItem& item) {
    // SetReward and SetBills overrule each other: the later call decides what the case holds.
    _hasBills = false;
    _reward->SetData(UIDrop::DatasOf(Drops(Drops::Items{item})).front());
}

void MysteryCaseBoxItem::SetBills() { _hasBills = true; }

void MysteryCaseBoxItem::ResetSuitcase() {
    _hasBills = false;
    Owner().SetActive(true);
    SetIdleState();
}

void MysteryCaseBoxItem::ResetAfterFailSuitcase() {
    // Only the case that held the bills disappears; the others stand closed again. The flag is
    // read here and kept, whereas ResetSuitcase clears it and shows the case in any event.
    Owner().SetActive(!_hasBills);
    SetIdleState();
}

void MysteryCaseBoxItem::SetIdleState() {
    // All parts are made neutral first, and those that rest hidden are adjusted afterwards; the
    // other way round, the loop would show them again.
    for (const auto& part : _parts) {
        part->alpha = 1;
        part->GetTransform().SetLocalScale({1, 1, 1});
        part->GetTransform().SetLocalAngles({});
    }
    // The tables shift only the lid and the gift, so only these two need their position back.
    for (const EPart part : {LID, GIFT}) _parts[part]->Owner().GetRect().SetAnchoredPosition({});
    // Gift and back rest at zero size, from which GIVE and OPEN let them grow.
    _parts[GIFT]->GetTransform().SetLocalScale({0, 0, 1});
    _parts[BACK]->GetTransform().SetLocalScale({1, 0, 1});
    _parts[LIGHT]->alpha = 0;
    _boxDustParticle->SetActive(false);
}

// The body shrinks to nothing while the object stays active, so that GROW can bring it back to
// full size.
void MysteryCaseBoxItem::Hide() { _parts[BODY]->GetTransform().SetLocalScale({0, 0, 1}); }

void MysteryCaseBoxItem::GrowIn(Sequence& sequence, float time) {
    // GROW ends at 20 units: with the slower unit that takes 0.5 here, against 0.3 in Change.
    sequence.Insert(time, PlayTimeline(GROW, _parts, GROW_UNIT, "MysteryCaseBoxItem::GrowIn"));
}

float MysteryCaseBoxItem::Rattle(Sequence& sequence) {
    // The motion goes to the very start of the sequence, but the sound plays during this call, so
    // call it when the sequence is about to start. The returned length tells the caller when the
    // opening can follow.
    sequence.Insert(0, PlayTimeline(RATTLE, _parts, UNIT, "MysteryCaseBoxItem::Rattle"));
    Ui::IUiGame::Get().PlaySound(*this, "attic_rattle", 1);
    return RATTLE_TIME;
}

void MysteryCaseBoxItem::OpenSuitcase(Sequence& sequence, float time, bool isChosen) {
    constexpr float STAYS_EMPTY = 55 * UNIT, STAYS_FULL = 65 * UNIT, OUT = 10 * UNIT;
    constexpr std::string_view INFO = "MysteryCaseBoxItem::OpenSuitcase";
    // Switched at once and not at the given time. In a closed case the back is still flat and
    // unfolds only 11 units into OPEN.
    _litBack->SetActive(!_hasBills);
    _dimBack->SetActive(_hasBills);
    _bills->SetActive(_hasBills);
    sequence.Insert(time, PlayTimeline(OPEN, _parts, UNIT, INFO));
    if (!_hasBills) sequence.Insert(time, PlayTimeline(GIVE, _parts, UNIT, INFO));
    // Cases opened merely to show their contents get no dust, no sound and no waiting time.
    if (!isChosen) return;
    // OUT is 10 units, the moment at which OPEN begins to lift the lid.
    sequence.InsertCallback(time + OUT, Bind(this, [this] {
                                _boxDustParticle->SetActive(true);
                                Ui::IUiGame::Get().PlaySound(*this, _hasBills ? "attic_empty" : "attic_open", 1);
                            }));
    // The callback does nothing; its place holds the sequence while the open case can be seen.
    // OPEN ends at 40 units, this comes at 55 (0.825) for bills or at 65 (0.975) for a gift.
    sequence.InsertCallback(time + (_hasBills ? STAYS_EMPTY : STAYS_FULL), [] {});
}

void MysteryCaseBoxItem::Change(Sequence& sequence, float time) {
    // Both scales of LEAVE reach zero at 20 units: 5 + 15 and 10 + 10.
    constexpr float GONE = 20 * UNIT;
    constexpr std::string_view INFO = "MysteryCaseBoxItem::Change";
    sequence.Insert(time, PlayTimeline(LEAVE, _parts, UNIT, INFO));
    // The reset brings the body back to full size, so Hide has to follow at once for the case to
    // grow from nothing. The reset also clears _hasBills: bills set before this moment are
    // forgotten.
    sequence.InsertCallback(time + GONE, Bind(this, [this] {
                                ResetSuitcase();
                                Hide();
                            }));
    sequence.Insert(time + GONE, PlayTimeline(GROW, _parts, UNIT, INFO));
}

// --- Levels

DECLARE_COMPONENT(MysteryCaseStepItem, Component) {
    type.Field("parts", &MysteryCaseStepItem::_parts)
        .Field("number", &MysteryCaseStepItem::_number)
        .Field("currentNumber", &MysteryCaseStepItem::_currentNumber)
        .Field("normalImage", &MysteryCaseStepItem::_normalImage)
        .Field("currentImage", &MysteryCaseStepItem::_currentImage)
        .Field("blueGlow", &MysteryCaseStepItem::_blueGlow)
        .Field("yellowGlow", &MysteryCaseStepItem::_yellowGlow);
}

void MysteryCaseStepItem::SetLevel(int level, int currentLevel, EGlow glow) {
    _levelNumber = level;
    _number->SetText(std::to_string(level));
    _currentNumber->SetText(std::to_string(level));
    const bool isCurrent = level == currentLevel;
    _normalImage->SetActive(!isCurrent);
    _currentImage->SetActive(isCurrent);
    _blueGlow->SetActive(isCurrent && glow == EGlow::Blue);
    _yellowGlow->SetActive(isCurrent && glow == EGlow::Yellow);
}

void MysteryCaseStepItem::ShowChangeLevel(Sequence& sequence, float time, int level) {
    constexpr float STEP = 0.045f;
    static constexpr KeyTime TURN[] = {
        {0, 0, Scale, 0.9f, 2}, {2, 0, Scale, 1.1f, 3}, {5, 0, Scale, 0.95f, 2}, {7, 0, Scale, 1, 2}};
    sequence.Insert(time, PlayTimeline(TURN, _parts, STEP, "MysteryCaseStepItem::ShowChangeLevel"));
    // Two steps in, at 0.09, the mark is at its smallest, and the number changes there. The 0 for
    // the current level matches no level above it, so the mark takes its normal picture without a
    // glow.
    sequence.InsertCallback(time + 2 * STEP, Bind(this, [this, level] { SetLevel(level, 0, EGlow::None); }));
}

// --- What was found

DECLARE_COMPONENT(MysteryCaseGains, Component) {
    type.Field("drop", &MysteryCaseGains::_drop)
        .Field("scrollRect", &MysteryCaseGains::_scrollRect)
        .Field("layout", &MysteryCaseGains::_layout)
        .Field("leftArrowBtn", &MysteryCaseGains::_leftArrowBtn)
        .Field("rightArrowBtn", &MysteryCaseGains::_rightArrowBtn);
}

void MysteryCaseGains::OnAwake() {
    _leftArrowBtn->AddClickListener(Bind(this, [this](Ui::BaseButton&) { OnArrClick(-1); }));
    _rightArrowBtn->AddClickListener(Bind(this, [this](Ui::BaseButton&) { OnArrClick(1); }));
}

UIDrop& MysteryCaseGains::Create(Transform& parent, const UIDrop::Data& data) const {
    auto& drop = _drop->Instantiate<UIDrop>(&parent);
    drop.SetData(data);
    return drop;
}

void MysteryCaseGains::SetDrops(const Drops& gains) {
    ClearDrops();
    for (const UIDrop::Data& data : UIDrop::DatasOf(gains)) _drops.emplace_back(Create(*_layout, data));
    // The layout has to run now, because the scroll position and the arrows depend on the width
    // that the new drops give the content.
    Loop::RunLayout();
    _scrollRect->SetHorizontalPosition(0);
    SetArrows();
}

void MysteryCaseGains::ClearDrops() {
    // The list is emptied before the first drop is destroyed, and references that no longer hold a
    // drop are skipped.
    for (const auto& drop : std::exchange(_drops, {}))
        if (drop) drop->Owner().Destroy();
}

// The gains have to include the found item already, since its entry is looked up there and used
// without a check. Type and id decide whether a drop is the same. The amount comes from the gains,
// so 3 found on top of 5 show as 8 on the drop that is already in the row.
UIDrop& MysteryCaseGains::AddDropToPanel(const Drops& gains, const DropItem& found) {
    constexpr float FREE = 90;
    const auto isIt = [&](const DropItem& item) { return item.type == found.type && item.id == found.id; };
    const auto datas = UIDrop::DatasOf(gains);
    const auto data = std::ranges::find_if(datas, isIt, &UIDrop::Data::dropItem);
    const auto shown = std::ranges::find_if(_drops, [&](const auto& drop) { return isIt(drop->DropData().dropItem); });
    if (shown != _drops.end()) (*shown)->SetData(*data);
    UIDrop& drop = shown != _drops.end() ? **shown : *_drops.emplace_back(Create(*_layout, *data));
    if (shown == _drops.end()) drop.Owner().Get<CanvasGroup>().alpha = 0;
    // The target is computed from the place of the drop, which is right only after the layout.
    Loop::RunLayout();
    ScrollTrack::SetPosition(*_scrollRect, ScrollTrack::TargetFor(*_scrollRect, drop.Owner().GetRect(), FREE));
    SetArrows();
    return drop;
}

void MysteryCaseGains::SetArrows() {
    // One unit of slack keeps rounding from calling up the arrows: content of 500.4 in a viewport
    // of 500 has none, content of 502 has both.
    const bool isLong = _scrollRect->Content()->Size().x > _scrollRect->Viewport().Size().x + 1;
    _leftArrowBtn->Owner().SetActive(isLong);
    _rightArrowBtn->Owner().SetActive(isLong);
}

void MysteryCaseGains::OnArrClick(int direction) {
    const float hidden = _scrollRect->Content()->Size().x - _scrollRect->Viewport().Size().x;
    // The hidden width is the divisor below and has to be above zero, and front() needs a drop.
    if (hidden <= 0 || _drops.empty()) return;
    // The position runs from 0 to 1 over the hidden width. With drops 100 wide, content of 900 and
    // a viewport of 500, a click moves by 100 / 400 = 0.25; from 0.9 to the right that makes 1.15,
    // which is clamped to 1.
    const float step = _drops.front()->Owner().GetRect().Size().x / hidden;
    const float position = _scrollRect->HorizontalPosition() + step * static_cast<float>(direction);
    ScrollTrack::ScrollTo(*_scrollRect, "MysteryCaseGains::OnArrClick", std::clamp(position, 0.0f, 1.0f));
}

} // namespace Quillmont::Game
