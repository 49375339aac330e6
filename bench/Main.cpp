/*
 * Runs the registered benchmarks once the allocator is set up; an unrecognized argument ends the
 * program with 1.
 */
#include <benchmark/benchmark.h>

#include "engine/core/Allocator.h"

int main(int argc, char** argv) {
  engine::ConfigureAllocator();
  benchmark::Initialize(&argc, argv);
  if (benchmark::ReportUnrecognizedArguments(argc, argv)) return 1;
  benchmark::RunSpecifiedBenchmarks();
  benchmark::Shutdown();
}
