#pragma once
#include "base/Json.h"
#include "game/services/analytics/AnalyticsController.h"
#include "game/services/analytics/EventNames.h"

namespace Quillmont::Game {
struct LevelLibItem;
}

namespace Quillmont::Game::Records {

/// What every record tells: who plays, on what device, and how far they are. It is a picture of the moment at which it
/// is made, so each line on the server can be read by itself. Names and order of the fields are those of the server.
struct GameEventData {
    GameEventData(std::string_view name, std::string_view tableName,
                  EBroadcastChannel channel = EBroadcastChannel::Default);
    GameEventData(GameEventData&&) = default;
    virtual ~GameEventData() = default;

    const std::string_view Name;
    const EBroadcastChannel BroadcastChannel;

    /// Made once, for all who send it. Braces inside texts are written so that records can be told apart when they
    /// stand behind each other.
    const std::string& GetJson();

    std::int64_t date = 0, stamp = 0; ///< now, in milliseconds
    std::int64_t register_date = 0, register_stamp = 0;
    std::int64_t first_payment_date = 0, first_payment_stamp = 0;
    std::string platform, platform_id, social_id, mobile_id, internal_id, ad_id, track_id;
    std::uint32_t ab_id = 0;
    std::string ab_name;
    std::uint32_t session_id = 0;
    std::string lang, device_name, device_type, device_model, os_type, os_name;
    std::uint32_t system_memory_size = 0, graphics_memory_size = 0; ///< megabytes
    std::string resolution, orient, connection, online_status;
    float volume = 0;
    std::string engine_version, client_version, library, ref;
    double payments_amount = 0;
    std::uint32_t payments_count = 0;
    std::uint32_t level = 0, level_id = 0;
    std::string level_name, level_type;
    std::uint32_t quest = 0, quest_id = 0;
    std::uint32_t soft = 0, hard = 0, event_token = 0, gacha_event_currency = 0;
    std::uint32_t boost_spinner = 0, boost_bee = 0, boost_rocket_bomb = 0, boost_hammer = 0, boost_maul = 0,
                  boost_glove = 0, boosts_price = 0;
    std::uint32_t lives = 0;
    std::uint32_t used_memory = 0;
    std::string gpu_name, gpu_api, cpu_type;
    int cpu_count = 0, max_texture_size = 0, shader_level = 0;
    std::string asset_variant;
    std::uint32_t battlepass_level = 0, battlepass_id = 0, bpw_level = 0, bpw_id = 0;
    std::string attribution, campaign, adset;
    std::uint32_t winstreak_level = 0, cheater = 0;
    std::uint32_t average_fps = 0, minimum_fps = 0, fps_drawdown_count = 0;

protected:
    /// Those of the record's own kind, which follow these.
    virtual void OwnFields(Base::JsonFields& f) = 0;

private:
    friend class Base::JsonFields;
    void FillDevice();
    void FillPlayer();
    void FillBoosts();
    void CommonFields(Base::JsonFields& f);

    std::string_view _tableName;
    std::string _jsonData;
};

/// In the order of the reports: spinner, rocket and bomb, bee, hammer, maul, glove.
inline constexpr int INVENTORY_BOOST_IDS[] = {1, 3, 2, 4, 5, 6};

/// The level that the player is at, or null.
const LevelLibItem* CurrentLevelLibItem();

} // namespace Quillmont::Game::Records
