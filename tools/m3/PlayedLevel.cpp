/*
 * Brings a level from its JSON text to a loaded round, and turns what fails on the way into a
 * LevelFault. The constructor for paths reads the file and hands its text to the other one, so a
 * file that cannot be opened gives a plain Base::Error, before the handlers there apply.
 */
#include "m3/PlayedLevel.h"
#include "base/Text.h"
#include "engine/core/JsonLevelImporter.h"
#include "engine/rules/LevelLoadingResult.h"
#include "engine/rules/M3Diff.h"
#include <fstream>

namespace Quillmont::M3Tool {

using namespace Match3;

LevelFault::LevelFault(int faultCode, const std::string& text)
    : Error(Base::Format("{0} {1}", faultCode, text)), code(faultCode) {}

std::string ReadFile(const std::string& path) {
    std::ifstream file(path, std::ios::binary);
    if (!file) throw Base::Error("cannot read " + path);
    return {std::istreambuf_iterator<char>(file), {}};
}

PlayedLevel::PlayedLevel(const std::string& path, int seed) : PlayedLevel(ReadFile(path), seed, nullptr) {}

PlayedLevel::PlayedLevel(const std::string& text, int seed, std::shared_ptr<const Replay> replay,
                         const Prepare& prepare) {
    M3Exception::ResetFirstError();
    try {
        level.Import(JsonLevelImporter(text));
        level.LoadRandomSeed(seed);
        // The round is loaded last, so that it begins with the seed, what `prepare` set and the
        // replay all in the level.
        prepare(level);
        if (replay) level.replay.LoadForPlayback(std::move(replay));
        if (const int code = round.Load(level)) throw LevelFault(code, GetLoadingResultMessageByCode(code));
    } catch (const M3Exception& error) {
        throw LevelFault(error.code, error.Message());
    } catch (const LevelFault&) {
        // Passed on as it is: the handler below would wrap it again and put 0 in place of its
        // code.
        throw;
    } catch (const std::exception& error) {
        throw LevelFault(0, error.what());
    }
}

std::string GoalText(const LevelGoalData& goal) {
    std::string text = Base::Format("{0} {1}", goal.count, MechName(goal.mechId));
    // The sub id of a simple tile is its colour, so it is told by name, as in "20 simple-tile
    // red".
    if (goal.mechId == MechId::SIMPLE_TILE) return text + " " + std::string(M3Diff::ColorName(goal.subId));
    return goal.subId == 0 ? text : Base::Format("{0} {1}", text, goal.subId);
}

} // namespace Quillmont::M3Tool
