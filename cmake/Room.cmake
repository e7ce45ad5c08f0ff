# One way to build every room: room_library, room_program and room_test (NAME SOURCES … LINK …).

# Standard headers only: a change in the project never rebuilds it.
file(CONFIGURE OUTPUT ${CMAKE_BINARY_DIR}/pch_anchor.cpp CONTENT "// anchors the shared precompiled header\n")
find_package(GTest REQUIRED)
foreach(pch pch test_pch)
    add_library(${pch} OBJECT ${CMAKE_BINARY_DIR}/pch_anchor.cpp)
    target_precompile_headers(${pch} PRIVATE
        <algorithm> <any> <array> <charconv> <chrono> <cmath> <cstdint> <cstring> <deque> <functional> <map> <memory>
        <optional> <set> <span> <sstream> <string> <string_view> <tuple> <unordered_map> <unordered_set> <utility>
        <variant> <vector>)
endforeach()
target_link_libraries(test_pch PRIVATE GTest::gtest)
target_precompile_headers(test_pch PRIVATE <gtest/gtest.h>)
target_compile_options(test_pch PRIVATE -O0)  # most of what a test costs is to compile it

# system_library(NAME pkg-config modules…): headers and libraries only. Their -D flags would make the compiler refuse the
# shared precompiled header.
find_package(PkgConfig REQUIRED)
function(system_library name)
    pkg_check_modules(${name}_pkg REQUIRED ${ARGN})
    add_library(${name} INTERFACE)
    target_include_directories(${name} SYSTEM INTERFACE ${${name}_pkg_INCLUDE_DIRS})
    target_link_directories(${name} INTERFACE ${${name}_pkg_LIBRARY_DIRS})
    target_link_libraries(${name} INTERFACE ${${name}_pkg_LIBRARIES})
endfunction()

function(room_library name)
    cmake_parse_arguments(R "" "" "SOURCES;LINK;PRIVATE_LINK" ${ARGN})
    add_library(${name} STATIC ${R_SOURCES})
    target_precompile_headers(${name} REUSE_FROM pch)
    target_include_directories(${name} PUBLIC ${CMAKE_SOURCE_DIR})
    target_link_libraries(${name} PUBLIC ${R_LINK} PRIVATE ${R_PRIVATE_LINK})
endfunction()

function(room_program name)
    cmake_parse_arguments(R "" "PCH" "SOURCES;LINK" ${ARGN})
    if(NOT R_PCH)
        set(R_PCH pch)
    endif()
    add_executable(${name} ${R_SOURCES})
    target_precompile_headers(${name} REUSE_FROM ${R_PCH})
    target_include_directories(${name} PRIVATE ${CMAKE_SOURCE_DIR})
    target_link_libraries(${name} PRIVATE ${R_LINK})
endfunction()

# A test program of a room; ctest runs it as a whole.
function(room_test name)
    cmake_parse_arguments(R "" "" "SOURCES;LINK" ${ARGN})
    room_program(${name} PCH test_pch SOURCES ${R_SOURCES} LINK ${R_LINK} GTest::gtest_main)
    target_compile_options(${name} PRIVATE -O0)
    add_test(NAME ${name} COMMAND ${name})
    set_tests_properties(${name} PROPERTIES WORKING_DIRECTORY ${CMAKE_SOURCE_DIR})
endfunction()

# Where data and art are while the game is not installed: #include "roots.h".
file(CONFIGURE OUTPUT ${CMAKE_BINARY_DIR}/generated/roots.h CONTENT "#pragma once
#define SOURCE_ROOT \"${CMAKE_SOURCE_DIR}\"
#define ASSETS_ROOT \"${ASSETS_DIR}\"
")
