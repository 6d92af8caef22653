/*
 * Creates the map's structures and environment objects as the camera comes near, and marks the
 * live ones as in or out of view. Each pass has three steps: Begin collects what lies in the view
 * and reports what has left it, an update per entry marks or creates, and End closes the pass. The
 * plain methods do this within one call, while their Co_ twins spread the creations over several
 * frames. While the story plays, nothing is hidden for having left the view, and no structure is
 * created here.
 */
#include "data/model/ServerModel.h"
#include "data/model/records/world/StructureSkins.h"
#include "data/model/records/world/StructureStat.h"
#include "data/statics/Statics.h"
#include "data/statics/world/WorldStructure.h"
#include "data/statics/world/WorldStructureSkinV2.h"
#include "engine/Log.h"
#include "engine/values/Text.h"
#include "world/camera/WorldCameraController.h"
#include "world/objects/WorldObjectManager.h"
#include "world/script/MissionScriptEventManager.h"

// The story decides by itself what stands on the map, and moves the camera far while things are being built.
static bool IsStoryPlaying() { return MissionScriptEventManager::Instance().playingEvent(); }

// Gives 0 when no skin set is owned for the group or the skin in use has no static row.
// ConvertAnimationId adds no suffix for a layer below 1.
static int LayerInUse(std::string_view groupId) {
    const auto owned = ServerModel::Instance().structure_skins_set.Get(groupId);
    if (!owned) return 0;
    const auto skin = Statics::Instance().world_structure_skin_v2.Get(owned->usingSkinId().value_or(""));
    return skin ? skin->layer_id : 0;
}

void WorldObjectManager::UpdateCulling(Vector3 /*cameraPosition*/) {
    if (_isInInit) return;
    const Rect view = WorldCameraController::Instance()->CameraRect(CULLING_RATIO);
    UpdateStructures(view, EBuildingCreationType::ASYNC);
    UpdateEnvs(view, EBuildingCreationType::ASYNC);
}

void WorldObjectManager::UpdateStructures(Rect view, EBuildingCreationType type) {
    // Only the passes that run in one call heed UpdateLock; the coroutines go ahead regardless.
    if (UpdateLock) return;
    BeginStructurePass(view, _rowsInView);
    for (const Row& row : _rowsInView) UpdateStructure(row->id, view, type);
    _structurePass.End(type);
}

Routine WorldObjectManager::Co_UpdateStructures(Rect view, EBuildingCreationType type) {
    std::vector<Row> rows;  // its own, since a reply may slice the map anew between two frames
    BeginStructurePass(view, rows);
    int created = 0;
    // IsFrameFull is asked only after a real creation, so rows that are merely marked don't use up
    // the frame's allowance. The view is a copy and stays that of the start, even if the camera
    // moves between frames.
    for (const Row& row : rows)
        if (UpdateStructure(row->id, view, type) && IsFrameFull(created)) co_await NextFrame();
    _structurePass.End(type);
}

void WorldObjectManager::BeginStructurePass(Rect view, std::vector<Row>& inView) {
    _structurePass.Begin(_areaSlicingStructureStatDic, view, inView, [this](const Row& left) {
        if (!IsStoryPlaying()) _structurePass.Mark(GetObject(left->id), false);
    });
}

// Returns true only if an object was created, which is what the coroutine counts.
bool WorldObjectManager::UpdateStructure(const std::string& id, Rect view, EBuildingCreationType type) {
    const Row row = Statics::Instance().world_structure.Get(id);
    if (!row) {
        Log::Info(Text::Format("{0} 오브젝트는 서버에 데이터 기록 이후에 스테틱에서 삭제되었습니다.", id));
        return false;
    }
    // The player's record outranks the static row, both here and for the animation below. A
    // structure that isn't enabled is neither marked nor created.
    const auto stat = ServerModel::Instance().structure_stat_set.Get(id);
    if (!(stat ? stat->enable : row->enable_from_start)) return false;
    const Record record = RecordOf(*row);
    if (!record) {
        Log::Error(Text::Format("{0} 오브젝트는 맵 데이터에 존재하지 않습니다.", id));
        return false;
    }

    const Ref<WorldObject>* live = _objectDic.Find(id);
    // During the story whatever is live counts as in view, so it stays shown, and whatever isn't
    // live counts as out of view, so it isn't created.
    const bool isInView = IsStoryPlaying() ? live != nullptr : MapSlices::Overlaps(view, MapSlices::EdgeOf(*record));
    if (live) _structurePass.Mark(*live, isInView);
    if (live || !isInView) return false;
    CreateObject(row, stat ? stat->animation : row->default_animation_name, LayerInUse(row->selection_group_id), {},
                 type);
    return true;
}

void WorldObjectManager::UpdateEnvs(Rect view, EBuildingCreationType type) {
    UpdateEnv(view, _envStructures, type);
    UpdateEnv(view, _envCarpets, type);
}

// Awaited in turn, so carpets start once the structures are done. The environments go by pointer,
// as members of the manager, which must outlive the routine.
Routine WorldObjectManager::Co_UpdateEnvs(Rect view, EBuildingCreationType type) {
    co_await Co_UpdateEnv(view, &_envStructures, type);
    co_await Co_UpdateEnv(view, &_envCarpets, type);
}

// Both environments share _recordsInView; that works because this call finishes with the list
// before the next one fills it.
void WorldObjectManager::UpdateEnv(Rect view, Environment& env, EBuildingCreationType type) {
    if (UpdateLock) return;
    BeginEnvPass(view, env, _recordsInView);
    for (const Record record : _recordsInView) UpdateEnvObject(record, view, env, type);
    env.pass.End(type);
}

Routine WorldObjectManager::Co_UpdateEnv(Rect view, Environment* env, EBuildingCreationType type) {
    std::vector<Record> records;
    BeginEnvPass(view, *env, records);
    int created = 0;
    for (const Record record : records)
        if (UpdateEnvObject(record, view, *env, type) && IsFrameFull(created)) co_await NextFrame();
    env->pass.End(type);
}

void WorldObjectManager::BeginEnvPass(Rect view, Environment& env, std::vector<Record>& inView) {
    env.pass.Begin(env.slicing, view, inView, [&env](Record left) {
        if (!IsStoryPlaying()) env.pass.Mark(env.objects.Get(left), false);
    });
}

// Unlike a structure, an environment object has no enabled state, and it is created during the
// story too.
bool WorldObjectManager::UpdateEnvObject(Record record, Rect view, Environment& env, EBuildingCreationType type) {
    if (!MapSlices::Overlaps(view, MapSlices::EdgeOf(*record))) return false;
    const Ref<WorldObject>* live = env.objects.Find(record);
    if (live) env.pass.Mark(*live, true);
    else CreateEnvObject(record, env, type);
    // Looked up before the creation, so it is null just when this call made the object.
    return !live;
}

// Counts one creation per call. With a maximum of 3, the first two calls return false, the third
// returns true and starts again from 0.
bool WorldObjectManager::IsFrameFull(int& created) const {
    if (++created < MAX_CREATION_COUNT) return false;
    created = 0;
    return true;
}
