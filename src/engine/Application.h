#pragma once

// The program among the others on the machine: whether the player looks at it, and its end.
class Application {
public:
    // The program ends with this frame. Components hear OnApplicationQuit first.
    static void Quit(int exitCode = 0);
    static bool IsQuitting();
    static int ExitCode();

    static bool IsFocused();
    static bool IsPaused();  // the window is put away, and the game stands still

    struct LowMemory {};  // published on the MessageBroker when the system says that memory runs short

    static void SetFrameRate(int framesPerSecond);  // the most that the frame loop runs; 0 or less for the usual 60
    static int FrameRate();

    // What the window tells. Components on active objects hear of each change once.
    static void SetFocused(bool focused);
    static void SetPaused(bool paused);
    static void End();  // for the frame loop, after the last frame

    static void Reset();
};
