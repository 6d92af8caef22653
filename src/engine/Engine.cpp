#include "engine/Engine.h"

#include <malloc.h>

#include <algorithm>
#include <chrono>
#include <ctime>
#include <thread>
#include <utility>

#include "engine/Application.h"
#include "engine/Input.h"
#include "engine/Log.h"
#include "engine/MainThread.h"
#include "engine/Single.h"
#include "engine/Time.h"
#include "engine/WindowEvents.h"
#include "engine/drawing/Screen.h"
#include "engine/files/Resources.h"
#include "engine/interface/Pointer.h"
#include "engine/interface/ScrollView.h"
#include "engine/motion/Tween.h"
#include "engine/network/Http.h"
#include "engine/objects/Collider.h"
#include "engine/objects/ComponentSteps.h"
#include "engine/objects/Graveyard.h"
#include "engine/objects/MessageBroker.h"
#include "engine/objects/Routine.h"
#include "engine/objects/Scene.h"
#include "engine/sound/AudioDevice.h"
#include "engine/sound/AudioSource.h"

namespace {

constexpr double ANSWER_WAIT = 0.05;  // seconds until the window is asked again
// Bytes. Larger blocks go back to the system when they are freed; left to itself the allocator keeps whole pictures.
constexpr int LARGE_BLOCK = 256 * 1024;
// Bytes. So much free memory stays at the heap's end, or a frame would return it to the system and fetch it again.
constexpr int SPARE_HEAP = 4 << 20;

// Goes on counting while the machine sleeps.
double SecondsSinceBoot() {
    timespec now;
    clock_gettime(CLOCK_BOOTTIME, &now);
    return double(now.tv_sec) + double(now.tv_nsec) * 1e-9;
}

void SleepUntil(double moment) {
    const double left = moment - SecondsSinceBoot();
    if (left > 0) std::this_thread::sleep_for(std::chrono::duration<double>(left));
}

// The clocks stand still, but what was sent off before still gets its answers.
void StandStill() {
    if (!Application::IsPaused()) return;
    AudioDevice::Rest();
    while (Application::IsPaused() && !Application::IsQuitting()) {
        WindowEvents::Wait(ANSWER_WAIT);
        Http::Poll();
    }
    AudioDevice::GoOn();
}

}  // namespace

void Engine::KeepHeapSmall() {
    mallopt(M_MMAP_THRESHOLD, LARGE_BLOCK);
    mallopt(M_TRIM_THRESHOLD, SPARE_HEAP);
    mallopt(M_ARENA_MAX, 1);  // else every thread that has decoded a sheet keeps a heap of its own
}

int Engine::Run(int frames, bool driven) {
    double last = SecondsSinceBoot(), due = last;
    for (int count = 0; !Application::IsQuitting() && (frames == 0 || count < frames); ++count) {
        if (driven) {
            Frame(FRAME, true);
            continue;
        }
        StandStill();
        due = std::max(due + 1.0 / Application::FrameRate(),
                       SecondsSinceBoot());  // time that a slow frame lost is not caught up
        SleepUntil(due);
        const double now = SecondsSinceBoot();
        Frame(now - std::exchange(last, now));
    }
    Application::End();
    return Application::ExitCode();
}

// One that never comes must not stop the clock for good.
static void WaitForAnswers() {
    constexpr double LONGEST_SECONDS = 20;
    const double end = SecondsSinceBoot() + LONGEST_SECONDS;
    while (Engine::waitsForAnswers && Http::OpenRequests() > 0) {
        Http::Poll(ANSWER_WAIT);
        if (SecondsSinceBoot() < end) continue;
        Log::Error("A request is still open after 20 real seconds; the driven clock no longer waits for answers");
        Engine::waitsForAnswers = false;
    }
}

void Engine::Frame(double seconds, bool driven) {
    if (driven) WaitForAnswers();
    Time::Advance(seconds, driven);
    Http::Poll();  // first, so that no answer comes in the frame that asked for it
    MainThread::Deliver();
    Log::Deliver();
    WindowEvents::Poll();
    Screen::NoticeSize();
    Input::Step();
    Scene::StepLoading();
    Pointers::Step();
    ScrollView::StepAll();

    ComponentSteps::RunStarts();
    Collider::StepContacts();
    ComponentSteps::Run(ComponentSteps::UPDATE);
    Tween::StepAll();
    Routines::Step();
    ComponentSteps::Run(ComponentSteps::ANIMATE);
    ComponentSteps::Run(ComponentSteps::LATE_UPDATE);

    AudioSource::StepAll();
    if (!driven) Screen::Draw();
    else if (showsEveryDriven > 0) Screen::Draw(Time::frame % showsEveryDriven == 0);
    Routines::StepEndOfFrame();
    Graveyard::Release();
}

void Engine::Reset() {
    waitsForAnswers = true;
    showsEveryDriven = 0;
    Pointers::Reset();
    Scene::Reset();
    Http::Reset();
    MainThread::Reset();
    Tween::Reset();
    Routines::Reset();
    Graveyard::Release();
    Singles::Reset();
    MessageBroker::Reset();
    Resources::Reset();
    Graveyard::Release();
    Input::Reset();
    Application::Reset();
    Time::Reset();
}
