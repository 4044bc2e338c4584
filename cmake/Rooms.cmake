# nelvar_room(<name> USES <libraries>): one folder under src/ as one library, with exactly what it may include.
# A new source file joins its room by being there.
function(nelvar_room name)
  cmake_parse_arguments(ROOM "" "" "USES" ${ARGN})
  file(GLOB_RECURSE sources CONFIGURE_DEPENDS *.cpp *.h)
  add_library(nelvar_${name} STATIC ${sources})
  target_link_libraries(nelvar_${name} PUBLIC ${ROOM_USES})
  target_include_directories(nelvar_${name} PUBLIC ${PROJECT_SOURCE_DIR}/src)
  target_precompile_headers(nelvar_${name} PRIVATE ${PROJECT_SOURCE_DIR}/cmake/precompiled.h)
endfunction()

# nelvar_tests(<room> USES <libraries> [WINDOW]): every *Test.cpp of the folder is a test program of its own.
# WINDOW runs them on a virtual screen.
function(nelvar_tests room)
  cmake_parse_arguments(TESTS "WINDOW" "" "USES" ${ARGN})

  # Carries the headers that are compiled once for all tests of the room.
  set(headers nelvar_${room}_test_headers)
  file(CONFIGURE OUTPUT empty.cpp CONTENT "")
  add_library(${headers} OBJECT ${CMAKE_CURRENT_BINARY_DIR}/empty.cpp)
  set_target_properties(${headers} PROPERTIES AUTOMOC OFF)
  target_link_libraries(${headers} PRIVATE ${TESTS_USES} Qt5::Test)
  target_precompile_headers(${headers} PRIVATE ${PROJECT_SOURCE_DIR}/cmake/precompiled.h <QtTest>)

  file(GLOB sources CONFIGURE_DEPENDS *Test.cpp)
  foreach(source IN LISTS sources)
    get_filename_component(name ${source} NAME_WE)
    add_executable(${name} ${source})
    target_link_libraries(${name} PRIVATE ${TESTS_USES} Qt5::Test)
    target_precompile_headers(${name} REUSE_FROM ${headers})
    if(TESTS_WINDOW)
      add_test(NAME ${room}/${name} COMMAND xvfb-run --auto-servernum $<TARGET_FILE:${name}>)
      # One at a time: xvfb-run may give two programs that start together the same screen. The libraries behind
      # a window leave memory to the end of the process, which the address sanitizer would call leaks.
      set_tests_properties(${room}/${name} PROPERTIES
                           RESOURCE_LOCK virtual_screen ENVIRONMENT ASAN_OPTIONS=detect_leaks=0)
    else()
      add_test(NAME ${room}/${name} COMMAND ${name})
    endif()
    set_tests_properties(${room}/${name} PROPERTIES TIMEOUT 300)
  endforeach()
endfunction()
