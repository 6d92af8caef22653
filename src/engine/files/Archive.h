#pragma once

#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

struct ArchiveSource;

// A bundle: many assets in one file, found by kind and name in any letter case. Sizes and checksums are tested, so a
// damaged or half-loaded file gives none instead of wrong assets.
class Archive {
public:
    struct Entry {
        std::string kind;  // "sprite", "template", ...
        std::string name;
    };
    struct Asset {
        std::string kind;
        std::string name;
        std::string bytes;
    };

    // None when a name stands twice or is too long.
    static std::optional<std::string> Pack(const std::vector<Asset>& assets);

    static std::optional<Archive> Open(const std::string& path);
    static std::optional<Archive> FromBytes(std::string bytes);
    Archive(Archive&&) noexcept;
    Archive& operator=(Archive&&) noexcept;
    ~Archive();

    const std::vector<Entry>& Entries() const;  // in the order in which they were packed
    bool Has(std::string_view kind, std::string_view name) const;
    std::optional<std::string> Read(std::string_view kind, std::string_view name) const;
    bool IsIntact() const;                         // every asset can be read
    static bool IsIntact(std::string_view bytes);  // the same, without a copy of the bytes

private:
    explicit Archive(std::unique_ptr<ArchiveSource> source);
    std::unique_ptr<ArchiveSource> _source;
};
