#include "engine/drawing/TextureImage.h"

#include <SDL_render.h>

#include <algorithm>
#include <chrono>
#include <condition_variable>
#include <fstream>
#include <mutex>
#include <numeric>
#include <unordered_set>
#include <utility>

#include "engine/DrivenDate.h"
#include "engine/SingleValue.h"
#include "engine/Time.h"
#include "engine/drawing/PictureFile.h"
#include "engine/drawing/Screen.h"
#include "engine/files/Files.h"

using namespace std::chrono_literals;

namespace {

using DeviceTexture = Texture::Image::DeviceTexture;

long currentDevice = 1;  // a closed window takes its textures along
long deviceThatPreparesNone = 0;
SingleValue<long> lastUploading{-1};  // the last frame that was drawn
SingleValue<long> lastAwaited{-1};    // the last in which somebody waited for uploads
std::unordered_set<Texture::Image*>& AllImages() {
    static auto* images = new std::unordered_set<Texture::Image*>;
    return *images;
}

std::vector<Texture::Image*>& ImagesPrepared() {
    static auto* images = new std::vector<Texture::Image*>;
    return *images;
}

constexpr uint32_t WhiteWith(uint8_t alpha) { return uint32_t(alpha) << 24 | 0xffffff; }

void TurnOver(std::vector<uint32_t>& pixels, int width, int height) {
    size_t stride = size_t(width);
    for (size_t below = 0, above = stride * size_t(height); below + stride < above; below += stride) {
        above -= stride;
        std::swap_ranges(pixels.begin() + long(below), pixels.begin() + long(below + stride),
                         pixels.begin() + long(above));
    }
}

bool IsInMemory(SDL_Renderer* device) {
    SDL_RendererInfo info;
    return SDL_GetRendererInfo(device, &info) == 0 && (info.flags & SDL_RENDERER_SOFTWARE);
}

DeviceTexture CreateTexture(SDL_Renderer* device, int width, int height, bool isTarget) {
    if (IsInMemory(device)) return {width, height, nullptr, std::vector<uint32_t>(size_t(width) * size_t(height))};
    const int access = isTarget ? SDL_TEXTUREACCESS_TARGET : SDL_TEXTUREACCESS_STATIC;
    SDL_Texture* texture = SDL_CreateTexture(device, SDL_PIXELFORMAT_RGBA32, access, width, height);
    if (!texture) return {};
    SDL_SetTextureScaleMode(texture, SDL_ScaleModeLinear);
    return {width, height, texture, {}};
}

void Update(DeviceTexture& changed, const SDL_Rect& area, const uint32_t* pixels) {
    if (changed.texture) SDL_UpdateTexture(changed.texture, &area, pixels, area.w * 4);
    if (changed.pixels.empty()) return;
    for (int row = area.y; row < area.y + area.h; ++row, pixels += area.w)
        std::copy_n(pixels, area.w, &changed.pixels[size_t(row) * size_t(changed.width) + size_t(area.x)]);
}

void Destroy(DeviceTexture& old) {
    if (old.texture) SDL_DestroyTexture(old.texture);
    old = {};
}

}  // namespace

// Where it comes from

Texture::Image::Image(int width, int height) : width(width), height(height), _pixels(size_t(width) * size_t(height)) {
    AllImages().insert(this);
}

Texture::Image::Image(std::string name, Source source, int width, int height)
    : width(width), height(height), _name(std::move(name)), _source(std::move(source)) {
    AllImages().insert(this);
}

std::shared_ptr<Texture::Image> Texture::Image::Mask(int width, int height) {
    std::shared_ptr<Image> mask(new Image("", nullptr, width, height));
    mask->_alphas.resize(size_t(width) * size_t(height));
    return mask;
}

std::shared_ptr<Texture::Image> Texture::Image::FromFile(const std::string& path) {
    std::string head(64, '\0');  // enough for a PNG; a JPEG may tell its size much later
    head.resize(size_t(std::ifstream(path, std::ios::binary).read(head.data(), std::ssize(head)).gcount()));
    const auto size = PictureFile::SizeOf(head);
    const Source source = [path] { return Files::Read(path).value_or(""); };
    if (!size) return FromSource(path, source);
    return std::shared_ptr<Image>(new Image(path, source, size->width, size->height));
}

// It is kept packed, since many a picture is downloaded long before somebody looks at it.
std::shared_ptr<Texture::Image> Texture::Image::FromBytes(std::string bytes) {
    const auto size = PictureFile::SizeOf(bytes);
    if (!size || !PictureFile::Read(bytes, *size)) return nullptr;
    return std::shared_ptr<Image>(new Image(
        "from memory", [kept = std::make_shared<const std::string>(std::move(bytes))] { return *kept; }, size->width,
        size->height));
}

std::shared_ptr<Texture::Image> Texture::Image::FromSource(std::string name, Source source) {
    const auto size = PictureFile::SizeOf(source());
    if (!size) return nullptr;
    return std::shared_ptr<Image>(new Image(std::move(name), std::move(source), size->width, size->height));
}

Texture::Image::~Image() {
    DropCopies();
    AllImages().erase(this);
    std::erase(ImagesPrepared(), this);
}

// The pixels

const std::vector<uint32_t>& Texture::Image::Pixels() {
    if (!_pixels.empty()) return _pixels;
    if (CanReadAgain()) {
        _pixels = PictureFile::ReadOrClear(_name, _source(), {width, height});
        TurnOver(_pixels, width, height);
        return _pixels;
    }
    _pixels.resize(size_t(width) * size_t(height));  // a target's are clear
    std::ranges::transform(_alphas, _pixels.begin(), WhiteWith);
    return _pixels;
}

void Texture::Image::SetPixels(int x, int y, int columns, int rows, const uint32_t* pixels) {
    NoteChange();
    if (IsMask()) return SetAlphas(x, y, columns, rows, pixels);
    Pixels();
    _prepared = {};
    _source = nullptr;
    for (int row = 0; row < rows; ++row)
        std::copy_n(pixels + row * columns, columns, &_pixels[size_t(y + row) * size_t(width) + size_t(x)]);
    DropCopies();
}

void Texture::Image::SetAlphas(int x, int y, int columns, int rows, const uint32_t* pixels) {
    FreePixels();
    for (int row = 0; row < rows; ++row, pixels += columns)
        std::transform(pixels, pixels + columns, &_alphas[size_t(y + row) * size_t(width) + size_t(x)],
                       [](uint32_t pixel) { return uint8_t(pixel >> 24); });
    const Changes all = _changes.value_or(Changes{x, y, x, y});
    _changes = {std::min(all.left, x), std::min(all.bottom, y), std::max(all.right, x + columns),
                std::max(all.top, y + rows)};
}

Texture::Image::Levels Texture::Image::TakeLevels(ELook look, int sharpest) {
    if (look == _preparedLook && _prepared.valid()) return _prepared.get();
    if (_pixels.empty() && CanReadAgain()) {
        const int end = SharpestCopied(look);
        return ReadLevels(_name, _source, width, height, look, sharpest, end);
    }
    Pixels();
    auto pixels = IsMask() ? std::exchange(_pixels, {}) : _pixels;
    TurnOver(pixels, width, height);
    return LevelsOf(std::move(pixels), width, height, look, 0, IsMask() || isTarget ? 1 : LEVELS);
}

// Preparing in the background

void Texture::Image::Prepare() {
    _lastShown = _lastAnnounced = Time::frame;
    if (!Screen::IsOpen() || currentDevice == deviceThatPreparesNone) return;  // nobody would see it
    const Copy* copy = FindCopy(ELook::PLAIN);
    if (CanReadAgain() && _pixels.empty() && (!copy || copy->sharpest > SharpestNeeded())) StartReading(ELook::PLAIN);
}

void Texture::Image::PrepareNone() { deviceThatPreparesNone = currentDevice; }

// Unpacking a picture takes several times its memory, so only some are unpacked at a time.
// A std::counting_semaphore won't do: that of GCC 12 can lose a wake-up, and its thread then sleeps for ever.
namespace {
class Turn {
public:
    Turn() {
        std::unique_lock lock(_mutex);
        _isFree.wait(lock, [] { return _free > 0; });
        --_free;
    }
    ~Turn() {
        const std::scoped_lock lock(_mutex);
        ++_free;
        _isFree.notify_one();
    }
    Turn(const Turn&) = delete;

private:
    static inline std::mutex _mutex;
    static inline std::condition_variable _isFree;
    static inline int _free = 3;
};
}  // namespace

void Texture::Image::StartReading(ELook look) {
    if (IsBeingRead()) return;
    ImagesPrepared().push_back(this);
    _preparedLook = look;
    const auto read = [look, name = _name, source = _source, width = width, height = height,
                       sharpest = SharpestNeeded(), end = SharpestCopied(look)] {
        const Turn turn;
        return ReadLevels(name, source, width, height, look, sharpest, end);
    };
    _prepared = std::async(std::launch::async, read);
}

// A driven clock waits, or the number of frames that a loading takes would depend on how busy the machine is.
bool Texture::Image::IsDecoded(std::chrono::milliseconds patience) const {
    if (_upload || !_prepared.valid()) return true;
    if (DrivenDate::Now()) _prepared.wait();
    return _prepared.wait_for(patience) == std::future_status::ready;
}

bool Texture::Image::AreAllPrepared() {
    return std::ranges::all_of(ImagesPrepared(), [](const Image* image) { return image->IsDecoded(1ms); });
}

bool Texture::Image::AreAllOnDevice() {
    lastAwaited = Time::frame;
    const bool isDrawn = lastUploading >= Time::frame - 1;
    return isDrawn ? ImagesPrepared().empty() : AreAllPrepared();
}

// Small copies of all go first: they stand in for the large ones, so nothing is missing for longer than a frame or two.
void Texture::Image::GiveToDevice(SDL_Renderer* device) {
    lastUploading = Time::frame;
    int64_t bytes =
        std::max(lastAwaited == Time::frame ? LEAST_WHILE_AWAITED : LEAST_UPLOADED, AllBytesToCome() / PARTS_UPLOADED);
    for (int last = SMALLEST; last >= 0; --last)
        std::erase_if(ImagesPrepared(), [&](Image* image) {
            image->FollowDevice();
            if (!image->IsBeingRead()) return true;
            if (bytes <= 0 || !image->IsDecoded(0ms)) return false;
            if (!image->_upload) image->StartUpload(image->_preparedLook, image->SharpestNeeded());
            return image->ContinueUpload(device, bytes, last);
        });
}

// How sharp it has to be

int Texture::Image::LevelFor(float texelsOnAPixel) {
    return texelsOnAPixel > 32 ? 3 : texelsOnAPixel > 8 ? 2 : texelsOnAPixel > 2 ? 1 : 0;
}

int Texture::Image::LevelForDensity(float density) {
    const float texels = density * std::min(Screen::DESIGN_WIDTH / float(Screen::Width()),
                                            Screen::DESIGN_HEIGHT / float(Screen::Height()));
    return LevelFor(texels * texels);
}

int Texture::Image::SharpestNeeded() const {
    const bool isEnlarged = _lastEnlarged >= Time::frame - 1 && Time::frame - _enlargedSince >= FRAMES_TO_SHARPEN;
    return CanReadAgain() && (isSoft || !isEnlarged) ? std::min(LevelForDensity(density), 1) : 0;
}

// The device's copies

// Copies of a closed window are gone.
void Texture::Image::FollowDevice() {
    if (std::exchange(_device, currentDevice) == currentDevice) return;
    _copies.clear();
    _upload.reset();
}

Texture::Image::Copy* Texture::Image::FindCopy(ELook look) {
    FollowDevice();
    const auto found = std::ranges::find(_copies, look, &Copy::look);
    return found != _copies.end() ? &*found : nullptr;
}

int Texture::Image::SharpestCopied(ELook look) {
    const Copy* copy = FindCopy(look);
    return copy ? copy->sharpest : IsMask() || isTarget ? 1 : int(LEVELS);
}

DeviceTexture* Texture::Image::ForDevice(SDL_Renderer* device, ELook look, int level) {
    _lastShown = Time::frame;
    if (isTarget) look = ELook::PLAIN;
    FollowDevice();
    if (_changes) UpdateMask();

    Copy* copy = FindCopy(look);
    if (isInAHurry && CanReadAgain() && _pixels.empty()) {
        if (!copy || copy->sharpest > std::max(level, SharpestNeeded())) {
            _isOwed = true;
            StartReading(look);
        }
    } else {
        for (int64_t all = INT64_MAX; !copy || copy->sharpest > level; copy = FindCopy(look)) {
            if (!_upload) StartUpload(look, std::min(level, SharpestNeeded()));
            ContinueUpload(device, all, 0);
        }
    }
    return copy ? &copy->levels[size_t(std::max(level, copy->sharpest))] : nullptr;
}

// Uploading

void Texture::Image::StartUpload(ELook look, int sharpest) {
    FollowDevice();
    Levels pixels = TakeLevels(look, sharpest);
    for (int level = 0; level < int(LEVELS); ++level)
        if (level < sharpest || level >= SharpestCopied(look)) pixels[size_t(level)] = std::vector<uint32_t>();
    _upload.emplace(Upload{look, std::move(pixels)});
    FreePixels();
}

bool Texture::Image::ContinueUpload(SDL_Renderer* device, int64_t& bytes, int last) {
    for (int level = SMALLEST; level >= 0; --level) {
        if (_upload->pixels[size_t(level)].empty()) continue;
        if (level != SharpestCopied(_upload->look) - 1) break;  // its smaller copies were dropped: it is read anew
        if (level < last || !UploadRows(device, bytes, level)) return false;
        AddLevel(level);
    }
    Destroy(_upload->texture);
    _upload.reset();
    return true;
}

bool Texture::Image::UploadRows(SDL_Renderer* device, int64_t& bytes, int level) {
    if (bytes <= 0) return false;
    const int columns = std::max(width >> level, 1), rows = std::max(height >> level, 1), rowSize = columns * 4;
    auto& [look, pixels, texture, row] = *_upload;
    if (row == 0) texture = CreateTexture(device, columns, rows, isTarget);
    const SDL_Rect slice{0, row, columns, int(std::min<int64_t>((bytes - 1) / rowSize + 1, rows - row))};
    Update(texture, slice, &pixels[size_t(level)][size_t(row) * size_t(columns)]);
    bytes -= int64_t(slice.h) * rowSize;
    row += slice.h;
    return row == rows;
}

void Texture::Image::AddLevel(int level) {
    Copy* copy = FindCopy(_upload->look);
    if (!copy) copy = &_copies.emplace_back(Copy{_upload->look});
    copy->levels[size_t(level)] = std::exchange(_upload->texture, {});
    copy->sharpest = level;
    _upload->pixels[size_t(level)] = std::vector<uint32_t>();
    _upload->row = 0;
    if (level == 0) MarkAsShown(0);
    if (std::exchange(_isOwed, false)) NoteChange();  // so that a still screen is drawn again
}

void Texture::Image::FreePixels() {
    if (CanReadAgain() || IsMask() || isTarget) _pixels = std::vector<uint32_t>();  // with {} the memory would stay
}

// Masks grow while they are shown, so only what is new is copied.
void Texture::Image::UpdateMask() {
    Changes area = *std::exchange(_changes, std::nullopt);
    if (_copies.size() != 1 || _copies[0].look != ELook::PLAIN) return DropCopies();
    int columns = area.right - area.left, rows = area.top - area.bottom;
    std::vector<uint32_t> changed(size_t(columns) * size_t(rows));
    for (int row = 0; row < rows; ++row) {
        const uint8_t* alphas = &_alphas[size_t(area.top - 1 - row) * size_t(width) + size_t(area.left)];
        std::transform(alphas, alphas + columns, &changed[size_t(row) * size_t(columns)], WhiteWith);
    }
    Update(_copies[0].levels[0], {area.left, height - area.top, columns, rows}, changed.data());
}

// Dropping copies

void Texture::Image::DropCopies() {
    if (_device == currentDevice) {
        for (Copy& copy : _copies) std::ranges::for_each(copy.levels, Destroy);
        if (_upload) Destroy(_upload->texture);
    }
    _copies.clear();
    _upload.reset();
}

void Texture::Image::Shrink(Copy& copy, int sharpest) {
    for (; copy.sharpest < sharpest; ++copy.sharpest) Destroy(copy.levels[size_t(copy.sharpest)]);
}

void Texture::Image::MarkAsShown(int level) {
    _lastShown = Time::frame;
    if (level > 0) return;
    if (std::exchange(_lastEnlarged, Time::frame) < Time::frame - 1) _enlargedSince = Time::frame;
    const bool lacksFullSize = std::ranges::any_of(_copies, &Copy::sharpest);
    if (lacksFullSize && Time::frame - _enlargedSince == FRAMES_TO_SHARPEN) NoteChange();
}

void Texture::Image::ShrinkAll(int sharpest) {
    for (Copy& copy : _copies) Shrink(copy, sharpest);
}

bool Texture::Image::HasLevel(int level) const {
    return CanReadAgain() && _device == currentDevice &&
           std::ranges::any_of(_copies, [level](const Copy& copy) { return copy.sharpest <= level; });
}

size_t Texture::Image::Bytes() const {
    if (_device != currentDevice) return 0;
    size_t bytes = 0;
    for (const Copy& copy : _copies)
        for (size_t level = 0; level < LEVELS; ++level)
            if (copy.levels[level].width) bytes += size_t(width >> level) * size_t(height >> level) * 4;
    return bytes;
}

int64_t Texture::Image::BytesToCome() const {
    if (!IsBeingRead()) return 0;
    if (!_upload) return int64_t(width) * height * 4 >> 2 * SharpestNeeded();
    return std::accumulate(_upload->pixels.begin(), _upload->pixels.end(), int64_t(0),
                           [](int64_t sum, const auto& pixels) { return sum + std::ssize(pixels) * 4; });
}

int64_t Texture::Image::AllBytesToCome() {
    int64_t bytes = 0;
    for (const Image* image : ImagesPrepared()) bytes += image->BytesToCome();
    return bytes;
}

size_t Texture::Image::BytesOnDevice() {
    size_t bytes = 0;
    for (const Image* image : AllImages()) bytes += image->Bytes();
    return bytes;
}

bool Texture::Image::IsAwaited() const {
    return _lastShown == _lastAnnounced && Time::frame - _lastAnnounced < FRAMES_TO_AWAIT;
}

// Full sizes go first: the half size that takes their place looks nearly the same. What a loading has read for the
// scene to come keeps its half size, or the scene would begin blurred.
bool Texture::Image::DropLongestResting() {
    for (const auto& [level, lastUse] : {std::pair(0, &Image::_lastEnlarged), {SMALLEST - 1, &Image::_lastShown}}) {
        Image* longest = nullptr;
        for (Image* image : AllImages())
            if (image->HasLevel(level) && image->Bytes() > TOO_SMALL_TO_DROP && (level == 0 || !image->IsAwaited()) &&
                (!longest || image->*lastUse < longest->*lastUse))
                longest = image;
        if (!longest || Time::frame - longest->*lastUse < FRAMES_TO_KEEP_OVER_BUDGET) continue;
        longest->ShrinkAll(level + 1);
        return true;
    }
    return false;
}

void Texture::Image::DropRestingCopies() {
    for (Image* image : AllImages())
        if (Time::frame - image->_lastEnlarged >= FRAMES_TO_KEEP_FULL_SIZE && image->HasLevel(0)) image->ShrinkAll(1);

    // A window that shows the usual sheets at their full size needs four times as much.
    const size_t budget = LevelForDensity(2) == 0 ? 4 * BUDGET : BUDGET;
    const size_t coming = size_t(AllBytesToCome());
    while (BytesOnDevice() + coming > budget && DropLongestResting()) {
    }
}

// The smallest copy stays, and stands in while the image is read again.
void Texture::Image::DropUnusedSince(long frame) {
    for (Image* image : AllImages()) {
        if (image->_lastShown >= frame || image->IsAwaited() || image->isTarget || image->IsBeingRead()) continue;
        if (!image->CanReadAgain() || image->_device != currentDevice) image->DropCopies();
        image->ShrinkAll(SMALLEST);
        image->FreePixels();
    }
}

void Texture::Image::ForgetDevice() { ++currentDevice; }
