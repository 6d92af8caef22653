/*
 * Plays a chosen kind of network to a game under test. Set changes the kind, Meet holds a request
 * on the server's thread and tells its fate, and AwaitAnswers keeps the frames in step with both.
 * They share only atomic members, since they run on different threads.
 */
#include "tools/journey/BadNetwork.h"

#include <algorithm>
#include <chrono>
#include <iterator>
#include <thread>

#include "engine/DrivenDate.h"
#include "engine/Engine.h"
#include "engine/network/Http.h"
#include "engine/platform/Device.h"
#include "engine/values/Text.h"

// The order is that of EKind, because Set turns the position of a name into the kind.
static constexpr const char* NAMES[] = {"ok", "silent", "late", "busy", "nonsense", "broken", "lost", "narrow", "off"};

static double Date() { return DateTime::UtcNow().UnixMilliseconds() / 1000.0; }

bool BadNetwork::Set(const std::string& text) {
    const size_t blank = text.find(' ');
    const auto name = std::ranges::find(NAMES, text.substr(0, blank));
    const auto kind = EKind(name - NAMES);
    const double delay = blank == text.npos ? 0 : Text::ParseDouble(text.substr(blank + 1)).value_or(0);
    // A delay belongs to "late" and to no other: "late 30" is taken, "late" and "ok 5" are refused
    // before anything is stored.
    if (name == std::end(NAMES) || (kind == EKind::LATE) != (delay > 0)) return false;
    // The delay is set before the kind, so that a request that meets the new kind doesn't wait by
    // the old delay.
    _delay = delay;
    _kind = kind;
    Device::SetNetworkStatus(kind == EKind::OFF ? "NOT_CONNECTED" : "WIFI");
    return true;
}

bool BadNetwork::IsWaiting() const {
    if (!_holds) return false;
    return _kind == EKind::SILENT || (_kind == EKind::LATE && Date() < _since + _delay);
}

// The server has one thread. So all requests wait behind the one that it holds, and a silent one's connection breaks
// when the network changes.
BadNetwork::EFate BadNetwork::Meet(std::string_view path) {
    // The kind is read once, before the wait. A request held in silence therefore breaks even if
    // the network is "ok" by the time it is let go.
    const EKind kind = _kind;
    // The date has to be set before _holds, or IsWaiting could measure the delay from an earlier
    // request.
    _since = Date();
    _holds = true;
    while (IsWaiting()) std::this_thread::sleep_for(std::chrono::microseconds(100));
    _holds = false;
    switch (kind) {
        case EKind::OK:
        case EKind::LATE: return EFate::ANSWERED;
        case EKind::BUSY: return EFate::BUSY;
        case EKind::NONSENSE: return EFate::NONSENSE;
        case EKind::LOST: return EFate::LOST;
        case EKind::NARROW: return path.starts_with("offline/") ? EFate::BREAKS : EFate::ANSWERED;
        case EKind::SILENT:
        case EKind::BROKEN:
        case EKind::OFF: break;
    }
    return EFate::BREAKS;
}

void BadNetwork::AwaitAnswers() const {
    constexpr double LOOK = 0.001;  // seconds
    // Frames may wait for them by themselves, but not for what the network keeps back.
    Engine::waitsForAnswers = _kind != EKind::SILENT && _kind != EKind::LATE;
    while (Http::OpenRequests() > 0 && !IsWaiting()) Http::Poll(LOOK);
}
