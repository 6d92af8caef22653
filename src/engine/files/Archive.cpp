#include "engine/files/Archive.h"

#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

#include <algorithm>
#include <cstdint>
#include <unordered_map>

#include "engine/files/Compression.h"
#include "engine/files/Crypto.h"
#include "engine/files/Files.h"
#include "engine/values/Text.h"

// The file: a head, a directory, and the assets one after the other. Numbers are little-endian.
//   head        magic, version, mask, u32 length of the directory, u32 its checksum
//   directory   for each asset: u8 + kind, u16 + name, u64 offset, u64 stored length, u64 length, u32 checksum
// An asset whose stored length differs from its length is compressed. Downloads are searched for the text of a
// storage error, so that text must not occur: everything behind the head is combined with a mask that avoids it.
namespace {

constexpr std::string_view ARCHIVE_MAGIC = "BUNDLE\x1a";
constexpr char ARCHIVE_VERSION = 1;
constexpr std::size_t ARCHIVE_HEAD = ARCHIVE_MAGIC.size() + 2 + 4 + 4;
constexpr std::string_view STORAGE_ERROR = "<Error>";
constexpr std::uint64_t CHECKED_PIECE = 32 * 1024;  // bytes

struct StoredAsset {
    std::uint64_t offset = 0;
    std::uint64_t storedLength = 0;
    std::uint64_t length = 0;
    std::uint32_t checksum = 0;
};

std::string AssetKey(std::string_view kind, std::string_view name) {
    return Text::ToLower(kind) + "\n" + Text::ToLower(name);
}

template <class Number> void AddNumber(std::string& bytes, Number number) {
    for (std::size_t i = 0; i < sizeof(Number); ++i) bytes += static_cast<char>(number >> (8 * i));
}

void ApplyMask(std::string& bytes, std::size_t from, char mask) {
    if (mask != 0)
        std::for_each(bytes.begin() + static_cast<std::ptrdiff_t>(from), bytes.end(), [mask](char& c) { c ^= mask; });
}

class DirectoryReader {
public:
    explicit DirectoryReader(std::string_view bytes) : _bytes(bytes) {}

    std::string_view Take(std::size_t count) {
        good = good && count <= _bytes.size();
        const std::string_view taken = good ? _bytes.substr(0, count) : std::string_view();
        if (good) _bytes.remove_prefix(count);
        return taken;
    }
    template <class Number> Number TakeNumber() {
        Number number = 0;
        int shift = 0;
        for (const char c : Take(sizeof(Number))) {
            number |= static_cast<Number>(static_cast<Number>(static_cast<unsigned char>(c)) << shift);
            shift += 8;
        }
        return number;
    }
    bool AtEnd() const { return _bytes.empty(); }

    bool good = true;

private:
    std::string_view _bytes;
};

}  // namespace

struct ArchiveSource {
    std::string ownBytes;
    std::string_view bytes;  // of an archive in memory
    int file = -1;
    std::uint64_t size = 0;
    char mask = 0;
    std::vector<Archive::Entry> entries;
    std::unordered_map<std::string, StoredAsset> assets;

    ArchiveSource() = default;
    ArchiveSource(const ArchiveSource&) = delete;
    ArchiveSource& operator=(const ArchiveSource&) = delete;
    ~ArchiveSource() {
        if (file >= 0) close(file);
    }

    std::optional<std::string> Read(std::uint64_t offset, std::uint64_t count) const;
    bool ReadDirectory();
    bool HasItsChecksum(const StoredAsset& uncompressed) const;
    void NoteDamage() const;
};

std::optional<std::string> ArchiveSource::Read(std::uint64_t offset, std::uint64_t count) const {
    if (offset > size || count > size - offset) return std::nullopt;
    if (file < 0) return std::string(bytes.substr(offset, count));
    std::string part(count, '\0');
    for (std::size_t done = 0; done < count;) {
        const ssize_t got = pread(file, part.data() + done, count - done, static_cast<off_t>(offset + done));
        if (got <= 0) return std::nullopt;
        done += static_cast<std::size_t>(got);
    }
    return part;
}

bool ArchiveSource::ReadDirectory() {
    const auto head = Read(0, ARCHIVE_HEAD);
    if (!head) return false;
    DirectoryReader fields(*head);
    if (fields.Take(ARCHIVE_MAGIC.size()) != ARCHIVE_MAGIC || fields.Take(1)[0] != ARCHIVE_VERSION) return false;
    mask = fields.Take(1)[0];
    const auto length = fields.TakeNumber<std::uint32_t>();
    auto directory = Read(ARCHIVE_HEAD, length);
    if (!directory) return false;
    ApplyMask(*directory, 0, mask);
    if (Crypto::Crc32(*directory) != fields.TakeNumber<std::uint32_t>()) return false;

    DirectoryReader rows(*directory);
    while (rows.good && !rows.AtEnd()) {
        Archive::Entry entry;
        entry.kind = rows.Take(rows.TakeNumber<std::uint8_t>());
        entry.name = rows.Take(rows.TakeNumber<std::uint16_t>());
        StoredAsset asset;
        asset.offset = rows.TakeNumber<std::uint64_t>();
        asset.storedLength = rows.TakeNumber<std::uint64_t>();
        asset.length = rows.TakeNumber<std::uint64_t>();
        asset.checksum = rows.TakeNumber<std::uint32_t>();
        const bool inside = asset.offset <= size && asset.storedLength <= size - asset.offset;
        if (!rows.good || !inside || !assets.emplace(AssetKey(entry.kind, entry.name), asset).second) return false;
        entries.push_back(std::move(entry));
    }
    return rows.good;
}

// Piece by piece: fresh memory for a whole picture costs more than reading it.
bool ArchiveSource::HasItsChecksum(const StoredAsset& uncompressed) const {
    std::uint32_t checksum = 0;
    for (std::uint64_t done = 0; done < uncompressed.length; done += CHECKED_PIECE) {
        auto piece = Read(uncompressed.offset + done, std::min(CHECKED_PIECE, uncompressed.length - done));
        if (!piece) return false;
        ApplyMask(*piece, 0, mask);
        checksum = Crypto::Crc32(*piece, checksum);
    }
    return checksum == uncompressed.checksum;
}

// The new date tells whoever remembers the file as whole that it has to be checked again.
void ArchiveSource::NoteDamage() const {
    if (file >= 0) futimens(file, nullptr);
}

Archive::Archive(std::unique_ptr<ArchiveSource> source) : _source(std::move(source)) {}
Archive::Archive(Archive&&) noexcept = default;
Archive& Archive::operator=(Archive&&) noexcept = default;
Archive::~Archive() = default;

std::optional<std::string> Archive::Pack(const std::vector<Asset>& assets) {
    std::string directory, content;
    std::vector<std::string> keys;
    std::size_t directoryLength = 0;
    for (const Asset& asset : assets) {
        if (asset.kind.size() > UINT8_MAX || asset.name.size() > UINT16_MAX) return std::nullopt;
        keys.push_back(AssetKey(asset.kind, asset.name));
        directoryLength += 1 + asset.kind.size() + 2 + asset.name.size() + 3 * 8 + 4;
    }
    std::sort(keys.begin(), keys.end());
    if (std::adjacent_find(keys.begin(), keys.end()) != keys.end()) return std::nullopt;

    for (const Asset& asset : assets) {
        std::string packed = Compression::ToZlib(asset.bytes);
        const bool worthIt = packed.size() < asset.bytes.size() - asset.bytes.size() / 8;  // pictures are not
        const std::string& stored = worthIt ? packed : asset.bytes;
        AddNumber(directory, static_cast<std::uint8_t>(asset.kind.size()));
        directory += asset.kind;
        AddNumber(directory, static_cast<std::uint16_t>(asset.name.size()));
        directory += asset.name;
        AddNumber(directory, static_cast<std::uint64_t>(ARCHIVE_HEAD + directoryLength + content.size()));
        AddNumber(directory, static_cast<std::uint64_t>(stored.size()));
        AddNumber(directory, static_cast<std::uint64_t>(asset.bytes.size()));
        AddNumber(directory, Crypto::Crc32(asset.bytes));
        content += stored;
    }

    std::string archive(ARCHIVE_MAGIC);
    archive += ARCHIVE_VERSION;
    archive += '\0';
    AddNumber(archive, static_cast<std::uint32_t>(directory.size()));
    AddNumber(archive, Crypto::Crc32(directory));
    archive += directory + content;
    char& mask = archive[ARCHIVE_MAGIC.size() + 1];
    while (archive.find(STORAGE_ERROR) != std::string::npos) {
        ApplyMask(archive, ARCHIVE_HEAD, static_cast<char>(mask ^ (mask + 1)));
        if (++mask == 0) return std::nullopt;
    }
    return archive;
}

std::optional<Archive> Archive::Open(const std::string& path) {
    auto source = std::make_unique<ArchiveSource>();
    source->size = Files::Size(path).value_or(0);
    source->file = open(path.c_str(), O_RDONLY | O_CLOEXEC);
    if (source->file < 0 || !source->ReadDirectory()) return std::nullopt;
    return Archive(std::move(source));
}

std::optional<Archive> Archive::FromBytes(std::string bytes) {
    auto source = std::make_unique<ArchiveSource>();
    source->size = bytes.size();
    source->bytes = source->ownBytes = std::move(bytes);
    if (!source->ReadDirectory()) return std::nullopt;
    return Archive(std::move(source));
}

const std::vector<Archive::Entry>& Archive::Entries() const { return _source->entries; }

bool Archive::Has(std::string_view kind, std::string_view name) const {
    return _source->assets.contains(AssetKey(kind, name));
}

std::optional<std::string> Archive::Read(std::string_view kind, std::string_view name) const {
    const auto found = _source->assets.find(AssetKey(kind, name));
    if (found == _source->assets.end()) return std::nullopt;
    const StoredAsset& asset = found->second;
    auto bytes = _source->Read(asset.offset, asset.storedLength);
    if (bytes) ApplyMask(*bytes, 0, _source->mask);
    if (bytes && asset.storedLength != asset.length)
        bytes = Compression::FromZlib(*bytes, std::min<std::uint64_t>(asset.length, Compression::LIMIT));
    if (bytes && bytes->size() == asset.length && Crypto::Crc32(*bytes) == asset.checksum) return bytes;
    _source->NoteDamage();
    return std::nullopt;
}

bool Archive::IsIntact() const {
    return std::ranges::all_of(Entries(), [this](const Entry& entry) {
        const StoredAsset& asset = _source->assets.at(AssetKey(entry.kind, entry.name));
        if (asset.storedLength == asset.length) return _source->HasItsChecksum(asset);
        return Read(entry.kind, entry.name).has_value();
    });
}

bool Archive::IsIntact(std::string_view bytes) {
    auto source = std::make_unique<ArchiveSource>();
    source->size = bytes.size();
    source->bytes = bytes;
    return source->ReadDirectory() && Archive(std::move(source)).IsIntact();
}
