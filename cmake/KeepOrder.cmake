# Stops the build at a file that includes a room to which its own does not lead. All rooms have src/ as include path,
# so the compiler would accept it. Rooms.cmake gives the FOLDER of the room and the rooms that are ALLOWED.
string(REPLACE ";" "|" allowed "${ALLOWED}")
file(GLOB_RECURSE sources ${FOLDER}/*.cpp ${FOLDER}/*.h)
foreach(source IN LISTS sources)
  file(STRINGS ${source} includes REGEX "^#include \"")
  foreach(include IN LISTS includes)
    if(NOT include MATCHES "\"(${allowed})/")
      message(FATAL_ERROR "${source}\n${include}\nThis room may include ${ALLOWED}.")
    endif()
  endforeach()
endforeach()
