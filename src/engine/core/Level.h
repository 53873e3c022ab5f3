#pragma once
#include "engine/core/BoardLevelMech.h"
#include "engine/core/M3Exception.h"
#include <memory>
#include <set>
#include <typeinfo>

namespace Quillmont::Match3 {
enum class EDecodeErrorType : std::uint8_t;
class Replay;
struct MechDescriptor;
} // namespace Quillmont::Match3

namespace Quillmont::Match3Core {

class JsonLevelImporter;

/// Whether a round of the level plays a replay back or makes one of its own.
class LevelReplay {
public:
    bool IsPlaybackMode() const { return _replayForPlayback != nullptr; }
    const std::shared_ptr<const Match3::Replay>& ReplayForPlayback() const { return _replayForPlayback; }

    void LoadForRecord() { _replayForPlayback = nullptr; }
    void LoadForPlayback(std::shared_ptr<const Match3::Replay> replay) { _replayForPlayback = std::move(replay); }
    /// Takes a replay as the text that people pass on; after an error all stays as it was.
    Match3::EDecodeErrorType TryLoadForPlayback(std::string_view replayCode);

private:
    std::shared_ptr<const Match3::Replay> _replayForPlayback;
};

/// A round goal as players see it before a level starts.
struct LevelGoalData {
    int mechId;
    int count;
    int subId;
};

/// One level, ready to be played: the data of each of its mechs and what the caller adds to them. The caller clears
/// it, imports a file, sets the seed, the ids, the tuning and the replay, and hands it to a round.
class Level {
public:
    int levelId = 0;  ///< in the game data library
    int levelLib = 0; ///< 1 for the regular levels, 2 for those of events
    LevelReplay replay;

    int RandomSeed() const { return _randomSeed; }
    void LoadRandomSeed(int randomSeed) { _randomSeed = randomSeed; }

    void Import(const JsonLevelImporter& importer);
    void Clear();

    /// Whether a round of this level has the mech.
    bool IncludesMech(const Match3::MechDescriptor& mech) const;
    bool HasOptionalMech(int mechId) const { return _extraMechIds.contains(mechId); }

    /// The level data of a mech. There is always one for the mechs that every round has.
    template<class T>
    T& GetMech() const {
        if (T* mech = FindMech<T>()) return *mech;
        FailToGetMech(typeid(T));
    }
    template<class T>
    T* FindMech() const {
        for (const auto& mech : _mechs)
            if (auto* found = dynamic_cast<T*>(mech.get())) return found;
        return nullptr;
    }
    /// For level data that several mechs share.
    template<class T>
    T& GetMech(int mechId) const {
        for (const auto& mech : _mechs)
            if (mech->id == mechId) return dynamic_cast<T&>(*mech);
        FailToGetMech(typeid(T));
    }

    /// The round goals, in the order of the file.
    std::vector<LevelGoalData> Goals() const;

private:
    [[noreturn]] static void FailToGetMech(const std::type_info& type);

    int _randomSeed = 0;
    std::vector<std::unique_ptr<BaseLevelMech>> _mechs;
    std::set<int> _extraMechIds;
};

} // namespace Quillmont::Match3Core
