/*
 * Evaluates a value between two keys by a rule that the later key picks: its easing, a jump, or a
 * cubic curve through the slopes. The constructor and Add let Smooth work out the slopes of smooth
 * keys in advance, so At just reads them. Keys must lie in order of time, and inner smooth keys
 * need a distance to both neighbours, because Smooth divides by it.
 */
#include "engine/motion/Curve.h"

#include <algorithm>
#include <cmath>

Curve::Curve(std::vector<Key> keys) : _keys(std::move(keys)) {
    for (size_t key = 0; key < _keys.size(); ++key) Smooth(key);
}

Curve Curve::Straight(float fromTime, float fromValue, float toTime, float toValue) {
    float slope = toTime > fromTime ? (toValue - fromValue) / (toTime - fromTime) : 0;
    return Curve({{fromTime, fromValue, slope, slope}, {toTime, toValue, slope, slope}});
}

Curve Curve::EaseInOut(float fromTime, float fromValue, float toTime, float toValue) {
    return Curve({{fromTime, fromValue}, {toTime, toValue}});
}

void Curve::Add(float time, float value) {
    auto next = std::find_if(_keys.begin(), _keys.end(), [&](const Key& key) { return key.time >= time; });
    if (next != _keys.end() && next->time == time) {
        next->value = value;
    } else {
        next = _keys.insert(next, {time, value});
        next->isSmooth = true;
    }
    size_t added = size_t(next - _keys.begin());
    // The new key also changes the slopes of the keys on both sides, so those are worked out
    // again.
    for (size_t key = added > 0 ? added - 1 : 0; key <= added + 1 && key < _keys.size(); ++key) Smooth(key);
}

// Level at a peak, so that the curve never swings beyond its keys.
void Curve::Smooth(size_t key) {
    Key& own = _keys[key];
    if (!own.isSmooth) return;
    own.in = own.out = 0;
    if (key == 0 || key + 1 == _keys.size()) return;
    const Key &before = _keys[key - 1], &after = _keys[key + 1];
    float rise = (own.value - before.value) / (own.time - before.time);
    float next = (after.value - own.value) / (after.time - own.time);
    // The harmonic mean leans to the flatter side: slopes of 1 and 3 give 1.5.
    if (rise * next > 0) own.in = own.out = 2 * rise * next / (rise + next);
}

float Curve::At(float time) const {
    if (_keys.empty()) return 0;
    if (time <= _keys.front().time) return _keys.front().value;
    if (time >= _keys.back().time) return _keys.back().value;

    // The time lies strictly between the first and last key here, so the search ends within the
    // keys.
    size_t next = 1;
    while (_keys[next].time <= time) ++next;
    const Key &from = _keys[next - 1], &to = _keys[next];
    float span = to.time - from.time, p = (time - from.time) / span;
    if (to.ease) return from.value + (to.value - from.value) * Eased(*to.ease, p);
    // Must come before the cubic, where an infinite slope would spoil the sum.
    if (to.in == JUMP) return from.value;

    float q = 1 - p;
    return from.value * q * q * (1 + 2 * p) + to.value * p * p * (1 + 2 * q) +
           (from.out * q - to.in * p) * p * q * span;
}
