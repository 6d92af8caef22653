#pragma once

#include "device/adverts/ADsWrapper.h"
#include "server/UnseenRewards.h"

// What adverts of a placement have paid, until it is shown: there, or at the next arrival on the map.
UnseenRewards::Reward AdvertGoods(ADsWrapper::AdsType placement);
