# How everything is compiled. The server computes the same figures as we do, so reals stay as written:
# no fast-math and no contraction.
set(CMAKE_CXX_STANDARD 20)
set(CMAKE_CXX_STANDARD_REQUIRED ON)
set(CMAKE_CXX_EXTENSIONS OFF)
set(CMAKE_EXPORT_COMPILE_COMMANDS ON)

add_compile_options(-Wall -Wextra -Wno-missing-field-initializers -Wno-subobject-linkage -Wno-maybe-uninitialized
                    -ffp-contract=off -fpch-preprocess)

# Some libraries ask for this one; defined everywhere, it leaves the precompiled headers good for all.
add_compile_definitions(_REENTRANT)

if(BRINVALE_CHECK)
    add_compile_options(-Werror -O1 -g1 -fno-omit-frame-pointer -fsanitize=address,undefined -fno-sanitize-recover=undefined)
    # These four cost a third of the compiling, and the address sanitizer stops at a null or wild access anyway.
    add_compile_options(-fno-sanitize=null,alignment,pointer-overflow,object-size)
    add_link_options(-fsanitize=address,undefined -no-pie)
else()
    # With full optimisation, GCC 12 suspects its own joined strings.
    add_compile_options(-Wno-restrict -Wno-stringop-overflow -Wno-array-bounds)
endif()

# A room's library only names its objects. The linker is the system's own: LLD 14 writes a wrong unwinding table where an
# empty function shares a real one's address, and an exception that passes there ends the program.
set(CMAKE_CXX_ARCHIVE_CREATE "<CMAKE_AR> qcT <TARGET> <OBJECTS>")
set(CMAKE_CXX_ARCHIVE_APPEND "<CMAKE_AR> qT <TARGET> <OBJECTS>")
set(CMAKE_CXX_ARCHIVE_FINISH "")

# Paths below the checkout are hashed relative to it, so a second checkout reuses the first one's objects.
find_program(CCACHE ccache)
if(CCACHE)
    set(CMAKE_CXX_COMPILER_LAUNCHER
        ${CMAKE_COMMAND} -E env
        CCACHE_BASEDIR=${CMAKE_SOURCE_DIR}
        CCACHE_NOHASHDIR=1
        CCACHE_INODECACHE=1
        CCACHE_SLOPPINESS=pch_defines,time_macros,include_file_mtime,include_file_ctime
        ${CCACHE})
endif()
