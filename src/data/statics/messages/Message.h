#pragma once

#include <string>

class Fields;

namespace ServerStatics {

// How the inbox shows the messages of one kind.
struct Message {
    int id = 0;                   // an EMessageType
    int expiry_date = 0;          // days that a message without an expiry of its own is kept; 0 for ever
    std::string title, msg, btn;  // text keys
    std::string img_link;

    int GetKey() const { return id; }
    void Describe(Fields& field);
};

// How the inbox shows the messages of one event.
struct EventMsg {
    int event_id = 0, expiry_hour = 0, expiry_date = 0;
    std::string end_date;  // the inbox counts down to it; UTC
    int msg_template = 0;
    std::string title, msg;  // text keys
    std::string btn1;
    std::string item_ids;  // shown in place of the message's own reward
    std::string agreement;
    std::string icon_img_url;  // shown in place of its own icon

    int GetKey() const { return event_id; }
    void Describe(Fields& field);
};

}  // namespace ServerStatics
