#include "app/Campaign.h"
#include "base/Json.h"
#include "base/Random.h"
#include "core/scheduler/Juggler.h"
#include "platform/files/Files.h"
#include "platform/files/Preferences.h"

namespace Quillmont::App {

using namespace Platform;
using namespace Game::M3;

Campaign::Campaign(const Options& options) : _options(options), _hud(_stage.GetCanvas()), _screen(_hud) {
    const Base::Json index = Base::Json::Parse(Files::Read(Files::ShippedFolder() + "/LevelsCacheInfo.txt"));
    for (const Base::Json& level : index["levels"].Items()) _files.push_back(level["fileName"].AsText());
    _order = std::min(Preferences::GetInt("level"), static_cast<int>(_files.size()) - 1);
    _screen.FinishedEvent.Add(Bind(this, &Campaign::OnFinished));
    if (_options.bot) _bot.emplace(static_cast<std::uint64_t>(_options.seed));
    PlayLevel();
}

Campaign::~Campaign() { _screen.Unload(); }

int Campaign::BoostCount(int boostId) const { return Preferences::GetInt("boost" + std::to_string(boostId), 3); }

void Campaign::ChangeBoostCount(int boostId, int delta) {
    Preferences::SetInt("boost" + std::to_string(boostId), BoostCount(boostId) + delta);
    Preferences::Save();
}

void Campaign::PlayLevel() {
    LevelToPlay level;
    if (_options.level.empty()) {
        level.name = _files[static_cast<std::size_t>(_order)];
        std::string flat = level.name;
        std::replace(flat.begin(), flat.end(), '/', '_');
        level.text = Files::Read(Files::ShippedFolder() + "/" + flat);
    } else {
        level.name = _options.level;
        level.text = Files::Read(_options.level);
    }
    level.seed = _options.seed > 0 ? _options.seed : Base::Random::Shared().Range(1, 2147483647);
    _screen.Load(level);
}

void Campaign::OnFinished(Match3::EFinishReason reason) {
    const bool isWon = reason == Match3::EFinishReason::PlayerWonRound;
    if (isWon && _options.level.empty()) {
        _order = std::min(_order + 1, static_cast<int>(_files.size()) - 1);
        Preferences::SetInt("level", _order);
        Preferences::Save();
    }
    // The round is still inside its own call.
    Core::Juggler::Invoke(1.5f, Bind(this, &Campaign::PlayLevel));
}

} // namespace Quillmont::App
