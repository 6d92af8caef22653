#pragma once

#include <string>

#include "engine/values/DateTime.h"
#include "storage/Stored.h"

class Fields;

namespace ServerStatics {

// An announcement in the settings, or in a popup on the world map.
struct Notice {
    enum class E_NOTICE_TYPE { setting, worldmap, both };

    int id = 0, enabled = 0;
    int type = 0;                // an E_NOTICE_TYPE
    std::string title, content;  // text keys
    int over_stage = 0;          // shows from this stage on
    std::string deploy;          // not tested
    std::string market, min_version, max_version, inc_country, dec_country;
    int timer_type = 0;  // below 1: start and end are in the player's time zone
    std::string start, end;
    std::string web_img_url;  // an address, or "WEB_IMAGE:" and the group of a WebImageUrl
    std::string image_icon;
    std::string bt_link;  // the page that the button opens
    std::string btn_sub;  // text key of the button; "BT_UPDATE" leads to the store, and empty hides it

    bool CheckEnabled() const;
    bool CheckEvent(E_NOTICE_TYPE place) const;  // whether it shows there now
    void RegistDontShowAgain() const;            // on the world map, for the rest of the day
    bool HasLink() const;                        // bt_link is a web page; nothing else may be opened
    const char* Nonsense() const;

    int GetKey() const { return id; }
    void Describe(Fields& field);

private:
    DateTime Now() const;
    DeviceValue<int, std::string> HiddenDay() const;  // of the year
};

}  // namespace ServerStatics
