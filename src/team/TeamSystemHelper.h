#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/objects/Object.h"
#include "engine/values/OrderedMap.h"
#include "engine/values/TimeSpan.h"

class Image;
class Sprite;

namespace ServerDatas {
struct TeamChatInfo;
struct TeamHelpInfo;
struct TeamUserInfo;
}  // namespace ServerDatas

namespace ServerStatics {
struct Team;
}

// The settings of the teams, and where the player stands in theirs. It keeps nothing: each answer comes from the table
// "team" and the player's state as they are now.
class TeamSystemHelper {
public:
    // Names of settings.
    static constexpr const char* MAKE_TEAM_PRICE = "make_team_price";
    static constexpr const char* TEAM_JOIN_MIN_LEVEL = "join_min_level";
    static constexpr const char* MAX_TEAM_MEMBER = "max_team_member";
    static constexpr const char* KICK_COOL_TIME = "kick_cool_time";
    static constexpr const char* HEART_ASK_COOL_TIME = "heart_ask_cool_time";
    static constexpr const char* CHAT_LIMIT_COUNT = "chat_limit_count";
    static constexpr const char* AUTO_REFRESH_TIME_DEFAULT = "auto_refresh_time_default";
    static constexpr const char* AUTO_REFRESH_TIME_MIN = "auto_refresh_period_min";
    static constexpr const char* AUTO_REFRESH_TIME_MAX = "auto_refresh_period_max";
    static constexpr const char* AUTO_REFRESH_TIME_RATE = "auto_refresh_period_rate";
    static constexpr const char* CHAT_NOTICE = "chat_notice";
    static constexpr const char* CHAT_NOTICE_TIME = "chat_notice_time";
    static constexpr const char* BLOG_URL = "blog_url";
    static constexpr const char* EVENT_BURRITO_GOAL_POINT = "team_burrito_goal_point";
    static constexpr const char* EVENT_BURRITO_POINT_INFO = "team_burrito_point_info";
    static constexpr const char* EVENT_BURRITO_BOOKMARK_ACTIVE_LV = "team_burrito_bookmark_active_level";

    // A setting from Statics::Instance().team. The last argument is for one that isn't there; a malformed number is 0.
    using Settings = OrderedMap<std::string, std::shared_ptr<ServerStatics::Team>>;
    static int Get(const Settings& data, std::string_view key, int otherwise);
    static float Get(const Settings& data, std::string_view key, float otherwise);
    static std::string Get(const Settings& data, std::string_view key, std::string_view otherwise);

    // The bundle with all pictures of the teams. An emblem's sprite is a prefix and its number.
    static constexpr const char* BUNDLE_KEY = "team";
    static constexpr const char* EMBLUM_PREFIX_SMALL = "emblum_s_";
    static constexpr const char* EMBLUM_PREFIX_LARGE = "emblum_l_";
    static std::string BundleUrl();  // "" when the server lists none
    static Ref<Sprite> GetSprite(std::string_view name);
    static void ShowSprite(Ref<Image> image, std::string_view name);  // without the bundle the image stays as it is

    // The player. Whoever waits for a leader's approval has no team yet.
    static bool IsValidMember();  // once the list of members is there too
    static int UserID();
    static int TeamID();                                  // 0 without a team
    static bool CheckNewIcon(std::string_view position);  // on the page "home" or "member", or "all" for either
    static std::string BlogUrl();

    // The chat. Periods are seconds.
    static int RefreshTimeDefault();
    static int RefreshTimeMin();
    static int RefreshTimeMax();
    static float RefreshTimeRate();  // by which the period grows or shrinks
    static int ChatLimitCount();     // lines a minute
    static int NoticePeriodTime();
    static std::vector<std::string> Notices();  // text keys; those of an event only while it runs
    static TimeSpan GetChatRemainedTime(
        const ServerDatas::TeamUserInfo& member);  // they are silenced while it is above 0
    static bool IsMine(const ServerDatas::TeamChatInfo& line);

    // Asking for hearts.
    static double HeartCoolTime();          // minutes between two requests
    static TimeSpan GetHelpRemainedTime();  // the player may ask at 0 or less
    static bool IsFull(const ServerDatas::TeamHelpInfo& request);
    static bool IsMine(const ServerDatas::TeamHelpInfo& request);

    // The burrito event.
    static int TeamBurritoEventGoalPoint();
    static int TeamBurritoPoint(bool isHardStage);  // for clearing one
};
