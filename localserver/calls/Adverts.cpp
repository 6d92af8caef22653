// The rewards for adverts. That one was watched is taken on trust; how often is not.

#include <algorithm>

#include "engine/values/Text.h"
#include "localserver/Call.h"
#include "localserver/Feature.h"
#include "localserver/Tables.h"

namespace Local {

namespace {

constexpr const char* ADVERT_VIEWS = "ad_user_info_set";       // by row: the day's count, and the last one's time in ms
constexpr int INTERSTITIAL_FORM = 3, INTERSTITIAL_PAUSE = 10;  // seconds
constexpr int LAST_PLACEMENT_WITH_ENCORE = 3;                  // up to it, a reward comes with "One more"
constexpr double ADVERT_CLOCK_SLACK = 2;                       // seconds by which the game's clock may be ahead

DateTime TimeOfView(const Json& views) { return DateTime::FromUnixMilliseconds(views["date"].AsDouble()); }

// All interstitials share one pause; any other row has its own.
DateTime EndOfPause(Call& call, const Json& row, const Json& views) {
    if (row["form"].AsInt() != INTERSTITIAL_FORM) return TimeOfView(views).AddMinutes(row["cool_time"].AsDouble());

    DateTime latest;
    const Json all = call.Caller().Collection(ADVERT_VIEWS);
    for (const auto& [id, other] : all.Members())
        if (call.tables.Row("advertise_reward", "id", id)["form"].AsInt() == INTERSTITIAL_FORM)
            latest = std::max(latest, TimeOfView(other));
    const Json pause = call.tables.Setting("interstitial_view_cool_time");
    return latest.AddSeconds(pause ? pause.AsInt() : INTERSTITIAL_PAUSE);
}

void RewardAdvert(Call& call) {
    const std::string id = Text::From(call.Number("id"));
    const Json row = call.tables.Row("advertise_reward", "id", id);
    if (!row || (row.Has("enabled") && row["enabled"].AsInt() != 1))
        throw Refusal{Refusal::NOT_ALLOWED, "there is no such advert"};

    const Json views = call.Caller().Record(ADVERT_VIEWS, id);
    const int today = TimeOfView(views).Date() == call.now.Date() ? views["count"].AsInt() : 0;
    if (today >= row["daily_limit"].AsInt()) throw Refusal{Refusal::NOT_ALLOWED, "today's adverts are watched"};

    const bool isEncore = call.now.AddSeconds(ADVERT_CLOCK_SLACK) < EndOfPause(call, row, views);
    if (isEncore && (row["type"].AsInt() > LAST_PLACEMENT_WITH_ENCORE || views["is_encore"].AsBool()))
        throw Refusal{Refusal::NOT_ALLOWED, "the last advert was too recent"};

    call.Grant(row["item_ids"].View());
    call.Put(ADVERT_VIEWS, id,
             Json::Object()
                 .Set("id", id)
                 .Set("count", today + 1)
                 .Set("date", call.Milliseconds())
                 .Set("is_encore", isEncore));
}

const Feature ADVERTS{{
    {"advertise", Read(ADVERT_VIEWS)},
    {"advertise/reward", RewardAdvert},
}};

}  // namespace

}  // namespace Local
