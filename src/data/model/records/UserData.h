#pragma once

#include <string>
#include <string_view>

class Fields;

namespace ServerDatas {

// Switches and counters of a player; friends have them too.
struct UserData {
    std::string sess_tm;      // the last session, seconds since 1970
    std::string msg_blocked;  // "1": takes no messages
    std::string gift_bogo_cv, bogo_cv, attend_type, invite_count;
    std::string push_disabled;  // "1": wants no push messages

    void Describe(Fields& field);

    void SetPushDisabledState(std::string_view isOn) { push_disabled = isOn; }
    void SetStatusMsgBlock(bool isBlocked) { msg_blocked = isBlocked ? "1" : "0"; }
};

}  // namespace ServerDatas
