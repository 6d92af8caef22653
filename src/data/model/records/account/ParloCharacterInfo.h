#pragma once

#include <cstdint>
#include <string>

class Fields;

namespace ServerDatas {

// A character of the player's account at the publishing platform. The game uses the first.
struct ParloCharacterInfo {
    std::string nickname;
    std::int64_t nickname_no = 0;
    std::string world_id, channel_id, profile_img_url;

    void Describe(Fields& field);
};

}  // namespace ServerDatas
