#include "gallery/Exhibit.h"
#include "social/PopupHeartBox.h"
#include "social/hearts/PopupHeartFull.h"
#include "social/hearts/PopupSocialLogin.h"

namespace {

const bool hasFriends = Exhibit::Add(ERoom::MAP, {
                                                     Exhibit::Popup<PopupHeartBox>().After(3),
                                                     Exhibit::Popup<PopupHeartFull>(),
                                                     Exhibit::Popup<PopupSocialLogin>(),
                                                 });

}  // namespace
