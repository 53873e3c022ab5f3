/*
 * These types hold what a run counts: its score, the arches passed and the obstacles hit.
 * ScoreService changes a Score that it is given and announces the new value, while the counters
 * are changed in place and announce nothing. When a run ends, numbers from both are gathered into
 * a LevelMeta for the game around it.
 */
#pragma once
#include "base/Event.h"

namespace Quillmont::Runner {

/// What a run brought.
struct LevelMeta {
    int Score = 0;
    int ArchNegativeCounter = 0; ///< arches that took something away
    int ObstaclesCounter = 0;
};

class Score {
public:
    int Value() const { return _value; }
    void Set(int value) { _value = value; }
    // Returns the new total, which ScoreService passes on to its listeners.
    int Add(int value) { return _value += value; }
    void Reset() { _value = 0; }

private:
    int _value = 0;
};

class IScoreService {
public:
    virtual ~IScoreService() = default;
    virtual int CurrentValue() const = 0;
    virtual Base::Event<int>& ValueChanged() = 0;
    virtual void Set(int value) = 0;
    virtual void Submit(int value) = 0; ///< what was found; below 1 it is lost instead
    virtual void Reset() = 0;
};

class ScoreService final : public IScoreService {
public:
    // Keeps a pointer to the score without owning it, so the score must outlive the service.
    explicit ScoreService(Score& score) : _score(&score) {}
    int CurrentValue() const override { return _score->Value(); }
    Base::Event<int>& ValueChanged() override { return _valueChanged; }
    void Set(int value) override;
    void Submit(int value) override;
    void Reset() override;
    void Add(int value);
    void Subtract(int value); ///< never below 0; who has nothing loses nothing

private:
    Score* _score;
    Base::Event<int> _valueChanged;
};

struct ArchesStats {
    int PositiveCounter = 0, NegativeCounter = 0;
    // A value of 0 counts as negative, the same border that ScoreService::Submit draws.
    void Submit(int value) { ++(value < 1 ? NegativeCounter : PositiveCounter); }
};
struct ObstaclesStats {
    int CollectCounter = 0; ///< run into
};
struct PlayerProgress {
    Runner::ArchesStats ArchesStats;
    Runner::ObstaclesStats ObstaclesStats;
};

class IProgressService {
public:
    virtual ~IProgressService() = default;
    // Gives the stored progress itself, so changes through the reference stay.
    virtual PlayerProgress& Player() = 0;
    virtual void SetPlayer(const PlayerProgress& player) = 0;
};

class ProgressService final : public IProgressService {
public:
    PlayerProgress& Player() override { return _player; }
    void SetPlayer(const PlayerProgress& player) override { _player = player; }

private:
    PlayerProgress _player;
};

/// What the game around a run sets for it.
struct StaticDataService {
    // Shared by all runs: a value that was set stays until it is set again.
    inline static int CoinsPenalty = 5;
};

} // namespace Quillmont::Runner
