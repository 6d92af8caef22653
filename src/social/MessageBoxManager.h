#pragma once

// The player's inbox.
// Not built: messages
class MessageBoxManager {
public:
    static void UpdateMessageNewIcon() {}
};
