# precompiled_header(<name> <header>...): headers that are parsed once for all targets that `precompile` them.
function(precompiled_header name)
  file(GENERATE OUTPUT ${CMAKE_CURRENT_BINARY_DIR}/${name}.cpp CONTENT "")
  add_library(${name} OBJECT ${CMAKE_CURRENT_BINARY_DIR}/${name}.cpp)
  # Never from ccache, which may return one from before a comment changed. No source could be built with it.
  set_target_properties(${name} PROPERTIES CXX_COMPILER_LAUNCHER "")
  target_precompile_headers(${name} PRIVATE ${ARGN})
  target_include_directories(${name} PRIVATE ${CMAKE_SOURCE_DIR}/src)
  target_link_libraries(${name} PRIVATE warnings)
endfunction()

# precompile(<target> <precompiled header>)
function(precompile target header)
  target_precompile_headers(${target} REUSE_FROM ${header})
endfunction()

set(STANDARD_HEADERS
  <algorithm> <array> <atomic> <chrono> <cmath> <concepts> <coroutine> <cstdint> <deque> <filesystem>
  <functional> <limits> <map> <memory> <mutex> <numbers> <optional> <set> <span> <stdexcept> <string>
  <string_view> <thread> <tuple> <unordered_map> <unordered_set> <utility> <variant> <vector>)
set(ENGINE_HEADERS
  <engine/core/Class.h> <engine/core/Clock.h> <engine/core/Event.h> <engine/core/Log.h> <engine/scene/App.h>
  <engine/scene/Behaviour.h> <engine/scene/SceneObject.h>)
set(CLIENT_HEADERS
  <config/Tables.h> <engine/animation/Curve.h> <engine/codecs/Text.h> <engine/graphics/Camera.h>
  <engine/lua/LuaTable.h> <engine/scene/Scene.h> <engine/ui/Graphic.h> <protocol/Common.h>)
precompiled_header(standard_headers ${STANDARD_HEADERS})
precompiled_header(engine_headers ${STANDARD_HEADERS} ${ENGINE_HEADERS})
precompiled_header(client_headers ${STANDARD_HEADERS} ${ENGINE_HEADERS} ${CLIENT_HEADERS})
target_link_libraries(client_headers PRIVATE engine config protocol)

# module(<name> <folder>... [RECURSIVE] [USES <target>...])
# A static library of every source in those folders of src/.
function(module name)
  cmake_parse_arguments(arg "RECURSIVE" "" "USES" ${ARGN})
  set(glob GLOB)
  if(arg_RECURSIVE)
    set(glob GLOB_RECURSE)
  endif()
  list(TRANSFORM arg_UNPARSED_ARGUMENTS REPLACE ".+" "${CMAKE_SOURCE_DIR}/src/\\0/*.cpp" OUTPUT_VARIABLE patterns)
  file(${glob} sources CONFIGURE_DEPENDS ${patterns})
  add_library(${name} STATIC ${sources})
  target_include_directories(${name} PUBLIC ${CMAKE_SOURCE_DIR}/src)
  target_link_libraries(${name} PRIVATE warnings)
  if(name MATCHES "^engine_(core|codecs|platform|scene)$")
    precompile(${name} standard_headers)
  elseif(name STREQUAL client)
    precompile(${name} client_headers)
  else()
    precompile(${name} engine_headers)
  endif()
  target_link_libraries(${name} PUBLIC ${arg_USES})
endfunction()

# tests(<folder> [ONE_BY_ONE] [USES <library>...] [NEEDS <target>...])
# One test program of every source in tests/<folder>, called like it: battle_replay_tests for battle/replay. It
# links what it USES; what it NEEDS is built before it.
# ctest knows it twice: as a whole with the label "program", which is the quick way to run all, and test by test
# with the label "case". Long tests run ONE_BY_ONE in either way, side by side, with the label "long".
function(tests folder)
  string(REPLACE / _ name ${folder}_tests)
  cmake_parse_arguments(arg "ONE_BY_ONE" "" "USES;NEEDS" ${ARGN})
  file(GLOB sources CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/tests/${folder}/*.cpp)
  add_executable(${name} ${sources})
  target_include_directories(${name} PRIVATE ${CMAKE_SOURCE_DIR}/tests)
  target_link_libraries(${name} PRIVATE warnings test_support ${arg_USES})
  precompile(${name} test_headers)
  if(arg_NEEDS)
    add_dependencies(${name} ${arg_NEEDS})
  endif()
  set(label long)
  if(NOT arg_ONE_BY_ONE)
    set(label case)
    add_test(NAME ${name} COMMAND ${name} --gtest_brief=1 WORKING_DIRECTORY ${CMAKE_SOURCE_DIR})
    set_tests_properties(${name} PROPERTIES LABELS program TIMEOUT 600)
  endif()
  gtest_discover_tests(${name} TEST_PREFIX ${name}. WORKING_DIRECTORY ${CMAKE_SOURCE_DIR} NO_PRETTY_VALUES
    DISCOVERY_MODE PRE_TEST DISCOVERY_TIMEOUT 60 PROPERTIES LABELS ${label} TIMEOUT 600)
endfunction()

# embed(<target> <array> <type> <include> <file>...)
# Puts files into the program as C++ texts: <type> <array>[] = {{"<name>", "<text>"}, ...}.
function(embed target array type include)
  set(entries "")
  foreach(file ${ARGN})
    set_property(DIRECTORY APPEND PROPERTY CMAKE_CONFIGURE_DEPENDS ${file})
    file(READ ${file} text)
    get_filename_component(name ${file} NAME)
    string(APPEND entries "{\"${name}\", R\"embedded(${text})embedded\"},\n")
  endforeach()
  set(source ${CMAKE_CURRENT_BINARY_DIR}/${array}.cpp)
  file(GENERATE OUTPUT ${source}
    CONTENT "#include \"${include}\"\nnamespace engine {\nconst ${type} ${array}[] = {\n${entries}};\n}\n")
  target_sources(${target} PRIVATE ${source})
endfunction()
