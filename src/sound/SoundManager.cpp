/*
 * Finds the audio behind a clip and keeps what it decodes itself, while the base class does the
 * playing. Instance() gives a new manager its catalogue through Reset(); after that the base class
 * asks LoadClip() for audio, and the group's and the clip's own flags decide between content,
 * local queue and bundle. The theme methods swap the music of a stage with that of the world map.
 */
#include "sound/SoundManager.h"

#include "assets/AssetbundleManager.h"
#include "assets/AssetbundleUrlExtension.h"
#include "assets/DataUrlExtension.h"
#include "assets/WorldMapAssetBundleManager.h"
#include "core/objects/QorSingletonManager.h"
#include "engine/files/Files.h"
#include "engine/files/Resources.h"
#include "engine/values/Text.h"
#include "world/WorldMapUserFlagDataManager.h"

SoundManager& SoundManager::Instance() {
    // This has to be asked before Get(), which makes the manager when there is none; asked
    // afterwards, a new manager would never be noticed and would stay without a catalogue.
    const bool isNew = !QorSingletonManager::Has<SoundManager>();
    auto& manager = QorSingletonManager::Get<SoundManager>();
    if (isNew) manager.Reset();
    return manager;
}

void SoundManager::Reset() {
    _pitchMagnification = 1;
    Initialize(CHANNEL_COUNT);
    // A downloaded catalogue knows the sounds of events too; the game's own is always there.
    const std::string path = DataUrlExtension::GetFullPath("sound");
    Json catalogue;
    // Without a path or a readable file the catalogue stays empty, and the next line takes the
    // built-in one.
    if (auto text = path.empty() ? std::nullopt : Files::Read(path)) catalogue = Json::Parse(*text);
    if (!catalogue) catalogue = Json::Parse(Resources::Text("Sounds/catalogue"));
    Load(catalogue);
}

void SoundManager::Clear() {
    QorSoundManager::Clear();
    _localSoundQueue.Clear();
    _ownClips.clear();
}

void SoundManager::RemoveAllAudioClips() {
    QorSoundManager::RemoveAllAudioClips();
    _ownClips.clear();
}

Ref<AudioClip> SoundManager::LoadClip(const SoundGroup& group, const SoundClip& clip) {
    const std::string folder = group.localDirPath.empty() ? "" : group.localDirPath + "/";
    // The group's flag goes before the clip's. With the folder "ui" and the clip "tap", a local
    // group reads "Sounds/ui/tap", and a local clip of a downloaded group "LocalSounds/ui/tap".
    if (group.local) return ReadOwn("Sounds/" + folder + clip.id);
    if (clip.isLocal) return _localSoundQueue.LoadOrGet("LocalSounds/" + folder + clip.id);
    const std::string bundle = AssetbundleUrlExtension::GetPath(group.url);
    if (!AssetbundleManager::Instance().HasAssetBundle(bundle)) return nullptr;
    return WorldMapAssetBundleManager::GetObject<AudioClip>(bundle, clip.id);
}

Ref<AudioClip> SoundManager::ReadOwn(const std::string& path) {
    auto bytes = Files::ReadContent(path, {".ogg"});
    auto clip = bytes ? AudioClip::Decode(std::move(*bytes)) : nullptr;
    if (!clip) return Resources::Load<AudioClip>(path);  // reports it
    // The list owns the clip and the caller only refers to it, so emptying _ownClips ends the clip
    // for its users too.
    return _ownClips.emplace_back(std::move(clip)).get();
}

void SoundManager::SetPitchMagnification(float magnification) {
    _pitchMagnification = magnification;
    for (auto& channel : _channels) channel.source->pitch = magnification;
}

void SoundManager::PlayThemaBGM(std::string_view clip) {
    // Without this the old music could go on beside the new, and a UNIQUE clip that plays already
    // would not start again.
    StopGroup(BGM);
    PlayBGM(clip);
}

void SoundManager::StopThemaBGM() {
    StopGroup(BGM);
    PlayWithClipAtGroup(WorldMapUserFlagDataManager::Instance().WorldMapBGMClipAtGroup());
}
