#pragma once

#include <cstdint>
#include <string>

#include "engine/values/Json.h"
#include "localserver/Player.h"

namespace Local {

// The offline log's uploads from one of a player's devices. Each device counts its own, so that what it still has can
// be booked when the player comes back to it; unless they have got further on another one meanwhile.
class UploadsOf {
public:
    UploadsOf(Player& player, const std::string& device);

    std::int64_t lastIndex = 0;  // of those that were booked
    std::string lastHash;

    void NoteBooked(std::int64_t index, const std::string& hash, bool hasProgress);
    void MoveHere();                  // the player has come back
    void MoveAway();                  // and goes to another one
    void Tell(Json& userInfo) const;  // what the game needs to know before that

private:
    void Write() const;

    Player& _player;
    const std::string _device;
    bool _isKnown = false;     // has a record
    bool _isUpToDate = false;  // nobody has got further elsewhere since the player left this device
};

}  // namespace Local
