/*
 * The pieces that quest windows are put together from: a quest card, a row of step boxes, a film
 * card and a disc for one part of a chapter. Load puts a piece into its resting state, and the
 * animated calls go on from there, so Load has to come first. The card and the step boxes keep a
 * sequence of their own, kill it before they start another, and hang the caller's onDone on its
 * end. The pieces only show progress and pass clicks on; they change nothing of the player's.
 */
#include "game/ui/quests/QuestItems.h"
#include "game/player/library/EconomyLibraries.h"
#include "game/player/library/LocaleLibrary.h"
#include "game/ui/rewards/DropPictures.h"
#include "ui/framework/IUiGame.h"
#include "ui/framework/tweens/DebugTweenShortcutExtensions.h"

namespace Quillmont::Game {

using namespace Platform;
using namespace Ui;

namespace {

const char* PictureOf(EQuestType type) {
    return type == EQuestType::Wardrobe ? "hud-wardrobe" : type == EQuestType::Makeup ? "hud-makeup" : "icon-decor";
}

} // namespace

DECLARE_COMPONENT(QuestItem, Component) {
    type.Field("icon", &QuestItem::_icon)
        .Field("bg", &QuestItem::_bg)
        .Field("backgrounds", &QuestItem::_backgrounds)
        .Field("bgButton", &QuestItem::_bgButton)
        .Field("checkEffect", &QuestItem::_checkEffect)
        .Field("description", &QuestItem::_description)
        .Field("price", &QuestItem::_price)
        .Field("button", &QuestItem::_button)
        .Field("priceIcon", &QuestItem::_priceIcon)
        .Field("content", &QuestItem::_content)
        .Field("check", &QuestItem::_check)
        .Field("buttonGroup", &QuestItem::_buttonGroup);
}

void QuestItem::OnAwake() {
    // Both buttons raise the same event, so a click beside the price button counts as well.
    for (const auto& button : {_button, _bgButton})
        if (button) button->AddClickListener(Bind(this, [this](BaseButton&) { OnButtonClick.Raise(*this); }));
}

void QuestItem::Load(const QuestLibItem& quest) {
    // Kept as a pointer, not copied, so the quest has to outlive the card.
    _currentQuest = &quest;
    // This and the next line undo what AnimateStart leaves behind, so that a card can be loaded
    // again.
    _check->Owner().SetActive(false);
    _buttonGroup->alpha = 1;
    _description->SetText(quest.title);
    _price->SetText(std::to_string(quest.Price().GetSoft()));
    const EQuestType type = quest.GetQuestType(false);
    // The general picture of the type stands here until the quest's own has come, and stays when
    // none comes.
    _icon->SetSprite(MainPicture(PictureOf(type)));
    const auto background = std::ranges::find(_backgrounds, type, &Background::questType);
    if (background != _backgrounds.end()) _bg->SetSprite(background->sprite);
    const QuestChapterLibItem* chapter = QuestChapterLibrary::Get().GetByQuest(&quest);
    LoadBundlePicture(chapter ? chapter->AssetBundle() : nullptr, quest.SpriteName(),
                      Bind(this, [this, &quest](std::shared_ptr<const Sprite> picture) {
                          // By the time the picture comes, the card may have been loaded with
                          // another quest. A late one for the old quest is dropped.
                          if (picture && _currentQuest == &quest) _icon->SetSprite(std::move(picture));
                      }));
}

std::string QuestItem::DbgString() const {
    return Base::Format("(id={0},q={1})", Owner().Id(), _currentQuest ? _currentQuest->id : 0);
}

void QuestItem::AnimateStart(Action<> onDone) {
    constexpr DebugInfo INFO = "QuestItem::AnimateStart";
    constexpr float HEIGHT = 40, REST = 0.3f;
    // Shrunk before it is switched on, or the tick would stand there in full size until its tween
    // begins at 0.15 s.
    _check->SetLocalScale({0, 0, 1});
    _check->Owner().SetActive(true);
    _sequence.Kill();
    _sequence = Sequence::Create();
    // Up for 0.37 s and down for 0.27 s, so the jump ends at 0.64 s. The button fades and the tick
    // grows from 0.15 s on, both within the jump.
    _sequence.Insert(0, DOAnchorPosYDbg(*_content, INFO, HEIGHT, 0.37f).SetEase(EEase::InOutSine));
    _sequence.Insert(0.37f, DOAnchorPosYDbg(*_content, INFO, 0, 0.27f).SetEase(EEase::OutBack));
    _sequence.Insert(0.15f, DOFadeDbg(*_buttonGroup, INFO, 0, 0.09f).SetEase(EEase::Linear));
    _sequence.Insert(0.15f, DOScaleDbg(*_check, INFO, 1, 0.2f).SetEase(EEase::InOutSine));
    _sequence.InsertCallback(0.15f, Bind(this, [this] {
                                 IUiGame::Get().PlaySound(*this, "star", 1);
                                 SceneObject& sparks = _checkEffect->Instantiate(_check->Parent());
                                 sparks.GetTransform().SetPosition(_check->Position());
                                 sparks.SetActive(true);
                             }));
    // Appended, so it counts from the end of the jump: onDone comes at about 0.64 + 0.3 = 0.94 s.
    _sequence.AppendInterval(REST).OnComplete(std::move(onDone));
}

DECLARE_COMPONENT(QuestSteps, Component) {
    type.Field("boxTemplate", &QuestSteps::_boxTemplate)
        .Field("container", &QuestSteps::_container)
        .Field("counter", &QuestSteps::_counter);
}

void QuestSteps::Load(int done, int all) {
    // A sequence still running would play on the old boxes and set the counter later.
    _sequence.Kill();
    for (const auto& box : std::exchange(_boxes, {}))
        if (box) box->Owner().Destroy();
    for (int i = 0; i < all; ++i) {
        _boxes.emplace_back(_boxTemplate->Instantiate<Animator>(_container.TryGet()));
        // With 2 of 5 done, boxes 0 and 1 start in "Showed" and the others in "Hide". CompleteNext
        // then plays "Show" on box 2.
        _boxes.back()->Play(i < done ? "Showed" : "Hide");
    }
    _done = done;
    // Comes after the boxes, because the counter takes the total from them.
    SetCounter(done);
}

void QuestSteps::CompleteNext(Action<> onDone) {
    constexpr float START = 0.3f, COUNTER = 0.4f, REST = 0.3f, LAST_REST = 1.2f;
    // The count goes up at once, while the counter on screen follows at 0.7 s. A box must be left:
    // when all are done, at() throws.
    const Ref<Animator> box = _boxes.at(static_cast<std::size_t>(_done++));
    _sequence.Kill();
    _sequence = Sequence::Create();
    _sequence.InsertCallback(START, [box] { box->Play("Show"); });
    _sequence.InsertCallback(START + COUNTER, Bind(this, [this] { SetCounter(_done); }));
    // With 3 boxes, the third brings _done to 3 and rests for 1.2 s; the ones before it rest for
    // 0.3 s.
    _sequence.AppendInterval(std::cmp_equal(_done, _boxes.size()) ? LAST_REST : REST).OnComplete(std::move(onDone));
}

DECLARE_COMPONENT(QuestAdsWindowItem, Component) {
    type.Field("drop", &QuestAdsWindowItem::_drop)
        .Field("watchBtn", &QuestAdsWindowItem::_watchBtn)
        .Field("description", &QuestAdsWindowItem::_description);
}

void QuestAdsWindowItem::Load(const Drops& drops) {
    // There is a single place, so of several drops the last one is what stays.
    for (const UIDrop::Data& data : UIDrop::DatasOf(drops)) _drop->SetData(data);
    _description->SetText(LocaleLibrary::Text("windows.quest.advDescription"));
    _watchBtn->SetText(LocaleLibrary::Text("shared.buttons.advButton"));
}

DECLARE_COMPONENT(RangeItem, Component) {
    type.Field("disc", &RangeItem::_disc)
        .Field("glow", &RangeItem::_glow)
        .Field("icon", &RangeItem::_icon)
        .Field("way", &RangeItem::_way)
        .Field("check", &RangeItem::_check)
        .Field("hardIcon", &RangeItem::_hardIcon)
        .Field("softIcon", &RangeItem::_softIcon)
        .Field("doneDisc", &RangeItem::_doneDisc)
        .Field("currentDisc", &RangeItem::_currentDisc)
        .Field("inactiveDisc", &RangeItem::_inactiveDisc)
        .Field("doneWay", &RangeItem::_doneWay)
        .Field("inactiveWay", &RangeItem::_inactiveWay);
}

void RangeItem::Load(const QuestRangeLibItem& range, EType type, float way) {
    UiRect& wayRect = _way->Owner().GetRect();
    _icon->SetSprite(MainPicture(PictureOf(range.Type())));
    _way->Owner().SetActive(way > 0);
    wayRect.SetSize({way, wayRect.Size().y});
    // A completed part shows no prize icon, and neither does one whose drops hold no money of the
    // kind asked for.
    const auto brings = [&](int currency) {
        const auto isOfIt = [currency](const DropItem& money) { return money.id == currency; };
        return type != EType::Completed && range.Drops() && std::ranges::any_of(range.Drops()->money, isOfIt);
    };
    _hardIcon->SetActive(brings(CurrencyLibrary::HARD_ID));
    _softIcon->SetActive(brings(CurrencyLibrary::SOFT_ID));
    Show(type);
}

// Sets the whole look of a stage at once, without motion. The prize icons are left alone: Load
// decides on them, and TransitionTo shrinks them.
void RangeItem::Show(EType type) {
    constexpr float FADED = 0.45f, LARGE = 1.35f;
    _type = type;
    _disc->SetSprite(type == EType::Completed ? _doneDisc : type == EType::Current ? _currentDisc : _inactiveDisc);
    _check->SetActive(type == EType::Completed);
    _icon->Owner().SetActive(type != EType::Completed);
    _glow->SetActive(type == EType::Current);
    _way->SetColor(type == EType::Completed ? _doneWay : _inactiveWay);
    _icon->SetColor(Color{}.WithAlpha(type == EType::Current ? 1 : FADED));
    const float scale = type == EType::Current ? LARGE : 1;
    _disc->GetTransform().SetLocalScale({scale, scale, 1});
}

void RangeItem::TransitionTo(EType type) {
    constexpr float SMALL = 0.6f, TIME = 0.3f, PRIZE_TIME = 0.14f;
    // The final look comes first, so the scale read below is already the goal. A disc that becomes
    // Current starts at 1.35 * 0.6 = 0.81 and springs out to 1.35.
    Show(type);
    if (type == EType::Completed)
        for (const auto& prize : {_hardIcon, _softIcon})
            DOScaleDbg(prize->GetTransform(), "RangeItem::TransitionTo", 0, PRIZE_TIME);
    Transform& disc = _disc->GetTransform();
    const Vec3 scale = disc.LocalScale();
    disc.SetLocalScale(scale * SMALL);
    DOScaleDbg(disc, "RangeItem::TransitionTo", scale, TIME).SetEase(EEase::OutBack);
}

} // namespace Quillmont::Game
