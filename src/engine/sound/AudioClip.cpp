#include "engine/sound/AudioClip.h"

#include <algorithm>
#include <cstdio>
#include <cstring>
#include <unordered_set>
#include <utility>

#include "engine/files/Resources.h"
#include "engine/sound/AudioSamples.h"

[[maybe_unused]] static const bool loadsAudioClips = Resources::AddLoader<AudioClip>(
    "sound", {".ogg"},
    [](std::string_view, std::string bytes) -> Owned<Asset> { return AudioClip::Decode(std::move(bytes)); });

static std::unordered_set<AudioClip*>& AllClips() {
    static auto* clips = new std::unordered_set<AudioClip*>;
    return *clips;
}

Ref<AudioClip> AudioClip::Load(std::string_view path) { return Resources::Load<AudioClip>(path); }

AudioClip::Samples::Samples(std::vector<int16_t> wave, int rate, int channels)
    : rate(rate), channels(channels), frames(long(wave.size()) / channels), _wave(std::move(wave)) {}

AudioClip::Samples::Samples(std::shared_ptr<const std::string> packed) : _packed(std::move(packed)) {
    if (!OpenDecoder() || ov_streams(&_decoder) != 1) return;

    const vorbis_info* info = ov_info(&_decoder, -1);
    const ogg_int64_t length = ov_pcm_total(&_decoder, -1);
    if (info->channels > 2 || info->rate <= 0 || length <= 0 || length > ogg_int64_t(info->rate) * LONGEST) return;
    rate = int(info->rate);
    channels = info->channels;
    frames = long(length);
}

AudioClip::Samples::~Samples() { CloseDecoder(); }

bool AudioClip::Samples::OpenDecoder() {
    ov_callbacks memory = {};
    memory.read_func = [](void* to, size_t size, size_t count, void* self) {
        auto& samples = *static_cast<Samples*>(self);
        const size_t bytes = std::min(size * count, samples._packed->size() - samples._read);
        std::memcpy(to, samples._packed->data() + samples._read, bytes);
        samples._read += bytes;
        return bytes / size;
    };
    memory.seek_func = [](void* self, ogg_int64_t offset, int from) {
        auto& samples = *static_cast<Samples*>(self);
        const auto size = ogg_int64_t(samples._packed->size());
        if (from == SEEK_CUR) offset += ogg_int64_t(samples._read);
        if (from == SEEK_END) offset += size;
        if (offset < 0 || offset > size) return -1;
        samples._read = size_t(offset);
        return 0;
    };
    memory.tell_func = [](void* self) { return long(static_cast<Samples*>(self)->_read); };
    _read = 0;
    return _isOpen = ov_open_callbacks(this, &_decoder, nullptr, 0, memory) == 0;
}

void AudioClip::Samples::CloseDecoder() {
    if (std::exchange(_isOpen, false)) ov_clear(&_decoder);
}

void AudioClip::Samples::DropWave() {
    if (!_packed) return;
    CloseDecoder();
    _wave = std::vector<int16_t>();
}

std::shared_ptr<AudioClip::Samples> AudioClip::Samples::OpenStream() const {
    return std::make_shared<Samples>(_packed);
}

void AudioClip::Samples::MoveWindow(long from) {
    if (from >= _first && from <= _first + long(_wave.size()) / channels) {
        _wave.erase(_wave.begin(), _wave.begin() + (from - _first) * channels);
    } else {
        _wave.clear();
        ov_pcm_seek(&_decoder, from);
    }
    _first = from;
}

void AudioClip::Samples::Unpack(long from, long to) {
    if (!_isOpen && !(_packed && _wave.empty() && OpenDecoder())) return;
    if (IsLong()) MoveWindow(std::clamp(from, 0L, frames - 1));
    else _wave.reserve(size_t(frames * channels));
    const size_t all = size_t((frames - _first) * channels);
    const size_t wanted = size_t((std::clamp(to, _first, frames) - _first) * channels);
    while (_wave.size() < wanted) {
        char bytes[4096];
        int stream;
        const long count = ov_read(&_decoder, bytes, sizeof bytes, 0, sizeof(int16_t), 1, &stream);
        if (count == OV_HOLE) continue;
        const size_t old = _wave.size();
        const size_t values =
            count > 0 ? size_t(count) / sizeof(int16_t) : wanted - old;  // what is broken off stays silent
        _wave.resize(std::min(all, old + values));
        if (count > 0) std::memcpy(&_wave[old], bytes, (_wave.size() - old) * sizeof(int16_t));
    }
    if (_wave.size() == all && !IsLong()) CloseDecoder();
}

float AudioClip::Samples::At(double frame, int channel) const {
    const long before = long(frame);
    auto value = [&](long at) {
        if (at >= frames) at = _first == 0 ? at % frames : frames - 1;  // a stream no longer has its beginning
        const size_t index = size_t((at - _first) * channels + std::min(channel, channels - 1));
        return index < _wave.size() ? float(_wave[index]) / 32768 : 0;
    };
    const float part = float(frame - double(before));
    return part == 0 ? value(before) : value(before) + (value(before + 1) - value(before)) * part;
}

AudioClip::AudioClip(std::shared_ptr<Samples> samples) : _samples(std::move(samples)) { AllClips().insert(this); }

AudioClip::~AudioClip() { AllClips().erase(this); }

void AudioClip::DropUnusedWaves() {
    for (AudioClip* clip : AllClips())
        if (clip->_samples.use_count() == 1) clip->_samples->DropWave();
}

Owned<AudioClip> AudioClip::Decode(std::string bytes) {
    auto samples = std::make_shared<Samples>(std::make_shared<const std::string>(std::move(bytes)));
    return samples->frames > 0 ? MakeOwned<AudioClip>(std::move(samples)) : nullptr;
}

Owned<AudioClip> AudioClip::Create(std::vector<int16_t> wave, int rate, int channels) {
    return MakeOwned<AudioClip>(std::make_shared<Samples>(std::move(wave), rate, channels));
}

double AudioClip::Length() const { return double(_samples->frames) / _samples->rate; }
