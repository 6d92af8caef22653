#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/Math.h"
#include "engine/objects/Component.h"

class Animator;
class Camera;
class Label;

// A hint that appears where the player tapped, with one text after the other.
class TouchAlert : public Component {
public:
    // False while the last one still moves, and when there is nothing to say.
    bool Play(std::string_view animation);  // with the next text
    bool Play(const std::string& text, std::string_view animation);
    bool IsPlaying() const;
    void Stop();
    void Reset();  // begins with the first text again

    void SetLocales(std::vector<std::string> keys) { _locales = std::move(keys); }
    void SetCamera(Ref<Camera> camera) { _camera = camera; }  // none takes the main one
    void SetPosition(Vector3 screenPosition);

    void Describe(Fields& field) override;

protected:
    void Awake() override;

private:
    Ref<Animator> _animator;
    Ref<Label> _text;
    std::vector<std::string> _locales;
    Ref<Camera> _camera;
    size_t _index = 0;  // of the next text
};
