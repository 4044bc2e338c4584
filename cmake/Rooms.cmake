# nelvar_compiled_headers(<name> <library> <header> ...): headers that are compiled once, for all targets that reuse
# them. None may ask which other Qt modules a target uses, as <QtTest> does: the compiler would then refuse the result.
function(nelvar_compiled_headers name library)
  file(CONFIGURE OUTPUT empty.cpp CONTENT "")
  add_library(${name} OBJECT ${CMAKE_CURRENT_BINARY_DIR}/empty.cpp)
  target_link_libraries(${name} PRIVATE ${library})
  target_precompile_headers(${name} PRIVATE ${PROJECT_SOURCE_DIR}/cmake/precompiled.h ${ARGN})
  set_target_properties(${name} PROPERTIES AUTOMOC OFF AUTORCC OFF)
endfunction()

# The room's files may include only the rooms to which its USES lead. Checked whenever one of them changes.
function(nelvar_keep_order name uses)
  file(RELATIVE_PATH room ${PROJECT_SOURCE_DIR}/src ${CMAKE_CURRENT_SOURCE_DIR})
  if(room MATCHES "^\\.\\./") # the gallery of the tests
    return()
  endif()
  set(allowed ${room})
  foreach(used IN LISTS uses)
    get_property(reached GLOBAL PROPERTY NELVAR_REACHED_BY_${used})
    list(APPEND allowed ${reached})
  endforeach()
  list(REMOVE_DUPLICATES allowed)
  set_property(GLOBAL PROPERTY NELVAR_REACHED_BY_nelvar_${name} ${allowed})

  set(script ${PROJECT_SOURCE_DIR}/cmake/KeepOrder.cmake)
  set(stamp ${CMAKE_CURRENT_BINARY_DIR}/order)
  add_custom_command(OUTPUT ${stamp} DEPENDS ${ARGN} ${script} VERBATIM
                     COMMAND ${CMAKE_COMMAND} -D FOLDER=${CMAKE_CURRENT_SOURCE_DIR} -D "ALLOWED=${allowed}" -P ${script}
                     COMMAND ${CMAKE_COMMAND} -E touch ${stamp}
                     COMMENT "Checking what ${room}/ includes")
  target_sources(nelvar_${name} PRIVATE ${stamp})
endfunction()

# nelvar_room(<name> USES <libraries>): one folder under src/ as one library, with exactly what it may include.
# A new source file joins its room by being there.
function(nelvar_room name)
  cmake_parse_arguments(ROOM "" "" "USES" ${ARGN})
  file(GLOB_RECURSE sources CONFIGURE_DEPENDS *.cpp *.h)
  add_library(nelvar_${name} STATIC ${sources})
  nelvar_keep_order(${name} "${ROOM_USES}" ${sources})
  target_link_libraries(nelvar_${name} PUBLIC ${ROOM_USES})
  target_include_directories(nelvar_${name} PUBLIC ${PROJECT_SOURCE_DIR}/src)
  target_precompile_headers(nelvar_${name} REUSE_FROM nelvar_headers)
endfunction()

# nelvar_resources(<name> <prefix> <file> ...): adds files to a room without views, as :/<prefix>/<file name>. Its code
# names them by Q_INIT_RESOURCE(<name>) first, for a static library leaves out what nobody asks for.
function(nelvar_resources name prefix)
  foreach(file IN LISTS ARGN)
    get_filename_component(alias ${file} NAME)
    string(APPEND entries "<file alias=\"${alias}\">${file}</file>\n")
  endforeach()
  set(qrc ${CMAKE_CURRENT_BINARY_DIR}/${name}.qrc)
  file(CONFIGURE OUTPUT ${qrc} CONTENT "<RCC><qresource prefix=\"/${prefix}\">\n${entries}</qresource></RCC>\n")
  qt5_add_resources(compiled ${qrc})
  set_source_files_properties(${compiled} PROPERTIES SKIP_AUTOGEN ON SKIP_PRECOMPILE_HEADERS ON)
  target_sources(nelvar_${name} PRIVATE ${compiled})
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

  file(GLOB_RECURSE sources CONFIGURE_DEPENDS *.cpp *.h)
  set(library ${sources})
  list(FILTER library EXCLUDE REGEX "/main\\.cpp$")
  add_library(nelvar_${name} OBJECT ${library} ${compiled})
  nelvar_keep_order(${name} "${ROOM_USES}" ${sources})
  set_source_files_properties(${compiled} PROPERTIES SKIP_AUTOGEN ON SKIP_PRECOMPILE_HEADERS ON)
  target_link_libraries(nelvar_${name} PUBLIC ${ROOM_USES} Qt5::Quick)
  target_include_directories(nelvar_${name} PUBLIC ${PROJECT_SOURCE_DIR}/src)
  target_precompile_headers(nelvar_${name} REUSE_FROM nelvar_headers)
endfunction()

# nelvar_tests(<room> USES <libraries>): every *Test.cpp of the folder is a test program of its own. Those with
# QTEST_MAIN get a virtual screen. CTest gives each a home of its own, and everywhere the same time zone and language:
# none depends on whose machine it is. It also keeps them from printing what the program logs when all goes well.
function(nelvar_tests room)
  cmake_parse_arguments(TESTS "" "" "USES" ${ARGN})

  set(predefines ${CMAKE_CURRENT_BINARY_DIR}/predefines.h)
  execute_process(COMMAND ${CMAKE_CXX_COMPILER_PREDEFINES_COMMAND} OUTPUT_FILE ${predefines})
  file(MAKE_DIRECTORY ${CMAKE_CURRENT_BINARY_DIR}/moc)

  file(GLOB sources CONFIGURE_DEPENDS *Test.cpp)
  foreach(source IN LISTS sources)
    get_filename_component(name ${source} NAME_WE)
    add_executable(${name} ${source})
    target_link_libraries(${name} PRIVATE ${TESTS_USES} Qt5::Test)
    target_precompile_headers(${name} REUSE_FROM nelvar_test_headers)
    # AUTOMOC would scan and compile one more file for each. Slots may stand between #ifdef and #endif.
    set(moc ${CMAKE_CURRENT_BINARY_DIR}/moc/${name}.moc)
    add_custom_command(OUTPUT ${moc} DEPENDS ${source} VERBATIM COMMAND_EXPAND_LISTS
                       COMMAND Qt5::moc --include ${predefines} -o ${moc} ${source}
                       "-I$<JOIN:$<TARGET_PROPERTY:${name},INCLUDE_DIRECTORIES>,;-I>")
    set_property(SOURCE ${source} APPEND PROPERTY OBJECT_DEPENDS ${moc})
    target_include_directories(${name} PRIVATE ${CMAKE_CURRENT_BINARY_DIR}/moc)
    set_target_properties(${name} PROPERTIES AUTOMOC OFF AUTORCC OFF)

    set(home ${CMAKE_CURRENT_BINARY_DIR}/home/${name})
    file(MAKE_DIRECTORY ${home})
    set(environment "QT_LOGGING_RULES=*.debug=false\n*.info=false" HOME=${home} APPDATA=${home}/appdata TZ=UTC
                    LC_ALL=C.UTF-8)
    file(STRINGS ${source} window REGEX "^QTEST_MAIN")
    if(window)
      add_test(NAME ${room}/${name} COMMAND
               ${PROJECT_SOURCE_DIR}/script/with-screen $<TARGET_FILE:${name}>)
      # The libraries behind a window leave memory to the end of the process, which the address sanitizer would
      # call leaks.
      list(APPEND environment ASAN_OPTIONS=detect_leaks=0)
    else()
      add_test(NAME ${room}/${name} COMMAND ${name})
    endif()
    set_tests_properties(${room}/${name} PROPERTIES TIMEOUT 300 ENVIRONMENT "${environment}")
  endforeach()
endfunction()
