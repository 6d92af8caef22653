/*
 * Keeps the map's decorations by id, skeleton figures in one list and particle effects in another,
 * and creates, places, moves, hides and removes them. A creating call loads a template only for a
 * new id and then goes on to the matching change call, so a known id is just changed. The skeleton
 * list holds the figure on a child, and HolderOf finds the object above it that is placed and
 * moved. The two visibility flags are kept so that whatever is made later follows them.
 */
#include "world/objects/WorldDecoManager.h"

#include <algorithm>

#include "assets/AssetbundleUrlExtension.h"
#include "assets/WorldMapAssetBundleManager.h"
#include "engine/Isometric.h"
#include "engine/Log.h"
#include "engine/drawing/ParticleSystem.h"
#include "engine/drawing/Screen.h"
#include "engine/drawing/TextureImage.h"
#include "engine/motion/Skeleton.h"
#include "engine/motion/Tween.h"
#include "engine/objects/IsoTransform.h"
#include "engine/templates/Template.h"
#include "engine/values/Text.h"
#include "world/IsoConfig.h"
#include "world/TilePlaces.h"

// A burst would begin as a blur when its sheet had rested for so long that it has to be read anew.
static Routine Co_PlayOnceRead(std::vector<Ref<ParticleSystem>> parts) {
    // The list is the routine's own copy, as it outlives the call that started it.
    for (const auto& part : parts) {
        part->SetEnabled(false);
        if (part->sprite) part->sprite->image->Prepare();
    }
    // Parts that are destroyed during the wait no longer hold it up.
    co_await Until([&parts] {
        return std::ranges::none_of(
            parts, [](const auto& part) { return part && part->sprite && part->sprite->image->IsBeingRead(); });
    });
    for (const auto& part : parts)
        if (part) part->SetEnabled(true);
}

Ref<GameObject> WorldDecoManager::Instantiate(std::string_view name) {
    const std::string path = AssetbundleUrlExtension::GetPath(BUNDLE);
    WorldMapAssetBundleManager::LoadAllAssets(path);
    const auto original = WorldMapAssetBundleManager::GetObject<Template>(path, name);
    if (!original) {
        Log::Error(Text::Format("the bundle {0} has no template {1}", BUNDLE, name));
        return nullptr;
    }
    const Ref<GameObject> holder = original->Instantiate();
    // Place, Move and CreateParticles fetch this component without a test.
    if (!holder->GetComponent<IsoTransform>()) holder->AddComponent<IsoTransform>();
    return holder;
}

void WorldDecoManager::Place(GameObject& holder, const Placement& placement) {
    // A placement without a cell or a detail position leaves that part of the place as it was, but
    // the flip is set on each call.
    if (placement.IndexGrid)
        holder.GetComponent<IsoTransform>()->SetPosition(ExtensionMethod::ConvertToIsoPosition(*placement.IndexGrid));
    for (int i = 0; i < holder.transform->ChildCount(); ++i) {
        Transform* part = holder.transform->Child(i);
        part->SetLocalScale({placement.Flip ? -SCALE : SCALE, SCALE, SCALE});
        if (placement.DetailPosition) part->SetLocalPosition(*placement.DetailPosition);
    }
}

void WorldDecoManager::Move(Ref<GameObject> holder, std::function<void()> callback, Vector2 cell, float height,
                            EEase ease, float seconds) {
    if (!holder) {
        // Without a holder the callback still comes, at once, so whoever waits for the move can go
        // on.
        if (callback) callback();
        return;
    }
    // Cell (3, 5) at height 2 becomes (3, 2, 5) before the scaling: the height is the middle axis.
    const Vector3 target = Vector3(cell.x, height, cell.y) * IsoConfig::Instance().SNAP_SIZE_ON_ISO();
    const auto arrive = [holder, target, callback = std::move(callback)] {
        // The tween moves only the plain transform, so the iso position is brought up to date on
        // arrival.
        holder->GetComponent<IsoTransform>()->SetPosition(target);
        if (callback) callback();
    };
    Tween::Move(*holder->transform, Isometric::ToWorld(target), seconds).Ease(ease).OnComplete(arrive);
}

void WorldDecoManager::CreateSpineDeco(const FigureCallback& inCallback, const std::string& inCustumeId,
                                       std::string_view inOutputName, std::string_view inSkinName,
                                       std::string_view inAnimationName, const Placement& inParam) {
    if (const Ref<GameObject> holder = HolderOf(inCustumeId) ? nullptr : Instantiate(inOutputName)) {
        const auto figure = holder->GetComponentInChildren<Skeleton>();
        // The skeleton must sit directly below the holder, because HolderOf climbs exactly one
        // step; from a deeper one RemoveSpineDeco would destroy just a piece.
        if (figure && figure->transform->Parent() == holder->transform) {
            _skeletonAnimations.Set(inCustumeId, figure);
        } else {
            Log::Error(Text::Format("the decoration {0} has no skeleton on a child", inOutputName));
            // Nothing was listed yet, so the holder would otherwise stay on the map with no id to
            // remove it by.
            GameObject::Destroy(holder);
        }
    }
    // Runs after a failure too; the figure is then null and the callback hears of it.
    ChangeSpineDeco(inCallback, inCustumeId, inSkinName, inAnimationName, inParam);
}

void WorldDecoManager::ChangeSpineDeco(const FigureCallback& inCallback, std::string_view inCustomeId,
                                       std::string_view inSkinName, std::string_view inAnimationName,
                                       const Placement& inParam) {
    const Ref<Skeleton> figure = _skeletonAnimations.Get(inCustomeId);
    if (figure) {
        figure->SetSkin(inSkinName.empty() ? "default" : inSkinName);
        figure->Play(inAnimationName, inParam.Loop);
        // A figure made while decorations are hidden must start out hidden.
        figure->SetAlpha(_spineDecoVisible ? 1 : 0);
        Place(*HolderOf(inCustomeId), inParam);
    }
    if (inCallback) inCallback(figure);
}

Ref<GameObject> WorldDecoManager::HolderOf(std::string_view id) const {
    const Ref<Skeleton> figure = _skeletonAnimations.Get(id);
    return figure ? Ref(figure->transform->Parent()->gameObject) : nullptr;
}

void WorldDecoManager::RemoveSpineDeco(std::string_view inCustumeId) {
    // HolderOf looks in the list, so the object goes before its entry.
    GameObject::Destroy(HolderOf(inCustumeId));
    _skeletonAnimations.Remove(inCustumeId);
}

void WorldDecoManager::RemoveSpineDecos() {
    // The list is cleared after the loop, since HolderOf still needs each entry.
    for (const auto& [id, figure] : _skeletonAnimations) GameObject::Destroy(HolderOf(id));
    _skeletonAnimations.Clear();
}

void WorldDecoManager::MoveSpineDeco(std::function<void()> inCallback, std::string_view inCustomId, Vector2 inIndexGrid,
                                     float inHeight, EEase inEase, float inDuration) {
    Move(HolderOf(inCustomId), std::move(inCallback), inIndexGrid, inHeight, inEase, inDuration);
}

void WorldDecoManager::StopSpineDecoMoving(std::string_view inCustomId) {
    if (const Ref<GameObject> holder = HolderOf(inCustomId)) Tween::Kill(*holder->transform);
}

void WorldDecoManager::CreateParticles(const std::string& inCustumeId, std::string_view inOutputName,
                                       const Placement& inParam) {
    // For a known id the template name is not looked at; only the placement changes.
    if (_particles.Get(inCustumeId)) return ChangeParticles(inCustumeId, inParam);
    const Ref<GameObject> effect = Instantiate(inOutputName);
    if (!effect) return;
    _particles.Set(inCustumeId, effect);
    effect->SetActive(false);  // it starts anew in its place, or its first burst would be at the map's corner
    // The visibility flag is applied here too, before the effect is active again, so a hidden one
    // does not flash up.
    ChangeParticles(inCustumeId, inParam);
    effect->SetActive(true);
    if (Screen::IsOpen())
        effect->GetComponent<IsoTransform>()->StartRoutine(
            Co_PlayOnceRead(effect->GetComponentsInChildren<ParticleSystem>()));
}

void WorldDecoManager::ChangeParticles(std::string_view inCustumeId, const Placement& inParam) {
    const Ref<GameObject> effect = _particles.Get(inCustumeId);
    if (!effect) return;
    Place(*effect, inParam);
    ShowOrHide(*effect);
}

void WorldDecoManager::RemoveParticle(std::string_view inCustumeId) {
    GameObject::Destroy(_particles.Get(inCustumeId));
    _particles.Remove(inCustumeId);
}

void WorldDecoManager::RemoveParticles() {
    for (const auto& [id, effect] : _particles) GameObject::Destroy(effect);
    _particles.Clear();
}

void WorldDecoManager::MoveParticle(std::function<void()> inCallback, std::string_view inCustomId, Vector2 inIndexGrid,
                                    float inHeight, EEase inEase, float inDuration) {
    Move(_particles.Get(inCustomId), std::move(inCallback), inIndexGrid, inHeight, inEase, inDuration);
}

void WorldDecoManager::StopParticleMoving(std::string_view inCustomId) {
    if (const Ref<GameObject> effect = _particles.Get(inCustomId)) Tween::Kill(*effect->transform);
}

void WorldDecoManager::SetVisible(bool b) {
    SetParticleVisible(b);
    SetSpineDecoVisible(b);
}

void WorldDecoManager::SetSpineDecoVisible(bool b) {
    _spineDecoVisible = b;
    for (const auto& [id, figure] : _skeletonAnimations)
        if (figure) figure->SetAlpha(b ? 1 : 0);
}

void WorldDecoManager::SetParticleVisible(bool b) {
    // ChangeParticles reads the flag, so effects made later obey it too.
    _particleVisible = b;
    for (const auto& [id, effect] : _particles)
        if (effect) ShowOrHide(*effect);
}

void WorldDecoManager::ShowOrHide(const GameObject& effect) const {
    for (const Ref<Renderer>& part : effect.GetComponentsInChildren<Renderer>(true)) part->SetVisible(_particleVisible);
}

void WorldDecoManager::Clear() {
    // Only forgets the decorations and destroys nothing, unlike RemoveSpineDecos and
    // RemoveParticles.
    _skeletonAnimations.Clear();
    _particles.Clear();
}
