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

    float timeScale = 1;  // 0 holds the first frame

    void SetData(Ref<SkeletonData> data);
    Ref<SkeletonData> GetData() const { return _data; }
    void SetSkin(std::string_view name);
    const std::string& Skin() const { return _skin; }

    // The handler belongs to this play: it is dropped when another one replaces it.
    void Play(std::string_view animation, bool loops = false, Handler onEnd = {});
    void Queue(std::string_view animation, bool loops = false, Handler onEnd = {});
    void Clear();         // keeps the pose, reports nothing
    void Reinitialize();  // the pose of rest, with data and skin as they are now
    const std::string& AnimationName() const { return _animation; }

    // These stay. An owner has each of them once: setting it again replaces it.
    void OnComplete(Object& owner, Handler handler);
    void OnEvent(Object& owner, Handler handler);  // named events within an animation
    void RemoveHandlers(const Object& owner);
    // An event that an animation must raise, so that the game goes on: raised just before the end if the data lacks
    // it. Without a name, every animation that is played once must.
    void RequireEvent(std::string_view event, std::string_view animation = {});

    Vector3 BonePosition(std::string_view name) const;  // in the world; the object's own place for an unknown one
    float BoneScale(std::string_view name) const;       // within the figure; 1 for an unknown one

    void Draw(DrawList& list) override;
    bool IsAmongControls() const override { return bool(GetComponent<RectTransform>()); }
    void Describe(Fields& field) override;

protected:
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
    };
    struct Required {
        std::string event, animation;
    };
    static void Keep(std::vector<Kept>& handlers, Object& owner, Handler handler);
    void Report(std::vector<Kept>& handlers, const std::string& name);
    void Begin(Waiting play);
    void EndPass();
    void RaiseLacking();
    void Follow() const;  // the data and the skin, as they are now
    const SkeletonPose& Pose() const;

    Ref<SkeletonData> _data;
    std::string _skin = "default", _animation;
    std::vector<Kept> _onComplete, _onEvent;
    std::vector<Required> _required;
    std::vector<Waiting> _queue;
    Handler _onEnd;
    ClipClock _clock;
    bool _playing = false;
    long _play = 0;  // counts them

    // Found out when somebody looks.
    mutable std::shared_ptr<SkeletonData::Figure> _figure;
    mutable const SkeletonData::Figure::Animation* _moving = nullptr;
    mutable SkeletonPose _pose;
    mutable std::string _shownSkin;
    mutable bool _isPosed = false;
};
