#pragma once

// The loudspeaker.
class AudioDevice {
public:
    static void Open();  // without one the game is silent, and says so once
    static void Close();
};
