#pragma once

#include <string>

class Fields;

namespace ServerStatics {

// An offer that comes by letter, with a free choice and some paid ones.
struct MsgSpecialOffer {
    int id = 0;
    int season = 0;             // the subevent_id of its event
    std::string free_item_ids;  // choice 1
    std::string payment_id;     // of choice 2 and on: "31,32"; what follows a "/" doesn't count
    std::string bundle_path;
    std::string item_names;  // text keys of the choices
    std::string letter;      // text key
    int event_msg_id = 0;
    int daily_reward_times = 0;                    // on so many days; the offer ends with the last
    std::string start_lua_script, end_lua_script;  // played after the choice, and at the end

    int GetKey() const { return id; }
    void Describe(Fields& field);
};

}  // namespace ServerStatics
