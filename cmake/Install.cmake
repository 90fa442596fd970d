# The game finds its files beside itself, so they are installed together, and a link leads there from the path.
set(GAME_FOLDER lib/brinvale)
install(TARGETS brinvale DESTINATION ${GAME_FOLDER})
install(FILES ${CMAKE_BINARY_DIR}/settings.json ${CMAKE_BINARY_DIR}/outer-ui.zip ${CMAKE_BINARY_DIR}/localizations.zip
        DESTINATION ${GAME_FOLDER})
install(DIRECTORY ${CMAKE_BINARY_DIR}/demo ${CMAKE_BINARY_DIR}/fonts ${CMAKE_BINARY_DIR}/hashed_files
        DESTINATION ${GAME_FOLDER})
install(FILES content/desktop/brinvale.svg DESTINATION share/icons/hicolor/scalable/apps)

# The prefix is known only when installing.
install(CODE "set(GAME_FOLDER ${GAME_FOLDER})
              set(ENTRY \"${CMAKE_SOURCE_DIR}/content/desktop/brinvale.desktop\")")
install(CODE [[
    cmake_path(ABSOLUTE_PATH CMAKE_INSTALL_PREFIX OUTPUT_VARIABLE prefix)
    set(PROGRAM ${prefix}/bin/brinvale)
    set(link $ENV{DESTDIR}${PROGRAM})
    set(entry $ENV{DESTDIR}${prefix}/share/applications/brinvale.desktop)
    file(MAKE_DIRECTORY $ENV{DESTDIR}${prefix}/bin)
    file(CREATE_LINK ../${GAME_FOLDER}/brinvale ${link} SYMBOLIC)
    configure_file(${ENTRY} ${entry} @ONLY)
    list(APPEND CMAKE_INSTALL_MANIFEST_FILES ${PROGRAM} ${prefix}/share/applications/brinvale.desktop)
]])
