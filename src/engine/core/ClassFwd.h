#pragma once

// All that a header needs to declare its class's Describe; see Class.h.
namespace engine {

template <class T>
class Class;
class ClassInfo;
class EnumInfo;

}  // namespace engine
