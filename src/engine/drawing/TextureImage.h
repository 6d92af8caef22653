#pragma once

#include <array>
#include <chrono>
#include <cstdint>
#include <functional>
#include <future>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/drawing/Texture.h"

struct SDL_Renderer;
struct SDL_Texture;

// The pixels of a texture, shared by all who show it. Those that can be read again are kept only while they are in
// use: the drawing device has copies of its own.
struct Texture::Image {
    enum class ELook : uint8_t { PLAIN, PREMULTIPLIED, GRAY };

    // Gives the bytes of a picture's file, on any thread and as often as they are needed.
    using Source = std::function<std::string()>;

    Image(int width, int height);                                               // transparent
    static std::shared_ptr<Image> Mask(int width, int height);                  // white all over, only alpha differs
    static std::shared_ptr<Image> FromFile(const std::string& path);            // read when it is first shown
    static std::shared_ptr<Image> FromBytes(std::string bytes);                 // null when it is no picture
    static std::shared_ptr<Image> FromSource(std::string name, Source source);  // unpacked when it is first shown
    ~Image();

    int width, height;
    bool isTarget = false;  // a camera draws into it; it has one look and no smaller copies
    bool isSoft = false;    // being shown enlarged is no reason to read its full size
    float density = 1;      // texture pixels per design pixel, at the usual size
    Ref<Texture> texture;   // the asset, while there is one

    bool IsMask() const { return !_alphas.empty(); }
    const std::vector<uint32_t>& Pixels();
    void SetPixels(int x, int y, int width, int height, const uint32_t* pixels);
    long Version() const { return _version; }  // new with every change of its pixels, and no other image has it
    void NoteChange() { _version = ++_lastVersion; }
    static float Brightness(float red, float green, float blue) { return 0.3f * red + 0.59f * green + 0.11f * blue; }

    // Somebody will show it soon: reads it aside.
    void Prepare();
    bool IsBeingRead() const { return _prepared.valid() || _upload; }  // until the device has it
    static bool AreAllPrepared();                                      // decoded, but some may not be seen yet
    static bool AreAllOnDevice();  // nothing is left out or blurred any more; those who wait for it speed it up
    static void PrepareNone();     // until the window closes: for one that is seldom drawn, as those of tests are
    static void GiveToDevice(SDL_Renderer* device);  // uploads some of what was decoded aside; call after each frame

    struct DeviceTexture {
        int width = 0, height = 0;
        SDL_Texture* texture = nullptr;
        std::vector<uint32_t> pixels;  // in its place without OpenGL, since a texture can't be read; rows from above
    };
    // The copy for drawing; a level of 1 is half as large, 2 a quarter. The device holds the full size only of images
    // that are shown that large for a while.
    static int LevelFor(float texelsOnAPixel);  // both counted by area
    DeviceTexture* ForDevice(SDL_Renderer* device, ELook look, int level);
    // While this is set, ForDevice never waits: what it lacks is read aside, and it gives a smaller copy or null.
    static inline bool isInAHurry = false;

    void MarkAsShown(int level);  // in every frame, also in those that are not drawn again
    // Call after each frame. Frees full sizes that have rested for a while; and as long as the device holds more than
    // its budget, the copies that have rested longest.
    static void DropRestingCopies();
    static size_t BytesOnDevice();
    static void DropUnusedSince(long frame);  // frees what can be read or copied again
    static void ForgetDevice();               // the window has closed, and all device textures went with it

private:
    static constexpr size_t LEVELS = 4;
    static constexpr int SMALLEST = LEVELS - 1;
    static constexpr long NEVER = -1000;
    static constexpr long FRAMES_TO_SHARPEN = 20;  // a pop or a flash is over before that
    static constexpr long FRAMES_TO_KEEP_FULL_SIZE = 180;
    static constexpr long FRAMES_TO_AWAIT = 180;  // from Prepare to the end of a loading
    static constexpr long FRAMES_TO_KEEP_OVER_BUDGET = 4;
    static constexpr int64_t LEAST_UPLOADED = 512 << 10, LEAST_WHILE_AWAITED = 4 << 20;  // bytes a frame
    static constexpr int PARTS_UPLOADED = 8;                // a frame takes at least one of so many parts of what waits
    static constexpr size_t BUDGET = 28 << 20;              // bytes on the device, for a window of the design size
    static constexpr size_t TOO_SMALL_TO_DROP = 512 << 10;  // bytes
    using Levels = std::array<std::vector<uint32_t>, LEVELS>;  // rows from above, as devices count
    struct Copy {
        ELook look;
        std::array<DeviceTexture, LEVELS> levels{};
        int sharpest = 0;  // the levels below it are absent
    };
    struct Upload {
        ELook look;
        Levels pixels;            // of the levels that the device lacks
        DeviceTexture texture{};  // of the smallest of them
        int row = 0;              // its next one
    };
    struct Changes {
        int left, bottom, right, top;
    };
    Image(std::string name, Source source, int width, int height);
    // The smaller copies, each half as large as the one before, in the colours of a look (TextureImage_Levels.cpp).
    // From the pixels of the first of them, whose rows count from above.
    static Levels LevelsOf(std::vector<uint32_t> pixels, int width, int height, ELook look, size_t first, size_t end);
    static Levels ReadLevels(const std::string& name, const Source& source, int width, int height, ELook look,
                             int sharpest, int end);
    Levels TakeLevels(ELook look, int sharpest);
    bool CanReadAgain() const { return bool(_source); }
    static int LevelForDensity(float density);  // in this window, for what is not scaled
    int SharpestNeeded() const;
    Copy* FindCopy(ELook look);
    int SharpestCopied(ELook look);  // one more than the smallest level when there is no copy
    void FollowDevice();
    void StartReading(ELook look);
    bool IsDecoded(std::chrono::milliseconds patience) const;
    void StartUpload(ELook look, int sharpest);
    bool ContinueUpload(SDL_Renderer* device, int64_t& bytes, int last);  // up to that level; true at its end
    bool UploadRows(SDL_Renderer* device, int64_t& bytes, int level);     // true when the level is complete
    void AddLevel(int level);
    int64_t BytesToCome() const;  // to the device
    static int64_t AllBytesToCome();
    static void Shrink(Copy& copy, int sharpest);
    void ShrinkAll(int sharpest);
    size_t Bytes() const;            // on the device
    bool HasLevel(int level) const;  // or a sharper one, in a copy that can be made again
    bool IsAwaited() const;          // prepared a short while ago, and not shown since
    static bool DropLongestResting();
    void SetAlphas(int x, int y, int width, int height, const uint32_t* pixels);
    void FreePixels();
    void UpdateMask();
    void DropCopies();

    std::string _name;              // for the log
    Source _source;                 // empty for pixels that were set by code
    std::vector<uint8_t> _alphas;   // all that a mask keeps of its pixels
    std::vector<uint32_t> _pixels;  // RGBA, the lowest row first
    std::future<Levels> _prepared;
    ELook _preparedLook = ELook::PLAIN;
    std::optional<Upload> _upload;
    std::vector<Copy> _copies;
    std::optional<Changes> _changes;  // since the mask was copied
    static inline long _lastVersion = 0;
    long _version = ++_lastVersion;
    bool _isOwed = false;                            // it was left out, or a smaller copy stood in
    long _device = 0;                                // the number of the device that holds the copies
    long _enlargedSince = 0, _lastEnlarged = NEVER;  // the latest run of frames that showed it at level 0
    long _lastAnnounced = NEVER;                     // the frame of the last Prepare
    long _lastShown = 0;                             // the frame in which it was last drawn
};
