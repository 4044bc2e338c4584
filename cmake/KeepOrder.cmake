# Stops the build at a file that includes a room to which its own does not lead. All rooms have src/ as include path,
# so the compiler would accept it. Rooms.cmake says when this runs, and gives ROOM, its ALLOWED rooms and the SOURCES.
string(REPLACE ";" "|" allowed "${ALLOWED}")
foreach(source IN LISTS SOURCES)
  file(STRINGS ${source} includes REGEX "^#include \"")
  foreach(include IN LISTS includes)
    if(NOT include MATCHES "\"(${allowed})/")
      message(FATAL_ERROR "${source}\n${include}\nThe rooms to which ${ROOM}/ leads are ${ALLOWED}.")
    endif()
  endforeach()
endforeach()
