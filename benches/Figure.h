#pragma once

#include <benchmark/benchmark.h>

#include <string>

// A figure that has to hold. ./bench prints it beside its bound, and fails when it falls short.
//
//   static void ReadTable(benchmark::State& state) {
//       for (auto _ : state) benchmark::DoNotOptimize(Json::Parse(TABLE));
//   }
//   BENCHMARK(ReadTable);
//   static const Figure READING = Figure::AtMostMicroseconds("json table", "ReadTable", 9000);
//
// All benchmarks of a figure are measured in turns within one run, among them a piece of work whose cost is known
// (KnownWork.h), and the fastest turn of each counts. So a figure is the same while others use the machine.
class Figure {
public:
    static Figure AtMostMicroseconds(std::string name, std::string benchmark, double bound);
    static Figure TimesAsFast(std::string name, std::string benchmark, std::string asThisOne, double bound);
    // What the benchmark itself has put into state.counters[counter], such as a number of allocations.
    static Figure AtMost(std::string name, std::string benchmark, std::string counter, double bound);

    // Since the start, for such counters
    static long Allocations();  // of heap memory
    static long Flushes();      // for which a disk takes milliseconds, or many of them while others use it

private:
    Figure() = default;
};
