/*
 * Collects the state of device, level and player at the moment a record is made, and later writes
 * it as JSON. The constructor does the collecting, so a derived record starts with the common
 * fields filled and adds its own. `GetJson` writes the common fields first, then those of the
 * derived kind through `OwnFields`, and wraps both in an envelope with the name of the table. The
 * result is kept, which means that a record must be complete before it is first sent. Parts of the
 * game that do not exist yet are skipped, and their fields keep their defaults.
 */
#include "game/services/analytics/GameEventData.h"
#include "base/Log.h"
#include "core/util/InternetChecker.h"
#include "game/match3/screen/Match3Screen.h"
#include "game/player/Player.h"
#include "game/player/SettingsController.h"
#include "game/player/economy/BoostsController.h"
#include "game/player/economy/LevelController.h"
#include "game/player/economy/LiveController.h"
#include "game/player/economy/MoneyController.h"
#include "game/player/economy/WinStreakController.h"
#include "game/player/library/BankLibraries.h"
#include "game/player/library/GameLibraryController.h"
#include "game/player/library/LevelLibraries.h"
#include "game/player/passes/BattlePassController.h"
#include "game/player/quests/QuestController.h"
#include "game/player/save/PlayerData.h"
#include "game/services/device/OperatingSystem.h"
#include "game/shell/AppContent.h"
#include "platform/device/Device.h"
#include "platform/device/Screen.h"
#include "platform/loop/Time.h"
#include "platform/net/Reachability.h"
#include <algorithm>

namespace Quillmont::Game::Records {

using namespace Platform;

namespace {

// Negative numbers become 0. A plain cast would turn -1 into 4294967295.
std::uint32_t Count(int count) { return static_cast<std::uint32_t>(std::max(0, count)); }

std::string ConnectionName() {
    switch (Reachability::Kind()) {
    case EReachability::None:
        return "no";
    case EReachability::Cellular:
        return "cellular";
    case EReachability::Local:
        return "local";
    }
    // Reached for a value outside the named kinds; the field is then left empty.
    return {};
}

void FillPasses(GameEventData& record, const BattlePassController& passes) {
    for (const auto& pass : passes.ActivePasses()) {
        // A short pass goes to the `bpw` fields, any other to the `battlepass` fields. If two
        // active passes are of the same sort, the later one overwrites the earlier.
        const bool isShort = pass->Type == BattlePassType::Short;
        (isShort ? record.bpw_level : record.battlepass_level) = Count(pass->CurrentStage());
        (isShort ? record.bpw_id : record.battlepass_id) = Count(pass->ID());
    }
}

} // namespace

const LevelLibItem* CurrentLevelLibItem() {
    const Player* player = Player::TryGet();
    auto* library = LevelLibrary::TryGet();
    if (!player || !player->Levels || !library) return nullptr;
    // A planned level goes before the usual one. Its id 0 means that nothing is planned.
    if (const std::uint32_t planned = player->Levels->PlannedLevel().levelId)
        return library->GetItem(static_cast<int>(planned));
    return player->Levels->CurrentUsualLevel();
}

// Name and table are kept as views, so their texts must outlive the record. `OwnFields` cannot be
// called from here, because the derived part does not exist yet; it waits for `GetJson`.
GameEventData::GameEventData(std::string_view name, std::string_view tableName, EBroadcastChannel channel)
    : Name(name), BroadcastChannel(channel), _tableName(tableName) {
    date = stamp = Time::UtcMilliseconds();
    FillDevice();
    if (const LevelLibItem* item = CurrentLevelLibItem()) {
        level_id = Count(item->id);
        // Levels from any other library are reported with an empty type, though their id is still
        // told.
        level_type = item->libraryType == LevelLibraryType::Usual ? "level" : "";
    }
    // The name loses its file ending: "level_12.txt" is reported as "level_12". Outside a level
    // screen it stays empty.
    if (const auto* screen = M3::Match3Screen::TryGet()) level_name = Base::Replace(screen->LevelName(), ".txt", "");
    FillPlayer();
}

void GameEventData::FillDevice() {
    const Device::Facts& facts = Device::GetFacts();
    platform = OperatingSystem::ExternalPlatformName();
    lang = Device::LanguageName();
    device_name = facts.name;
    device_type = facts.kind;
    device_model = facts.model;
    os_type = facts.systemKind;
    os_name = facts.operatingSystem;
    system_memory_size = Count(facts.memoryMegabytes);
    graphics_memory_size = Count(facts.graphicsMegabytes);
    resolution = OperatingSystem::Resolution();
    orient = Screen::IsPortrait() ? "portrait" : "landscape";
    connection = ConnectionName();
    online_status = Core::InternetChecker::IsConnectionAvailable() ? "online" : "offline";
    volume = facts.volume;
    engine_version = OperatingSystem::EngineVersion();
    client_version = OperatingSystem::GameVersion();
    library = GameLibraryController::GetCurrentVersionForLog().value_or("");
    // Held at 4294967295 when the value is larger. Without that, 5000000000 would wrap round to
    // 705032704 and look like a small number.
    used_memory = static_cast<std::uint32_t>(
        std::min<std::uint64_t>(Device::UsedMemory(), std::numeric_limits<std::uint32_t>::max()));
    gpu_name = facts.graphicsName;
    gpu_api = facts.graphicsApi;
    cpu_type = facts.processor;
    cpu_count = facts.processorCount;
    max_texture_size = facts.maxTextureSize;
    shader_level = facts.shaderLevel;
    asset_variant = Core::BundleLibItem::PREFERRED_ASSET_VARIANT;
    // Before the content exists there are no frame checks, and the three frame fields stay 0.
    if (const auto* content = AppContent::TryGet()) {
        const Ui::FrameResults frames = content->FpsChecker().GetFrameChecks();
        average_fps = frames.average_fps;
        minimum_fps = frames.minimum_fps;
        fps_drawdown_count = frames.fps_drawdown_count;
    }
}

void GameEventData::FillPlayer() {
    Player* player = Player::TryGet();
    // Early in the start there may be no player or no settings. The record is still made, with the
    // defaults in the fields of the player.
    if (!player || !player->Settings) return;
    // Comes before the values are copied, so that whatever the check changes, `cheater` among it,
    // is already in this record.
    player->CheckForMoneyCheating();
    const Save::PlayerData& data = player->GetData();
    const SettingsController& settings = *player->Settings;
    register_date = register_stamp = data.registerStamp;
    platform_id = player->PlayerId();
    social_id = settings.SocialId();
    mobile_id = settings.MobileId();
    internal_id = settings.InternalId();
    ad_id = player->AdvertisingId;
    track_id = data.adTestData.track;
    ab_id = Count(data.adTestData.id);
    ab_name = data.adTestData.name;
    session_id = Count(data.sessionId);
    ref = data.ref;
    const auto& payments = data.billing.items;
    // The front item counts as the first payment, which relies on the list being kept with the
    // oldest first. Without payments both fields stay 0.
    if (!payments.empty()) first_payment_date = first_payment_stamp = payments.front().timestamp;
    for (const Save::BillingItem& payment : payments) payments_amount += payment.price;
    payments_count = static_cast<std::uint32_t>(payments.size());
    attribution = data.afAttribution;
    campaign = data.afCampaign;
    adset = data.afAdset;
    cheater = Count(data.cheater);
    // This is the place of the level in the order of play, while `level_id` is the id of its
    // library item; the two can differ.
    if (player->Levels) level = player->Levels->CurrentLevelOrder();
    if (player->Quests) {
        quest = Count(player->Quests->CompletedQuestsCount());
        quest_id = Count(player->Quests->LastCompletedQuestId());
    }
    // The parts of the player are checked one by one, so one that is absent leaves only its own
    // fields at 0.
    if (const MoneyController* money = player->Money) {
        soft = Count(money->GetSoftCount());
        hard = Count(money->GetHardCount());
        event_token = Count(money->GetBPTokenCount());
        gacha_event_currency = Count(money->GetGachaCount());
    }
    if (player->Lives) lives = Count(player->Lives->Count());
    if (player->WinStreak) winstreak_level = Count(player->WinStreak->WinStreakLevel());
    if (player->Boosts) FillBoosts();
    if (player->BattlePasses) FillPasses(*this, *player->BattlePasses);
}

void GameEventData::FillBoosts() {
    // The order must match `INVENTORY_BOOST_IDS`, since both are walked with one index. Position 1
    // pairs the rocket and bomb with id 3, and position 2 the bee with id 2.
    std::uint32_t* const counts[] = {&boost_spinner, &boost_rocket_bomb, &boost_bee,
                                     &boost_hammer,  &boost_maul,        &boost_glove};
    auto* market = MarketLibrary::TryGet();
    for (std::size_t i = 0; i < std::size(counts); ++i) {
        const int id = INVENTORY_BOOST_IDS[i];
        *counts[i] = Count(Player::Get().Boosts->GetBoostCount(id));
        // The worth of the whole stock in hard money: two boosts at 100 and one at 50 add up to
        // 250. Without the market the counts are still filled, but the sum stays 0.
        if (market) boosts_price += *counts[i] * Count(market->GetBoostHardPrice(id));
    }
}

// The texts are the keys sent to the server. A new common field has to be listed here too, or it
// is collected but not written.
void GameEventData::CommonFields(Base::JsonFields& f) {
    f("date", date)("stamp", stamp)("register_date", register_date)("register_stamp", register_stamp);
    f("first_payment_date", first_payment_date)("first_payment_stamp", first_payment_stamp)("platform", platform);
    f("platform_id", platform_id)("social_id", social_id)("mobile_id", mobile_id)("internal_id", internal_id);
    f("ad_id", ad_id)("track_id", track_id)("ab_id", ab_id)("ab_name", ab_name)("session_id", session_id);
    f("lang", lang)("device_name", device_name)("device_type", device_type)("device_model", device_model);
    f("os_type", os_type)("os_name", os_name)("system_memory_size", system_memory_size);
    f("graphics_memory_size", graphics_memory_size)("resolution", resolution)("orient", orient);
    f("connection", connection)("online_status", online_status)("volume", volume)("engine_version", engine_version);
    f("client_version", client_version)("library", library)("ref", ref)("payments_amount", payments_amount);
    f("payments_count", payments_count)("level", level)("level_id", level_id)("level_name", level_name);
    f("level_type", level_type)("quest", quest)("quest_id", quest_id)("soft", soft)("hard", hard);
    f("event_token", event_token)("gacha_event_currency", gacha_event_currency)("boost_spinner", boost_spinner);
    f("boost_bee", boost_bee)("boost_rocket_bomb", boost_rocket_bomb)("boost_hammer", boost_hammer);
    f("boost_maul", boost_maul)("boost_glove", boost_glove)("boosts_price", boosts_price)("lives", lives);
    f("used_memory", used_memory)("gpu_name", gpu_name)("gpu_api", gpu_api)("cpu_type", cpu_type);
    f("cpu_count", cpu_count)("max_texture_size", max_texture_size)("shader_level", shader_level);
    f("asset_variant", asset_variant)("battlepass_level", battlepass_level)("battlepass_id", battlepass_id);
    f("bpw_level", bpw_level)("bpw_id", bpw_id)("attribution", attribution)("campaign", campaign)("adset", adset);
    f("winstreak_level", winstreak_level)("cheater", cheater)("average_fps", average_fps);
    f("minimum_fps", minimum_fps)("fps_drawdown_count", fps_drawdown_count);
}

const std::string& GameEventData::GetJson() {
    // Later calls return the first text, so services that share a record send the same. Changes to
    // its fields after that no longer show.
    if (!_jsonData.empty()) return _jsonData;
    // Nothing is kept in this case, so each further call logs the error again and returns the
    // empty text.
    if (_tableName.empty()) {
        Base::Log::Error("Table name is null, log not sended");
        return _jsonData;
    }
    Base::Json data = Base::Json::Object();
    // Writes straight into `data`, so `data` may be moved into the envelope only after both calls
    // below.
    Base::JsonFields fields = Base::JsonFields::Writer(data);
    CommonFields(fields);
    OwnFields(fields);
    Base::Json envelope = Base::Json::Object();
    envelope.Set("table", _tableName);
    envelope.Set("data", std::move(data));
    // Between two records stands "{,}". Only inside a text can a record hold the same.
    return _jsonData = Base::Replace(envelope.Write(), "{,}", "\\u007b,}");
}

} // namespace Quillmont::Game::Records
