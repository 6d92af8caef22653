#include <sys/syscall.h>
#include <unistd.h>

#include <algorithm>
#include <atomic>
#include <cstdio>
#include <cstdlib>
#include <functional>
#include <limits>
#include <map>
#include <new>
#include <utility>
#include <vector>

#include "Figure.h"
#include "KnownWork.h"
#include "core/logging/Terminal.h"
#include "engine/files/Files.h"

namespace {

struct Measured {
    double microseconds = std::numeric_limits<double>::infinity();
    std::map<std::string, double> counters;
};

struct Results : std::map<std::string, Measured> {
    // As on a free machine: the known work was measured in between.
    double MicrosecondsOf(const std::string& benchmark) {
        return at(benchmark).microseconds / at(KnownWork::BENCHMARK).microseconds * KnownWork::USUAL_MICROSECONDS;
    }
};

struct Row {
    std::string name;
    std::vector<std::string> benchmarks;
    std::string unit;
    double bound;
    bool isUpperBound;
    std::function<double(Results& results)> value;
};

std::vector<Row>& Rows() {
    static std::vector<Row> rows;
    return rows;
}

// Why a run has ended early, or null. The library has renamed what tells it.
template <class Run> const std::string* ErrorOf(const Run& run) {
    if constexpr (requires { run.skipped; }) return run.skipped ? &run.skip_message : nullptr;
    else return run.error_occurred ? &run.error_message : nullptr;
}

// Keeps the fastest turn of each benchmark; prints only what went wrong.
class FastestTurns : public benchmark::BenchmarkReporter {
public:
    Results results;

    bool ReportContext(const Context&) override { return true; }

    void ReportRuns(const std::vector<Run>& runs) override {
        for (const Run& run : runs) {
            const std::string* error = ErrorOf(run);
            if (error) std::printf("%s: %s\n", run.run_name.function_name.c_str(), error->c_str());
            if (error || run.run_type != Run::RT_Iteration) continue;
            Measured& measured = results[run.run_name.function_name];
            const double microseconds = run.cpu_accumulated_time / double(run.iterations) * 1e6;
            measured.microseconds = std::min(measured.microseconds, microseconds);
            for (const auto& [name, counter] : run.counters) measured.counters[name] = counter.value;
        }
    }
};

}  // namespace

Figure Figure::AtMostMicroseconds(std::string name, std::string benchmark, double bound) {
    Rows().push_back(
        {name, {benchmark}, "µs", bound, true, [=](Results& results) { return results.MicrosecondsOf(benchmark); }});
    return {};
}

Figure Figure::TimesAsFast(std::string name, std::string benchmark, std::string asThisOne, double bound) {
    Rows().push_back(
        {name, {benchmark, asThisOne}, "times as fast as " + asThisOne, bound, false, [=](Results& results) {
             return results.at(asThisOne).microseconds / results.at(benchmark).microseconds;
         }});
    return {};
}

Figure Figure::AtMost(std::string name, std::string benchmark, std::string counter, double bound) {
    Rows().push_back({name, {benchmark}, counter, bound, true, [=](Results& results) {
                          return results.at(benchmark).counters.at(counter);
                      }});
    return {};
}

static long allocations = 0;

long Figure::Allocations() { return allocations; }

void* operator new(size_t size) {
    ++allocations;
    if (void* memory = std::malloc(size)) return memory;
    throw std::bad_alloc();
}
void operator delete(void* memory) noexcept { std::free(memory); }
void operator delete(void* memory, size_t) noexcept { std::free(memory); }

static std::atomic<long> flushes = 0;

long Figure::Flushes() { return flushes; }

extern "C" int fsync(int file) {
    ++flushes;
    return int(syscall(SYS_fsync, file));
}

int main(int argc, char** argv) {
    if (argc == 2 && std::string(argv[1]) == "--list") {
        std::string last;
        for (const Row& row : Rows())
            if (std::exchange(last, row.name) != row.name) std::printf("%s\n", row.name.c_str());
        return 0;
    }
    std::vector<Row> chosen;
    std::string filter = "^(" + std::string(KnownWork::BENCHMARK);
    for (const Row& row : Rows()) {
        const auto isMeant = [&](const std::string& name) { return row.name.starts_with(name); };
        if (argc > 1 && std::none_of(argv + 1, argv + argc, isMeant)) continue;
        chosen.push_back(row);
        for (const std::string& benchmark : row.benchmarks) filter += "|" + benchmark;
    }
    if (chosen.empty()) {
        std::printf("No figure of this name. There are:\n");
        for (const Row& row : Rows()) std::printf("  %s\n", row.name.c_str());
        return 2;
    }

    filter = "--benchmark_filter=" + filter + ")(/.*)?$";
    std::string repetitions = "--benchmark_repetitions=9", shortTurns = "--benchmark_min_time=0.1",
                inTurns = "--benchmark_enable_random_interleaving=true";
    char* options[] = {argv[0], filter.data(), repetitions.data(), shortTurns.data(), inTurns.data(), nullptr};
    int count = 5;
    benchmark::Initialize(&count, options);
    FastestTurns reporter;
    const std::string saves = Files::TemporaryFolder() + "/benches " + std::to_string(getpid());
    Files::UseSaveFolder(saves);
    Terminal::ShowOnlyTroubles();
    benchmark::RunSpecifiedBenchmarks(&reporter);
    Files::RemoveFolder(saves);

    bool allHold = true;
    for (const Row& row : chosen) {
        const bool isMeasured = std::all_of(row.benchmarks.begin(), row.benchmarks.end(),
                                            [&](const std::string& name) { return reporter.results.count(name); });
        if (!isMeasured) {
            std::printf("%-24s was not measured\n", row.name.c_str());
            allHold = false;
            continue;
        }
        const double value = row.value(reporter.results);
        const bool holds = row.isUpperBound ? value <= row.bound : value >= row.bound;
        allHold = allHold && holds;
        std::printf("%-24s %10.2f %s (at %s %g)%s\n", row.name.c_str(), value, row.unit.c_str(),
                    row.isUpperBound ? "most" : "least", row.bound, holds ? "" : "   FALLS SHORT");
    }
    return allHold ? 0 : 1;
}
