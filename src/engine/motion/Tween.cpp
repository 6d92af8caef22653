/*
 * Changes properties of objects over time and calls back as it does. Starting takes a RunningTween
 * from a pool and returns a handle made of its address and serial number; options are then chained
 * on the handle. StepAll moves the running tweens once per call, beginning in the frame after
 * their start. An ended tween has serial 0 and stays in the list until FreeEnded empties it for
 * reuse, so the list keeps its order while it is walked. As the objects are used again, handles
 * reach them through Get, which compares the serial.
 */
#include "engine/motion/Tween.h"

#include <algorithm>
#include <memory>
#include <vector>

#include "engine/Time.h"
#include "engine/drawing/Camera.h"
#include "engine/drawing/Renderer.h"
#include "engine/interface/CanvasGroup.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/interface/RectTransform.h"
#include "engine/motion/RunningTween.h"
#include "engine/objects/GameObject.h"

namespace {

// What can move

template <class T> const T& The(const Object& target) { return static_cast<const T&>(target); }
// The cast is unchecked: a property has to be started on the type it was written for, which the
// parameter types of the public functions ensure.
template <class T> T& The(Object& target) { return static_cast<T&>(target); }

// Running tweens keep the address of their property, so these have to be constants that last as
// long as the program.
constexpr TweenProperty WORLD_POSITION = {[](const Object& o) { return TweenValue(The<Transform>(o).Position()); },
                                          [](Object& o, TweenValue v) { The<Transform>(o).SetPosition(v); }};
constexpr TweenProperty LOCAL_POSITION = {[](const Object& o) { return TweenValue(The<Transform>(o).LocalPosition()); },
                                          [](Object& o, TweenValue v) { The<Transform>(o).SetLocalPosition(v); }};
constexpr TweenProperty LOCAL_X = {[](const Object& o) { return TweenValue(The<Transform>(o).LocalPosition().x); },
                                   [](Object& o, TweenValue v) {
                                       // The place is read afresh and one coordinate exchanged, so
                                       // MoveLocalX and MoveLocalY can run on the same target
                                       // together.
                                       Vector3 place = The<Transform>(o).LocalPosition();
                                       The<Transform>(o).SetLocalPosition({v.x, place.y, place.z});
                                   }};
constexpr TweenProperty LOCAL_Y = {[](const Object& o) { return TweenValue(The<Transform>(o).LocalPosition().y); },
                                   [](Object& o, TweenValue v) {
                                       Vector3 place = The<Transform>(o).LocalPosition();
                                       The<Transform>(o).SetLocalPosition({place.x, v.x, place.z});
                                   }};
constexpr TweenProperty LOCAL_ANGLES = {[](const Object& o) { return TweenValue(The<Transform>(o).LocalAngles()); },
                                        [](Object& o, TweenValue v) { The<Transform>(o).SetLocalAngles(v); }, true};
constexpr TweenProperty LOCAL_SCALE = {[](const Object& o) { return TweenValue(The<Transform>(o).LocalScale()); },
                                       [](Object& o, TweenValue v) { The<Transform>(o).SetLocalScale(v); }};

constexpr TweenProperty ANCHORED_POSITION = {
    [](const Object& o) { return TweenValue(The<RectTransform>(o).AnchoredPosition()); },
    [](Object& o, TweenValue v) { The<RectTransform>(o).SetAnchoredPosition(v); }};
constexpr TweenProperty SIZE = {[](const Object& o) { return TweenValue(The<RectTransform>(o).Size()); },
                                [](Object& o, TweenValue v) { The<RectTransform>(o).SetSize(v); }};

template <class T>
constexpr TweenProperty COLOUR_OF = {[](const Object& o) { return TweenValue(The<T>(o).color); },
                                     [](Object& o, TweenValue v) { The<T>(o).color = v; }};
// Writes alpha alone and leaves red, green and blue to whatever else sets them.
template <class T>
constexpr TweenProperty ALPHA_OF = {[](const Object& o) { return TweenValue(The<T>(o).color.a); },
                                    [](Object& o, TweenValue v) { The<T>(o).color.a = v.x; }};
// The field is part of the type, so the lambdas need no capture and can be plain constants.
template <class T, float T::*field>
constexpr TweenProperty FIELD_OF = {[](const Object& o) { return TweenValue(The<T>(o).*field); },
                                    [](Object& o, TweenValue v) { The<T>(o).*field = v.x; }};

// Where so many letters of a text end. Tags take no time to write.
size_t EndOfLetters(const std::string& text, int letters, bool isRich) {
    size_t end = 0;
    while (end < text.size()) {
        // A "<" that is not closed counts as a letter.
        if (isRich && text[end] == '<' && text.find('>', end) != text.npos) {
            end = text.find('>', end) + 1;
            continue;
        }
        // Tested after the tags, so those behind the last letter are included: of "<b>Hi</b>", 1
        // letter ends at 4, after "<b>H", and 2 letters end at 9, with the closing tag.
        if (letters-- == 0) break;
        // Steps over UTF-8 continuation bytes, so that a letter of several bytes counts once and
        // is not cut apart.
        for (++end; end < text.size() && (text[end] & 0xC0) == 0x80;) ++end;
    }
    return end;
}

// Running tweens

struct TweenPool {
    std::vector<std::unique_ptr<RunningTween>> all;  // never shrinks: handles point here
    std::vector<RunningTween*> running, idle;        // running ones in the order of their start
    // Raised before each use, so the first tween gets 1 and 0 is left to mean ended.
    long serial = 0;
};

TweenPool& Pool() {
    static auto* pool = new TweenPool;  // outlives whatever ends with the program
    return *pool;
}

// What the calls of an ended tween hold may end more, so the list is in order before the first is freed.
void FreeEnded() {
    static std::vector<RunningTween*> ended;
    auto& pool = Pool();
    // Besides ended tweens this drops the null entries that Sequence leaves.
    std::erase_if(pool.running, [](RunningTween* tween) {
        if (tween && tween->serial == 0) ended.push_back(tween);
        return !tween || tween->serial == 0;
    });
    for (size_t i = 0; i < ended.size(); ++i) {
        // The steps of a sequence are no longer in the running list, so they are collected through
        // it. The list grows during the loop, which therefore goes by index and also reaches
        // sequences within sequences.
        for (auto* step = ended[i]->firstStep; step; step = step->nextStep) ended.push_back(step);
        // The contents move to a local and are destroyed at the end of the round, when the tween
        // is blank and back among the idle ones.
        RunningTween old = std::exchange(*ended[i], RunningTween());
        pool.idle.push_back(ended[i]);
    }
    ended.clear();
}

}  // namespace

// Starting

Tween Tween::Start(Object& target, double seconds) {
    Tween handle;
    // A target that is gone gives an empty handle; options chained on it do nothing.
    if (!target.IsAlive()) return handle;
    auto& pool = Pool();
    // The pool grows when no tween is idle, so its size follows the most that were in use at once.
    if (pool.idle.empty()) {
        pool.all.push_back(std::make_unique<RunningTween>());
        pool.idle.push_back(pool.all.back().get());
    }
    RunningTween* tween = pool.idle.back();
    pool.idle.pop_back();
    // The new number cuts off handles left from an earlier use of the same object.
    tween->serial = ++pool.serial;
    tween->target = &target;
    tween->seconds = std::max(seconds, 0.0);
    // StepAll passes over a tween in the frame of its start. That leaves time to chain options,
    // and the tween isn't moved by a delta from before it began.
    tween->since = Time::frame;
    pool.running.push_back(tween);
    handle._running = tween;
    handle._serial = tween->serial;
    return handle;
}

Tween Tween::Start(Object& target, const TweenProperty& property, const TweenValue& to, double seconds) {
    Tween tween = Start(target, seconds);
    if (auto* running = tween.Get()) {
        // For a target that is no component the holder keeps its default.
        if (auto* component = dynamic_cast<Component*>(&target)) running->holder = component->gameObject;
        running->property = &property;
        running->to = to;
    }
    return tween;
}

// From one value to another

Tween Tween::Move(Transform& target, Vector3 to, double seconds) { return Start(target, WORLD_POSITION, to, seconds); }
Tween Tween::MoveLocal(Transform& target, Vector3 to, double seconds) {
    return Start(target, LOCAL_POSITION, to, seconds);
}
Tween Tween::MoveLocalX(Transform& target, float to, double seconds) { return Start(target, LOCAL_X, to, seconds); }
Tween Tween::MoveLocalY(Transform& target, float to, double seconds) { return Start(target, LOCAL_Y, to, seconds); }
Tween Tween::Rotate(Transform& target, Vector3 to, double seconds) { return Start(target, LOCAL_ANGLES, to, seconds); }
Tween Tween::Scale(Transform& target, Vector3 to, double seconds) { return Start(target, LOCAL_SCALE, to, seconds); }

Tween Tween::MoveAnchored(RectTransform& target, Vector2 to, double seconds) {
    return Start(target, ANCHORED_POSITION, to, seconds);
}
Tween Tween::Size(RectTransform& target, Vector2 to, double seconds) { return Start(target, SIZE, to, seconds); }
Tween Tween::Colour(Renderer& target, Color to, double seconds) {
    return Start(target, COLOUR_OF<Renderer>, to, seconds);
}
Tween Tween::Colour(Graphic& target, Color to, double seconds) {
    return Start(target, COLOUR_OF<Graphic>, to, seconds);
}
// A single number goes into the x of the value, which is where the setters of alpha and of fields
// look for it.
Tween Tween::Fade(Renderer& target, float alpha, double seconds) {
    return Start(target, ALPHA_OF<Renderer>, alpha, seconds);
}
Tween Tween::Fade(Graphic& target, float alpha, double seconds) {
    return Start(target, ALPHA_OF<Graphic>, alpha, seconds);
}
Tween Tween::Fade(CanvasGroup& target, float alpha, double seconds) {
    return Start(target, FIELD_OF<CanvasGroup, &CanvasGroup::alpha>, alpha, seconds);
}
Tween Tween::Fade(Material& target, float alpha, double seconds) {
    return Start(target, ALPHA_OF<Material>, alpha, seconds);
}
Tween Tween::Fill(Image& target, float to, double seconds) {
    return Start(target, FIELD_OF<Image, &Image::fill>, to, seconds);
}
Tween Tween::Zoom(Camera& target, float size, double seconds) {
    return Start(target, FIELD_OF<Camera, &Camera::size>, size, seconds);
}

Tween Tween::Write(Label& target, std::string text, double seconds) {
    // Counts letters by trying: "<b>Hi</b>" is not finished with 0 or 1 but with 2. An empty text
    // gives 0.
    int count = 0;
    while (EndOfLetters(text, count, target.isRich) < text.size()) ++count;
    // Starts at -1, so that the first call with 0 letters also counts as a change and sets the
    // label's text.
    auto write = [&target, text = std::move(text), shown = -1](float letters) mutable {
        // The text is set when the rounded number changes: 2.4 still shows 2 letters, 2.5 shows 3.
        if (std::exchange(shown, int(std::lround(letters))) == int(std::lround(letters))) return;
        target.SetText(text.substr(0, EndOfLetters(text, shown, target.isRich)));
    };
    // Letters appear at an even pace unless the caller chains another ease, which replaces this
    // one.
    return Value(target, 0, float(count), seconds, std::move(write)).Ease(EEase::LINEAR);
}

Tween Tween::Value(Object& owner, float from, float to, double seconds, std::function<void(float)> set) {
    // Builds on a pause, so there is no property; the values go to the function instead, and From
    // has no effect.
    Tween tween = Pause(owner, seconds);
    if (auto* running = tween.Get()) {
        running->from = from;
        running->to = to;
        running->set = std::move(set);
    }
    return tween;
}

Tween Tween::Pause(Object& owner, double seconds) {
    Tween tween = Start(owner, seconds);
    if (auto* running = tween.Get()) {
        // Has no property to move: time passes, and the calls set on it are made. Useful as a gap
        // between the steps of a sequence.
        running->kind = RunningTween::EKind::CALL;
        if (auto* component = dynamic_cast<Component*>(&owner)) running->holder = component->gameObject;
    }
    return tween;
}

// Jumps, punches and shakes

Tween Tween::Jump(Transform& target, Vector3 to, float height, int jumps, double seconds) {
    // The goal is a local position, as for MoveLocal; what follows adds the jumps to that
    // movement.
    Tween tween = MoveLocal(target, to, seconds);
    if (auto* running = tween.Get()) {
        running->kind = RunningTween::EKind::JUMP;
        running->height = height;
        running->count = std::max(jumps, 1);
    }
    return tween;
}

// The vibrato says how often the direction changes within a second.
Tween Tween::Punch(Transform& target, const TweenProperty& property, Vector3 by, double seconds, int vibrato,
                   float elasticity) {
    // The strength of the push is stored where a move has its goal.
    Tween tween = Start(target, property, by, seconds);
    if (auto* running = tween.Get()) {
        running->kind = RunningTween::EKind::PUNCH;
        // 10 changes a second over 0.5 seconds make 5; over 0.1 seconds they would make 1, which
        // is raised to 2.
        running->count = std::max(int(std::lround(vibrato * seconds)), 2);
        running->elasticity = elasticity;
    }
    return tween;
}

Tween Tween::Shake(Transform& target, const TweenProperty& property, double seconds, Vector3 strength, int vibrato,
                   float randomness, bool fades) {
    // Shares the count of changes with Punch, then turns the tween into the other kind before its
    // first step.
    Tween tween = Punch(target, property, strength, seconds, vibrato, 1);
    if (auto* running = tween.Get()) {
        running->kind = RunningTween::EKind::SHAKE;
        running->randomness = randomness;
        running->fades = fades;
    }
    return tween;
}

Tween Tween::PunchPosition(Transform& target, Vector3 by, double seconds, int vibrato, float elasticity) {
    return Punch(target, LOCAL_POSITION, by, seconds, vibrato, elasticity);
}
Tween Tween::PunchScale(Transform& target, Vector3 by, double seconds, int vibrato, float elasticity) {
    return Punch(target, LOCAL_SCALE, by, seconds, vibrato, elasticity);
}
Tween Tween::ShakePosition(Transform& target, double seconds, Vector3 strength, int vibrato, float randomness,
                           bool fades) {
    return Shake(target, LOCAL_POSITION, seconds, strength, vibrato, randomness, fades);
}
Tween Tween::ShakeRotation(Transform& target, double seconds, Vector3 strength, int vibrato, float randomness,
                           bool fades) {
    return Shake(target, LOCAL_ANGLES, seconds, strength, vibrato, randomness, fades);
}

// Sequences

Tween Tween::Sequence(std::initializer_list<Tween> steps) {
    Tween sequence;
    RunningTween** end = nullptr;
    for (const Tween& tween : steps) {
        RunningTween* step = tween.Get();
        // Handles of ended tweens are left out, and so is a tween listed a second time, as its
        // serial is 0 by then. If none remains, the result is an empty handle.
        if (!step) continue;
        if (!end) {
            // Made when the first usable step is found, because it borrows that step's target. Its
            // length begins at 0 and grows with the steps.
            sequence = Start(*step->target, 0);
            sequence._running->kind = RunningTween::EKind::SEQUENCE;
            // Points to the link that the next step is written to: first the sequence's firstStep,
            // later the nextStep of the step before.
            end = &sequence._running->firstStep;
        }
        // The entry is blanked, not erased, since a step of the frame loop may be going through
        // the list by index. The search starts at the back, where the newest tweens are.
        auto& running = Pool().running;
        *std::find(running.rbegin(), running.rend(), step) = nullptr;
        // From here on the step's own handles are dead, so its options have to be set before it is
        // put into a sequence. The sequence alone moves it.
        step->serial = 0;
        // A count of -1 becomes 1, so that a step has a definite number of rounds and the next one
        // gets its turn.
        step->loops = std::max(step->loops, 1);
        step->parent = sequence._running;
        // Steps whose Length() is 0.5 and 1 make a sequence of 1.5 seconds.
        sequence._running->seconds += step->Length();
        *end = step;
        end = &step->nextStep;
    }
    return sequence;
}

// Options

RunningTween* Tween::Get() const { return _running && _running->serial == _serial ? _running : nullptr; }
Tween::operator bool() const { return Get() != nullptr; }

// Like the options below, returns the handle itself for chaining and does nothing once the tween
// has ended.
Tween& Tween::Ease(EEase ease) {
    if (auto* tween = Get()) tween->ease = ease;
    return *this;
}

Tween& Tween::Delay(double seconds) {
    if (auto* tween = Get()) tween->delay = std::max(seconds, 0.0);
    return *this;
}

Tween& Tween::Loops(int count, bool backAndForth) {
    if (auto* tween = Get()) {
        // -5 becomes -1, 0 becomes 1 and 3 stays 3.
        tween->loops = count < 0 ? -1 : std::max(count, 1);
        tween->backAndForth = backAndForth;
    }
    return *this;
}

Tween& Tween::From(Vector3 start) {
    auto* tween = Get();
    // The comparison relies on the order of the kinds: those declared after JUMP take no start
    // value, so a new kind's place in the enum decides this too.
    if (!tween || !tween->property || tween->kind > RunningTween::EKind::JUMP) return *this;
    // A Vector3 has three parts; the fourth is taken from the target's present value.
    tween->from = {start.x, start.y, start.z, tween->property->get(*tween->target).w};
    tween->hasFrom = true;
    // Set at once, so the target already stands at its start before the first step.
    tween->property->set(*tween->target, tween->from);
    return *this;
}

Tween& Tween::Relative() {
    if (auto* tween = Get()) tween->isRelative = true;
    return *this;
}

Tween& Tween::Snap() {
    if (auto* tween = Get()) tween->snaps = true;
    return *this;
}

Tween& Tween::OnStart(std::function<void()> call) {
    if (auto* tween = Get()) tween->onStart = std::move(call);
    return *this;
}

Tween& Tween::OnUpdate(std::function<void(float)> call) {
    if (auto* tween = Get()) tween->onUpdate = std::move(call);
    return *this;
}

// A tween has one such call; setting it again replaces the one before.
Tween& Tween::OnComplete(std::function<void()> call) {
    if (auto* tween = Get()) tween->onComplete = std::move(call);
    return *this;
}

// Pausing and ending

void Tween::SetPaused(bool paused) {
    if (auto* tween = Get()) tween->isPaused = paused;
}

void Tween::SetPaused(const Object& target, bool paused) {
    for (RunningTween* tween : Pool().running)
        if (tween && tween->serial && tween->IsOf(target)) tween->isPaused = paused;
}

void Tween::Kill() {
    if (auto* tween = Get()) tween->End();
}

void Tween::Complete() {
    auto* tween = Get();
    if (!tween) return;
    // An orphaned tween is ended as by Kill, without going through Finish.
    if (tween->IsOrphaned()) tween->End();
    else tween->Finish();
}

void Tween::Kill(const Object& target) {
    // Walks the list directly, so End must not add to it or remove from it; ended entries stay
    // until FreeEnded.
    for (RunningTween* tween : Pool().running)
        if (tween && tween->serial && tween->IsOf(target)) tween->End();
}

void Tween::Complete(const Object& target) {
    auto& running = Pool().running;
    for (size_t i = 0, count = running.size(); i < count; ++i) {  // completions may start more
        // Fetched by index in each round, because a tween started by a completion is appended and
        // may move the list's memory.
        RunningTween* tween = running[i];
        if (!tween || !tween->serial || !tween->IsOf(target)) continue;
        if (tween->IsOrphaned()) tween->End();
        else tween->Finish();
    }
}

bool Tween::IsMoving(const Object& target) {
    return std::ranges::any_of(Pool().running,
                               [&](auto* tween) { return tween && tween->serial && tween->IsOf(target); });
}

// The frame loop

void Tween::StepAll() {
    auto& running = Pool().running;
    // Tweens started by calls during the loop lie beyond this count and wait for the next frame.
    for (size_t i = 0, count = running.size(); i < count; ++i) {
        RunningTween* tween = running[i];
        if (!tween || !tween->serial) continue;
        // Comes before the test for pausing, so a paused tween whose target is gone ends as well.
        if (tween->IsOrphaned()) tween->End();
        else if (tween->since != Time::frame && !tween->isPaused) tween->Advance(tween->elapsed + Time::delta);
    }
    // After the loop, since it shifts the entries that the loop counts on.
    FreeEnded();
}

void Tween::Reset() {
    // Tweens are ended, not finished, and then return to the pool, whose memory is kept.
    for (RunningTween* tween : Pool().running)
        if (tween) tween->End();
    FreeEnded();
}
