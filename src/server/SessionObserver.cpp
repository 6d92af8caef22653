#include "server/SessionObserver.h"

#include <utility>

#include "core/ResourceName.h"
#include "engine/Time.h"
#include "engine/objects/Scene.h"
#include "engine/values/DateTime.h"
#include "server/ServerLog.h"

void SessionObserver::Init() {
    if (!HasInstance()) {
        Instance().gameObject->name = "SessionObserver";
        Instance().StartRoutine(Instance().Co_Counter());
    }
    SendSessionTime(SESSION_TIME.Get());
}

void SessionObserver::SendSessionTime(double time) {
    if (time != 0)
        ServerLog::SendLog(EServerMethod::LOGS_STATS, "session", Json::Object().Set("time", int(time)), true);
}

Routine SessionObserver::Co_Counter() {
    const Ref<Scene> begunIn = &Scene::Active();
    DateTime previous = DateTime::Now();
    for (double timer = 0; begunIn || Scene::Active().Name() != ResourceName::SCENE_TITLE; timer += Time::delta) {
        if (timer > 1) {
            const DateTime now = DateTime::Now();
            CheckSessionTime((now - std::exchange(previous, now)).TotalSeconds());
            timer = 0;
        }
        co_await NextFrame();
    }
}

void SessionObserver::CheckSessionTime(double incTime) {
    if (incTime > ENDING_GAP) SendSessionTime(std::exchange(_sessionTime, 0));
    else if (incTime < LONGEST_STEP) _sessionTime += incTime;
    SESSION_TIME.Set(int(_sessionTime));
}
