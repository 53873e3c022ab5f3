#include "engine/core/Replay.h"
#include "base/Text.h"
#include "engine/core/Level.h"
#include "engine/core/ReplayData.h"
#include "engine/core/ReplayText.h"
#include "engine/mechs/boosts/BoostTileLevelMech.h"
#include "engine/mechs/flow/EventTokenLevelMech.h"
#include "engine/mechs/flow/TutorialLevelMech.h"
#include "engine/mechs/moves/GravityLevelMech.h"
#include "engine/mechs/moves/SwapLevelMech.h"
#include "engine/mechs/moves/TurnLevelMech.h"
#include "engine/rules/M3Diff.h"

namespace Quillmont::Match3 {

using Base::Format;

void Replay::ImportDataFromLevel(const Level& level) {
    version = M3Diff::VERSION;
    minorVersion = M3Diff::MINOR_VERSION;
    randomSeed = level.RandomSeed();
    levelId = level.levelId;
    levelLib = level.levelLib;

    const auto& startBonuses = level.GetMech<StartBonusLevelMech>();
    startBoostsInfos = startBonuses.startBoostsInfos;
    winStreakStartBonuses = startBonuses.winStreakBonuses;
    genColorWeightOverrides = level.GetMech<GeneratorLevelMech>().genColorWeightOverrides;
    turnCountOverride = level.GetMech<TurnLevelMech>().turnCountOverride;
    swapDuration = level.GetMech<SwapLevelMech>().swapDuration;
    const auto& gravity = level.GetMech<GravityLevelMech>();
    gravityMaxVel = gravity.maxVel;
    gravityAcc = gravity.acc;
    const auto& jets = level.GetMech<JetLevelMech>();
    jetFlightDurationCoef1 = jets.durationCoef1;
    jetFlightDurationCoef2 = jets.durationCoef2;
    jetFlightMaxTotalDuration1 = jets.maxTotalDuration1;
    jetFlightMaxTotalDuration2 = jets.maxTotalDuration2;

    areEventTokensOn = level.GetMech<EventTokenLevelMech>().enabled;
    const auto* tutorial = level.FindMech<TutorialLevelMech>();
    isTutorialOff = tutorial && !tutorial->enabled;
}

void Replay::ExportDataToLevel(Level& level) const {
    level.LoadRandomSeed(randomSeed);
    auto& startBonuses = level.GetMech<StartBonusLevelMech>();
    startBonuses.startBoostsInfos = startBoostsInfos;
    startBonuses.winStreakBonuses = winStreakStartBonuses;
    level.GetMech<GeneratorLevelMech>().genColorWeightOverrides = genColorWeightOverrides;
    level.GetMech<TurnLevelMech>().turnCountOverride = turnCountOverride;
    level.GetMech<SwapLevelMech>().swapDuration = swapDuration;
    auto& gravity = level.GetMech<GravityLevelMech>();
    gravity.maxVel = gravityMaxVel;
    gravity.acc = gravityAcc;
    auto& jets = level.GetMech<JetLevelMech>();
    jets.durationCoef1 = jetFlightDurationCoef1;
    jets.durationCoef2 = jetFlightDurationCoef2;
    jets.maxTotalDuration1 = jetFlightMaxTotalDuration1;
    jets.maxTotalDuration2 = jetFlightMaxTotalDuration2;

    level.GetMech<EventTokenLevelMech>().enabled = areEventTokensOn;
    if (auto* tutorial = level.FindMech<TutorialLevelMech>()) tutorial->enabled = !isTutorialOff;
}

void Replay::TruncateTime(int maxTotalTime) {
    while (!inputActionLogItems.empty() && inputActionLogItems.back().time > maxTotalTime)
        inputActionLogItems.pop_back();
}

std::string Replay::GetDebugInfo() const {
    std::vector<std::string> lines;
    const auto add = [&lines](std::string_view pattern, const auto&... args) {
        lines.push_back(Format(pattern, args...));
    };
    if (version == 0) add("version: unknown");
    else add("version: {0}.{1}", version, minorVersion);
    add("random seed: {0}", randomSeed);
    add("actions (count = {0}):", inputActionLogItems.size());
    for (const auto& [time, action] : inputActionLogItems) add(" @{0}: {1}", time, ToText(action));
    add("level id: {0}", levelId);
    add("level lib: {0}", levelLib);
    add("start boosts (count = {0}):", startBoostsInfos.size());
    for (const StartAndFailBoostsInfo& info : startBoostsInfos) add(" +{0}", ToText(info.type));
    add("win streak start bonuses (count = {0}):", winStreakStartBonuses.size());
    for (const StartBonus& bonus : winStreakStartBonuses) add(" +{0}", bonus.Text());
    add("gen color weight overrides (count = {0}):", genColorWeightOverrides.size());
    for (const auto& [colorId, weight] : genColorWeightOverrides)
        add(" clr{0} -> {1:F2}", colorId, static_cast<float>(weight) / 100.0f);
    add("turn count override: {0}", turnCountOverride);
    add("swap duration: {0}", swapDuration);
    add("gravity maxVel: {0:F6}", gravityMaxVel);
    add("gravity acc: {0:F6}", gravityAcc);
    add("jet flight dur coef1: {0}", jetFlightDurationCoef1);
    add("jet flight dur coef2: {0}", jetFlightDurationCoef2);
    add("jet flight maxTotalDur1: {0}", jetFlightMaxTotalDuration1);
    add("jet flight maxTotalDur2: {0}", jetFlightMaxTotalDuration2);
    if (areEventTokensOn) add("event tokens: on");
    if (isTutorialOff) add("tutorial: off");
    if (startAllowedTime) add("start bonuses allowed at: {0}", *startAllowedTime);
    if (magicTimePrices != MagicTimePrices()) {
        const auto& [turns, coins] = magicTimePrices;
        add("bonus phase prices in turns: {0}, {1}, {2}, {3}", turns[0], turns[1], turns[2], turns[3]);
        add("bonus phase prices in coins: {0}, {1}, {2}, {3}", coins[0], coins[1], coins[2], coins[3]);
    }
    return Base::Join(lines, "\n");
}

void FitLevelToReplay(Level& level) {
    constexpr int MAX_BYTE = 255, MAX_WORD = 65535;
    const auto clamp = [](int& value, int limit) { value = M3Math::Clamp(value, 0, limit); };
    clamp(level.GetMech<TurnLevelMech>().turnCountOverride, MAX_BYTE);
    clamp(level.GetMech<SwapLevelMech>().swapDuration, MAX_WORD);
    auto& jets = level.GetMech<JetLevelMech>();
    for (int* value : {&jets.durationCoef1, &jets.durationCoef2, &jets.maxTotalDuration1, &jets.maxTotalDuration2})
        clamp(*value, MAX_WORD);

    auto& gravity = level.GetMech<GravityLevelMech>();
    gravity.Tune(gravity.maxVel, gravity.acc);

    // The last weight of a colour is the one that counts, so there are never more than colours.
    auto& overrides = level.GetMech<GeneratorLevelMech>().genColorWeightOverrides;
    std::vector<GeneratorLevelMech::ColorWeightOverride> last;
    for (int colorId = 1; colorId <= M3Diff::COLOR_COUNT; ++colorId)
        for (auto item = overrides.rbegin(); item != overrides.rend(); ++item)
            if (item->colorId == colorId) {
                last.push_back(*item);
                break;
            }
    overrides = std::move(last);
}

} // namespace Quillmont::Match3
