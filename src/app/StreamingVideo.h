#pragma once

#include <functional>
#include <string>

#include "core/QORBehaviour.h"
#include "engine/MainThread.h"
#include "engine/objects/ComponentClasses.h"

// A film over the whole screen, with a button to skip it.
// Not built: films
class StreamingVideo : public QORBehaviour {
public:
    void PlayVideo(const std::string& /*fileName*/, std::function<void()> onEnd, bool /*fadesInAndOut*/ = true,
                   bool destroysAtEnd = true) {
        MainThread::Post([self = Ref(this), destroysAtEnd, onEnd = std::move(onEnd)] {
            if (self && destroysAtEnd) GameObject::Destroy(self->gameObject);
            if (onEnd) onEnd();
        });
    }
};

inline const bool knowsStreamingVideo = ComponentClasses::Add<StreamingVideo>("StreamingVideo");
