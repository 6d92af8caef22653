/*
 * Packs and unpacks gzip, zlib and bzip2 data in memory by driving the libraries' streams in
 * steps. Packing reserves room for the longest possible result up front and trims it at the end.
 * Unpacking can't know the length, so both unpackers hand a step function to Unpack, which grows
 * the buffer, enforces the limit and stops at the end of the stream or at damage. Throughout,
 * `read` and `written` are the true positions, and the stream's pointers and counts are set anew
 * from them before each step.
 */
#include "engine/files/Compression.h"

#include <bzlib.h>
#include <zlib.h>

#include <algorithm>
#include <cstdint>
#include <new>

namespace {

// Both libraries count the bytes of one step in 32 bits.
constexpr std::size_t LONGEST_STEP = 1u << 30;
constexpr std::size_t SMALLEST_ROOM = 4096;

// For zlib, 15 is the largest window, 32 KiB, and 16 added to it asks for a gzip head and tail in
// place of the zlib ones.
constexpr int GZIP_WINDOW = 15 + 16;
constexpr int ZLIB_WINDOW = 15;

std::string Deflate(std::string_view bytes, int window) {
    z_stream stream{};
    if (deflateInit2(&stream, Z_DEFAULT_COMPRESSION, Z_DEFLATED, window, 8, Z_DEFAULT_STRATEGY) != Z_OK)
        throw std::bad_alloc();
    // deflateBound is asked after the init because the bound depends on the stream's settings and
    // wrapper.
    std::string packed(deflateBound(&stream, bytes.size()), '\0');
    std::size_t read = 0, written = 0;
    int result = Z_OK;
    while (result != Z_STREAM_END) {
        stream.next_in = reinterpret_cast<Bytef*>(const_cast<char*>(bytes.data() + read));
        stream.avail_in = static_cast<uInt>(std::min(bytes.size() - read, LONGEST_STEP));
        stream.next_out = reinterpret_cast<Bytef*>(packed.data() + written);
        stream.avail_out = static_cast<uInt>(std::min(packed.size() - written, LONGEST_STEP));
        const uInt in = stream.avail_in, out = stream.avail_out;
        // Finishing is asked for once the step reaches the last byte. With 2.5 GiB, the first step
        // offers 1 GiB with Z_NO_FLUSH, and Z_FINISH comes when at most 1 GiB is left. Empty input
        // finishes from the first step.
        result = deflate(&stream, read + in == bytes.size() ? Z_FINISH : Z_NO_FLUSH);
        read += in - stream.avail_in;
        written += out - stream.avail_out;
    }
    deflateEnd(&stream);
    packed.resize(written);
    return packed;
}

// Calls `step` with room for more bytes until it is done or the limit is passed.
enum class EUnpacked { MORE, DONE, BROKEN };
// `step` gets a place to write and the room there, and must lower `room` to what it left unused;
// the difference is what it wrote.
template <class Step> std::optional<std::string> Unpack(std::size_t packedSize, std::size_t limit, Step step) {
    // Keeps limit + 1 and written * 2 from overflowing, as `written` is at most the limit when the
    // loop goes round.
    limit = std::min(limit, SIZE_MAX / 2);
    std::string bytes;
    std::size_t written = 0;
    for (;;) {
        // For 1,000 packed bytes and a limit of 10,000 the buffer grows from 4,096 to 8,192 and
        // then to 10,001. A result of exactly 10,000 bytes still has one byte of room in which the
        // step can report the end; one that fills the last byte is refused.
        if (written == bytes.size())  // one byte above the limit tells a result that is too long
            bytes.resize(std::min(std::max({SMALLEST_ROOM, packedSize * 4, written * 2}), limit + 1));
        std::size_t room = std::min(bytes.size() - written, LONGEST_STEP);
        const std::size_t before = room;
        const EUnpacked result = step(bytes.data() + written, room);
        written += before - room;
        // The limit is tested before DONE, so a stream that ends just above it is refused as well.
        if (result == EUnpacked::BROKEN || written > limit) return std::nullopt;
        if (result == EUnpacked::DONE) break;
    }
    bytes.resize(written);
    return bytes;
}

std::optional<std::string> Inflate(std::string_view packed, std::size_t limit, int window) {
    z_stream stream{};
    if (inflateInit2(&stream, window) != Z_OK) throw std::bad_alloc();
    std::size_t read = 0;
    auto bytes = Unpack(packed.size(), limit, [&](char* to, std::size_t& room) {
        stream.next_in = reinterpret_cast<Bytef*>(const_cast<char*>(packed.data() + read));
        stream.avail_in = static_cast<uInt>(std::min(packed.size() - read, LONGEST_STEP));
        stream.next_out = reinterpret_cast<Bytef*>(to);
        stream.avail_out = static_cast<uInt>(room);
        const uInt in = stream.avail_in;
        const int result = inflate(&stream, Z_NO_FLUSH);
        read += in - stream.avail_in;
        room = stream.avail_out;
        // Cut input ends here too: when inflate can neither read nor write any more it returns
        // Z_BUF_ERROR, which counts as BROKEN. Unpack never offers zero room, so a full buffer
        // can't cause that result.
        return result == Z_STREAM_END ? EUnpacked::DONE : result == Z_OK ? EUnpacked::MORE : EUnpacked::BROKEN;
    });
    inflateEnd(&stream);
    return bytes;
}

}  // namespace

std::string Compression::ToGzip(std::string_view bytes) { return Deflate(bytes, GZIP_WINDOW); }
std::string Compression::ToZlib(std::string_view bytes) { return Deflate(bytes, ZLIB_WINDOW); }

std::optional<std::string> Compression::FromGzip(std::string_view packed, std::size_t limit) {
    return Inflate(packed, limit, GZIP_WINDOW);
}

std::optional<std::string> Compression::FromZlib(std::string_view packed, std::size_t limit) {
    return Inflate(packed, limit, ZLIB_WINDOW);
}

std::string Compression::ToBZip2(std::string_view bytes, int blockSize) {
    bz_stream stream{};
    // Megabytes of memory are spared for a small input. It makes one block either way, so only the head differs.
    constexpr std::size_t FITS_THE_SMALLEST_BLOCK = 64 * 1024, BLOCK_SIZE_DIGIT = 3;
    blockSize = std::clamp(blockSize, 1, 9);
    // The first stage of bzip2 can turn four equal bytes into five, so 64 KiB become at most
    // 81,920 bytes, which still fit a block of 100,000.
    if (BZ2_bzCompressInit(&stream, bytes.size() <= FITS_THE_SMALLEST_BLOCK ? 1 : blockSize, 0, 0) != BZ_OK)
        throw std::bad_alloc();
    std::string packed(bytes.size() + bytes.size() / 100 + 600, '\0');  // the longest result, by the format
    std::size_t read = 0, written = 0;
    int result = BZ_RUN_OK;
    while (result != BZ_STREAM_END) {
        stream.next_in = const_cast<char*>(bytes.data() + read);
        stream.avail_in = static_cast<unsigned>(std::min(bytes.size() - read, LONGEST_STEP));
        stream.next_out = packed.data() + written;
        stream.avail_out = static_cast<unsigned>(std::min(packed.size() - written, LONGEST_STEP));
        const unsigned in = stream.avail_in, out = stream.avail_out;
        result = BZ2_bzCompress(&stream, read + in == bytes.size() ? BZ_FINISH : BZ_RUN);
        read += in - stream.avail_in;
        written += out - stream.avail_out;
    }
    BZ2_bzCompressEnd(&stream);
    // The head is "BZh" and the digit of the block size. A small input packed with 1 gets the
    // digit the caller asked for, such as '9'; for a larger input this writes the digit that is
    // already there.
    packed[BLOCK_SIZE_DIGIT] = static_cast<char>('0' + blockSize);
    packed.resize(written);
    return packed;
}

std::optional<std::string> Compression::FromBZip2(std::string_view packed, std::size_t limit) {
    bz_stream stream{};
    if (BZ2_bzDecompressInit(&stream, 0, 0) != BZ_OK) throw std::bad_alloc();
    std::size_t read = 0;
    auto bytes = Unpack(packed.size(), limit, [&](char* to, std::size_t& room) {
        stream.next_in = const_cast<char*>(packed.data() + read);
        stream.avail_in = static_cast<unsigned>(std::min(packed.size() - read, LONGEST_STEP));
        stream.next_out = to;
        stream.avail_out = static_cast<unsigned>(room);
        const unsigned in = stream.avail_in;
        const std::size_t before = room;
        const int result = BZ2_bzDecompress(&stream);
        read += in - stream.avail_in;
        room = stream.avail_out;
        // The end is tested before the cut, since the last step may also use up the input without
        // writing anything.
        if (result == BZ_STREAM_END) return EUnpacked::DONE;
        // Unlike zlib, bzip2 returns BZ_OK when it makes no progress, so without this test cut
        // input would loop forever. Empty input is caught at the first step.
        const bool cut = read == packed.size() && room == before;  // the library waits for bytes that never come
        return result == BZ_OK && !cut ? EUnpacked::MORE : EUnpacked::BROKEN;
    });
    BZ2_bzDecompressEnd(&stream);
    return bytes;
}
