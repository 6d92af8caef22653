#pragma once

#include "core/QORBehaviour.h"

class Image;

// A play button over a recording, hidden until a message shows it.
class RecordPlayButton : public QORBehaviour {
public:
    struct MessageEnable {
        bool Enable = false;
    };

    void Describe(Fields& field) override;

protected:
    void Awake() override;

private:
    Ref<Image> _playButton;
};
