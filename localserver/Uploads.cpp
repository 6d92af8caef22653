#include "localserver/Uploads.h"

#include <algorithm>

namespace Local {

static constexpr const char* COLLECTION = "device_uploads_set";  // by device

// A device without a record goes on behind the last upload of all.
UploadsOf::UploadsOf(Player& player, const std::string& device)
    : lastIndex(player.logIndex), lastHash(player.logHash), _player(player), _device(device) {
    const Json known = player.Record(COLLECTION, device);
    _isKnown = bool(known);
    if (!_isKnown) return;
    lastIndex = known["index"].AsLong();
    lastHash = known["hash"].AsText();
    _isUpToDate = known["is_up_to_date"].AsBool();
}

void UploadsOf::Write() const {
    Json record = Json::Object().Set("index", lastIndex).Set("hash", lastHash).Set("is_up_to_date", _isUpToDate);
    _player.Write(COLLECTION, _device, record);
}

void UploadsOf::NoteBooked(std::int64_t index, const std::string& hash, bool hasProgress) {
    lastIndex = index;
    lastHash = hash;
    _isUpToDate = true;
    Write();
    if (hasProgress)
        for (const auto& [device, record] : _player.Collection(COLLECTION).Members())
            if (Json other = record; device != _device)
                _player.Write(COLLECTION, device, other.Set("is_up_to_date", false));
    _player.logIndex = std::max(_player.logIndex, index);
    _player.logHash = hash;
    _player.Save();
}

// Old uploads of a device that has fallen behind must not be booked any more.
void UploadsOf::MoveHere() {
    if (!_isUpToDate) {
        lastIndex = _player.logIndex;
        lastHash.clear();
    }
    _isUpToDate = true;
    Write();
}

// The version before has counted the uploads of all devices together. Nobody has got further than the one on which the
// player was.
void UploadsOf::MoveAway() {
    if (_isKnown) return;
    _isUpToDate = true;
    Write();
}

void UploadsOf::Tell(Json& userInfo) const { userInfo.Set("log_idx", lastIndex).Set("log_fits", _isUpToDate); }

}  // namespace Local
