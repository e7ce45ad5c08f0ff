# What makes builds fast: ccache and mold where present, and only the warnings that help.
set(launcher ${CMAKE_SOURCE_DIR}/cmake/compile)
find_program(CCACHE ccache)
if(CCACHE)
    # A header that is edited while it is compiled must not be kept as if the object knew its new text: ccache sees that by
    # the times of the headers.
    list(APPEND launcher /usr/bin/env CCACHE_SLOPPINESS=pch_defines,time_macros
        CCACHE_BASEDIR=${CMAKE_SOURCE_DIR} CCACHE_NOHASHDIR=1 CCACHE_PCH_EXTSUM=1 CCACHE_INODECACHE=1 CCACHE_DEPEND=1
        CCACHE_MAXSIZE=20G ${CCACHE})
endif()
set(CMAKE_CXX_COMPILER_LAUNCHER ${launcher})
set(CMAKE_C_COMPILER_LAUNCHER ${launcher})
find_program(MOLD mold)
if(MOLD)
    add_link_options(-fuse-ld=mold)
endif()
# numbers from a server may lie at the edge of their type: sums of them wrap
add_compile_options(-Wall -Wextra -Wno-missing-field-initializers -Wno-deprecated-declarations -fwrapv)
if(SANITIZE)
    add_compile_options(-fsanitize=address,undefined -fno-sanitize-recover=undefined -fno-omit-frame-pointer)
    add_link_options(-fsanitize=address,undefined)
endif()
