#pragma once

#include <cstdint>
#include <iosfwd>
#include <memory>
#include <string>
#include <string_view>

// Reads and writes numbers and texts as bytes: little-endian, without padding. Whatever can't be done throws
// std::runtime_error: reading past the end, writing where there is no room, any use after Close.
class QORStream {
public:
    static constexpr int SIZE_BYTE = 1, SIZE_SHORT = 2, SIZE_INT32 = 4, SIZE_INT64 = 8, SIZE_FLOAT = 4, SIZE_DOUBLE = 8;

    QORStream();                                   // empty; grows as it is written
    explicit QORStream(const std::string& bytes);  // never grows
    QORStream(std::unique_ptr<std::streambuf> seekable, bool canWrite);
    ~QORStream();

    bool CanRead() const { return _stream != nullptr; }
    bool CanWrite() const { return _stream && _canWrite; }
    void Close();

    std::int64_t position() const;
    void SetPosition(std::int64_t position);
    std::int64_t length() const;
    std::int64_t bytesAvailable() const { return length() - position(); }
    std::string bytes() const { return Slice(0, length()); }  // all, wherever the position is
    std::string ToString() const;

    std::int8_t ReadSByte() { return std::int8_t(Read(SIZE_BYTE)); }
    std::uint8_t ReadByte() { return std::uint8_t(Read(SIZE_BYTE)); }
    std::int16_t ReadInt16() { return std::int16_t(Read(SIZE_SHORT)); }
    std::uint16_t ReadUInt16() { return std::uint16_t(Read(SIZE_SHORT)); }
    std::int32_t ReadInt32() { return std::int32_t(Read(SIZE_INT32)); }
    std::uint32_t ReadUInt32() { return std::uint32_t(Read(SIZE_INT32)); }
    std::int64_t ReadInt64() { return std::int64_t(Read(SIZE_INT64)); }
    std::uint64_t ReadUInt64() { return Read(SIZE_INT64); }
    float ReadFloat();
    std::string ReadBytes(std::int64_t count);  // fewer at the end

    // These leave the position where it is.
    std::int8_t PeekSByte() { return std::int8_t(Peek(SIZE_BYTE)); }
    std::uint8_t PeekByte() { return std::uint8_t(Peek(SIZE_BYTE)); }
    std::int16_t PeekInt16() { return std::int16_t(Peek(SIZE_SHORT)); }
    std::uint16_t PeekUInt16() { return std::uint16_t(Peek(SIZE_SHORT)); }
    std::int32_t PeekInt32() { return std::int32_t(Peek(SIZE_INT32)); }
    std::uint32_t PeekUInt32() { return std::uint32_t(Peek(SIZE_INT32)); }
    std::int64_t PeekInt64() { return std::int64_t(Peek(SIZE_INT64)); }
    std::uint64_t PeekUInt64() { return Peek(SIZE_INT64); }

    void WriteByte(std::uint8_t value) { WriteBytes(Encode(value, SIZE_BYTE)); }
    void WriteInt16(std::int16_t value) { WriteBytes(Encode(value, SIZE_SHORT)); }
    void WriteInt32(std::int32_t value) { WriteBytes(Encode(value, SIZE_INT32)); }
    void WriteInt64(std::int64_t value) { WriteBytes(Encode(value, SIZE_INT64)); }
    void WriteFloat(float value);
    void WriteBytes(std::string_view bytes);
    void WriteBytes(std::string_view bytes, std::size_t offset, std::size_t count);
    void WriteBytes(const QORStream& other) { WriteBytes(other.bytes()); }
    void WriteBytes(const QORStream& other, std::int64_t offset, std::int64_t count);

    // A text stands behind the count of its UTF-8 bytes. The header is 1 byte (up to 255), 2 (up to 32,767), or else 4.
    // Of a text that is too long for its header nothing is written.
    std::string ReadUTF(unsigned headerSize = 2);
    void WriteUTF(std::string_view text, unsigned headerSize = 2);

private:
    std::streambuf& Stream() const;
    std::string Slice(std::int64_t offset, std::int64_t count) const;
    std::uint64_t Read(int size);
    std::uint64_t Peek(int size);
    static std::string Encode(std::uint64_t value, int size);

    std::unique_ptr<std::streambuf> _stream;
    std::int64_t _position = 0;
    bool _canWrite = true, _grows = true;
};
