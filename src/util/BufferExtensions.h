#pragma once

#include <algorithm>
#include <span>
#include <stdexcept>
#include <string>
#include <vector>

// Copies the first elements between an array, which may be missing, and a buffer that background jobs use.
// Nothing in the client uses it.
struct BufferExtensions {
  template <class T>
  static void CopyFromFastRealSize(std::span<T> nativeArray, const std::vector<T>* array, int RealSize) {
    if (!array) throw std::invalid_argument("array is null");
    Check(nativeArray.size(), RealSize, "nativeArrayis shorter than");
    Check(array->size(), RealSize, "array is shorter than ");
    std::copy_n(array->begin(), RealSize, nativeArray.begin());
  }
  template <class T>
  static void CopyToFastRealSize(std::span<const T> nativeArray, std::vector<T>* array, int RealSize) {
    if (!array) throw std::invalid_argument("array is null");
    Check(array->size(), RealSize, "array is shorter than ");
    Check(nativeArray.size(), RealSize, "nativeArrayis shorter than");
    std::copy_n(nativeArray.begin(), RealSize, array->begin());
  }

 private:
  static void Check(size_t size, int needed, const char* complaint) {
    if (static_cast<int>(size) < needed) throw std::out_of_range(complaint + std::to_string(needed));
  }
};
