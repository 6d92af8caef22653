#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "core/QORBehaviour.h"
#include "engine/motion/Tween.h"
#include "engine/objects/IsoTransform.h"
#include "world/characters/AlonePath.h"
#include "world/characters/CharacterDirection.h"

class CharacterManager;
class Collider;
class Skeleton;
namespace ServerStatics {
struct Character;
}

// Somebody who lives on the world map: faces one of eight ways, plays animations, walks round whatever is in the way,
// and fades in and out. Positions are isometric. Each callback runs once; one whose request is replaced gets false.
class CharacterObject : public QORBehaviour {
public:
    enum class ECharacterType { None, NPC, PC, SUB_PC };
    enum class ETalkType { TALK_BUBBLE, TALK_CUTSCENE };
    using Callback = std::function<void(bool success)>;

    static constexpr int ENDLESS = -1;             // as a loop count
    static constexpr float SPEED_ON_CAMERA = 300;  // the usual walking speed

    void Init(Ref<CharacterManager> manager, std::shared_ptr<ServerStatics::Character> row);
    const std::shared_ptr<ServerStatics::Character>& characterData() const { return _characterData; }
    ECharacterType Type() const { return _type; }
    Ref<IsoTransform> isoTransform() const { return GetComponent<IsoTransform>(); }
    Ref<Skeleton> CharacterSpine() const { return _characterSpine; }
    Vector2 balloonPosition() const;  // over the head, in the world
    bool fixedStatus = false;         // the story holds it in its place

    // Walks to each destination in turn, at half the speed given. onStep gets the first way point. onComplete gets
    // true at the end or when stopped under way; false when there is no way, or no walk has begun yet.
    void FindPathAndMoveTo(std::vector<Vector3> destinations, std::string animation, float delay, float speed,
                           std::function<void(Vector3)> onStep, Callback onComplete);
    void Stop();        // and rests
    void SkipPath() {}  // a skipped walk goes on to its end
    bool IsWalking() const { return _alonePath.HasPath(); }
    Vector3 Destination() const;  // of the walk; without one, the present place
    bool IsWalkingPause = false;
    const std::string& walkingAnimationName() const { return _walkingAnimationName; }
    void CharacterMoveTapEvent(Vector2 worldPosition, Ref<Collider> tapped);  // walks there; fits a tap listener

    // In a straight line, through everything.
    bool SetTo(Vector3 position, const std::function<void()>& callback);  // at once; always false
    void ForceMove(Vector3 position, const std::string& animation, float seconds, std::function<void()> callback);
    void SkipForceMove() { _forceMoveTween.Complete(); }  // its callback runs

    // An empty name means the last one played with a direction; an unknown one gives false at once. Without restart
    // the same animation goes on where it is. Facing away adds "_back" where the skeleton has such an animation.
    void PlaySpineAnimation(std::string name, int loopCount, Callback onComplete, bool restart);
    void PlaySpineAnimationWithDirection(std::string name, int loopCount, ECharacterDirection direction,
                                         Callback onComplete, bool restart);
    bool TurnTo(ECharacterDirection direction, const std::function<void()>& callback);  // kept only with a callback
    ECharacterDirection currentDirection() const { return _currentDirection; }
    std::string currentAnimationName() const;
    std::string GetRandomIdleAnimationName() const;
    const std::vector<std::string>& AutoMotionIdleList() const { return _autoMotionIdleList; }

    void SetVisible(bool visible);      // fades; an invisible character is not animated
    void SetCurrentAlpha(float alpha);  // and fades on from there
    float CurrentAlpha() const { return _curAlpha; }
    void SetActive(bool active);
    bool IsEnable() const { return gameObject->IsActiveSelf(); }

    // Talk is shown by the story, so these only call onComplete. False when called from inside that.
    bool TalkTo(ETalkType type, const std::vector<std::string>& messages, const std::function<void()>& onSentence,
                const std::function<void()>& onComplete);
    bool TalkTo(ETalkType type, const std::string& message, const std::function<void()>& onComplete);

    void Describe(Fields& field) override;

protected:
    void Awake() override;

private:
    static constexpr float ALPHA_FADE_TIME = 0.2f;
    static constexpr const char *BALLOON_BONE = "textballoon1", *BACK = "_back";

    // An object that is switched on while the animation of that name plays.
    struct Effect {
        std::string name;
        Ref<GameObject> object;
        void Describe(Fields& field);
    };

    void Updater(float seconds);
    void UpdaterAlpha(float seconds);
    void StartFade();

    void RequestLegs(const std::vector<Vector3>& destinations, float speed);
    void OnLegFound(int index, const std::vector<Vector3>& points, float speed);
    void UpdateMovingByPath(float seconds);
    void OnStepCallback();
    void Rest();
    void DoCompleteCallback(bool success);

    ECharacterDirection GetDiffDirection(Vector3 target) const;
    std::string WithBackView(std::string name) const;
    void OnAnimationComplete(const std::string& name);
    void StartFx(const std::string& name);
    void StopAllFx();

    // From the template.
    Ref<Skeleton> _characterSpine;
    ECharacterDirection _currentDirection = ECharacterDirection::BOTTOM_LEFT;
    ECharacterType _type = ECharacterType::None;  // None takes that of the row
    float _animationBasicSpeed = 300;             // the speed that the walking animation was made for
    std::string _walkingAnimationName = "walk1";
    std::vector<std::string> _autoMotionIdleList;
    std::vector<Effect> _fxList;
    float _alpha = 1;  // where the fade goes

    Ref<CharacterManager> _manager;
    std::shared_ptr<ServerStatics::Character> _characterData;
    float _curAlpha = 0;
    bool _isTalking = false;

    int _loopCount = 0, _currentLoopCount = 0;
    std::string _prevAnimationName;
    Callback _completeAnimationCallback;

    int _currentPathFinderId = 0;                            // answers with another one are out of date
    std::vector<std::optional<std::vector<Vector3>>> _legs;  // as they come in
    AlonePath _alonePath;
    std::string _pathAnimationName;
    float _alongPathDelayTime = 0;
    std::function<void(Vector3)> _pathFindingStepCallback;
    Callback _pathFindingCompleteCallback;

    Tween _forceMoveTween;
    std::function<void()> _forceMoveCallback;
};

constexpr EnumNames NamesOf(CharacterObject::ECharacterType) { return MembersOf<CharacterObject::ECharacterType>(); }
