#pragma once

#include <functional>
#include <string>

#include "core/QORBehaviour.h"

class Animator;
class Image;

// A small panel that hangs over something on the world map and follows it while the camera moves. It pops open, waits
// for its duration, and shrinks away. BubbleController makes and destroys them.
class BaseBubbleUI : public QORBehaviour {
public:
    void Close();       // with its animation
    void ForceClose();  // at once; the callback runs inside the call

    void Describe(Fields& field) override;
    bool OnAnimationCall(std::string_view operation, const std::string& text) override;
    std::vector<std::string> RequiredCalls(std::string_view state) const override;

protected:
    // Without a duration it stays until somebody closes it.
    void Show(std::function<void()> onClosed, float duration);
    virtual void Updater(Vector3 cameraPosition) = 0;  // in every frame, once the camera has moved
    void SetPosition(Vector3 worldPosition);
    static void SetPicture(Image& image, const std::string& name);  // the sprite bubble_NAME

private:
    Routine Co_CloseInTime();
    void OnAfterClosed();

    Ref<Animator> _animator;
    std::function<void()> _callback;
    float _duration = 0;
};
