#include "server/WaitingPlayer.h"

#include "engine/Input.h"
#include "locale/ProjectExtensions.h"
#include "ui/IndicatorUI.h"

void WaitingPlayer::Reads(const char* text) {
    static constexpr float TOAST_SECONDS = 2;
    IndicatorUI::Show(ProjectExtensions::Locale(text), {}, TOAST_SECONDS);
}

long WaitingPlayer::LastTouch() {
    if (Input::PointerReleased() || Input::KeyPressed(EKey::BACK)) _touchedAt = Time::frame;
    return _touchedAt;
}

void WaitingPlayer::NoteWait(long touch, double seconds) {
    if (seconds <= LONG_WAIT || touch <= _toldOfWait) return;
    _toldOfWait = _touchedAt;
    Reads("SERVER_IS_SLOW");
}

void WaitingPlayer::EndWait() {
    GiveUp();
    _endedAt = Time::frame;
    Reads("SERVER_IS_SILENT");
}

bool WaitingPlayer::FollowsFromEndedWait() {
    if (Time::frame - _endedAt >= FOLLOW_UPS) return false;
    _endedAt = Time::frame;  // and may lead to the next one
    return true;
}
