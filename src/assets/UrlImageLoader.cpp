/*
 * Finds pictures by address in memory, then on disk, then on the network with one download at a
 * time, and shares each among those who ask. GetImage lists the caller first; Serve then answers
 * the whole list and counts a reference for each, which the receiver gives back through
 * ReturnToPool. Addresses that failed wait in _missingCachePool until a repeating check drops
 * them. Init has to come first: without the database GetImage can give no more than the default
 * picture.
 */
#include "assets/UrlImageLoader.h"

#include <algorithm>

#include "app/StartOptions.h"
#include "assets/download/ContentNetwork.h"
#include "assets/download/RoomForSaves.h"
#include "assets/pictures/AlphaMask.h"
#include "assets/pictures/UrlImageDataBase.h"
#include "core/ExtensionMethod.h"
#include "core/platform/NetworkHelper.h"
#include "core/platform/QORCommon.h"
#include "data/model/ServerModel.h"
#include "engine/Guard.h"
#include "engine/Log.h"
#include "engine/Time.h"
#include "engine/drawing/PictureFile.h"
#include "engine/files/Files.h"
#include "engine/files/Resources.h"
#include "engine/network/HttpRequest.h"
#include "engine/values/Text.h"

// The local server's address is secret and new at each start, so its pictures go by what follows it.
static std::string LastingAddress(const std::string& address) {
    const std::string& server = StartOptions::Given().server;
    return address.starts_with(server) ? address.substr(server.size()) : address;
}

// Anybody may have made it. A larger one would hold the game for seconds, and its memory for longer.
static Ref<Texture> Decode(const std::string& bytes) {
    constexpr int LONGEST_SIDE = 2048;
    // The size is read before the picture is unpacked, so that an oversized one costs little. A
    // side of 2048 passes, 2049 doesn't.
    const auto size = PictureFile::SizeOf(bytes);
    if (!size || std::max(size->width, size->height) > LONGEST_SIDE) return nullptr;
    return Texture::Decode(bytes);
}

UrlImageLoader& UrlImageLoader::Instance() {
    if (!_instance) {
        const auto object = GameObject::Create("UrlImageLoader");
        object->KeepAcrossScenes();
        _instance = object->AddComponent<UrlImageLoader>();
    }
    return *_instance;
}

UrlImageLoader::UrlImageLoader() = default;
UrlImageLoader::~UrlImageLoader() = default;

void UrlImageLoader::Init(const std::string& folder, Ref<Sprite> mask, Ref<Sprite> defaultPicture,
                          std::int64_t expiryMilliseconds, std::int64_t missingRetryMilliseconds, int memoryCapacity,
                          int diskCapacity) {
    // Only the first call counts; the arguments of later ones are ignored.
    if (_db) return;
    if (mask) _mask = AlphaMask::PixelsOf(*mask);
    if (defaultPicture) {
        defaultTex = AlphaMask::TextureOf(*defaultPicture);
        defaultSp = Sprite::Create(defaultTex, {0, 0, float(defaultTex->Width()), float(defaultTex->Height())}, {0, 0});
    }
    _relPath = folder.empty() ? Files::SaveFolder() : folder;
    _missingSpan = TimeSpan::FromMilliseconds(double(missingRetryMilliseconds));
    // With a capacity of 0 a picture leaves memory as soon as nobody holds a reference to it.
    _memoryCacheCapacity = QORCommon::IsSDMode() ? 0 : memoryCapacity;
    _timeNow = DateTime::UtcNow().UnixMilliseconds();
    _db = std::make_unique<UrlImageDataBase>(_relPath, double(expiryMilliseconds), diskCapacity);
    CleanResource(false);
    CheckMissingCachePool();
}

// Built from the lasting address, so a picture of the local server keeps its file when the
// server's address changes. Two addresses may share a hash, which Store allows for.
std::string UrlImageLoader::FileNameOf(const std::string& address) {
    return Text::From(Text::Hash(LastingAddress(address))) + ".bytes";
}

// Pictures at hand

void UrlImageLoader::GetImage(const std::string& address, Ref<GameObject> target, CompleteCallback onLoaded,
                              bool returnsDefaultFirst, int downloadLimit, bool appliesMask) {
    if (onLoaded && returnsDefaultFirst) onLoaded(address, defaultTex);
    if (!_db || ExtensionMethod::IsNullOrEmpty(address)) return;
    auto& listeners = _listenerList[address];
    std::erase_if(listeners, [](const CompleteCallbackSet& listener) { return !listener.target; });
    // Listed before the search, because Serve answers from the list, this caller included.
    listeners.push_back({target, onLoaded});

    if (!_missingCachePool.Has(address)) {
        if (IsInMemory(address) || LoadFromDisk(address)) return Serve(address);
        if (NetworkHelper::IsOnline()) {
            RegistDownloadUrl({address, appliesMask}, downloadLimit);
            return DownloadNext();
        }
    }
    // Reached when the address failed lately or the device is offline. The caller stays listed, so
    // it is still served if a later request for the address succeeds.
    if (onLoaded) onLoaded(address, nullptr);
}

bool UrlImageLoader::IsInMemory(const std::string& address) {
    // An entry can outlive its texture. It is removed then, so that the picture is loaded anew
    // instead of being served as null.
    if (!_memoryCachePool.Get(address).picture) _memoryCachePool.Remove(address);
    return _memoryCachePool.Has(address);
}

// The database decides first whether the entry still holds, and only then is the file read. A file
// that can't be decoded counts as absent, which sends GetImage on to the network. The mask isn't
// applied here, since it was before storing.
bool UrlImageLoader::LoadFromDisk(const std::string& address) {
    if (!_db->GetResourceFileName(LastingAddress(address), _timeNow)) return false;
    const auto bytes = Files::Read(GetPath(address));
    const auto picture = bytes ? Decode(*bytes) : nullptr;
    if (picture) _memoryCachePool.Set(address, {picture});
    return bool(picture);
}

// Each who waits gets a reference of their own, since each returns one.
void UrlImageLoader::Serve(const std::string& address) {
    // Without an entry the file is missing or another address's by now.
    if (const std::string entry = LastingAddress(address); _db->HasResource(entry))
        _db->RegistResource(entry, FileNameOf(address), _timeNow);

    // The list is taken out before the first callback runs. One that asks for the same address
    // again then starts a new list and doesn't change the one being walked.
    auto listeners = _listenerList.Get(address);
    _listenerList.Remove(address);
    std::erase_if(listeners, [](const CompleteCallbackSet& one) { return !one.target || !one.callback; });

    Held& held = _memoryCachePool[address];
    const Ref<Texture> picture = held.picture;
    // Without it, a callback that returns its reference at once could have the picture unloaded
    // before the others get it.
    ++held.references;  // the loader's own, until all have been answered
    for (const auto& listener : listeners) {
        // Asked again, because an earlier callback may have destroyed this target.
        if (!listener.target) continue;
        // Looked up afresh each time, since callbacks can change the pool and held may no longer
        // be valid.
        ++_memoryCachePool[address].references;
        Guarded(*this, "a picture's callback", [&] { listener.callback(address, picture); });
    }
    if (_memoryCachePool.Has(address)) ReturnToPool(address);
}

void UrlImageLoader::ReturnToPool(const std::string& address) {
    if (!_db || address.empty()) return;
    Held* held = _memoryCachePool.Find(address);
    if (!held) return Log::Warning("[UrlImageLoader] not contained " + LastingAddress(address));
    held->references = std::max(held->references - 1, 0);

    // Unused pictures stay for reuse until the pool outgrows its capacity. With a capacity of 50,
    // the call that finds 51 entries removes all without references, not just one.
    if (_memoryCachePool.Count() <= _memoryCacheCapacity) return;
    _memoryCachePool.RemoveIf([](const std::string&, const Held& one) {
        if (one.references == 0) Resources::Unload(one.picture);
        return one.references == 0;
    });
}

// Downloads

void UrlImageLoader::RegistDownloadUrl(Request request, int downloadLimit) {
    // An address that already waits isn't queued twice, and the mask setting of its first request
    // stands.
    if (std::ranges::find(_urlRequestQueue, request.address, &Request::address) != _urlRequestQueue.end()) return;
    // Drops the oldest request. With a limit of 3, a fourth may still wait; a fifth pushes out the
    // first. A limit of 0 sets no bound.
    if (downloadLimit > 0 && int(_urlRequestQueue.size()) > downloadLimit) _urlRequestQueue.pop_front();
    _urlRequestQueue.push_back(std::move(request));
}

// The flag keeps downloads in single file. The database is saved when the queue has run empty, not
// after each picture.
void UrlImageLoader::DownloadNext() {
    if (_isDownloading) return;
    if (_urlRequestQueue.empty()) return _db->Save();
    _isDownloading = true;
    Request next = std::move(_urlRequestQueue.front());
    _urlRequestQueue.pop_front();
    StartRoutine(Co_Download(std::move(next)));
}

Routine UrlImageLoader::Co_Download(Request request) {
    HttpRequest download(ContentNetwork::AddressOf(request.address));
    download.Send();
    for (double waited = 0; !download.IsDone() && waited <= TIMEOUT_SECONDS; waited += Time::delta)
        co_await NextFrame();

    if (const auto picture = download.IsSuccess() ? Decode(download.Body()) : nullptr) {
        if (request.appliesMask) AlphaMask::Apply(_mask, *picture);
        // Bytes are kept as they came only if they are PNG and unmasked. Others are encoded again,
        // so the disk holds PNG files with the mask already applied.
        const bool isAsItCame = !request.appliesMask && download.Body().starts_with("\x89PNG");
        Store(request.address, picture, isAsItCame ? download.Body() : picture->EncodePng());
        Serve(request.address);
    } else {
        // The time of failure keeps GetImage from asking the network again until the check below
        // forgets it.
        _missingCachePool.Set(request.address, ServerModel::Instance().localServerTime());
    }
    // Must be cleared first, or DownloadNext would return at once and the queue would stand still.
    _isDownloading = false;
    DownloadNext();
}

void UrlImageLoader::Store(const std::string& address, Ref<Texture> picture, std::string_view png) {
    // Another address with the same hash loses its entry, as its file is about to be overwritten.
    _db->DeleteOthersOfFile(LastingAddress(address), FileNameOf(address));
    if (RoomForSaves::IsLeftBeside(png.size(), false) && Files::Write(GetPath(address), png))
        _db->RegistResource(LastingAddress(address), FileNameOf(address), _timeNow);
    else Log::Warning("[UrlImageLoader] A picture can't be stored in " + _relPath);

    // The same address may have reached memory while this download ran. That copy stays, since
    // others may hold references to it, and the new one is dropped.
    if (IsInMemory(address)) Resources::Unload(picture);
    else _memoryCachePool.Set(address, {picture});
}

// Calls itself again after each span, so a failure is forgotten between one and two spans later.
// With a span of 60 seconds, one from second 10 outlasts the check at 60 and goes at 120.
void UrlImageLoader::CheckMissingCachePool() {
    Invoke(_missingSpan.TotalSeconds(), [this] {
        const DateTime now = ServerModel::Instance().localServerTime();
        _missingCachePool.RemoveIf([&](const std::string&, DateTime failed) { return failed + _missingSpan < now; });
        CheckMissingCachePool();
    });
}

// Files

void UrlImageLoader::CleanResource(bool savesDataBase) {
    if (!_db) return;
    const auto addresses = _db->GetWillDestroyList(_timeNow);
    // The files go first, while the list still names them; then their entries are deleted.
    for (const std::string& address : addresses) Files::Remove(GetPath(address));
    _db->DeleteResource(addresses, savesDataBase);
}

// Keeps entries that were renewed from memory or disk with no download after them to save the
// database.
void UrlImageLoader::OnApplicationQuit() {
    if (_db) _db->Save();
}
