#pragma once

#include <string>
#include <vector>

#include "engine/objects/Object.h"

class AllClearRewardIcon;
class Outage;
class QorPopup;

// What happens to the player, written down at the moment when it happens, as lines "KIND|..." of the file "book" beside
// their saves: goods and flags as the device changes them, rewards as they are shown, orders as they are paid, and
// every request to the game server. tools/failures compares it with the server's own book.
class DeviceBook : public Object {
public:
    explicit DeviceBook(Outage& outage);  // which may end the game at a reward

    void Look();  // at the rewards on the screen

    static void Note(std::string_view kind, const std::string& text);  // from any thread

private:
    Outage& _outage;
    std::vector<Ref<AllClearRewardIcon>> _icons;  // that were on the screen
    Ref<QorPopup> _popup;                         // on top at the last look
};
