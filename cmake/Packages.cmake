# The libraries, all from Debian (packages.txt). Each becomes an imported target named lib::<name>.

# Conda, Homebrew and the like have packages and a pkg-config of their own, and the environment leads to them.
set(CMAKE_FIND_USE_SYSTEM_ENVIRONMENT_PATH OFF)
set(PKG_CONFIG_EXECUTABLE /usr/bin/pkg-config)
if(NOT CMAKE_CROSSCOMPILING)  # which needs these to find the other machine's packages
  unset(ENV{CMAKE_PREFIX_PATH})
  unset(ENV{PKG_CONFIG_PATH})
  unset(ENV{PKG_CONFIG_LIBDIR})
endif()
find_package(PkgConfig REQUIRED)
find_package(Threads REQUIRED)
find_package(meshoptimizer REQUIRED)

function(library name)
  pkg_check_modules(${name} REQUIRED IMPORTED_TARGET GLOBAL ${ARGN})
  add_library(lib::${name} ALIAS PkgConfig::${name})
endfunction()

library(sdl sdl2)
library(gl epoxy)
library(freetype freetype2)
library(harfbuzz harfbuzz)
library(icu icu-uc)
library(png libpng)
library(jpeg libjpeg)
library(gltf tinygltf)
library(openal openal)
library(sndfile sndfile)
library(video libavformat libavcodec libswscale libswresample libavutil)
library(curl libcurl)
library(luajit luajit)
# Libraries for scripts, as static archives. Their package files ask for another Lua, so they are found by name.
find_library(LUA_SOCKET NAMES liblua5.1-socket.a REQUIRED)
find_library(LUA_MIME NAMES liblua5.1-mime.a REQUIRED)
find_library(LUA_CJSON NAMES liblua5.1-cjson.a REQUIRED)
add_library(lib::lua_modules INTERFACE IMPORTED GLOBAL)
target_link_libraries(lib::lua_modules INTERFACE
  ${LUA_SOCKET} ${LUA_MIME} ${LUA_CJSON} PkgConfig::luajit)
library(protobuf protobuf)
library(sqlite sqlite3)
library(zip libzip)
library(crypto libcrypto)
library(ssl openssl)
library(zlib zlib)
library(brotli libbrotlidec libbrotlienc)
library(httplib cpp-httplib)

find_program(PROTOC protoc REQUIRED)
