/*
 * Plays the show after a win: a banner drops in, coins leave it for the goal panel, and a button
 * to skip can be offered. A single sequence drives banner and coins, which are scene objects
 * switched on and off and not created anew; Hide ends it and puts them all away. The panel's
 * ShowMagicTime has to come before the coins land, or they are not counted.
 */
#include "game/ui/board/LevelFinale.h"
#include "game/match3/screen/LevelSounds.h"
#include "platform/ui/Image.h"
#include "platform/ui/Label.h"

namespace Quillmont::Game::M3 {

LevelHud::Finale::Finale(LevelHud& hud) : _hud(hud) {
    Part("Finale/Skip").Get<Button>().clicked.Add(Bind(this, [this] { _onSkip(); }));
}

void LevelHud::Finale::ShowGoalsComplete(int coins, Action<> onDone) {
    constexpr float ABOVE = 1300, READING_TIME = 0.9f, LEAVING_TIME = 0.35f;
    Hide();
    SceneObject& banner = Part("Finale/Banner");
    UiRect& place = banner.GetRect();
    banner.SetActive(true);
    place.SetAnchoredPosition({0, ABOVE});
    Part("Finale/Banner/Reward").SetActive(coins > 0);
    Part("Finale/Banner/Reward/Number/Text").Get<Label>().SetText(std::to_string(coins));

    _show = Sequence::Create();
    _show.Append(Tweens::MoveAnchored(place, {0, -20}, 0.3f))
        .AppendCallback([&glory = Part("Finale/Glory")] { glory.SetActive(true); })
        .Append(Tweens::MoveAnchored(place, {0, 20}, 0.1f))
        .Append(Tweens::MoveAnchored(place, {}, 0.1f));
    // The banner rests at 0.5 s and the coins leave from 1.4 s on. The handler runs when the last
    // one lands, just as the banner starts to leave.
    const float end = FlyCoins(0.5f + READING_TIME, coins);
    _show.InsertCallback(end, std::move(onDone));
    _show.Insert(end, Tweens::MoveAnchored(place, {0, ABOVE}, LEAVING_TIME).SetEase({EEase::InBack, 1.2f}));
    _show.AppendCallback([&banner] { banner.SetActive(false); });
    PlayLevelClip("victory");
}

float LevelHud::Finale::FlyCoins(float startTime, int coins) {
    constexpr float FLIGHT_TIME = 0.7f, TIME_BETWEEN = 0.1f;
    // Finale/Coins needs a child for each coin that flies, eight at most. Twenty coins fly as
    // eight with shares 2, 3, 2, 3 and so on; a share is the difference of two running totals, so
    // rounding loses none.
    const int count = std::min(coins, MOST_FLYING_COINS);
    const Vec3 target = _hud.ConditionPanel().MagicTimeCoinPosition();
    Transform& coinsPlace = Part("Finale/Coins").GetTransform();
    float time = startTime;
    for (int i = 0; i < count; ++i, time += TIME_BETWEEN) {
        Transform& coin = coinsPlace.Child(i);
        // As many as there are, in so many parts.
        const int worth = coins * (i + 1) / count - coins * i / count;
        _show.InsertCallback(time, [&coin, this] {
            coin.SetPosition(Part("Finale/Banner/Reward/Coin").GetTransform().Position());
            coin.Owner().SetActive(true);
        });
        _show.Insert(time, Tweens::Move(coin, target, FLIGHT_TIME).SetEase(EEase::InSine));
        _show.InsertCallback(time + FLIGHT_TIME, [&coin, this, worth] {
            coin.Owner().SetActive(false);
            _hud.ConditionPanel().AddMagicTimeCoins(worth);
        });
    }
    // The loop has stepped once too far, hence the subtraction: with eight coins from 1.4 s, the
    // last leaves at 2.1 s and lands at 2.8 s. Without coins the start time comes back.
    return count > 0 ? time - TIME_BETWEEN + FLIGHT_TIME : time;
}

void LevelHud::Finale::ShowSkip(Action<> onSkip) {
    _onSkip = std::move(onSkip);
    Part("Finale/Skip").SetActive(true);
}

void LevelHud::Finale::HideSkip() { Part("Finale/Skip").SetActive(false); }

void LevelHud::Finale::Hide() {
    _show.Kill();
    for (const char* name : {"Finale/Banner", "Finale/Glory", "Finale/Skip"}) Part(name).SetActive(false);
    for (Transform* coin : Part("Finale/Coins").GetTransform().Children()) coin->Owner().SetActive(false);
}

} // namespace Quillmont::Game::M3
