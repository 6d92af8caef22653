#pragma once

// What the world map does about the player's inbox.
class MessageBoxManager {
public:
    static void UpdateMessageNewIcon();  // shows the sign at the map's button when something is unread
    static void RequestMessage();        // fetches the messages, and leaves them unread
};
