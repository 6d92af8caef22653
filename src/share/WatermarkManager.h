#pragma once

#include "core/QORBehaviour.h"

class Camera;

// What a recording shows and the screen doesn't: the game's title in a corner, and on the still picture a play button.
// Its camera is off; HvnGifManager takes pictures with it.
class WatermarkManager : public QORBehaviour {
public:
    static Ref<WatermarkManager> Instance() { return _instance; }  // null without a world map

    void Show();
    void Hide();
    void SetRecordingButtonEnable(bool b);
    void SetBIEnable(bool b);  // the title, in the player's language
    Ref<Camera> watermarkCamera() const { return _camera; }

    void Describe(Fields& field) override;

protected:
    void Awake() override;

private:
    static inline Ref<WatermarkManager> _instance;
    Ref<GameObject> _RecordingButton;
    Ref<Camera> _camera;
};
