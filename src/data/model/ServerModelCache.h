#pragma once

#include <cstdint>

// When the file of ServerModel is written, from which a start without a network goes on. What belongs together comes
// within moments, and is written once.
namespace ServerModelCache {

enum class EChangedBy { SERVER, DEVICE };
void SaveSoon(EChangedBy whom);  // once ServerModel::SetUpdateComplete was called
void SaveIfDue();                // now, since the model is about to go or the game to stand still

std::int64_t SaveNumberOnDisk();  // the offline log's last save whose changes are all in the file

}  // namespace ServerModelCache
