# The client: everything below gamecore/ but its messages and tables. A new folder is found by itself, and as an object
# library nothing that registers itself gets lost on the way.
set(LEAVE_OUT "" CACHE STRING "regular expression of sources to build without, while somebody is still writing them")
file(GLOB_RECURSE sources CONFIGURE_DEPENDS *.cpp)
if(LEAVE_OUT)
    list(FILTER sources EXCLUDE REGEX "${LEAVE_OUT}")
endif()
list(FILTER sources EXCLUDE REGEX "/gamecore/(proto|config/auto|config/[^/]*\\.cpp|main\\.cpp)")
set(tests ${sources})
list(FILTER tests INCLUDE REGEX "Test\\.cpp$")
list(FILTER sources EXCLUDE REGEX "Test\\.cpp$")

if(NOT TARGET libpugixml)
    system_library(libpugixml pugixml)
endif()
system_library(ziparchive libzip)
add_library(gamecore OBJECT ${sources})
precompile(game_pch pch.h AFTER proto_headers)  # what half of all views include and nobody changes
use_precompiled(gamecore game_pch)
target_include_directories(gamecore PUBLIC ${CMAKE_SOURCE_DIR})
target_link_libraries(gamecore PUBLIC engine vuzivu proto config libpugixml ziparchive)

if(EXISTS ${CMAKE_CURRENT_SOURCE_DIR}/main.cpp)
    room_program(client SOURCES main.cpp LINK gamecore)
endif()
if(tests)
    # the client that tests play with is compiled here, beside the objects it starts
    list(APPEND tests ${CMAKE_SOURCE_DIR}/tests/harness/TestClient.cpp ${CMAKE_SOURCE_DIR}/tests/harness/Arrival.cpp)
    room_test(gamecore_tests SHARDS 8 SOURCES ${tests} LINK gamecore harness)
endif()
