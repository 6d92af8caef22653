#include "gallery/Exhibit.h"
#include "social/PopupHeartBox.h"
#include "social/PopupRegisterCoupon.h"
#include "social/hearts/PopupHeartFull.h"
#include "social/hearts/PopupHeartRequest.h"
#include "social/hearts/PopupSocialLogin.h"

namespace {

const bool hasFriends = Exhibit::Add(ERoom::MAP, {
                                                     Exhibit::Popup<PopupHeartBox>().After(3),
                                                     Exhibit::Popup<PopupHeartFull>(),
                                                     Exhibit::Popup<PopupSocialLogin>(),
                                                     Exhibit::Popup<PopupHeartRequest>(),
                                                     Exhibit::Popup<PopupRegisterCoupon>(),
                                                 });

}  // namespace
