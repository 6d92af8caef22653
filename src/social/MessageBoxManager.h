#pragma once

// What the world map does about the player's inbox.
class MessageBoxManager {
public:
    static void UpdateMessageNewIcon();  // shows the sign at the map's button when something is unread
    static void RequestMessage();        // fetches the messages, and leaves them unread
    static void OpenPopup() {}

private:
    static constexpr float SPINNER_DELAY = 3;  // seconds
};
