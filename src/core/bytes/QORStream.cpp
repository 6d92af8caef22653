/*
 * Keeps one position of its own for reading and writing, on top of a standard stream buffer. Reads
 * come down to Slice and writes to the first WriteBytes; both seek the buffer before they touch
 * it, so it doesn't matter where the buffer's own pointers were left. Numbers pass through Read
 * and Encode, lowest byte first.
 */
#include "core/bytes/QORStream.h"

#include <algorithm>
#include <bit>
#include <sstream>
#include <stdexcept>

#include "engine/values/Text.h"

QORStream::QORStream() : _stream(std::make_unique<std::stringbuf>()) {}
QORStream::QORStream(const std::string& bytes) : _stream(std::make_unique<std::stringbuf>(bytes)), _grows(false) {}
// Without a buffer the stream starts empty, on one in memory.
QORStream::QORStream(std::unique_ptr<std::streambuf> seekable, bool canWrite)
    : _stream(seekable ? std::move(seekable) : std::make_unique<std::stringbuf>()), _canWrite(canWrite) {}
QORStream::~QORStream() = default;

void QORStream::Close() { _stream.reset(); }

// Access to the buffer goes through here, which is what makes use after Close throw.
std::streambuf& QORStream::Stream() const {
    if (!_stream) throw std::runtime_error("The stream is closed");
    return *_stream;
}

std::int64_t QORStream::position() const {
    Stream();
    return _position;
}

// A position beyond the end is allowed: reading there gives no bytes, and writing first fills the
// gap.
void QORStream::SetPosition(std::int64_t position) {
    Stream();
    if (position < 0) throw std::runtime_error("A position before the start of the stream");
    _position = position;
}

std::int64_t QORStream::length() const {
    // A failed seek gives -1, which counts as empty.
    return std::max<std::int64_t>(Stream().pubseekoff(0, std::ios::end, std::ios::in), 0);
}

std::string QORStream::ToString() const {
    return Text::Format("QORStream(position: {0}, length: {1})", position(), length());
}

// Reading

std::string QORStream::Slice(std::int64_t offset, std::int64_t count) const {
    if (offset < 0 || count < 0) throw std::runtime_error("A negative offset or count of bytes");
    // Cut to what is left: 10 bytes asked at offset 6 of 8 give 2, and an offset beyond the end
    // gives none.
    std::string slice(std::max<std::int64_t>(std::min(count, length() - offset), 0), '\0');
    Stream().pubseekpos(offset, std::ios::in);
    slice.resize(Stream().sgetn(slice.data(), std::ssize(slice)));
    return slice;
}

std::string QORStream::ReadBytes(std::int64_t count) {
    std::string read = Slice(_position, count);
    _position += std::ssize(read);
    return read;
}

std::uint64_t QORStream::Read(int size) {
    const std::string read = ReadBytes(size);
    if (std::ssize(read) < size) throw std::runtime_error("The stream ends within a number");
    std::uint64_t value = 0;
    // The bytes 34 12 (hexadecimal) become 0x1234. The cast to an unsigned byte keeps those from
    // 0x80 on from spreading their sign over the higher bits.
    for (int i = 0; i < size; ++i) value |= std::uint64_t(std::uint8_t(read[i])) << 8 * i;
    return value;
}

std::uint64_t QORStream::Peek(int size) {
    const std::uint64_t value = Read(size);
    _position -= size;
    return value;
}

float QORStream::ReadFloat() { return std::bit_cast<float>(ReadInt32()); }

std::string QORStream::ReadUTF(unsigned headerSize) {
    // The longer headers are signed; a negative count is refused by Slice.
    const int count = headerSize == SIZE_BYTE ? ReadByte() : headerSize == SIZE_SHORT ? ReadInt16() : ReadInt32();
    const std::string text = ReadBytes(count);
    if (std::ssize(text) < count) throw std::runtime_error("The stream ends within a text");
    return Text::Repair(text);
}

// Writing

std::string QORStream::Encode(std::uint64_t value, int size) {
    std::string encoded;
    for (int i = 0; i < size; ++i) encoded += char(value >> 8 * i);
    return encoded;
}

void QORStream::WriteBytes(std::string_view bytes) {
    // Taken before anything is written, since the gap and the check for room depend on the old
    // end.
    const std::int64_t end = length();
    if (!_canWrite) throw std::runtime_error("The stream can't be written");
    if (!_grows && _position + std::ssize(bytes) > end) throw std::runtime_error("The stream can't grow");

    // With the end at 3 and the position at 5, two zero bytes go in first, from 3 on.
    const std::string gap(std::max<std::int64_t>(_position - end, 0), '\0');
    Stream().pubseekpos(std::min(_position, end), std::ios::out);
    for (const std::string_view part : {std::string_view(gap), bytes})
        if (Stream().sputn(part.data(), std::ssize(part)) != std::ssize(part))
            throw std::runtime_error("The stream takes no more bytes");
    _position += std::ssize(bytes);
}

void QORStream::WriteBytes(std::string_view bytes, std::size_t offset, std::size_t count) {
    // Subtracting, after the offset is known to fit, avoids the overflow that offset + count could
    // have.
    if (offset > bytes.size() || count > bytes.size() - offset) throw std::runtime_error("There are fewer bytes");
    WriteBytes(bytes.substr(offset, count));
}

void QORStream::WriteBytes(const QORStream& other, std::int64_t offset, std::int64_t count) {
    // The slice is a copy, cut at the other stream's end, and leaves its position alone.
    WriteBytes(other.Slice(offset, count));
}

void QORStream::WriteFloat(float value) { WriteInt32(std::bit_cast<std::int32_t>(value)); }

void QORStream::WriteUTF(std::string_view text, unsigned headerSize) {
    const int size = headerSize == SIZE_BYTE || headerSize == SIZE_SHORT ? int(headerSize) : SIZE_INT32;
    const std::size_t longest = size == SIZE_BYTE ? UINT8_MAX : size == SIZE_SHORT ? INT16_MAX : INT32_MAX;
    if (text.size() > longest) throw std::runtime_error("The text is too long for its header");
    // Header and text go out in one call, so a stream without room refuses both together.
    WriteBytes(Encode(text.size(), size).append(text));
}
