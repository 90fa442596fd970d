# Every feature enters its windows in a file of its own, TavernWindows.cpp with addTavernWindows(). The list of their
# calls is written here, so there is no file that all features edit and nothing that registers itself before main.
file(GLOB_RECURSE files CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/src/client/ui/control/*Windows.cpp)
set(declarations "")
set(calls "")
foreach(file ${files})
    cmake_path(GET file STEM feature)
    string(APPEND declarations "void add${feature}(WindowTable& table);\n")
    string(APPEND calls "    add${feature}(table);\n")
endforeach()
file(CONFIGURE OUTPUT ${CMAKE_BINARY_DIR}/AllWindows.cpp CONTENT "namespace brinvale {
class WindowTable;
${declarations}
void addAllWindows([[maybe_unused]] WindowTable& table) {
${calls}}
}
")
target_sources(windows PRIVATE ${CMAKE_BINARY_DIR}/AllWindows.cpp)
