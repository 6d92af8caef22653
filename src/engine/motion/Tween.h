#pragma once

#include <functional>
#include <initializer_list>
#include <string>

#include "engine/Math.h"
#include "engine/motion/Ease.h"
#include "engine/objects/Object.h"

class Camera;
class Component;
class Graphic;
class Image;
class Label;
class Material;
class RectTransform;
class Renderer;
class Transform;
struct RunningTween;
struct TweenProperty;
struct TweenValue;

// A value that moves by itself over some scaled seconds. It starts from what the value is in its first frame,
// lasts its full time even when there is nothing to move, and ends without a word when its target is destroyed.
//
//   Tween::MoveLocal(*transform, {0, 10}, 0.2).Ease(EEase::OUT_BACK).OnComplete([this] { Rest(); });
//
// The handle reads as none once its tween is over.
class Tween {
public:
    Tween() = default;

    static Tween Move(Transform& target, Vector3 to, double seconds);  // in the world
    static Tween MoveLocal(Transform& target, Vector3 to, double seconds);
    static Tween MoveLocalX(Transform& target, float to, double seconds);
    static Tween MoveLocalY(Transform& target, float to, double seconds);
    static Tween MoveAnchored(RectTransform& target, Vector2 to, double seconds);
    static Tween Rotate(Transform& target, Vector3 degrees, double seconds);  // local, the short way; whole turns count
    static Tween Scale(Transform& target, Vector3 to, double seconds);
    static Tween Size(RectTransform& target, Vector2 to, double seconds);
    static Tween Colour(Renderer& target, Color to, double seconds);
    static Tween Colour(Graphic& target, Color to, double seconds);
    static Tween Fade(Renderer& target, float alpha, double seconds);
    static Tween Fade(Graphic& target, float alpha, double seconds);
    static Tween Fade(class CanvasGroup& target, float alpha, double seconds);
    static Tween Fade(Material& target, float alpha, double seconds);
    static Tween Fill(Image& target, float to, double seconds);
    static Tween Write(Label& target, std::string text, double seconds);  // letter by letter
    static Tween Zoom(Camera& target, float size, double seconds);
    static Tween Value(Object& owner, float from, float to, double seconds, std::function<void(float)> set);

    // In arcs of a height, landing on the way in even steps; depth moves evenly.
    static Tween Jump(Transform& target, Vector3 to, float height, int jumps, double seconds);  // local
    // There and back; these return to the place of rest, also when one cuts another short.
    static Tween PunchPosition(Transform& target, Vector3 by, double seconds, int vibrato = 10, float elasticity = 1);
    static Tween PunchScale(Transform& target, Vector3 by, double seconds, int vibrato = 10, float elasticity = 1);
    static Tween ShakePosition(Transform& target, double seconds, Vector3 strength, int vibrato = 10,
                               float randomness = 90, bool fades = true);
    static Tween ShakeRotation(Transform& target, double seconds, Vector3 strength, int vibrato = 10,
                               float randomness = 90, bool fades = true);

    // One after another, each with its own easing. Steps and pauses together make one tween, which belongs to the
    // targets of all of them.
    static Tween Sequence(std::initializer_list<Tween> steps);
    static Tween Pause(Object& owner, double seconds);

    Tween& Ease(EEase ease);
    Tween& Delay(double seconds);
    Tween& Loops(int count, bool backAndForth = false);  // -1 for ever
    Tween& From(Vector3 start);                          // set at once
    Tween& Relative();                                   // the end is meant from the start
    Tween& Snap();                                       // shows whole numbers only
    Tween& OnStart(std::function<void()> call);
    Tween& OnUpdate(std::function<void(float)> call);  // with the part of the time that has passed
    Tween& OnComplete(std::function<void()> call);

    explicit operator bool() const;
    void SetPaused(bool paused);  // its time stands still
    void Kill();                  // values stay as they are, no completion
    void Complete();              // jumps to the end, then its completion runs

    // All of one target; of a GameObject, those of its components too.
    static void SetPaused(const Object& target, bool paused);
    static void Kill(const Object& target);
    static void Complete(const Object& target);
    static bool IsMoving(const Object& target);

    static void StepAll();  // for the frame loop
    static void Reset();

private:
    static Tween Start(Object& target, double seconds);
    static Tween Start(Object& target, const TweenProperty& property, const TweenValue& to, double seconds);
    static Tween Punch(Transform& target, const TweenProperty& property, Vector3 by, double seconds, int vibrato,
                       float elasticity);
    static Tween Shake(Transform& target, const TweenProperty& property, double seconds, Vector3 strength, int vibrato,
                       float randomness, bool fades);
    RunningTween* Get() const;  // null once it is over

    RunningTween* _running = nullptr;
    long _serial = 0;
};
