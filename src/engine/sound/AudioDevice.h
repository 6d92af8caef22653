#pragma once

// The loudspeaker.
class AudioDevice {
public:
    // Without a sound device the game is silent, and says so once. The system's volume control shows its name.
    static void Open(const char* name);
    static void Close();

    // While the game stands still. All sounds go on where they were.
    static void Rest();
    static void GoOn();

    // An output is gone: the device that was pulled out, or a sound server that has ended.
    static void NoticeLoss(unsigned device);
    static void Watch();  // each frame: nobody tells when a sound server is back
};
