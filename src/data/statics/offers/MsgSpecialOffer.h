#pragma once

#include <memory>
#include <string>

class Fields;

namespace ServerStatics {

// An offer that comes by letter: a thing for the world map in parts, of which the first is free. Whoever has them all
// can put it up.
struct MsgSpecialOffer {
    int id = 0;
    int season = 0;             // the subevent_id of its event
    std::string free_item_ids;  // come with part 1
    std::string payment_id;     // of parts 2 and 3: "31,32"; what follows a "/" doesn't count
    std::string bundle_path;    // the id of the bundle with its pictures
    std::string item_names;     // text keys of the parts
    std::string letter;         // text key
    int event_msg_id = 0;
    int daily_reward_times = 0;                    // it stands on so many days, the first included
    std::string start_lua_script, end_lua_script;  // put it up and take it away

    static std::shared_ptr<MsgSpecialOffer> GetBySeason(int season);  // or null
    std::string NameOfPart(int part) const;                           // from 1; a text key, "" for none
    int PaymentOfPart(int part) const;                                // 0 for part 1, which is free

    int GetKey() const { return id; }
    void Describe(Fields& field);
};

}  // namespace ServerStatics
