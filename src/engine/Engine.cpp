#include "engine/Engine.h"

#include "engine/Application.h"
#include "engine/AudioSource.h"
#include "engine/ComponentSteps.h"
#include "engine/Graveyard.h"
#include "engine/Http.h"
#include "engine/Input.h"
#include "engine/Log.h"
#include "engine/MainThread.h"
#include "engine/MessageBroker.h"
#include "engine/Resources.h"
#include "engine/Routine.h"
#include "engine/Scene.h"
#include "engine/Time.h"
#include "engine/Tween.h"
#include "engine/WindowEvents.h"

void Engine::Frame(double seconds, bool driven) {
    Time::Advance(seconds, driven);
    WindowEvents::Poll();
    Input::Step();
    Scene::StepLoading();
    Http::Poll();
    MainThread::Deliver();
    Log::Deliver();

    ComponentSteps::RunStarts();
    ComponentSteps::Run(ComponentSteps::UPDATE);
    Tween::StepAll();
    Routines::Step();
    ComponentSteps::Run(ComponentSteps::ANIMATE);
    ComponentSteps::Run(ComponentSteps::LATE_UPDATE);

    Routines::StepEndOfFrame();
    AudioSource::StepAll();
    Graveyard::Release();
}

void Engine::Reset() {
    Scene::Reset();
    Tween::Reset();
    Routines::Reset();
    MessageBroker::Reset();
    Resources::Reset();
    Graveyard::Release();
    Input::Reset();
    Application::Reset();
    Time::Reset();
}
