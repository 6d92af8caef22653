#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/Math.h"
#include "engine/drawing/Renderer.h"
#include "engine/interface/RectTransform.h"
#include "engine/motion/ClipClock.h"
#include "engine/motion/SkeletonPose.h"

// A figure moved by its bones, in the world or, on a canvas, among its controls. One track; every play reports
// its end once, a loop once a pass, also when the data or the animation does not exist.
class Skeleton : public Renderer {
public:
    using Handler = std::function<void(const std::string& animation)>;

    float timeScale = 1;       // 0 holds the first frame
    Color slotColor;           // multiplies the colour of every slot; `color` multiplies the whole again
    bool stepsByHand = false;  // frames don't move it, only Advance does

    void SetData(Ref<SkeletonData> data);
    Ref<SkeletonData> GetData() const { return _data; }
    void SetSkin(std::string_view name);
    const std::string& Skin() const { return _skin; }

    // The handlers belong to this play: they are dropped when another one replaces it.
    void Play(std::string_view animation, bool loops = false, Handler onEnd = {}, Handler onEvent = {});
    void Queue(std::string_view animation, bool loops = false, Handler onEnd = {});
    // Takes over so many seconds after the play before it began, also in the middle of a pass.
    void QueueAfter(double seconds, std::string_view animation, bool loops = false, Handler onEnd = {});
    void Clear();                                       // keeps the pose, reports nothing
    void Reinitialize();                                // the pose of rest, with data and skin as they are now
    bool StartsLooping() const { return _firstLoops; }  // what its template says of the first animation
    const std::string& AnimationName() const { return _animation; }
    bool HasAnimation(std::string_view name) const;

    // Of the present play. Its time goes on counting through the passes of a loop.
    double TrackTime() const { return _animation.empty() ? 0 : _clock.Elapsed(); }
    void SetTrackTime(double seconds);                  // reports nothing of what it skips
    void SetPlaySpeed(float speed) { _speed = speed; }  // on top of timeScale; the next play has 1 again
    void Advance(double seconds);                       // at once, with the events and ends that fall due

    // These stay. An owner has each of them once: setting it again replaces it.
    void OnStart(Object& owner, Handler handler);  // of each play, queued ones too
    void OnComplete(Object& owner, Handler handler);
    void OnEvent(Object& owner, Handler handler);  // named events within an animation
    void RemoveHandlers(const Object& owner);
    // An event that an animation must raise, so that the game goes on: raised just before the end if the data lacks
    // it. Without a name, every animation that is played once must.
    void RequireEvent(std::string_view event, std::string_view animation = {});

    bool HasBone(std::string_view name) const;
    Vector3 BonePosition(std::string_view name) const;  // in the world; the object's own place for an unknown one
    float BoneScale(std::string_view name) const;       // within the figure; 1 for an unknown one

    void Draw(DrawList& list) override;
    bool IsAmongControls() const override { return bool(GetComponent<RectTransform>()); }
    void Describe(Fields& field) override;

protected:
    void Start() override;
    void StepAnimation() override;

private:
    struct Kept {
        Ref<Object> owner;
        Handler handler;
    };
    struct Waiting {
        std::string animation;
        bool loops;
        Handler onEnd;
        double delay = 0;  // 0 waits for the end of a pass
        Handler onEvent = {};
    };
    struct Required {
        std::string event, animation;
    };
    static void Keep(std::vector<Kept>& handlers, Object& owner, Handler handler);
    void Report(std::vector<Kept>& handlers, const std::string& name);
    void Raise(const std::string& event);
    void Begin(Waiting play);
    void Run(double seconds);
    void BeginNext();
    void EndPass();
    void RaiseLacking();
    void Follow() const;  // picks up a changed data asset or skin
    const SkeletonPose& Pose() const;

    Ref<SkeletonData> _data;
    std::string _skin = "default", _animation;
    std::string _firstAnimation;  // the animation that the template names
    bool _firstLoops = true;
    float _speed = 1;
    std::vector<Kept> _onStart, _onComplete, _onEvent;
    std::vector<Required> _required;
    std::vector<Waiting> _queue;
    Handler _onEnd, _onEventOfPlay;
    ClipClock _clock;
    bool _playing = false;
    long _play = 0;  // incremented by every Play

    // Found out when somebody looks.
    mutable std::shared_ptr<SkeletonData::Figure> _figure;
    mutable const SkeletonData::Figure::Animation* _moving = nullptr;
    mutable SkeletonPose _pose;
    mutable std::string _shownSkin;
    mutable bool _isPosed = false;
};
