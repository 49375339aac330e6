# Compiler, linker and sanitizer settings for everything built here.

set(VARNMARK_SANITIZE "" CACHE STRING "Sanitizers, as -fsanitize= takes them")
option(VARNMARK_FUZZ "Build the libFuzzer targets" OFF)

find_program(CCACHE ccache)
if(CCACHE AND NOT CMAKE_CXX_COMPILER_LAUNCHER)
  # Without these two allowances ccache keeps nothing that uses a precompiled header.
  set(CMAKE_CXX_COMPILER_LAUNCHER env CCACHE_SLOPPINESS=pch_defines,time_macros ${CCACHE})
endif()

# Some libraries ask for it, and a precompiled header only fits sources with the same setting.
add_compile_options(-pthread)
# With the time of its making inside a precompiled header, ccache would never find again what is built with it.
add_compile_options("SHELL:-Xclang -fno-pch-timestamp")

find_program(MOLD mold)
if(MOLD AND NOT VARNMARK_FUZZ)
  add_link_options(-fuse-ld=mold)
endif()

if(VARNMARK_SANITIZE)
  add_compile_options(-fsanitize=${VARNMARK_SANITIZE} -fno-omit-frame-pointer -fno-sanitize-recover=undefined)
  add_link_options(-fsanitize=${VARNMARK_SANITIZE})
  if(VARNMARK_SANITIZE MATCHES address)
    # What the address sanitizer finds anyway isn't looked for twice: that saves a third of the compile time.
    add_compile_options(-fno-sanitize=null,alignment,object-size,vptr,function)
  endif()
  if(VARNMARK_SANITIZE MATCHES thread)
    add_compile_definitions(ASIO_DISABLE_FENCED_BLOCK)  # Asio's fences, which the sanitizer doesn't follow
  endif()
else()
  # Servers and strangers send what is read here: a write out of bounds ends the program.
  add_compile_options(-fstack-protector-strong -D_FORTIFY_SOURCE=2)
  add_link_options(-Wl,-z,now)
endif()
if(VARNMARK_FUZZ)
  add_compile_options(-fsanitize=fuzzer-no-link)
endif()

# Warnings for our own code; libraries' headers come in as system headers. They are errors in ./test alone: newer
# libraries may give more of them, and that shall keep nobody from playing.
if(VARNMARK_SANITIZE)
  set(as_errors -Werror)
endif()
add_library(warnings INTERFACE)
target_compile_options(warnings INTERFACE
  -Wall -Wextra ${as_errors} -Woverloaded-virtual -Wsuggest-override -Wno-missing-field-initializers
  -Wno-unused-private-field  # classes keep fields that only templates and scripts know
  -Wno-deprecated-declarations)  # the std::stable_sort of Debian 12 uses one
