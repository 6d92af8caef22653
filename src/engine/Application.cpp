/*
 * Keeps the program's state in one record and tells components when it changes. Quit only notes
 * the wish and the exit code; nothing here stops a loop. SetFocused and SetPaused store the new
 * state before they call the components, so one that asks back gets the new answer.
 */
#include "engine/Application.h"

#include "engine/Engine.h"
#include "engine/Guard.h"
#include "engine/Input.h"
#include "engine/objects/GameObject.h"
#include "engine/sound/AudioSource.h"

namespace {

struct ProgramState {
    bool isQuitting = false;
    int exitCode = 0;
    int frameRate = 0;
    bool isFocused = true, isPaused = false;
};

ProgramState program;

template <class Call> void TellComponents(std::string_view what, const Call& call) {
    for (const auto& component : GameObject::FindComponents<Component>())
        if (component) Guarded(*component, what, [&] { call(*component); });
}

}  // namespace

void Application::Quit(int exitCode) {
    // The first call wins: Quit(1) followed by Quit(0) leaves the code at 1.
    if (program.isQuitting) return;
    program.isQuitting = true;
    program.exitCode = exitCode;
}

bool Application::IsQuitting() { return program.isQuitting; }
int Application::ExitCode() { return program.exitCode; }
bool Application::IsFocused() { return program.isFocused; }
bool Application::IsPaused() { return program.isPaused; }

void Application::SetFrameRate(int framesPerSecond) { program.frameRate = framesPerSecond; }
// The added half rounds to the nearest whole number: 59.99 becomes 60, not 59.
int Application::FrameRate() { return program.frameRate > 0 ? program.frameRate : int(1 / Engine::FRAME + 0.5); }

void Application::SetFocused(bool focused) {
    if (program.isFocused == focused) return;
    program.isFocused = focused;
    if (!focused) Input::CancelAll();
    AudioSource::SetMuted(!focused);
    TellComponents("OnApplicationFocus", [&](Component& component) { component.OnApplicationFocus(focused); });
}

void Application::SetPaused(bool paused) {
    if (program.isPaused == paused) return;
    program.isPaused = paused;
    TellComponents("OnApplicationPause", [&](Component& component) { component.OnApplicationPause(paused); });
}

void Application::End() {
    TellComponents("OnApplicationQuit", [](Component& component) { component.OnApplicationQuit(); });
}

void Application::Reset() {
    program = {};
    // After the reset the program counts as focused, so a later SetFocused(true) returns early and
    // would leave the sound off.
    AudioSource::SetMuted(false);
}
