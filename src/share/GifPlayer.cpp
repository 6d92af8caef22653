#include "share/GifPlayer.h"

#include <algorithm>

#include "engine/Log.h"
#include "engine/Time.h"
#include "engine/drawing/GifReader.h"
#include "engine/files/Files.h"
#include "engine/files/Resources.h"
#include "engine/interface/Image.h"
#include "engine/objects/ComponentClasses.h"

COMPONENT(GifPlayer);

GifPlayer::GifPlayer() = default;
GifPlayer::~GifPlayer() = default;

void GifPlayer::Play(const std::string& path) {
    Drop();
    _path = path;
    _state = EState::Loading;
}

void GifPlayer::SetPaused(bool paused) {
    if (_state == (paused ? EState::Playing : EState::Pause)) _state = paused ? EState::Pause : EState::Playing;
}

int GifPlayer::PictureWidth() const { return _frames ? _frames->Width() : 0; }
int GifPlayer::PictureHeight() const { return _frames ? _frames->Height() : 0; }

void GifPlayer::Update() {
    if (_state == EState::Loading) return Load();
    if (_state == EState::Ready) _state = EState::Playing;
    if (_state != EState::Playing || (_left -= Time::delta) > 0) return;
    ShowNext();
}

void GifPlayer::Load() {
    _frames = std::make_unique<GifReader>(Files::Read(_path).value_or(""));
    if (!_frames->Width()) {
        Log::Error(_path + " can't be played");
        return Drop();
    }
    const int width = _frames->Width(), height = _frames->Height();
    _shown = Sprite::Create(Texture::Create(width, height), {0, 0, float(width), float(height)});
    const auto image = GetComponent<Image>();
    image->sprite = _shown;
    image->SetEnabled(true);
    _state = EState::Ready;
    ShowNext();
}

void GifPlayer::ShowNext() {
    static constexpr double SHORTEST = 0.02;  // seconds
    if (!_frames->Next()) {
        Log::Error(_path + " is damaged");
        return Drop();
    }
    _shown->GetTexture()->SetPixels(0, 0, _frames->Width(), _frames->Height(), _frames->Pixels());
    _left = std::max(_left + _frames->Seconds(), SHORTEST);
}

void GifPlayer::Drop() {
    _state = EState::None;
    _frames.reset();
    _left = 0;
    if (!_shown) return;
    Resources::Unload(_shown->GetTexture());
    Resources::Unload(_shown);
    if (const auto image = GetComponent<Image>()) image->SetEnabled(false);
}
