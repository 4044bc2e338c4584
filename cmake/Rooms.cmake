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

# nelvar_view_room(<name> USES <libraries> [FILES <resource path> <file> ...]): a room with QML or images.
# What lies below its folder qml/ has the same path in the program's resources, and each folder there is a QML
# module of its name. FILES adds files from elsewhere.
function(nelvar_view_room name)
  cmake_parse_arguments(ROOM "" "" "USES;FILES" ${ARGN})
  set(root ${CMAKE_CURRENT_SOURCE_DIR}/qml)
  file(GLOB_RECURSE paths RELATIVE ${root} CONFIGURE_DEPENDS qml/*)
  set(resources ${ROOM_FILES})
  foreach(path IN LISTS paths)
    list(APPEND resources ${path} ${root}/${path})
    get_filename_component(module ${path} DIRECTORY)
    if(path MATCHES "([A-Za-z]+)\\.qml$" AND module)
      set(type ${CMAKE_MATCH_1})
      file(STRINGS ${root}/${path} singleton REGEX "^pragma Singleton")
      if(singleton)
        set(type "singleton ${type}")
      endif()
      list(APPEND modules ${module})
      string(APPEND types_${module} "${type} 1.0 ${CMAKE_MATCH_1}.qml\n")
    endif()
  endforeach()
  list(REMOVE_DUPLICATES modules)
  foreach(module IN LISTS modules)
    set(qmldir ${CMAKE_CURRENT_BINARY_DIR}/${module}.qmldir)
    file(CONFIGURE OUTPUT ${qmldir} CONTENT "module ${module}\n${types_${module}}")
    list(APPEND resources ${module}/qmldir ${qmldir})
  endforeach()

  while(resources)
    list(POP_FRONT resources path file)
    string(APPEND entries "<file alias=\"${path}\">${file}</file>\n")
  endwhile()
  set(qrc ${CMAKE_CURRENT_BINARY_DIR}/nelvar_${name}.qrc)
  file(CONFIGURE OUTPUT ${qrc} CONTENT "<RCC><qresource>\n${entries}</qresource></RCC>\n")
  qtquick_compiler_add_resources(compiled ${qrc})

  file(GLOB sources CONFIGURE_DEPENDS *.cpp *.h)
  list(FILTER sources EXCLUDE REGEX "/main\\.cpp$")
  add_library(nelvar_${name} OBJECT ${sources} ${compiled})
  set_source_files_properties(${compiled} PROPERTIES SKIP_AUTOGEN ON SKIP_PRECOMPILE_HEADERS ON)
  target_link_libraries(nelvar_${name} PUBLIC ${ROOM_USES} Qt5::Quick)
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
      target_compile_definitions(${name} PRIVATE NELVAR_PICTURES="${CMAKE_BINARY_DIR}/pictures")
      add_test(NAME ${room}/${name} COMMAND
               xvfb-run --auto-servernum --server-args "-screen 0 2880x1800x24" $<TARGET_FILE:${name}>)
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
