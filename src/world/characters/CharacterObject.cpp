/*
 * Moves, turns and animates one character whenever the map's updater calls. A walk asks for one
 * path per leg, joins the answers, steps along the joined path, and ends in an idle animation and
 * the callback. Straight moves use a tween instead, and fades have an updater of their own. A new
 * walk or animation first tells the waiting callback that it is replaced; as that may destroy the
 * character, IsAlive is checked before going on. Walks and straight moves both set the skeleton's
 * time scale.
 */
#include "world/characters/CharacterObject.h"

#include <algorithm>
#include <utility>

#include "app/LoadingManager.h"
#include "core/GameConfig.h"
#include "data/statics/world/Character.h"
#include "engine/Log.h"
#include "engine/motion/Skeleton.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "engine/values/Random.h"
#include "engine/values/Text.h"
#include "ui/SimpleLoading.h"
#include "ui/popup/PopupManager.h"
#include "world/TilePlaces.h"
#include "world/WorldMapManager.h"
#include "world/characters/CharacterManager.h"
#include "world/objects/WorldObjectManager.h"
#include "world/paths/PathRequestManager.h"

namespace {

COMPONENT(CharacterObject);

// The callback is emptied before it is called, so it cannot run twice, and a request made inside
// it can store a new callback that is not wiped afterwards.
template <class Call, class... Arguments> void TellOnce(Call& callback, Arguments... arguments) {
    if (const Call told = std::exchange(callback, nullptr)) told(arguments...);
}

// Before a new request takes the callback's place. Whoever hears of it may make a request in turn, which is then
// replaced as well.
template <class Call, class... Arguments> void TellReplaced(Call& callback, Arguments... arguments) {
    // Without a limit, a listener that answers each replacement with another request would keep
    // this loop going for ever.
    constexpr int MOST_TURNS = 100;
    for (int turn = 0; callback && turn < MOST_TURNS; ++turn) TellOnce(callback, arguments...);
}

bool IsSamePlace(Vector3 a, Vector3 b) { return (a - b).Length() < 0.001f; }

}  // namespace

void CharacterObject::Effect::Describe(Fields& field) { FIELDS(field, name, object); }

void CharacterObject::Describe(Fields& field) {
    FIELDS(field, _characterSpine, _currentDirection, _type, _animationBasicSpeed, _walkingAnimationName,
           _autoMotionIdleList, _fxList, _alpha);
}

void CharacterObject::Awake() {
    if (!_characterSpine) _characterSpine = AddComponent<Skeleton>();
    _characterSpine->stepsByHand = true;
    _characterSpine->OnComplete(*this, [this](const std::string& name) { OnAnimationComplete(name); });
    if (const auto map = WorldMapManager::Instance()) map->Updater.Add(*this, &CharacterObject::Updater);
}

void CharacterObject::Init(Ref<CharacterManager> manager, std::shared_ptr<ServerStatics::Character> row) {
    _manager = manager;
    _characterData = row;
    if (_type == ECharacterType::None) {
        const auto type = FindEnum<ECharacterType>(row->type);
        if (!type) Log::Error("The character " + row->id + " has the unknown type \"" + row->type + "\"");
        _type = type.value_or(ECharacterType::NPC);
    }
    if (!_characterSpine->GetData())
        Log::Warning(Text::Format("[{0}] has no skeleton data! (ID={1})", row->skeleton_data_name, row->id));
    // Both sides of the time scale are halved, so they cancel out: a walk requested at 300 moves
    // at 150, and 150 / 150 plays the animation at its normal rate.
    _animationBasicSpeed /= 2;  // as every walking speed is
    if (_type == ECharacterType::PC) gameObject->tag = "Player";
}

Vector2 CharacterObject::balloonPosition() const {
    return _characterSpine->HasBone(BALLOON_BONE) ? _characterSpine->BonePosition(BALLOON_BONE) : transform->Position();
}

void CharacterObject::Updater(float seconds) {
    if (IsWalking()) UpdateMovingByPath(seconds);
    // The walk above goes on even while the animation is held. A callback that waits for the
    // animation's end then waits until the character is seen again or the animation is replaced.
    if (_characterSpine && gameObject->IsActive() && _curAlpha != 0) _characterSpine->Advance(seconds);
}

// Being seen

void CharacterObject::SetVisible(bool visible) {
    _alpha = visible ? 1 : 0;
    StartFade();
}

void CharacterObject::SetCurrentAlpha(float alpha) {
    _characterSpine->slotColor.a = _curAlpha = alpha;
    StartFade();
}

void CharacterObject::StartFade() {
    if (const auto map = WorldMapManager::Instance()) map->Updater.Add(*this, &CharacterObject::UpdaterAlpha);
}

void CharacterObject::UpdaterAlpha(float seconds) {
    const float step = seconds / ALPHA_FADE_TIME;
    // The clamp goes one step at most towards the goal and lands on it exactly, which the
    // comparison below relies on. With 0.05 seconds the step is 0.25, so 0 becomes 0.25.
    _characterSpine->slotColor.a = _curAlpha = std::clamp(_alpha, _curAlpha - step, _curAlpha + step);
    if (_curAlpha == _alpha) WorldMapManager::Instance()->Updater.Remove(*this, &CharacterObject::UpdaterAlpha);
}

void CharacterObject::SetActive(bool active) {
    if (!active) Stop();
    gameObject->SetActive(active);
    if (_manager) _manager->SaveCharacterList();
}

// Walking

void CharacterObject::FindPathAndMoveTo(std::vector<Vector3> destinations, std::string animation, float delay,
                                        float speed, std::function<void(Vector3)> onStep, Callback onComplete) {
    if (IsWalking()) Rest();
    TellReplaced(_pathFindingCompleteCallback, false);
    if (!IsAlive()) return;

    // The id rises after the old callback has been told, so answers to a walk which that callback
    // requested are out of date too.
    ++_currentPathFinderId;
    _pathAnimationName = std::move(animation);
    _alongPathDelayTime = delay;
    _pathFindingStepCallback = std::move(onStep);
    _pathFindingCompleteCallback = std::move(onComplete);
    IsWalkingPause = false;

    const Vector3 here = isoTransform()->Position();
    while (!destinations.empty() && IsSamePlace(destinations.front(), here)) destinations.erase(destinations.begin());
    if (destinations.empty()) return DoCompleteCallback(false);
    if (speed > 0) return RequestLegs(destinations, speed / 2);
    // A speed of 0 or less jumps straight to the last destination.
    isoTransform()->SetPosition(destinations.back());
    DoCompleteCallback(true);
}

void CharacterObject::RequestLegs(const std::vector<Vector3>& destinations, float speed) {
    const auto onFound =
        WhileThere(*this, [this, speed](int id, int index, const std::vector<Vector3>& path, bool success) {
            if (id != _currentPathFinderId) return;
            if (success) return OnLegFound(index, path, speed);
            Log::Error(_characterData->id + " finds no way");
            // If several legs fail, only the first tells the caller, as the callback is gone by
            // then. The failed leg stays empty, so OnLegFound does not start a walk with the rest.
            DoCompleteCallback(false);
        });
    // The slots must exist before an answer comes, since OnLegFound writes by index. From A to B
    // and C, the legs are A to B, then B to C.
    _legs.assign(destinations.size(), std::nullopt);
    Vector3 start = isoTransform()->Position();
    for (int index = 0; const Vector3 end : destinations) {
        PathRequestManager::Instance()->RequestPath({_currentPathFinderId, index++, start, end, {}, onFound});
        start = end;
    }
}

void CharacterObject::OnLegFound(int index, const std::vector<Vector3>& points, float speed) {
    _legs.at(index) = points;
    if (std::ranges::any_of(_legs, [](const auto& leg) { return !leg; })) return;

    std::vector<Vector3> path;
    // Where one leg ends at the place the next begins, the point is taken once, so the walk has no
    // step of zero length there.
    for (const auto& leg : _legs)
        for (const Vector3 point : *leg)
            if (path.empty() || !IsSamePlace(point, path.back())) path.push_back(point);
    if (path.empty()) return DoCompleteCallback(false);
    _alonePath.Start(isoTransform(), std::move(path), speed);
    OnStepCallback();
}

void CharacterObject::UpdateMovingByPath(float seconds) {
    // The frame that uses up the delay also walks its full time: a delay of 0.5 with frames of 0.3
    // leaves 0.2, then falls below 0 and moves for 0.3 seconds.
    if (_alongPathDelayTime > 0) _alongPathDelayTime -= seconds;
    if (_alongPathDelayTime > 0) return;

    const auto progress = _alonePath.Update(seconds);
    if (progress == AlonePath::EProgress::NEXT_POINT) OnStepCallback();
    if (progress != AlonePath::EProgress::ARRIVED) return;
    // Rest comes before the callback, because the callback may start another walk, whose path Rest
    // would clear.
    Rest();
    DoCompleteCallback(true);
}

void CharacterObject::OnStepCallback() {
    const Vector3 point = _alonePath.NextPoint();
    PlaySpineAnimationWithDirection(_pathAnimationName, ENDLESS, GetDiffDirection(point), {}, false);
    _characterSpine->timeScale = _alonePath.Speed() / _animationBasicSpeed;
    TellOnce(_pathFindingStepCallback, point);
}

void CharacterObject::Rest() {
    _alonePath.Clear();
    _characterSpine->timeScale = 1;
    PlaySpineAnimation(GetRandomIdleAnimationName(), ENDLESS, {}, true);
}

void CharacterObject::DoCompleteCallback(bool success) {
    _characterSpine->timeScale = 1;
    TellOnce(_pathFindingCompleteCallback, success);
}

void CharacterObject::Stop() {
    ++_currentPathFinderId;
    // Read before Rest clears the path. The caller gets true if a walk was under way, false if it
    // had only been requested.
    const bool wasWalking = IsWalking();
    if (wasWalking) Rest();
    DoCompleteCallback(wasWalking);
    if (!IsAlive()) return;
    PlaySpineAnimationWithDirection(GetRandomIdleAnimationName(), ENDLESS, _currentDirection, {}, true);
    StopAllFx();
}

Vector3 CharacterObject::Destination() const {
    return IsWalking() ? _alonePath.LastPoint() : isoTransform()->Position();
}

void CharacterObject::CharacterMoveTapEvent(Vector2 worldPosition, Ref<Collider>) {
    if (!PopupManager::Instance().hasNoPopup() || SimpleLoading::IsShowing() ||
        LoadingManager::Instance().IsShowing() || GameConfig::EVENT_EDITOR)
        return;
    const GridNode* node = WorldMapManager::Instance()->ObjectManager()->FindGridNodeFromWorldPosition(worldPosition);
    if (!node || !node->isOpenArea || !node->walkable) return;
    FindPathAndMoveTo({node->worldIsoPosition}, _walkingAnimationName, 0, SPEED_ON_CAMERA, {}, [this](bool hasArrived) {
        // Rest has just started an idle animation without regard to the facing; this one takes the
        // back view where needed.
        if (hasArrived) PlaySpineAnimation(WithBackView(GetRandomIdleAnimationName()), ENDLESS, {}, true);
    });
}

// Straight moves

bool CharacterObject::SetTo(Vector3 position, const std::function<void()>& callback) {
    isoTransform()->SetPosition(position);
    if (callback) callback();
    return false;
}

void CharacterObject::ForceMove(Vector3 position, const std::string& animation, float seconds,
                                std::function<void()> callback) {
    TellReplaced(_forceMoveCallback);
    // The old callback is told first, so a move that it starts is killed here as well and only the
    // new tween moves the character.
    _forceMoveTween.Kill();
    PlaySpineAnimationWithDirection(animation, ENDLESS, GetDiffDirection(position), {}, true);
    if (seconds <= 0) {
        SetTo(position, callback);
        return;
    }

    const Vector3 start = isoTransform()->Position(), way = position - start;
    // The animation keeps pace with the ground covered: 300 units in 2 seconds make 150 a second,
    // a time scale of 1 for a basic speed of 150. The early return above keeps zero out of this
    // division.
    _characterSpine->timeScale = way.Length() / seconds / _animationBasicSpeed;
    _forceMoveCallback = std::move(callback);
    _forceMoveTween = Tween::Value(*this, 0, 1, seconds, [=, this](float part) {
        isoTransform()->SetPosition(part < 1 ? start + way * part : position);
    });
    _forceMoveTween.OnComplete([this] { TellOnce(_forceMoveCallback); });
}

// Facing

ECharacterDirection CharacterObject::GetDiffDirection(Vector3 target) const {
    using enum ECharacterDirection;
    const TileIndexer from = ExtensionMethod::ConvertToIndex(isoTransform()->Position());
    const TileIndexer to = ExtensionMethod::ConvertToIndex(target);
    const auto objects = WorldMapManager::Instance()->ObjectManager();
    if (!objects->GetTile(from.x, from.y) || !objects->GetTile(to.x, to.y)) return BOTTOM_LEFT;

    const TileIndexer way = to - from;
    // A way of (1, 0) gives 1 and 1, so RIGHT is added to TOP; (1, -1) gives 2 and 0, so RIGHT is
    // added to NONE.
    const int rightwards = way.x - way.y, upwards = way.x + way.y;  // on the screen
    const ECharacterDirection across = rightwards == 0 ? NONE : rightwards < 0 ? LEFT : RIGHT;
    const ECharacterDirection along = upwards == 0 ? NONE : upwards < 0 ? BOTTOM : TOP;
    return EDirectionUtil::GetNewCharacterDirection(_currentDirection, ECharacterDirection(int(across) + int(along)));
}

// The skeletons are drawn facing left.
bool CharacterObject::TurnTo(ECharacterDirection direction, const std::function<void()>& callback) {
    if (direction != ECharacterDirection::NONE) {
        Vector3 scale = _characterSpine->transform->LocalScale();
        // The last decimal digit of a direction holds its sideways part. The absolute value keeps
        // repeated turns from flipping back: 0.5 becomes -0.5 for right and stays so next time.
        scale.x = std::abs(scale.x) * (int(direction) % 10 == int(ECharacterDirection::RIGHT) ? -1 : 1);
        _characterSpine->transform->SetLocalScale(scale);
        if (callback) _currentDirection = direction;
    }
    if (callback) callback();
    return true;
}

std::string CharacterObject::WithBackView(std::string name) const {
    // Relies on the enum's order, where the facings away from the viewer start at TOP. An empty
    // name stays empty, so that it still means the last animation.
    const bool facesAway = _currentDirection >= ECharacterDirection::TOP;
    return facesAway && !name.empty() && name.find(BACK) == name.npos ? name + BACK : name;
}

// Animations

void CharacterObject::PlaySpineAnimationWithDirection(std::string name, int loopCount, ECharacterDirection direction,
                                                      Callback onComplete, bool restart) {
    if (direction != ECharacterDirection::NONE) _currentDirection = direction;
    name = WithBackView(std::move(name));
    PlaySpineAnimation(name, loopCount, std::move(onComplete), restart);
    // Stored after playing, since PlaySpineAnimation compares the name with the previous one to
    // see whether the animation goes on.
    if (!name.empty()) _prevAnimationName = name;
    if (IsAlive()) TurnTo(direction, {});
}

void CharacterObject::PlaySpineAnimation(std::string name, int loopCount, Callback onComplete, bool restart) {
    TellReplaced(_completeAnimationCallback, false);
    if (!IsAlive()) return;
    _loopCount = loopCount;
    _currentLoopCount = 0;
    _completeAnimationCallback = std::move(onComplete);

    // Judged before an empty name is filled in, so an empty name starts the last animation from
    // its beginning.
    const bool goesOn = !restart && name == _prevAnimationName;
    if (name.empty()) name = _prevAnimationName;
    if (!_characterSpine->HasAnimation(name)) name = Text::Replace(name, BACK, "");
    if (!_characterSpine->HasAnimation(name)) {
        if (!name.empty()) Log::Warning(gameObject->name + " has no animation \"" + name + "\"");
        return TellOnce(_completeAnimationCallback, false);
    }

    const double trackTime = _characterSpine->TrackTime();
    _characterSpine->Play(name, loopCount != 1);
    if (goesOn) _characterSpine->SetTrackTime(trackTime);
    StartFx(name);
}

void CharacterObject::OnAnimationComplete(const std::string& name) {
    if (name != _characterSpine->AnimationName()) return;
    ++_currentLoopCount;
    if (_loopCount >= 1 && _currentLoopCount >= _loopCount) return TellOnce(_completeAnimationCallback, true);
    // The last round is played without looping. With a count of 3, the second completion starts
    // the unlooped round and the third tells the callback. ENDLESS meets neither condition.
    if (_currentLoopCount == _loopCount - 1) _characterSpine->Play(name, false);
    StartFx(name);
}

std::string CharacterObject::currentAnimationName() const {
    return _prevAnimationName.empty() ? GetRandomIdleAnimationName() : _prevAnimationName;
}

std::string CharacterObject::GetRandomIdleAnimationName() const {
    return _autoMotionIdleList.empty() ? "" : _autoMotionIdleList[Random::Int(0, int(_autoMotionIdleList.size()))];
}

void CharacterObject::StartFx(const std::string& name) {
    StopAllFx();
    const auto effect = std::ranges::find(_fxList, name, &Effect::name);
    if (effect != _fxList.end() && effect->object) effect->object->SetActive(true);
}

void CharacterObject::StopAllFx() {
    for (const Effect& effect : _fxList)
        if (effect.object) effect.object->SetActive(false);
}

bool CharacterObject::TalkTo(ETalkType, const std::vector<std::string>&, const std::function<void()>&,
                             const std::function<void()>& onComplete) {
    // The flag is up while onComplete runs, so a call from inside it returns false without running
    // its own onComplete, which prevents endless recursion.
    if (std::exchange(_isTalking, true)) return false;
    if (onComplete) onComplete();
    _isTalking = false;
    return true;
}

bool CharacterObject::TalkTo(ETalkType type, const std::string& message, const std::function<void()>& onComplete) {
    return TalkTo(type, {message}, {}, onComplete);
}
