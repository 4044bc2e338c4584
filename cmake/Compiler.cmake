# Warnings, sanitizers and the compiler cache, the same for every target.

if(MSVC)
  add_compile_options(/utf-8 /W4 /permissive-)
  add_compile_definitions(NOMINMAX NOGDI WIN32_LEAN_AND_MEAN)
  if(NELVAR_WARNINGS_AS_ERRORS)
    add_compile_options(/WX)
  endif()
else()
  add_compile_options(-Wall -Wextra -Wpedantic -Wshadow -Wconversion -Wnon-virtual-dtor -Woverloaded-virtual -Wold-style-cast)
  if(CMAKE_CXX_COMPILER_ID STREQUAL "Clang")
    add_compile_options(-Wno-sign-conversion) # which GCC does not count among conversions
  endif()
  if(NELVAR_WARNINGS_AS_ERRORS)
    add_compile_options(-Werror)
  endif()
endif()

add_compile_definitions(QT_NO_CAST_TO_ASCII QT_NO_CAST_FROM_BYTEARRAY QT_STRICT_ITERATORS QT_DEPRECATED_WARNINGS
                        QT_NO_MESSAGELOGCONTEXT)

if(NELVAR_SANITIZE)
  add_compile_options(-fsanitize=address,undefined -fno-sanitize-recover=undefined -fno-omit-frame-pointer)
  add_link_options(-fsanitize=address,undefined)
endif()

# Links a test in a tenth of the time: there are some 150 of them.
find_program(MOLD mold)
if(MOLD AND NOT MSVC)
  add_link_options(-fuse-ld=mold)
endif()

# ccache compiles nothing where it cannot write: in a home that belongs to somebody else, say.
find_program(CCACHE ccache)
if(CCACHE)
  file(CONFIGURE OUTPUT ccache.cpp CONTENT "")
  execute_process(COMMAND ${CCACHE} ${CMAKE_CXX_COMPILER} -c ccache.cpp WORKING_DIRECTORY ${PROJECT_BINARY_DIR}
                  RESULT_VARIABLE CCACHE_FAILURE OUTPUT_QUIET ERROR_QUIET)
endif()
if(CCACHE AND NOT CCACHE_FAILURE)
  # Precompiled headers are only cached when ccache may overlook their time stamps and macros. With paths below
  # the source folder taken as relative, a second checkout builds from the cache of the first.
  set(CMAKE_CXX_COMPILER_LAUNCHER ${CMAKE_COMMAND} -E env
      CCACHE_SLOPPINESS=pch_defines,time_macros,include_file_mtime,include_file_ctime
      CCACHE_BASEDIR=${PROJECT_SOURCE_DIR} CCACHE_NOHASHDIR=1 ${CCACHE})
  if(CMAKE_CXX_COMPILER_ID STREQUAL "GNU")
    add_compile_options(-fpch-preprocess)
  elseif(CMAKE_CXX_COMPILER_ID STREQUAL "Clang")
    add_compile_options("SHELL:-Xclang -fno-pch-timestamp")
  endif()
endif()
