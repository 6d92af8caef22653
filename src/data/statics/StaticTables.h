/*
 * Keeps the rows of the server's tables in one struct of maps, with a member for each table.
 * TableReader fills a member through a pointer to it: it clears the map, makes new rows out of
 * Json and sets each under what its GetKey returns, so the key type here must fit that method.
 * Statics and StaticStageController then take rows by key or walk through a table. The rows are
 * only declared here, so a source file that looks into one needs the header of that row too.
 */
#pragma once

#include <memory>
#include <string>

#include "engine/values/OrderedMap.h"

namespace ServerStatics {
// A shared_ptr may point to a type that is only declared, so a change to the columns of one row
// doesn't touch the users of this header. A new kind of row is declared here before its table can
// be added below.
struct AdvertiseReward; struct AgeGate; struct AssetbundleUrl; struct Bookmark; struct BriefSpecialOffer;
struct CashItem; struct CashShopPremiumPack; struct Character; struct CoffeeCave; struct CountryCode;
struct DailyItemRewards; struct DataUrl; struct Diru1TubeEvent; struct Diru1TubeStage; struct Diru1TubeTier;
struct ErrorMsgs; struct EventGifts; struct EventMission; struct EventMsg; struct EventStructure; struct Events;
struct FailItemOffer; struct HardWordFilter; struct HeroReward; struct IngameSupporter; struct InviteReward;
struct Item; struct ItemPackage; struct Language; struct LanguageV2; struct LanguageV3; struct LevelupReward;
struct Loading; struct LocalPush; struct Maintenance; struct MarketPrice; struct Message; struct Minimap;
struct Mission; struct MsgSpecialOffer; struct NativeShareData; struct Notice; struct OfflineAction; struct Payment;
struct PermanentEvent; struct PermanentEventPush; struct PunchReward; struct PushMsg; struct Quillon;
struct QuillonQuest; struct RankingFinalReward; struct RankingStage; struct RouletteReward; struct RoyaleReward;
struct SeasonOffer; struct ServerDetourUrl; struct ServerUrl; struct SettingCreator; struct SkinCollectReward;
struct SoftWordFilter; struct SpecialOfferHvn; struct Stage; struct StageReward; struct Systems;
struct TargetedOffer; struct TaroItem; struct Team; struct TeamChatMacro; struct TubeFinalReward; struct TubeReward;
struct Valentine; struct VideoUrl; struct WaffleRacingReward; struct WebImageUrl; struct WendelHvn;
struct WendelLevelHvn; struct WendelTypeHvn; struct WorldStructure; struct WorldStructureSkin;
struct WorldStructureSkinV2; struct WorldmapBanner;
}

// All tables that the game server gives to every player alike. Rows keep the server's order, and whoever holds one
// keeps it unchanged when the server sends its table anew. Each kind of row has a header that says what is in it, and
// enters its table in its source file (TableReader.h).
struct StaticTables {
    // The rows are shared so that they can outlive their table: a new reading clears the map and
    // makes new rows, while a copied pointer still holds the old one. A bare reference to a row
    // keeps nothing alive, so copy the pointer if the table may be read again meanwhile.
    template <class K, class Row> using Table = OrderedMap<K, std::shared_ptr<Row>>;

    StaticTables();
    // Declaring the destructor takes away the implicit moves, so std::move on this struct asks for
    // a copy of each map.
    ~StaticTables();

    // Statics::taro_card builds its deck from this table once and shares the rows with it.
    Table<int, ServerStatics::TaroItem> taro_item;
    // With a text key, a row whose key is empty is left out and logged. An int key of 0 is
    // accepted instead, so several rows with 0 end up as one, the last.
    Table<std::string, ServerStatics::Systems> systems;
    Table<std::string, ServerStatics::Mission> mission;
    // The key is the stage's number, not its id. FindLastStage starts at the count of this table,
    // so a gap in the numbers would hide the highest stages from it.
    Table<int, ServerStatics::Stage> stage;
    Table<int, ServerStatics::Diru1TubeEvent> diru1_tube_event;
    // Stages of world 9998 are looked up here and not in the table above.
    Table<int, ServerStatics::Diru1TubeStage> diru1_tube_stage;
    Table<int, ServerStatics::Diru1TubeTier> diru1_tube_tier;
    // The key is the id, as several rows may share the group by which the game asks.
    Table<int, ServerStatics::DataUrl> data_url;
    Table<int, ServerStatics::Notice> notice;
    Table<int, ServerStatics::IngameSupporter> ingame_supporter;
    Table<int, ServerStatics::PermanentEvent> permanent_event;
    Table<int, ServerStatics::PermanentEventPush> permanent_event_push;
    Table<int, ServerStatics::TubeFinalReward> tube_final_reward;
    // Keyed by index, since rows for clients of different versions may repeat an id.
    Table<int, ServerStatics::AssetbundleUrl> assetbundle_url;
    Table<std::string, ServerStatics::Language> language;
    Table<std::string, ServerStatics::LanguageV2> language_v2;
    Table<int, ServerStatics::LanguageV3> language_v3;
    Table<int, ServerStatics::ServerDetourUrl> server_detour_url;
    Table<int, ServerStatics::OfflineAction> offline_action;
    Table<int, ServerStatics::ServerUrl> server_url;
    // The key is the country's code, such as "KR", so a country has one row at most.
    Table<std::string, ServerStatics::CountryCode> country_code;
    Table<std::string, ServerStatics::Character> character;
    Table<int, ServerStatics::RankingStage> ranking_stage;
    Table<int, ServerStatics::RankingFinalReward> ranking_final_reward;
    Table<int, ServerStatics::CashShopPremiumPack> cash_shop_premium_pack;
    Table<int, ServerStatics::BriefSpecialOffer> brief_special_offer;
    Table<int, ServerStatics::SpecialOfferHvn> special_offer_hvn;
    Table<int, ServerStatics::TargetedOffer> targeted_offer;
    Table<int, ServerStatics::Payment> payment;
    Table<int, ServerStatics::ItemPackage> item_package;
    Table<std::string, ServerStatics::MarketPrice> market_price;
    Table<std::string, ServerStatics::WorldStructure> world_structure;
    Table<std::string, ServerStatics::WorldStructureSkin> world_structure_skin;
    Table<std::string, ServerStatics::WorldStructureSkinV2> world_structure_skin_v2;
    Table<int, ServerStatics::StageReward> stage_reward;
    Table<int, ServerStatics::Loading> loading;
    Table<int, ServerStatics::Item> item;
    Table<int, ServerStatics::Events> events;
    Table<int, ServerStatics::LocalPush> local_push;
    Table<std::string, ServerStatics::EventGifts> event_gifts;
    Table<int, ServerStatics::WendelHvn> wendel_hvn;
    Table<int, ServerStatics::WendelLevelHvn> wendel_level_hvn;
    Table<int, ServerStatics::WendelTypeHvn> wendel_type_hvn;
    Table<int, ServerStatics::FailItemOffer> fail_item_offer;
    Table<int, ServerStatics::WebImageUrl> web_image_url;
    Table<int, ServerStatics::PunchReward> punch_reward;
    Table<int, ServerStatics::InviteReward> invite_reward;
    Table<int, ServerStatics::RouletteReward> roulette_reward;
    Table<int, ServerStatics::LevelupReward> levelup_reward;
    // Statics also gives this one out as taco_racing_reward, which is the same table and no copy.
    Table<int, ServerStatics::WaffleRacingReward> waffle_racing_reward;
    Table<int, ServerStatics::DailyItemRewards> daily_item_rewards;
    Table<int, ServerStatics::AdvertiseReward> advertise_reward;
    Table<int, ServerStatics::RoyaleReward> royale_reward;
    Table<int, ServerStatics::TubeReward> tube_reward;
    Table<int, ServerStatics::HeroReward> hero_reward;
    Table<int, ServerStatics::SettingCreator> setting_creator;
    Table<int, ServerStatics::CashItem> cash_item;
    Table<int, ServerStatics::MsgSpecialOffer> msg_special_offer;
    Table<int, ServerStatics::NativeShareData> native_share_data;
    Table<int, ServerStatics::Message> message;
    Table<int, ServerStatics::ErrorMsgs> error_msgs;
    Table<int, ServerStatics::EventMsg> event_msg;
    Table<int, ServerStatics::PushMsg> push_msg;
    Table<int, ServerStatics::Maintenance> maintenance;
    Table<int, ServerStatics::Valentine> valentine;
    Table<int, ServerStatics::SkinCollectReward> skin_collect_reward;
    Table<int, ServerStatics::WorldmapBanner> worldmap_banner;
    Table<int, ServerStatics::Bookmark> bookmark;
    Table<int, ServerStatics::QuillonQuest> quillon_quest;
    Table<int, ServerStatics::Quillon> quillon;
    Table<std::string, ServerStatics::EventMission> event_mission;
    Table<std::string, ServerStatics::EventStructure> event_structure;
    Table<int, ServerStatics::Minimap> minimap;
    Table<int, ServerStatics::SeasonOffer> season_offer;
    Table<std::string, ServerStatics::AgeGate> age_gate;
    Table<int, ServerStatics::CoffeeCave> coffee_cave;
    // The game asks for a film by name, but the key is the id, so a film is found by walking
    // through the rows.
    Table<int, ServerStatics::VideoUrl> video_url;
    Table<std::string, ServerStatics::Team> team;
    Table<int, ServerStatics::TeamChatMacro> team_chat_macro;
    Table<int, ServerStatics::HardWordFilter> hard_word_filter;
    Table<int, ServerStatics::SoftWordFilter> soft_word_filter;
};
