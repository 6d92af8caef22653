/*
 * Feeds a reader with damaged copies of good samples until the time is up or a check fails. Damage
 * copies a sample and changes it one to four times, borrowing pieces from others. Input that the
 * reader accepts becomes a sample itself, so that later damage can go deeper. The current input
 * lies in a global, where ShowFuzzInput can still reach it when a sanitiser ends the process.
 */
#include "Fuzz.h"

#include <gtest/gtest.h>

#include <chrono>
#include <cstdlib>
#include <ctime>
#include <iostream>

#include "engine/files/Crypto.h"
#include "engine/values/Random.h"

// Being weak, this is null in a build without a sanitiser's runtime, so it has to be tested before
// each call.
extern "C" void __sanitizer_set_death_callback(void (*)()) __attribute__((weak));

namespace {

// Seconds, with all checks of the sanitisers. A busy machine makes only the second one longer.
constexpr double MOST_WORK = 5, LONGEST_READ = 60;
constexpr size_t MOST_SAMPLES = 500;

std::string fuzzInput;

void ShowFuzzInput() { std::cerr << "The input was " << Crypto::ToBase64(fuzzInput) << std::endl; }

// Numbers at which readers stumble.
constexpr const char* NUMBERS[] = {"-1",          "0",          "1000",  "65536", "2147483647",
                                   "-2147483648", "4294967296", "1e308", "nan"};

class Damage {
public:
    explicit Damage(std::uint64_t seed) : _random(seed) {}

    std::string Copy(const std::vector<std::string>& samples) {
        std::string bytes = Pick(samples);
        for (int i = Below(4); i >= 0; --i) Change(bytes, Pick(samples));
        return bytes;
    }

    // Results serve as indices and so must stay less than count, which has to be at least 1. That
    // is why samples may not be empty, and why 1 is added to sizes that may be zero.
    size_t Below(size_t count) { return size_t(_random.Int(0, int(count))); }

private:
    const std::string& Pick(const std::vector<std::string>& samples) { return samples[Below(samples.size())]; }

    void Change(std::string& bytes, const std::string& other) {
        // The position may be just past the end, where inserting and erasing are still valid but
        // indexing isn't. The nested draw gives lengths from 0 to 63, short ones most often.
        const size_t at = Below(bytes.size() + 1), length = Below(Below(64) + 1);
        const size_t from = Below(other.size() + 1);
        switch (Below(7)) {
            case 0:
                if (at < bytes.size()) bytes[at] = char(Below(256));
                break;
            case 1:
                // The shift binds more tightly than ^, so exactly one bit flips: 'a' (0x61) with
                // bit 2 becomes 'e' (0x65).
                if (at < bytes.size()) bytes[at] = char(bytes[at] ^ 1 << Below(8));
                break;
            case 2: bytes.erase(at, length); break;
            case 3: bytes.insert(at, other, from, length); break;
            case 4: bytes.replace(at, length, other, from, length); break;
            case 5: ChangeNumber(bytes, at); break;
            case 6:
                if (Below(10) == 0) bytes.resize(at);
                break;
        }
    }

    void ChangeNumber(std::string& bytes, size_t at) {
        constexpr const char* DIGITS = "-0123456789";
        // Takes the first run of digits and minus signs from there on. In "w 120 h", position 0
        // can give "w nan h", while position 3 replaces only "20" and gives "w 1nan h".
        const size_t begin = bytes.find_first_of(DIGITS, at);
        if (begin == bytes.npos) return;
        const size_t end = std::min(bytes.find_first_not_of(DIGITS, begin), bytes.size());
        bytes.replace(begin, end - begin, NUMBERS[Below(std::size(NUMBERS))]);
    }

    RandomSource _random;
};

}  // namespace

void Fuzz(std::vector<std::string> samples, const std::function<bool(const std::string&)>& read) {
    using Clock = std::chrono::steady_clock;
    const auto since = [](Clock::time_point start) {
        return std::chrono::duration<double>(Clock::now() - start).count();
    };
    const char* wanted = std::getenv("FUZZ_SECONDS");
    const double seconds = wanted ? std::atof(wanted) : 1;

    if (__sanitizer_set_death_callback) __sanitizer_set_death_callback(ShowFuzzInput);
    // Without FUZZ_SECONDS the seed is fixed, so ordinary runs begin with the same inputs; with
    // it, each run tries others.
    Damage damage(wanted ? std::uint64_t(Clock::now().time_since_epoch().count()) : 1);
    const size_t originals = samples.size();
    const auto start = Clock::now();
    while (since(start) < seconds && !testing::Test::HasFailure()) {
        fuzzInput = damage.Copy(samples);
        const auto readStart = Clock::now();
        const std::clock_t workBefore = std::clock();  // of all threads
        const bool taken = read(fuzzInput);
        EXPECT_LT(double(std::clock() - workBefore) / CLOCKS_PER_SEC, MOST_WORK);
        EXPECT_LT(since(readStart), LONGEST_READ);
        if (!taken) continue;
        if (samples.size() < MOST_SAMPLES) samples.push_back(fuzzInput);
        else samples[originals + damage.Below(MOST_SAMPLES - originals)] = fuzzInput;
    }
    if (testing::Test::HasFailure()) ShowFuzzInput();
    if (__sanitizer_set_death_callback) __sanitizer_set_death_callback(nullptr);
}
