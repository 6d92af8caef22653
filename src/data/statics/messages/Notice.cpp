/*
 * Decides whether an announcement shows at a given place right now. CheckEvent combines the row's
 * settings with the player's stage, the clock and a day number kept on the device.
 * RegistDontShowAgain writes that number and CheckEvent reads it, both through HiddenDay and Now,
 * so they agree on key and time zone.
 */
#include "data/statics/messages/Notice.h"

#include "data/model/ServerModel.h"
#include "data/statics/RowFilter.h"
#include "data/statics/RowTime.h"
#include "data/statics/TableReader.h"
#include "engine/values/Text.h"
#include "storage/Stored.h"

static const bool readsNotice = TableReader::Add("notice", &StaticTables::notice);

namespace ServerStatics {

void Notice::Describe(Fields& field) {
    FIELDS(field, id, enabled, type, title, content, over_stage, deploy, market, min_version, max_version, inc_country,
           dec_country, timer_type, start, end, web_img_url, image_icon, bt_link, btn_sub);
}

bool Notice::CheckEnabled() const { return enabled != 0 && RowFilter::IsForClient(*this); }

bool Notice::CheckEvent(E_NOTICE_TYPE place) const {
    const DateTime now = Now();
    // Only the world map honours the hidden day; the settings still list the notice.
    if (place == E_NOTICE_TYPE::worldmap && HiddenDay().Get() == now.DayOfYear()) return false;
    if (enabled == 0 || (type != int(E_NOTICE_TYPE::both) && type != int(place))) return false;
    // An over_stage of 0 or less sets no limit; with 20, stage 19 is refused and stage 20 passes.
    if (over_stage >= 1 && ServerModel::Instance().currentStage() < over_stage) return false;
    return RowTime::IsWithin(now, start, end);
}

void Notice::RegistDontShowAgain() const { HiddenDay().Set(Now().DayOfYear()); }

bool Notice::HasLink() const {
    const std::string link = Text::ToLower(bt_link);
    return link.starts_with("http://") || link.starts_with("https://");
}

const char* Notice::Nonsense() const {
    return !RowTime::IsDate(start) ? "start" : !RowTime::IsDate(end) ? "end" : nullptr;
}

DateTime Notice::Now() const { return ServerModel::Instance().GetServerTime(timer_type < 1); }
DeviceValue<int, std::string> Notice::HiddenDay() const {
    // User and notice are both in the key: notice 7 hidden by user 12 is kept under "notice_12_7".
    return DeviceValue<int, std::string>(Text::Format("notice_{0}_{1}", ServerModel::Instance().user_id(), id));
}

}  // namespace ServerStatics
