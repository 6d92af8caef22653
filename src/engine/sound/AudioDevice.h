#pragma once

// The loudspeaker.
class AudioDevice {
public:
    static void Open();  // without a sound device the game is silent, and says so once
    static void Close();
};
