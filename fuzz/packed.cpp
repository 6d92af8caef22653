// Starts from nothing: the forms are short, and the fuzzer finds them by itself.
#include "Harness.h"
#include "engine/files/Compression.h"

void Read(std::string_view bytes) {
    constexpr size_t LIMIT = 4 << 20;
    for (const auto unpack : {Compression::FromGzip, Compression::FromZlib, Compression::FromBZip2}) {
        const auto unpacked = unpack(bytes, LIMIT);
        Demand(!unpacked || unpacked->size() <= LIMIT, "the limit holds");
    }
}
