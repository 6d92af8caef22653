#pragma once

#include <limits>
#include <optional>
#include <vector>

#include "engine/motion/Ease.h"

// A value over time, through its keys. Before the first and after the last key it holds their values.
class Curve {
public:
    struct Key {
        float time, value;
        float in = 0, out = 0;        // slopes at the key
        std::optional<EEase> ease{};  // how the value comes here from the key before, in place of the slopes
        bool isSmooth = false;        // its slopes follow from its neighbours
    };
    static constexpr float JUMP =
        std::numeric_limits<float>::infinity();  // as a slope in: holds the last value until the key

    Curve() = default;
    explicit Curve(std::vector<Key> keys);
    static Curve Straight(float fromTime, float fromValue, float toTime, float toValue);
    static Curve EaseInOut(float fromTime, float fromValue, float toTime, float toValue);

    void Add(float time, float value);  // a key with a smooth slope; takes the place of one at the same time
    float At(float time) const;
    float Length() const { return _keys.empty() ? 0 : _keys.back().time; }
    const std::vector<Key>& Keys() const { return _keys; }

private:
    void Smooth(size_t key);

    std::vector<Key> _keys;
};
