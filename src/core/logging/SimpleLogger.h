#pragma once

#include <deque>
#include <string>

#include "core/QORBehaviour.h"
#include "engine/Log.h"
#include "storage/Stored.h"

class Label;

// A window for developers over all scenes: the latest warnings and errors, the frame rate and the memory. F7 or three
// fingers show and hide it, and it remembers; at first it is hidden. Touches go through it.
class SimpleLogger : public QORBehaviour {
public:
    // Half as wide and high as the screen, x pixels to the right of its middle and y above. There is only one.
    static void Create(const std::string& name, int x, int y);
    void Setup(const std::string& name, int x, int y);

    class Logger {
    public:
        std::string Title;
        int x = 0, y = 0, w = 0, h = 0;  // pixels, from the upper left
        int maxLine = 0;                 // it holds one more

        void AddLog(std::string content);
        std::string LogString() const;

    private:
        std::deque<std::string> logList;  // the oldest first
    };

protected:
    void Awake() override;
    void Update() override;
    void OnDestroy() override;

private:
    static constexpr DeviceValue<bool> IS_SHOWN{"SIMPLE_LOGGER"};
    static constexpr int LONGEST_LINE = 90;
    static constexpr double TOGGLE_PAUSE_SECONDS = 1, SMOOTHING = 0.1;

    Routine Co_Toggle();
    void OpenWindow();
    void OnLog(const Log::Line& line);
    std::string fpsInfo() const;

    static inline Ref<SimpleLogger> instance;
    Logger logger;
    bool isActive = false;
    double deltaTime = 0;  // smoothed
    double min = 60;       // the lowest frame rate so far

    Ref<GameObject> _window;  // null until it is first shown; what was logged before is not in it
    Ref<Label> _title, _lines;
    int _listener = 0;
};
