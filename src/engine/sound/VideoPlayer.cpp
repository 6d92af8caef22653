#include "engine/sound/VideoPlayer.h"

#include "engine/MainThread.h"
#include "engine/objects/ComponentClasses.h"

static const bool entersVideoPlayer = ComponentClasses::Add<VideoPlayer>("VideoPlayer");

void VideoPlayer::Open(const std::string& path) {
    MainThread::Post([self = Ref<VideoPlayer>(this), path] {
        const auto report = self ? self->onError : nullptr;
        if (report) report("films can't be shown here: " + path);
    });
}

void VideoPlayer::Play() {
    _isShowing = true;
    MainThread::Post([self = Ref<VideoPlayer>(this)] {
        if (!self) return;
        self->_isShowing = false;
        if (const auto report = self->onEnd) report();  // a copy: the end may end the player too
    });
}
