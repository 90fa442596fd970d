# room(name [BELOW root] [FOLDERS folders…] [ALONE sources…] [MAY_INCLUDE rooms…] [LIBRARIES libraries…])
#
# A room is a library made of all sources in its folders: the one of its name below src, unless it says otherwise. Others
# include its files as "folder/File.h". Each room's headers are offered through a place of their own, so an include that
# the plan doesn't allow doesn't compile.
#
# A source that stands alone is no part of a unit, so a program can be linked with another in its place.
function(room name)
    cmake_parse_arguments(ROOM "" "BELOW" "FOLDERS;ALONE;MAY_INCLUDE;LIBRARIES" ${ARGN})
    if(NOT ROOM_BELOW)
        set(ROOM_BELOW src)
    endif()
    if(NOT ROOM_FOLDERS)
        set(ROOM_FOLDERS ${name})
    endif()
    set(offer ${CMAKE_BINARY_DIR}/rooms/${name})
    set(sources)
    foreach(folder ${ROOM_FOLDERS})
        cmake_path(SET path NORMALIZE ${CMAKE_SOURCE_DIR}/${ROOM_BELOW}/${folder})
        cmake_path(GET folder PARENT_PATH parent)
        file(MAKE_DIRECTORY ${offer}/${parent} ${path})
        file(CREATE_LINK ${path} ${offer}/${folder} SYMBOLIC)
        file(GLOB_RECURSE found CONFIGURE_DEPENDS ${path}/*.cpp)
        list(APPEND sources ${found})
    endforeach()
    list(FILTER sources EXCLUDE REGEX "/main\\.cpp$")
    if(sources)
        list(TRANSFORM ROOM_ALONE PREPEND ${CMAKE_SOURCE_DIR}/${ROOM_BELOW}/)
        list(REMOVE_ITEM sources ${ROOM_ALONE})
        units(sources ${sources})
        list(APPEND sources ${ROOM_ALONE})
        add_library(${name} STATIC ${sources})
        target_include_directories(${name} PUBLIC ${offer})
        target_link_libraries(${name} PUBLIC ${ROOM_MAY_INCLUDE} ${ROOM_LIBRARIES})
        precompile(${name} room-headers "${ROOM_HEADERS}")
    else()
        add_library(${name} INTERFACE)
        target_include_directories(${name} INTERFACE ${offer})
        target_link_libraries(${name} INTERFACE ${ROOM_MAY_INCLUDE} ${ROOM_LIBRARIES})
    endif()
endfunction()

# precompile(target shared headers [libraries…]) lets a target use the precompiled header that all targets of its kind share;
# the first one to ask brings it into being. Only system headers: naming no path, the result is the same in every checkout.
set(ROOM_HEADERS
    <algorithm> <array> <chrono> <cmath> <cstdint> <deque> <functional> <list> <map> <memory> <optional> <set>
    <source_location> <span> <stdexcept> <string> <string_view> <unordered_map> <utility> <variant> <vector>)

function(precompile target shared headers)
    if(NOT TARGET ${shared})
        file(GENERATE OUTPUT ${CMAKE_BINARY_DIR}/${shared}.cpp CONTENT "// Gives the shared precompiled header a home.\n")
        add_library(${shared} OBJECT ${CMAKE_BINARY_DIR}/${shared}.cpp)
        target_link_libraries(${shared} PRIVATE ${ARGN})
        target_precompile_headers(${shared} PRIVATE ${headers})
    endif()
    target_precompile_headers(${target} REUSE_FROM ${shared})
endfunction()
