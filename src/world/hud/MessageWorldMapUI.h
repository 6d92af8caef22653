#pragma once

#include <functional>

// What others ask of the world map's bars, through the MessageBroker.
namespace MessageWorldMapUI {

struct MessageCancelSkinSelection {
    std::function<void(bool wasOpen)> Callback;  // may be empty
};

}  // namespace MessageWorldMapUI
