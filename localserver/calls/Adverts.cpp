// Not built: the rewards for adverts

#include "localserver/Call.h"
#include "localserver/Feature.h"

namespace Local {

namespace {

const Feature ADVERTS{{
    {"advertise", Read("ad_user_info_set")},
}};

}  // namespace

}  // namespace Local
