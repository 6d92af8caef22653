/*
 * Shows recent troubles and performance figures in a window over the game. Create makes the one
 * instance, and Setup places it. The toggle routine flips isActive, and Update opens the window
 * the first time it is active, then refreshes its text each frame while shown. Listening starts
 * with that first opening and goes on while the window is hidden.
 */
#include "core/logging/SimpleLogger.h"

#include <algorithm>
#include <cmath>

#include "core/ExtensionMethod.h"
#include "core/logging/Secrets.h"
#include "engine/Input.h"
#include "engine/Time.h"
#include "engine/drawing/FontFace.h"
#include "engine/drawing/Screen.h"
#include "engine/interface/Label.h"
#include "engine/interface/RectTransform.h"
#include "engine/platform/Device.h"
#include "engine/templates/Template.h"
#include "engine/values/Text.h"

void SimpleLogger::Create(const std::string& name, int x, int y) {
    if (!instance) GameObject::Create("[Logger] " + name)->AddComponent<SimpleLogger>()->Setup(name, x, y);
}

void SimpleLogger::Setup(const std::string& name, int x, int y) {
    if (instance) return;
    instance = this;
    logger.Title = name;
    // Half the screen centred leaves a quarter on each side: at 1920 by 1080 with x and y 0, the
    // corner is at 480, 270. A positive y moves it up, so it is subtracted.
    logger.x = x + Screen::Width() / 4;
    logger.y = Screen::Height() / 4 - y;
    logger.w = Screen::Width() / 2;
    logger.h = Screen::Height() / 2;
}

void SimpleLogger::Awake() {
    gameObject->KeepAcrossScenes();
    isActive = IS_SHOWN.Get();
    StartRoutine(Co_Toggle());
}

void SimpleLogger::OnDestroy() { Log::StopListening(_listener); }

Routine SimpleLogger::Co_Toggle() {
    for (;;) {
        co_await Until([] { return Input::KeyPressed(EKey::F7) || Input::Touches().size() >= 3; });
        isActive = !isActive;
        IS_SHOWN.Set(isActive);
        // Three fingers count for as long as they are down. Without the pause they would toggle
        // again at once; held for longer than it, they still do.
        co_await Seconds(TOGGLE_PAUSE_SECONDS);
    }
}

void SimpleLogger::Update() {
    // Each frame moves the average a tenth of the way to the newest time. It starts at 0, so the
    // first rates come out too high, which can't lower min.
    deltaTime += (Time::delta - deltaTime) * SMOOTHING;
    if (deltaTime > 0) min = std::min(min, 1 / deltaTime);

    // Needs Setup to have run, as OpenWindow uses the sizes it stores.
    if (isActive && !_window && instance == this) OpenWindow();
    if (!_window) return;
    _window->SetActive(isActive);
    if (!isActive) return;
    constexpr int GRAPHICS_MEGABYTES = 0;  // the drawing device doesn't tell
    _title->SetText(Text::Format("{0}:{1},{2},{3},{4}", logger.Title, Device::MemoryMegabytes(), GRAPHICS_MEGABYTES,
                                 Device::UsedMemory() >> 20, fpsInfo()));
    _lines->SetText(logger.LogString());
}

std::string SimpleLogger::fpsInfo() const {
    return Text::Format("{0:0.0} ms ({1:0} fps) min {2:0}", deltaTime * 1000, deltaTime > 0 ? 1 / deltaTime : 0, min);
}

void SimpleLogger::OpenWindow() {
    _window = Template::Load("Prefabs/UI/SimpleLogger")->Instantiate(&*transform);
    const auto labels = _window->GetComponentsInChildren<Label>(true);
    // The order of labels in the template matters: the title first, then the lines.
    _title = labels.at(0);
    _lines = labels.at(1);
    const auto frame = _window->transform->Find("Frame")->gameObject->GetComponent<RectTransform>();
    frame->SetAnchoredPosition({float(logger.x), -float(logger.y)});
    frame->SetSize({float(logger.w), float(logger.h)});

    const int lineHeight = int(std::ceil(_lines->fontSize * Font::Load("Contents")->GetFace()->LineHeight()));
    // With a height of 540 and lines of 27 this is 513 / 27 - 1 = 18, so the list holds 19 lines
    // and leaves a line's height free for the title.
    logger.maxLine = (logger.h - lineHeight) / lineHeight - 1;
    _listener = Log::Listen(WhileThere(*this, [this](const Log::Line& line) { OnLog(line); }));
}

void SimpleLogger::OnLog(const Log::Line& line) {
    if (line.level == ELog::LOG || line.level == ELog::ASSERT) return;
    const char* color = line.level == ELog::EXCEPTION ? "ff00ffff"
                        : line.level == ELog::WARNING ? "ffff00ff"
                                                      : "ff0000ff";
    // maxLine counts entries as rows, so line breaks become spaces and long texts are shortened.
    const std::string text = ExtensionMethod::Short(Text::Replace(Secrets::Mask(line.text), "\n", " "), LONGEST_LINE);
    logger.AddLog(Text::Format("<color=#{0}>[{1:HH:mm:ss}] {2}</color>", color, DateTime::Now(), Label::Plain(text)));
}

// Trims before adding, so the newest line stays even when a very low window makes maxLine
// negative.
void SimpleLogger::Logger::AddLog(std::string content) {
    while (!logList.empty() && std::ssize(logList) > maxLine) logList.pop_front();
    logList.push_back(std::move(content));
}

std::string SimpleLogger::Logger::LogString() const {
    std::string text;
    for (const std::string& line : logList) text += line + "\n";
    return text;
}
