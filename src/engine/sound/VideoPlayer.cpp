/*
 * Turns a path into a playing film in two steps: Open only posts the work, and Prepare, run later,
 * loads the template and instantiates it switched off, until Play shows it. Close and FadeOut take
 * it down again. The counter _opening ties these together: work that waits for a later moment
 * remembers its value and does nothing once the number has moved on.
 */
#include "engine/sound/VideoPlayer.h"

#include <algorithm>

#include "engine/MainThread.h"
#include "engine/files/Bundle.h"
#include "engine/interface/CanvasGroup.h"
#include "engine/motion/Animator.h"
#include "engine/motion/Tween.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/sound/AudioSource.h"
#include "engine/templates/Template.h"

COMPONENT(VideoPlayer);

VideoPlayer::VideoPlayer() = default;
VideoPlayer::~VideoPlayer() = default;

void VideoPlayer::Open(const std::string& path) {
    Close();
    MainThread::Post(WhileThere(*this, [this, opening = _opening, path] {
        // Close has just raised the number and the lambda holds the new one, so of two calls of
        // Open in a row only the second prepares its film.
        if (this->_opening == opening) Prepare(path);
    }));
}

// Handlers are copied, since they may end the player.
void VideoPlayer::Prepare(const std::string& path) {
    _bundle = Bundle::Open(path);
    const auto plan = _bundle ? _bundle->Load<Template>("Film") : nullptr;
    if (!plan) {
        if (const auto report = onError) report("this is no film");
        return;
    }
    _film = plan->Instantiate<Animator>(transform);
    _film->gameObject->SetActive(false);
    _soundTrack = _film->GetComponent<AudioSource>();
    _film->onFinished = [this](const std::string&) {
        if (const auto report = onEnd) report();
    };
    if (const auto report = onPrepared) report();
}

void VideoPlayer::Play() {
    if (!_film) return;
    const auto look = gameObject->GetOrAddComponent<CanvasGroup>();
    Tween::Kill(*look);  // of an earlier film
    look->alpha = 1;
    _film->gameObject->SetActive(true);
    _film->Play("play");
    if (!_soundTrack) return;
    _soundTrack->muted = isMuted;
    _soundTrack->Play();
}

void VideoPlayer::SetPaused(bool isPaused) {
    if (_film) _film->speed = isPaused ? 0 : 1;
    if (!_soundTrack) return;
    if (isPaused) _soundTrack->Pause();
    else _soundTrack->Unpause();
}

void VideoPlayer::Close() {
    ++_opening;
    if (_film) GameObject::Destroy(_film->gameObject);
    if (_bundle) _bundle->Close(true);
    _bundle = nullptr;
}

void VideoPlayer::FadeOut(double seconds) {
    if (!_film) return Close();
    // A film that ends during the fade would otherwise still report its end.
    _film->onFinished = nullptr;
    if (_soundTrack)
        Tween::Value(*_soundTrack, _soundTrack->volume, 0, seconds,
                     [track = _soundTrack.Get()](float volume) { track->volume = volume; });
    Tween::Fade(*gameObject->GetOrAddComponent<CanvasGroup>(), 0, seconds).OnComplete([this, opening = _opening] {
        if (opening == _opening) Close();
    });
}

double VideoPlayer::Position() const {
    // The cap keeps the position within the film: at a normalized time of 1.2, one of 30 seconds
    // gives 30, not 36.
    return _film ? std::min(1.0f, _film->NormalizedTime()) * _film->LengthOf("play") : 0;
}
