#pragma once

#include <string>

class Fields;

namespace ServerStatics {

// What the server sends to somebody whom the player has overtaken in a ranking. The game only picks the row.
struct PushMsg {
    int id = 0;
    int permanent_id = 0;  // the kind of event, as PermanentEvent::event_id
    int type = 0;          // each event has one for the first place and one for all others
    std::string language;  // of those who get it
    std::string title, message;
    int show_toast = 0;
    std::string sound_path, image_url, icon_name, app_pkg_name, text_color, title_color;
    int badge = 0;
    std::string limit_time;  // "22:00~09:00": the hours at which nobody is disturbed
    int cool_time = 0;       // least minutes between two for the same player

    int GetKey() const { return id; }
    void Describe(Fields& field);
};

}  // namespace ServerStatics
