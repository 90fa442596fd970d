# room(name [FOLDER folder] [MAY_INCLUDE rooms…] [LIBRARIES libraries…])
#
# A room is a library made of all sources below its folder. Others include its files as "name/File.h". Each room's
# headers are offered through a folder of their own, so an include that the plan doesn't allow doesn't compile.
function(room name)
    cmake_parse_arguments(ROOM "" "FOLDER" "MAY_INCLUDE;LIBRARIES" ${ARGN})
    if(NOT ROOM_FOLDER)
        set(ROOM_FOLDER src/${name})
    endif()
    set(offer ${CMAKE_BINARY_DIR}/rooms/${name})
    file(MAKE_DIRECTORY ${offer} ${CMAKE_SOURCE_DIR}/${ROOM_FOLDER})
    file(CREATE_LINK ${CMAKE_SOURCE_DIR}/${ROOM_FOLDER} ${offer}/${name} SYMBOLIC)

    file(GLOB_RECURSE sources CONFIGURE_DEPENDS ${ROOM_FOLDER}/*.cpp)
    list(FILTER sources EXCLUDE REGEX "/main\\.cpp$")
    if(sources)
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
