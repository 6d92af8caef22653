// A player's goods, flags and stage. They change on the device, and arrive with the offline log.

#include "localserver/Call.h"
#include "localserver/Feature.h"

namespace Local {

namespace {

// A reply can't take a record away; the game drops its own copies.
void DeleteFlags(Call& call) {
    for (const std::string& key : call.List("key_list")) call.Caller().Remove("user_flag_set", key);
}

const Feature PROGRESS{{
    {"userattr", Read("user_attr")},
    {"item", Read("item_set")},
    {"userflag", Read("user_flag_set")},
    {"userflag/del", DeleteFlags},
    {"stage/info", Read("stage_info")},
    {"roulette/interval", Read("roulette_interval")},  // stays empty: the roulette is spun on the device
}};

}  // namespace

}  // namespace Local
