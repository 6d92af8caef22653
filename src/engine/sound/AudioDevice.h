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

    // The device was pulled out, or it may be another one's turn.
    static void NoticeLoss(unsigned device);
    static void FindAnother();
};
