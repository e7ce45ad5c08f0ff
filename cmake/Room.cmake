# One way to build every room: room_library, room_program and room_test (NAME SOURCES … LINK …).

# Standard headers only: a change in the project never rebuilds it. Named by its place in the build folder and known to
# ccache by its checksum, so that another clone or build folder finds everything in the cache.
find_package(GTest REQUIRED)
get_directory_property(everywhere COMPILE_OPTIONS)
string(TOUPPER "${CMAKE_BUILD_TYPE}" type)
separate_arguments(flags UNIX_COMMAND "${CMAKE_CXX_FLAGS} ${CMAKE_CXX_FLAGS_${type}}")
list(APPEND flags -std=c++20 ${everywhere})
foreach(pch pch test_pch)
    set(own)
    if(pch STREQUAL test_pch)
        set(own -O0 -DGTEST_HAS_PTHREAD=1)  # most of what a test costs is to compile it
    endif()
    file(COPY_FILE ${CMAKE_SOURCE_DIR}/cmake/${pch}.h ${CMAKE_BINARY_DIR}/${pch}.h ONLY_IF_DIFFERENT)
    set_property(DIRECTORY APPEND PROPERTY CMAKE_CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/cmake/${pch}.h)
    set(compile ${CMAKE_CXX_COMPILER} ${flags} ${own} -x c++-header ${pch}.h)
    add_custom_command(OUTPUT ${CMAKE_BINARY_DIR}/${pch}.pch
        COMMAND ${compile} -Xclang -fno-pch-timestamp -fpch-instantiate-templates
            -MD -MF ${pch}.d -MT ${pch}.pch -o ${pch}.pch
        COMMAND sh -c [[("$@" -E; echo "$@") | sha256sum > "$0.pch.sum"]] ${pch} ${compile}
        DEPFILE ${CMAKE_BINARY_DIR}/${pch}.d DEPENDS ${CMAKE_BINARY_DIR}/${pch}.h WORKING_DIRECTORY ${CMAKE_BINARY_DIR} COMMENT "Standard headers" VERBATIM)
    add_custom_target(make_${pch} DEPENDS ${CMAKE_BINARY_DIR}/${pch}.pch)
endforeach()
function(standard_headers target pch)
    target_compile_options(${target} PRIVATE -include-pch ${pch}.pch)
    add_dependencies(${target} make_${pch})
endfunction()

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
    standard_headers(${name} pch)
    target_include_directories(${name} PUBLIC ${CMAKE_SOURCE_DIR})
    target_link_libraries(${name} PUBLIC ${R_LINK} PRIVATE ${R_PRIVATE_LINK})
endfunction()

function(room_program name)
    cmake_parse_arguments(R "" "PCH" "SOURCES;LINK" ${ARGN})
    if(NOT R_PCH)
        set(R_PCH pch)
    endif()
    add_executable(${name} ${R_SOURCES})
    standard_headers(${name} ${R_PCH})
    target_include_directories(${name} PRIVATE ${CMAKE_SOURCE_DIR})
    target_link_libraries(${name} PRIVATE ${R_LINK})
endfunction()

# A test program of a room; ctest runs it as a whole, or in so many SHARDS side by side.
function(room_test name)
    cmake_parse_arguments(R "" "SHARDS" "SOURCES;LINK" ${ARGN})
    room_program(${name} PCH test_pch SOURCES ${R_SOURCES} LINK ${R_LINK} GTest::gtest_main)
    target_compile_options(${name} PRIVATE -O0)
    if(NOT R_SHARDS)
        add_test(NAME ${name} COMMAND ${name})
        set_tests_properties(${name} PROPERTIES WORKING_DIRECTORY ${CMAKE_SOURCE_DIR})
        return()
    endif()
    foreach(shard RANGE 1 ${R_SHARDS})
        math(EXPR index "${shard} - 1")
        add_test(NAME ${name}-${shard} COMMAND ${name})
        set_tests_properties(${name}-${shard} PROPERTIES WORKING_DIRECTORY ${CMAKE_SOURCE_DIR}
            ENVIRONMENT "GTEST_TOTAL_SHARDS=${R_SHARDS};GTEST_SHARD_INDEX=${index}")
    endforeach()
endfunction()

# Where data and art are while the game is not installed: #include "roots.h".
file(CONFIGURE OUTPUT ${CMAKE_BINARY_DIR}/generated/roots.h CONTENT "#pragma once
#define SOURCE_ROOT \"${CMAKE_SOURCE_DIR}\"
#define ASSETS_ROOT \"${ASSETS_DIR}\"
")
