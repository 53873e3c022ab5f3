#pragma once
#include "game/app/Door.h"
#include <string>
#include <vector>

namespace Quillmont::Game {

/// What start-up and the screens report to whoever studies the game. The names are those of the reports.
class IAppLog : public Door<IAppLog> {
public:
    virtual ~IAppLog() = default;

    virtual void InitializeServices() {} ///< those that need no player
    virtual void AddServices() {}        ///< the others

    virtual void LoadGameData(const std::string& /*type*/) {}
    virtual void GameStart(const std::string& /*status*/) {}
    virtual void StartStep(const std::string& /*type*/, const std::string& /*status*/) {}
    virtual void Sessions(const std::string& /*type*/) {}
    virtual void ClickStartMeta() {}
    virtual void EnterLocation(const std::string& /*status*/) {}

    /// A boost that the player takes into a level; one won by an ad costs nothing.
    virtual void BoostSpendLevel(int /*boostId*/, int /*hardPrice*/) {}
    virtual void BoostForAdvSpendLevel(int /*boostId*/) {}
    virtual void BoostsUsed(const std::vector<int>& /*boostIds*/) {}
};

} // namespace Quillmont::Game
