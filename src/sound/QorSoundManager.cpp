#include "sound/QorSoundManager.h"

#include <algorithm>

#include "core/GameConfig.h"
#include "engine/Log.h"
#include "engine/files/Files.h"
#include "engine/files/MissingContent.h"
#include "engine/values/Text.h"
#include "locale/ProjectExtensions.h"
#include "ui/popup/SimplePopup.h"

namespace {

struct ClipAtGroup {
    std::string clip, group;  // both empty for a text that names none
};

ClipAtGroup SplitClipAtGroup(std::string_view text) {
    if (text.empty()) Log::Info("Clip and Group is null.");
    auto parts = Text::Split(text, "@");
    if (text.empty() || parts.size() > 2) return {};
    return {parts[0], parts.size() == 2 ? parts[1] : QorSoundManager::NO_GROUP};
}

std::string SoundOptionPath() {
    return Text::Format("{0}/S{1}.dat", Files::SaveFolder(), Text::Hash("SoundOptionData"));
}

}  // namespace

void QorSoundManager::Initialize(int channelCount) {
    Clear();
    _channelCount = channelCount;
    LoadOptionData();
}

void QorSoundManager::Clear() {
    StopAll();
    for (auto& channel : _channels) GameObject::Destroy(Ref<Component>(channel.source));
    _channels.clear();
    _groups.Clear();
    StopAllRoutines();
    _masterOptions = {};
}

void QorSoundManager::Load(const Json& catalogue) {
    for (auto [id, node] : catalogue["group_set"].Members()) {
        if (_groups.Has(id)) Log::Error(Text::Format("[SOUND_MANAGER] 같은 ID({0})의 그룹이 존재합니다.", id));
        else _groups[id].Parse(node, std::string(id), _masterOptions);
    }
    for (int i = 0; i < _channelCount; ++i)
        _channels.push_back({gameObject->AddComponent<AudioSource>(), nullptr, false});
    SetGroupVolume(IsBGMOn() ? 1 : 0, BGM);
    SetGroupVolume(IsSFXOn() ? 1 : 0, SFX_UI);
    for (auto& [groupId, group] : _groups)
        for (auto& [clipId, clip] : group.clips)
            if (clip.now.preloading) clip.audioClip = LoadClip(group, clip);
}

SoundClip* QorSoundManager::GetSoundClip(std::string_view clip, std::string_view group) {
    SoundGroup* found = _groups.Find(group);
    return found ? found->clips.Find(clip.substr(0, clip.find('@'))) : nullptr;
}

Ref<AudioSource> QorSoundManager::Play(std::string_view clipId, std::string_view groupId, unsigned delay) {
    if (GameConfig::INGAME_MAP_EDITOR) return nullptr;
    SoundClip* clip = GetSoundClip(clipId, groupId);
    if (!clip) {
        MissingContent::Report(Text::Format("Cannot find soundclip [{0}] of group [{1}]", clipId, groupId));
        return nullptr;
    }
    for (auto& channel : _channels) {
        if (channel.clip != clip || channel.isPaused || clip->now.method == ESoundMethod::OVERLAY) continue;
        if (clip->now.method == ESoundMethod::OVERWRITE) channel.source->Stop();
        else if (channel.source->IsPlaying()) return nullptr;
    }
    auto free = std::find_if(_channels.begin(), _channels.end(),
                             [](const Channel& channel) { return !channel.source->IsPlaying() && !channel.isPaused; });
    if (free == _channels.end()) {
        if (!_channels.empty()) Log::Info(Text::Format("All channels are busy: {0} is not heard", clipId));
        return nullptr;
    }

    if (!clip->audioClip) clip->audioClip = LoadClip(*_groups.Find(groupId), *clip);
    free->clip = clip;
    AudioSource& source = *free->source;
    source.clip = clip->audioClip;
    source.pitch = PitchOf(*clip);
    source.loops = clip->now.loop;
    source.volume = VolumeOf(*clip);
    source.pan = clip->now.pan;
    source.muted = _mute;
    source.Play(delay * 0.001);
    return free->source;
}

Ref<AudioSource> QorSoundManager::PlayWithClipAtGroup(std::string_view clipAtGroup, unsigned delay) {
    const auto [clip, group] = SplitClipAtGroup(clipAtGroup);
    return clip.empty() ? nullptr : Play(clip, group, delay);
}

float QorSoundManager::VolumeOf(const SoundClip& clip) {
    const SoundGroup* group = _groups.Find(clip.groupId);
    return std::clamp(clip.now.volume * (group ? group->now.volume : 1) * MasterVolume(), 0.0f, 1.0f);
}

void QorSoundManager::Update() {
    if (!std::exchange(_isDirty, false)) return;
    for (auto& channel : _channels) {
        if (!channel.clip) continue;
        channel.source->volume = VolumeOf(*channel.clip);
        channel.source->pan = channel.clip->now.pan;
        channel.source->pitch = channel.clip->now.pitch;
        channel.source->loops = channel.clip->now.loop;
    }
}

template <class Do> void QorSoundManager::ForEach(const SoundClip* clip, const Do& perform) {
    for (auto& channel : _channels)
        if (clip && channel.clip == clip) perform(channel);
}

void QorSoundManager::Stop(Channel& channel) {
    if (channel.source) {
        channel.source->Stop();
        channel.source->clip = nullptr;
    }
    channel.clip = nullptr;
    channel.isPaused = false;
}

void QorSoundManager::StopClip(std::string_view clip, std::string_view group) {
    ForEach(GetSoundClip(clip, group), [&](Channel& channel) { Stop(channel); });
}

void QorSoundManager::StopClipAtGroup(std::string_view clipAtGroup) {
    const auto [clip, group] = SplitClipAtGroup(clipAtGroup);
    StopClip(clip, group);
}

void QorSoundManager::StopGroup(std::string_view group) {
    for (auto& channel : _channels)
        if (channel.clip && channel.clip->groupId == group) Stop(channel);
}

void QorSoundManager::StopAll() {
    for (auto& channel : _channels) Stop(channel);
}

static void PauseChannel(AudioSource& source, bool& isPaused) {
    if (!source.IsPlaying()) return;
    source.Pause();
    isPaused = true;
}

static void ResumeChannel(AudioSource& source, bool& isPaused) {
    if (std::exchange(isPaused, false)) source.Unpause();
}

void QorSoundManager::Pause(std::string_view clip, std::string_view group) {
    ForEach(GetSoundClip(clip, group), [](Channel& channel) { PauseChannel(*channel.source, channel.isPaused); });
}

void QorSoundManager::Pause(std::string_view group) {
    for (auto& channel : _channels)
        if (channel.clip && channel.clip->groupId == group) PauseChannel(*channel.source, channel.isPaused);
}

void QorSoundManager::PauseAll() {
    for (auto& channel : _channels) PauseChannel(*channel.source, channel.isPaused);
}

void QorSoundManager::Resume(std::string_view clip, std::string_view group) {
    ForEach(GetSoundClip(clip, group), [](Channel& channel) { ResumeChannel(*channel.source, channel.isPaused); });
}

void QorSoundManager::Resume(std::string_view group) {
    for (auto& channel : _channels)
        if (channel.clip && channel.clip->groupId == group) ResumeChannel(*channel.source, channel.isPaused);
}

void QorSoundManager::ResumeAll() {
    for (auto& channel : _channels) ResumeChannel(*channel.source, channel.isPaused);
}

bool QorSoundManager::IsPlaying(std::string_view clip, std::string_view group) const {
    const SoundClip* found = const_cast<QorSoundManager*>(this)->GetSoundClip(clip, group);
    return found && std::any_of(_channels.begin(), _channels.end(),
                                [&](const Channel& channel) { return channel.clip == found && !channel.isPaused; });
}

bool QorSoundManager::IsPlayingByClipAtGroup(std::string_view clipAtGroup) const {
    const auto [clip, group] = SplitClipAtGroup(clipAtGroup);
    return IsPlaying(clip, group);
}

void QorSoundManager::SetGroupVolume(float volume, std::string_view group) {
    SoundGroup* found = GetSoundGroup(group);
    if (!found) return;
    found->SetVolume(volume);
    _isDirty = true;
}

void QorSoundManager::SetClipVolume(float volume, std::string_view clip, std::string_view group) {
    SoundClip* found = GetSoundClip(clip, group);
    if (!found) return;
    found->SetVolume(volume);
    _isDirty = true;
}

void QorSoundManager::SetDefaultGroup(std::string_view group) {
    if (SoundGroup* found = GetSoundGroup(group)) found->SetDefault();
    _isDirty = true;
}

void QorSoundManager::SetDefaultClip(std::string_view clip, std::string_view group) {
    if (SoundClip* found = GetSoundClip(clip, group)) found->SetDefault();
    _isDirty = true;
}

void QorSoundManager::SetMasterVolume(float volume) {
    _masterOptions.SetVolume(volume);
    _isDirty = true;
}

void QorSoundManager::SetMute(bool mute) {
    _mute = mute;
    for (auto& channel : _channels) channel.source->muted = mute;
}

void QorSoundManager::RemoveAllAudioClips() {
    for (auto& channel : _channels) channel.source->clip = nullptr;
    for (auto& [groupId, group] : _groups)
        for (auto& [clipId, clip] : group.clips) clip.audioClip = nullptr;
}

void QorSoundManager::Turn(std::string_view key, std::string_view group, bool on) {
    if (SetOptionData(key, on ? 1 : 0)) SetGroupVolume(on ? 1 : 0, group);
}

void QorSoundManager::LoadOptionData() {
    const auto bytes = Files::Read(SoundOptionPath());
    _options = bytes ? Json::FromBinary(*bytes) : Json();
    if (!_options.IsObject()) _options = Json::Object();
}

int QorSoundManager::GetOptionData(std::string_view key, int otherwise) const {
    return _options.Has(key) ? _options[key].AsInt() : otherwise;
}

bool QorSoundManager::SetOptionData(std::string_view key, int value) {
    _options.Set(key, value);
    if (Files::Write(SoundOptionPath(), _options.ToBinary(), Files::EWrite::FOR_GOOD)) return true;
    SimplePopup::Alert(ProjectExtensions::Locale("DEVICE_OUT_OF_SPACE"), {}, {}, true, PopupSimple::ESoundType::fail);
    return false;
}
