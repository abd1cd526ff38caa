# Flags, and the functions that every folder's CMakeLists.txt calls.

find_program(CCACHE ccache)
if(CCACHE)
  # Relative paths and no working folder in the key: all work trees share one cache.
  set(CMAKE_CXX_COMPILER_LAUNCHER env
      CCACHE_BASEDIR=${CMAKE_SOURCE_DIR} CCACHE_NOHASHDIR=1 CCACHE_PCH_EXTSUM=1
      CCACHE_SLOPPINESS=pch_defines,time_macros,include_file_mtime,include_file_ctime ${CCACHE})
endif()

add_library(tarnhold_flags INTERFACE)
target_include_directories(tarnhold_flags INTERFACE ${CMAKE_SOURCE_DIR}/src)
target_compile_options(tarnhold_flags INTERFACE
  # A newer compiler's warning doesn't keep a player from the game.
  -Wall -Wextra $<$<NOT:$<CONFIG:Release>>:-Werror> -Wno-unused-parameter -Wnon-virtual-dtor -Wno-overloaded-virtual
  # The simulation computes the same bits on every device.
  -ffp-contract=off -fwrapv)
if(CMAKE_CXX_COMPILER_ID MATCHES Clang)
  target_compile_options(tarnhold_flags INTERFACE -Wimplicit-fallthrough
    # std::stable_sort of the system library uses a deprecated buffer
    -Wno-deprecated-declarations "SHELL:-Xclang -fno-pch-timestamp")
  add_link_options(-fuse-ld=lld)
else()
  target_compile_options(tarnhold_flags INTERFACE -Wno-range-loop-construct -Wno-dangling-else
    # sees values of a variant that can't be there
    -Wno-maybe-uninitialized
    # takes the files that are compiled together for headers
    -Wno-subobject-linkage)
endif()
if(TARNHOLD_SANITIZE)
  set(TARNHOLD_SANITIZERS -fsanitize=address,undefined -fno-sanitize-recover=undefined -fno-omit-frame-pointer
      -DTARNHOLD_SANITIZE)
  add_compile_options(${TARNHOLD_SANITIZERS})
  add_link_options(-fsanitize=address,undefined)
endif()

# For a regular expression: a folder may be called c++ or "Tarnhold (1)".
function(tarnhold_literal text result)
  string(REGEX REPLACE "([][+.*?()^$|\\\\])" "\\\\\\1" text "${text}")
  set(${result} "${text}" PARENT_SCOPE)
endfunction()

# The .cpp files below the present folder, but for the files and folders in `without`. Those of one folder are compiled
# together, since reading the headers and making their templates costs more than the files themselves. A large folder
# is halved by the hash of its file names, so that a new file never joins two that were apart.
function(tarnhold_sources name without result)
  file(GLOB_RECURSE sources CONFIGURE_DEPENDS ${CMAKE_CURRENT_SOURCE_DIR}/*.cpp)
  foreach(folder ${without})
    tarnhold_literal("${CMAKE_CURRENT_SOURCE_DIR}/${folder}" path)
    list(FILTER sources EXCLUDE REGEX "^${path}(/|$)")
  endforeach()
  if(NOT TARNHOLD_TOGETHER)
    set(${result} ${sources} PARENT_SCOPE)
    return()
  endif()

  set(home ${CMAKE_CURRENT_BINARY_DIR}/together)
  set(units)
  foreach(source ${sources})
    cmake_path(GET source PARENT_PATH folder)
    file(RELATIVE_PATH unit ${CMAKE_CURRENT_SOURCE_DIR} ${folder})
    string(MAKE_C_IDENTIFIER "${name}_${unit}" unit)
    if(NOT DEFINED shares_${unit})
      set(neighbours ${sources})
      tarnhold_literal("${folder}" path)
      list(FILTER neighbours INCLUDE REGEX "^${path}/[^/]+$")
      list(LENGTH neighbours count)
      set(shares_${unit} 1)
      while(count GREATER 14)
        math(EXPR count "${count} / 2")
        math(EXPR shares_${unit} "${shares_${unit}} * 2")
      endwhile()
    endif()
    cmake_path(GET source FILENAME file)
    string(MD5 hash ${file})
    string(SUBSTRING ${hash} 0 2 hash)
    math(EXPR share "0x${hash} % ${shares_${unit}}")
    list(APPEND units ${unit}${share})
    # Relative, so that all work trees share what ccache keeps.
    file(RELATIVE_PATH relative ${home} ${source})
    string(APPEND text_${unit}${share} "#include \"${relative}\"\n")
  endforeach()

  list(REMOVE_DUPLICATES units)
  foreach(unit ${units})
    file(CONFIGURE OUTPUT ${home}/${unit}.cpp CONTENT "${text_${unit}}")
  endforeach()
  list(TRANSFORM units REPLACE "(.+)" "${home}/\\1.cpp")
  set(${result} ${units} PARENT_SCOPE)
endfunction()

# A header that nearly every file of the target includes, compiled once: cmake/<header>.h. With COLD the target holds
# nothing that has to be fast, and is optimised only as far as the preset's TARNHOLD_COLD_LEVEL says.
function(tarnhold_precompile name header)
  set(variant ${header})
  set(level)
  if("COLD" IN_LIST ARGN AND TARNHOLD_COLD_LEVEL)
    set(variant ${header}_cold)
    set(level ${TARNHOLD_COLD_LEVEL})
    target_compile_options(${name} PRIVATE ${level})
  endif()
  # Files that are compiled alone show whether they include what they use.
  if(NOT CMAKE_CXX_COMPILER_ID MATCHES Clang OR NOT TARNHOLD_TOGETHER)
    return()
  endif()
  set(compiled ${CMAKE_BINARY_DIR}/${variant}.pch)
  if(NOT TARGET precompiled_${variant})
    string(TOUPPER "${CMAKE_BUILD_TYPE}" type)
    separate_arguments(flags UNIX_COMMAND "${CMAKE_CXX_FLAGS} ${CMAKE_CXX_FLAGS_${type}}")
    file(RELATIVE_PATH top ${CMAKE_BINARY_DIR} ${CMAKE_SOURCE_DIR})
    add_custom_command(OUTPUT ${compiled}
      COMMAND ${CMAKE_SOURCE_DIR}/cmake/precompile.sh ${variant}.pch ${CMAKE_CXX_COMPILER} -std=c++20 ${flags} ${level}
              ${TARNHOLD_SANITIZERS} -ffp-contract=off -fwrapv -Wno-deprecated-declarations -I${top}src
              -x c++-header ${top}cmake/${header}.h
      DEPFILE ${compiled}.d WORKING_DIRECTORY ${CMAKE_BINARY_DIR} COMMENT "Precompiling ${variant}" VERBATIM)
    add_custom_target(precompiled_${variant} DEPENDS ${compiled})
  endif()
  add_dependencies(${name} precompiled_${variant})
  get_target_property(sources ${name} SOURCES)
  set_property(SOURCE ${sources} APPEND PROPERTY OBJECT_DEPENDS ${compiled})
  target_compile_options(${name} PRIVATE "SHELL:-include-pch ${variant}.pch")
endfunction()

# A folder of src/: all its .cpp files, standing on the folders named behind DEPENDS and on the outside libraries named
# behind LIBRARIES. Files and folders that belong to other targets are left out with WITHOUT. PRECOMPILE names another
# header than "std"; for COLD see above.
function(tarnhold_library name)
  cmake_parse_arguments(ARG "COLD" "PRECOMPILE" "DEPENDS;LIBRARIES;WITHOUT" ${ARGN})
  tarnhold_sources(${name} "${ARG_WITHOUT}" sources)
  if(NOT sources)
    add_library(${name} INTERFACE)
    target_link_libraries(${name} INTERFACE tarnhold_flags ${ARG_DEPENDS} ${ARG_LIBRARIES})
    return()
  endif()
  add_library(${name} STATIC ${sources})
  target_link_libraries(${name} PUBLIC tarnhold_flags ${ARG_DEPENDS} PRIVATE ${ARG_LIBRARIES})
  if(NOT ARG_PRECOMPILE)
    set(ARG_PRECOMPILE std)
  endif()
  if(ARG_COLD)
    set(cold COLD)
  endif()
  tarnhold_precompile(${name} ${ARG_PRECOMPILE} ${cold})
endfunction()

# One test program a folder of tests/. Its tests carry its name as their label.
function(tarnhold_test name)
  cmake_parse_arguments(ARG "" "" "DEPENDS;LIBRARIES;WITHOUT" ${ARGN})
  tarnhold_sources(${name} "${ARG_WITHOUT}" sources)
  if(NOT sources)
    return()
  endif()
  add_executable(${name} ${sources})
  target_link_libraries(${name} PRIVATE tarnhold_flags ${ARG_DEPENDS} ${ARG_LIBRARIES} source_folder GTest::gtest GTest::gtest_main)
  target_include_directories(${name} PRIVATE ${CMAKE_SOURCE_DIR}/tests)
  tarnhold_precompile(${name} testing COLD)
  gtest_discover_tests(${name} DISCOVERY_MODE PRE_TEST DISCOVERY_TIMEOUT 60 PROPERTIES TIMEOUT 600 LABELS ${name})
endfunction()

# One benchmark program a folder of bench/.
function(tarnhold_bench name)
  cmake_parse_arguments(ARG "" "" "DEPENDS;LIBRARIES" ${ARGN})
  tarnhold_sources(${name} "" sources)
  if(NOT sources)
    return()
  endif()
  add_executable(${name} ${sources})
  target_link_libraries(${name} PRIVATE tarnhold_flags ${ARG_DEPENDS} ${ARG_LIBRARIES} source_folder benchmark::benchmark benchmark::benchmark_main)
  target_include_directories(${name} PRIVATE ${CMAKE_SOURCE_DIR}/tests)
  # Measurements count in the release build alone.
  if(NOT CMAKE_BUILD_TYPE STREQUAL Release)
    set(cold COLD)
  endif()
  tarnhold_precompile(${name} std ${cold})
endfunction()
