/*
 * Turns catalogue nodes into the options by which sounds are played. Each level starts from a copy
 * of its parent's values and replaces what its own node names, so a group has to be read before
 * its clips.
 */
#include "sound/SoundOption.h"

static ESoundMethod ReadMethod(const std::string& text, ESoundMethod otherwise) {
    // A missing or unknown word keeps the inherited method.
    if (text == "unique") return ESoundMethod::UNIQUE;
    if (text == "overwrite") return ESoundMethod::OVERWRITE;
    return text == "overlay" ? ESoundMethod::OVERLAY : otherwise;
}

void SoundOption::Parse(const Json& node, std::string ownId, const SoundOption& parent) {
    id = std::move(ownId);
    // This copies the parent's values of this moment; a later change to the parent doesn't reach
    // the child. A clip without "volume" in a group at 0.5 gets 0.5, and one that says 1.7 is cut
    // to 1.
    _default = parent.now;
    _default.method = ReadMethod(node["method"].AsText(), _default.method);
    if (node.Has("volume")) _default.volume = std::clamp(node["volume"].AsFloat(), 0.0f, 1.0f);
    if (node.Has("pan")) _default.pan = std::clamp(node["pan"].AsFloat(), -1.0f, 1.0f);
    if (node.Has("pitch")) _default.pitch = std::clamp(node["pitch"].AsFloat(), -3.0f, 3.0f);
    if (node.Has("loop")) _default.loop = node["loop"].AsBool();
    if (node.Has("preloading")) _default.preloading = node["preloading"].AsBool();
    SetDefault();
}

void SoundClip::Parse(const Json& node, const SoundOption& group, std::string clipId) {
    SoundOption::Parse(node, std::move(clipId), group);
    groupId = group.id;
    isLocal = node["local"].AsBool();
}

void SoundGroup::Parse(const Json& node, std::string groupId, const SoundOption& master) {
    SoundOption::Parse(node, std::move(groupId), master);
    url = node["url"].AsText();
    localDirPath = node["local_dir_path"].AsText();
    // A group that doesn't mention "local" counts as local, so a downloaded one has to say false.
    local = !node.Has("local") || node["local"].AsBool();
    // Clips of an earlier reading would otherwise stay. The group's id and options are set by now,
    // and each clip copies them.
    clips.Clear();
    for (auto [clipId, clip] : node["clip_set"].Members()) clips[clipId].Parse(clip, *this, std::string(clipId));
}
