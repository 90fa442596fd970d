# cmake -DFROM=folder -DTO=folder -P Package.cmake
#
# Lays the files of one folder into the other under the names that the content server gives them, and lists those names
# in "_filelist". The game reads what is listed there in place of downloading it.
file(REMOVE_RECURSE ${TO})
file(MAKE_DIRECTORY ${TO})
file(GLOB_RECURSE files ${FROM}/*)
foreach(file ${files})
    file(MD5 ${file} hash)
    cmake_path(GET file EXTENSION LAST_ONLY extension)
    file(COPY_FILE ${file} ${TO}/${hash}${extension})
    list(APPEND names ${hash}${extension})
endforeach()
list(REMOVE_DUPLICATES names)
list(JOIN names "," list)
file(WRITE ${TO}/_filelist "${list}")
