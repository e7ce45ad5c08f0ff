# One way to build every room: room_library, room_program and room_test (NAME SOURCES … LINK …).

# Precompiled headers are named by their place in the build folder and known to ccache by their checksum, so that another
# clone or build folder finds everything in the cache. precompile(NAME HEADER [FLAGS …] [AFTER targets…]) makes NAME.pch; the
# flags are those of whoever uses it.
find_package(GTest REQUIRED)
get_directory_property(everywhere COMPILE_OPTIONS)
string(TOUPPER "${CMAKE_BUILD_TYPE}" type)
separate_arguments(everyFlag UNIX_COMMAND "${CMAKE_CXX_FLAGS} ${CMAKE_CXX_FLAGS_${type}}")
file(RELATIVE_PATH above ${CMAKE_BINARY_DIR} ${CMAKE_SOURCE_DIR}/.)
list(APPEND everyFlag -std=c++20 ${everywhere} -I${above} -Igenerated)
function(precompile name header)
    cmake_parse_arguments(P "" "" "FLAGS;AFTER" ${ARGN})
    file(COPY_FILE ${CMAKE_CURRENT_SOURCE_DIR}/${header} ${CMAKE_BINARY_DIR}/${name}.h ONLY_IF_DIFFERENT)
    set_property(DIRECTORY APPEND PROPERTY CMAKE_CONFIGURE_DEPENDS ${CMAKE_CURRENT_SOURCE_DIR}/${header})
    set(compile ${CMAKE_CXX_COMPILER} ${everyFlag} ${P_FLAGS} -x c++-header ${name}.h)
    cmake_policy(PUSH)
    cmake_policy(SET CMP0116 OLD)  # what it depends on is told from the build folder, whatever room asks for it
    add_custom_command(OUTPUT ${CMAKE_BINARY_DIR}/${name}.pch
        COMMAND ${CMAKE_SOURCE_DIR}/cmake/compile ${compile} -Xclang -fno-pch-timestamp -fpch-instantiate-templates
            -MD -MF ${name}.d -MT ${name}.pch -o ${name}.pch
        COMMAND sh -c [["$@" -E -P | sha256sum > "$0.pch.sum"]] ${name} ${compile}
        DEPFILE ${CMAKE_BINARY_DIR}/${name}.d DEPENDS ${CMAKE_BINARY_DIR}/${name}.h ${P_AFTER}
        WORKING_DIRECTORY ${CMAKE_BINARY_DIR} COMMENT "Headers of ${name}" VERBATIM)
    cmake_policy(POP)
    add_custom_target(make_${name} DEPENDS ${CMAKE_BINARY_DIR}/${name}.pch)
endfunction()
function(use_precompiled target name)
    target_compile_options(${target} PRIVATE -include-pch ${name}.pch)
    add_dependencies(${target} make_${name})
endfunction()
# Standard headers only: a change in the project never rebuilds them.
precompile(pch cmake/pch.h)
precompile(test_pch cmake/test_pch.h FLAGS -O0 -DGTEST_HAS_PTHREAD=1)  # most of what a test costs is to compile it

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
    use_precompiled(${name} pch)
    target_include_directories(${name} PUBLIC ${CMAKE_SOURCE_DIR})
    target_link_libraries(${name} PUBLIC ${R_LINK} PRIVATE ${R_PRIVATE_LINK})
endfunction()

function(room_program name)
    cmake_parse_arguments(R "" "PCH" "SOURCES;LINK" ${ARGN})
    if(NOT R_PCH)
        set(R_PCH pch)
    endif()
    add_executable(${name} ${R_SOURCES})
    use_precompiled(${name} ${R_PCH})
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

# Where data and art are while the game is not installed: #include "roots.h" and link `roots`. Nothing else may name a folder
# of this clone, or ccache would know nothing in the next one.
file(CONFIGURE OUTPUT ${CMAKE_BINARY_DIR}/generated/roots.h CONTENT "#pragma once
extern const char* const SOURCE_ROOT;
extern const char* const ASSETS_ROOT;
")
file(CONFIGURE OUTPUT ${CMAKE_BINARY_DIR}/generated/roots.cpp CONTENT "#include \"roots.h\"
const char* const SOURCE_ROOT = \"${CMAKE_SOURCE_DIR}\";
const char* const ASSETS_ROOT = \"${ASSETS_DIR}\";
")
add_library(roots STATIC ${CMAKE_BINARY_DIR}/generated/roots.cpp)
target_include_directories(roots PUBLIC ${CMAKE_BINARY_DIR}/generated)
