#pragma once

#include <functional>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <typeinfo>
#include <vector>

#include "core/QORBehaviour.h"
#include "engine/motion/Tween.h"
#include "world/TileIndexer.h"

class Animator;
class IStationaryAnimal;
class IsoTransform;
class LandingPoint;
class SpriteRenderer;
class Template;
class WorldObjectManager;
enum class ECharacterType;
struct BaseMapObjectData;
namespace ServerStatics {
struct WorldStructure;
}

// Something that stands or lies on the map. It takes its place from its record in the map file and blocks cells from
// then on; its picture, the building, is a template of the world's bundle and may come later or never.
//
// The states of a building's animator are named by an animation id ("Complete_1") and, from 1 on, the layer of the skin
// ("Complete_1_2"). Taps hit the shape of the building's child "TapArea", or else the bounds of the record.
class WorldObject : public QORBehaviour {
public:
    enum class EBuildingCreationType { NONE, ASYNC, SYNC };  // not now, by the manager's queue, at once
    using Completion = std::function<void()>;                // runs once

    static constexpr std::string_view ANIM_IDLE = "Idle_1", TOGGLE_KEY = "T_";
    static constexpr Color dimmedColor{0.62f, 0.68f, 0.73f, 1};
    static std::string ConvertAnimationId(std::string_view inAnimationId, int inLayerId);

    // The blind option darkens it while its area is closed.
    virtual void Init(std::string id);
    virtual void Init(Ref<WorldObjectManager> manager, std::string id, bool inBlindOptionEnable);
    // Calls back inside the call, with false for a record that names no building. The record must outlive the object.
    void SetObject(const std::function<void(bool)>& inCallback, const BaseMapObjectData& data, int animationLayer,
                   std::string animationId, EBuildingCreationType inBuildingCreationType);
    virtual void Dispose();  // gives up its id, its cells and its landing points
    virtual void AdvanceTime(float /*deltaTime*/) {}

    const std::string& Id() const { return _id; }
    const std::shared_ptr<ServerStatics::WorldStructure>& Data() const { return _data; }  // null for scenery
    const BaseMapObjectData* MapObjectData() const { return _mapObjectData; }
    std::string GetObjectName() const;
    const std::string& CurrentAniId() const { return _currentAniId; }
    int CurrentLayer() const { return _currentLayer; }
    bool StandsForCovers() const;  // it has no skins of its own: the ground's covers change in its place
    virtual int SortingLayer() const { return 0; }  // the sorting order of its renderers

    Vector2 GridPos() const { return _gridPos; }
    std::span<const TileIndexer> BlockedAreaIndexList() const { return _blockedAreaIndexList; }  // from GridPos
    Vector2 Size() const { return _size; }
    void SetSize(Vector2 cells);
    Ref<IsoTransform> isoTransform() const { return _isoTransform; }
    Vector3 Position() const;  // isometric
    Vector3 MissionUIPosition() const { return _missionUIPosition; }
    Vector3 uiPosition() const { return transform->Position() + _missionUIPosition; }  // where its bubbles sit
    Vector3 CameraPivotPos() const;  // where its building is, or that one's child "CameraPivot"

    // The building.
    void UpdateBuildingObject(EBuildingCreationType inBuildingCreationType);
    void BuildObject();
    void BuildObjectAsync();
    bool HasBuilding() const { return bool(_child); }
    Ref<GameObject> Building() const { return _child; }
    bool HasFailed() const { return _hasFailed; }  // its building can't be loaded, and the queue doesn't try again
    const std::vector<Ref<LandingPoint>>& landingPoints() const { return _landingPoints; }
    void SetActive(bool b);  // off the screen its animator rests; nothing is hidden
    bool isInside = false;   // a character is in it, so SetActive leaves the animator alone

    // A tap (WorldObject_Tap.cpp): it pulses and toggles, and opens its running mission or what its record names.
    void ClickObject();
    void PlayClickAnimation();  // with all buildings that share its tag
    std::string GetCurrentPopupName() const;
    std::string GetCurrentPictureName() const;
    static void ShowOverQuietTown(const std::type_info& popupType);  // nobody walks about meanwhile

    // What the record has for a tap while the present animation shows; empty and NONE when it has nothing.
    bool CheckPlayingInterableAnimation() const;
    std::string GetCurrentScriptName() const;
    ECharacterType GetTargetCharacterType() const;

    void CheckArea(bool isOpen);
    bool Opened() const { return _opened; }

    // A completion that is still pending runs before the next animation with one begins.
    virtual void ChangeAnimation(std::string inAniId, int inLayerId, Completion onComplete);
    // This form also blocks the cells that the record lists for the animation.
    virtual void ChangeAnimation(std::string inAniId, int inLayer, float inNormalizedTime);
    void SwitchToggle();                                                    // between X and T_X, if it has that state
    virtual void AnimatedRemove(std::string aniId, Completion onComplete);  // fades when it has no such state
    bool IsBeingRemoved() const { return _isBeingRemoved; }
    virtual void SkipAnimated() { Complete(); }
    bool AnimatorIsPlaying(std::string_view id) const;

    // Slides to an isometric position. Its blocked cells stay behind.
    virtual void ForceMove(Vector3 pos, std::string inAnimName, float sec, Completion onComplete);
    virtual void SkipForceMove() { _moveTween.Complete(); }

    void Describe(Fields& field) override;

protected:
    void Awake() override;
    void OnEnable() override;

    bool HasName() const;  // its row has one, which lifts it above the nameless things of its kind

private:
    static constexpr double WATCH_DELAY = 0.033, FADE_SECONDS = 1;
    static constexpr std::string_view TAP_AREA = "TapArea", CAMERA_PIVOT = "CameraPivot";

    // How a part of the building was made.
    struct ChildTranformData {
        Ref<Transform> part;
        Vector3 LocalPosition, LocalScale, LocalRotation;
        bool Enable;
    };

    void Place();
    void Reblock();
    void TakeBuilding(Ref<Template> building);
    void InitChildTransform(const Transform& parent);
    void TakeTapArea();
    void RegisterLandingPoint();
    void UnregisterLandingPoint();

    void OpenPopup() const;
    static void OpenTimeMission(const std::string& missionId, bool isOver);
    static void StartMission(int inArearId, const std::string& inMissionId);
    static void ShowTimeMissionInfo(const std::string& inMissionId);

    bool HasState(std::string_view state) const;
    void PlayState(std::string state, float normalizedTime);
    void ResetChildTransform();
    void AddWatingAnimate();
    void StopWatching();
    void WaitAnimate(float deltaTime);
    void Complete();
    void FadeOut();
    void DisableTransparentSprites();

    Ref<WorldObjectManager> _manager;
    std::string _id;
    std::shared_ptr<ServerStatics::WorldStructure> _data;
    const BaseMapObjectData* _mapObjectData = nullptr;

    Ref<IsoTransform> _isoTransform;
    Ref<Transform> _detailPositionBody;  // carries the picture's offset from the sorting point
    Ref<Transform> _clickBody;           // holds the building, and pulses at a tap
    Vector2 _gridPos, _size{1, 1};
    std::span<const TileIndexer> _blockedAreaIndexList;  // belongs to the record
    Vector3 _missionUIPosition;

    Ref<GameObject> _child;  // the building
    Ref<Animator> _animator;
    Ref<IStationaryAnimal> _nonFlyingObject;
    std::vector<Ref<SpriteRenderer>> _spriteList, _autoDisabledSpriteList;
    std::vector<Ref<LandingPoint>> _landingPoints;
    std::vector<ChildTranformData> _childTransformInitializer;
    bool _hasFailed = false;

    bool _blindOptionEnabled = false;
    bool _opened = false, _knowsArea = false;

    std::string _currentAniId;
    int _currentLayer = 0;
    Completion _onEndAnimate, _onEndMove;
    bool _isBeingRemoved = false;
    Tween _moveTween;
};
