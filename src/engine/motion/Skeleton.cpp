/*
 * Plays one animation at a time on a figure of bones and draws it. A play enters through Begin,
 * which starts the clock; Run then moves the clock, raises the events that fall due and ends
 * passes, and BeginNext takes over what waits in the queue. Handlers run in the middle of this and
 * may start or clear plays, so Run, RaiseLacking and EndPass remember _play and stop when it has
 * changed. Posing is lazy: a change of time, data or skin clears _isPosed, and Pose works the
 * bones out when somebody next asks.
 */
#include "engine/motion/Skeleton.h"

#include <algorithm>
#include <utility>

#include "engine/Guard.h"
#include "engine/Log.h"
#include "engine/Time.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/objects/ComponentSteps.h"
#include "engine/values/Fields.h"

COMPONENT(Skeleton);

void Skeleton::Describe(Fields& field) {
    Renderer::Describe(field);
    FIELDS(field, _data, _skin, timeScale);
    field("animation", _firstAnimation);
    field("loops", _firstLoops);
}

void Skeleton::Start() {
    // A Play that came before Start has filled _animation and wins over the template's choice.
    if (!_firstAnimation.empty() && _animation.empty()) Play(_firstAnimation, _firstLoops);
}

void Skeleton::SetData(Ref<SkeletonData> data) {
    // The same data again must not cut off the present play.
    if (data == _data) return;
    _data = data;
    Reinitialize();
}

// The play goes on; Follow notices the difference from _shownSkin at the next look.
void Skeleton::SetSkin(std::string_view name) { _skin = name; }

void Skeleton::Play(std::string_view animation, bool loops, Handler onEnd, Handler onEvent) {
    _queue.clear();
    Begin({std::string(animation), loops, std::move(onEnd), 0, std::move(onEvent)});
}

void Skeleton::Queue(std::string_view animation, bool loops, Handler onEnd) {
    QueueAfter(0, animation, loops, std::move(onEnd));
}

void Skeleton::QueueAfter(double seconds, std::string_view animation, bool loops, Handler onEnd) {
    Waiting next{std::string(animation), loops, std::move(onEnd), seconds};
    // With nothing playing or waiting the delay is ignored: QueueAfter(2, ...) on an idle skeleton
    // begins at once.
    if (_playing || !_queue.empty()) _queue.push_back(std::move(next));
    else Begin(std::move(next));
}

bool Skeleton::HasAnimation(std::string_view name) const {
    Follow();
    return _figure && _figure->FindAnimation(name);
}

void Skeleton::SetTrackTime(double seconds) {
    _clock.Seek(seconds);
    _isPosed = false;
}

void Skeleton::Clear() {
    _queue.clear();
    _animation.clear();
    _onEnd = _onEventOfPlay = nullptr;
    _playing = false;
    // Makes a Run or EndPass that is still on the stack see that its play is over.
    ++_play;
}

void Skeleton::Reinitialize() {
    Clear();
    // Without a moving animation Pose stops at the places of rest.
    _moving = nullptr;
    _isPosed = false;
}

void Skeleton::Begin(Waiting play) {
    // First, so that the animation is looked up in the figure of the present data.
    Follow();
    _animation = std::move(play.animation);
    _onEnd = std::move(play.onEnd);
    _onEventOfPlay = std::move(play.onEvent);
    _moving = _figure ? _figure->FindAnimation(_animation) : nullptr;
    // The list of reported names lives in the shared figure, so a missing animation is logged once
    // for all skeletons that show it.
    if (!_moving && _figure && std::ranges::find(_figure->reported, _animation) == _figure->reported.end()) {
        Log::Warning("no animation \"" + _animation + "\" in the skeleton " + (_data ? _data->name : ""));
        _figure->reported.push_back(_animation);
    }
    _clock.Start(_moving ? _moving->clip.get() : nullptr, play.loops);
    _playing = true;
    _isPosed = false;
    _speed = 1;
    ++_play;
    ComponentSteps::Wake(*this, ComponentSteps::ANIMATE);
    // Handlers get a copy of the name, because one that plays something else overwrites _animation
    // while the others are still to be told.
    if (!_onStart.empty()) Report(_onStart, std::string(_animation));
}

void Skeleton::BeginNext() {
    // Taken out of the queue before it begins, since start handlers may add to the queue or clear
    // it.
    Waiting next = std::move(_queue.front());
    _queue.erase(_queue.begin());
    Begin(std::move(next));
}

void Skeleton::Keep(std::vector<Kept>& handlers, Object& owner, Handler handler) {
    auto known = std::ranges::find(handlers, Ref<Object>(&owner), &Kept::owner);
    if (known != handlers.end()) known->handler = std::move(handler);
    else handlers.push_back({&owner, std::move(handler)});
}

void Skeleton::OnStart(Object& owner, Handler handler) { Keep(_onStart, owner, std::move(handler)); }
void Skeleton::OnComplete(Object& owner, Handler handler) { Keep(_onComplete, owner, std::move(handler)); }
void Skeleton::OnEvent(Object& owner, Handler handler) { Keep(_onEvent, owner, std::move(handler)); }

void Skeleton::RemoveHandlers(const Object& owner) {
    // Entries lose their owner but stay in place, as Report may be walking the same list by index.
    for (auto* handlers : {&_onStart, &_onComplete, &_onEvent})
        for (auto& kept : *handlers)
            if (kept.owner == &owner) kept.owner = nullptr;
}

void Skeleton::RequireEvent(std::string_view event, std::string_view animation) {
    auto isSame = [&](const Required& required) { return required.event == event && required.animation == animation; };
    if (std::ranges::none_of(_required, isSame)) _required.push_back({std::string(event), std::string(animation)});
}

// Handlers may add and remove others, start the next animation, and destroy what they belong to.
void Skeleton::Report(std::vector<Kept>& handlers, const std::string& name) {
    // The count is fixed beforehand, so handlers added meanwhile wait for the next report.
    for (size_t i = 0, count = handlers.size(); i < count && i < handlers.size() && IsAlive(); ++i) {
        Object* owner = handlers[i].owner.Get();
        // A copy is called: the handler may replace its own entry or make the list grow, which
        // would destroy the function while it runs.
        if (auto handler = handlers[i].handler; owner && handler)
            Guarded(*owner, "the handler of a skeleton", [&] { handler(name); });
    }
}

void Skeleton::Raise(const std::string& event) {
    if (auto handler = _onEventOfPlay) Guarded(*this, "an event of a skeleton's animation", [&] { handler(event); });
    Report(_onEvent, event);
}

void Skeleton::StepAnimation() {
    if (!_playing && _queue.empty()) return Component::StepAnimation();  // rests until the next play
    if (!stepsByHand) Run(Time::delta);
}

void Skeleton::Advance(double seconds) {
    if (seconds <= 0 || (!_playing && _queue.empty())) return;
    _clock.CountAtOnce();
    Run(seconds);
}

void Skeleton::Run(double seconds) {
    // The factors multiply: 0.1 seconds at timeScale 0.5 and speed 3 move the clock by 0.15.
    _clock.Advance(seconds * timeScale * _speed);
    _isPosed = false;
    const long play = _play;
    while (_playing && _play == play && IsActiveAndEnabled()) {
        if (auto* event = _clock.TakeCall()) Raise(std::string(event->operation));
        else if (_clock.IsPassOver()) EndPass();
        else break;
    }
    if (_play != play || _queue.empty() || !IsActiveAndEnabled()) return;
    const double delay = _queue.front().delay;
    // A delay of 1.5 takes over once 1.5 seconds of the present play have elapsed, even within a
    // pass. A delay of 0 needs the play to be over; between the passes of a loop EndPass sees to
    // it.
    if (delay > 0 ? Time::Reached(_clock.Elapsed(), delay) : !_playing) BeginNext();
}

void Skeleton::RaiseLacking() {
    const long play = _play;
    for (size_t i = 0; i < _required.size() && _play == play; ++i) {
        const Required required = _required[i];
        // An event without an animation name concerns plays that don't loop; a named one concerns
        // that animation, looping or not.
        bool isMeant = required.animation.empty() ? !_clock.Loops() : required.animation == _animation;
        if (isMeant && !(_clock.Clip() && _clock.Clip()->Calls(required.event))) Raise(required.event);
    }
}

// All handlers hear of the end, also when one of them has started the next animation.
void Skeleton::EndPass() {
    const long play = _play;
    RaiseLacking();
    if (_play != play || !IsActiveAndEnabled()) return;
    _clock.EndPass();
    // Settled before the handlers run, so that one that calls Queue after a single play finds it
    // over and begins the next at once.
    _playing = _clock.Loops();
    const std::string ended = _animation;
    if (auto onEnd = _onEnd) Guarded(*this, "the end of a skeleton's animation", [&] { onEnd(ended); });
    Report(_onComplete, ended);
    if (_play == play && !_queue.empty() && _queue.front().delay <= 0 && IsAlive()) BeginNext();
}

void Skeleton::Follow() const {
    auto figure = _data ? _data->GetFigure() : nullptr;
    if (_data.WasDestroyed()) figure = _figure;  // goes on being shown
    if (figure == _figure && _skin == _shownSkin) return;
    _figure = figure;
    _shownSkin = _skin;
    // The old pointer leads into the former figure, so the same name is looked up anew.
    _moving = _figure ? _figure->FindAnimation(_animation) : nullptr;
    if (_figure && !_figure->FindSkin(_skin))
        Log::Warning("no skin \"" + _skin + "\" in the skeleton " + (_data ? _data->name : ""));
    _pose.Show(_figure, _skin);
    _isPosed = false;
}

const SkeletonPose& Skeleton::Pose() const {
    Follow();
    // Follow has to come before this, as it may clear the flag.
    if (std::exchange(_isPosed, true)) return _pose;
    // Move changes the places relative to rest; without this step its offsets would add up from
    // pose to pose.
    _pose.Rest();
    if (_moving) _pose.Move(*_moving, _clock.Moment());
    _pose.PlaceBones();
    return _pose;
}

bool Skeleton::HasBone(std::string_view name) const { return Pose().Bone(name) != nullptr; }

Vector3 Skeleton::BonePosition(std::string_view name) const {
    auto* bone = Pose().Bone(name);
    return bone ? transform->WorldPoint(bone->origin) : transform->Position();
}

float Skeleton::BoneScale(std::string_view name) const {
    auto* bone = Pose().Bone(name);
    // The length of the axis includes the bones above: an evenly scaled bone of 0.5 under one of 2
    // gives 1.
    return bone ? bone->right.Length() : 1;
}

void Skeleton::Draw(DrawList& list) { Pose().Draw(list, transform->ToWorld(), color * slotColor); }
