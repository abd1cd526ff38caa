# Flags, and the three functions that every folder's CMakeLists.txt calls.

find_program(CCACHE ccache)
if(CCACHE)
  # Relative paths and no working folder in the key: all work trees share one cache.
  set(CMAKE_CXX_COMPILER_LAUNCHER ${CMAKE_COMMAND} -E env
      CCACHE_BASEDIR=${CMAKE_SOURCE_DIR} CCACHE_NOHASHDIR=1 CCACHE_PCH_EXTSUM=1
      CCACHE_SLOPPINESS=pch_defines,time_macros,include_file_mtime,include_file_ctime ${CCACHE})
endif()

add_library(tarnhold_flags INTERFACE)
target_include_directories(tarnhold_flags INTERFACE ${CMAKE_SOURCE_DIR}/src)
target_compile_options(tarnhold_flags INTERFACE
  -Wall -Wextra -Werror -Wno-unused-parameter -Wnon-virtual-dtor -Woverloaded-virtual
  # The simulation computes the same bits on every device.
  -ffp-contract=off -fwrapv)
if(CMAKE_CXX_COMPILER_ID MATCHES Clang)
  target_compile_options(tarnhold_flags INTERFACE -Wimplicit-fallthrough -Wno-overloaded-virtual
    # std::stable_sort of the system library uses a deprecated buffer
    -Wno-deprecated-declarations "SHELL:-Xclang -fno-pch-timestamp")
  if(NOT TARNHOLD_SANITIZE)
    add_link_options(-fuse-ld=lld)
  endif()
else()
  target_compile_options(tarnhold_flags INTERFACE -Wno-overloaded-virtual -Wno-range-loop-construct -Wno-dangling-else
    # sees values of a variant that can't be there
    -Wno-maybe-uninitialized)
endif()
if(TARNHOLD_SANITIZE)
  set(TARNHOLD_SANITIZERS -fsanitize=address,undefined -fno-sanitize-recover=undefined -fno-omit-frame-pointer)
  add_compile_options(${TARNHOLD_SANITIZERS})
  add_link_options(-fsanitize=address,undefined)
endif()

# A folder of src/: all its .cpp files, standing on the folders named behind DEPENDS and on the
# outside libraries named behind LIBRARIES. Files and folders that belong to other targets are
# left out with WITHOUT.
function(tarnhold_library name)
  cmake_parse_arguments(ARG "" "" "DEPENDS;LIBRARIES;WITHOUT" ${ARGN})
  file(GLOB_RECURSE sources CONFIGURE_DEPENDS ${CMAKE_CURRENT_SOURCE_DIR}/*.cpp)
  foreach(folder ${ARG_WITHOUT})
    list(FILTER sources EXCLUDE REGEX "^${CMAKE_CURRENT_SOURCE_DIR}/${folder}(/|$)")
  endforeach()
  if(NOT sources)
    add_library(${name} INTERFACE)
    target_link_libraries(${name} INTERFACE tarnhold_flags ${ARG_DEPENDS} ${ARG_LIBRARIES})
    return()
  endif()
  add_library(${name} STATIC ${sources})
  target_link_libraries(${name} PUBLIC tarnhold_flags ${ARG_DEPENDS} PRIVATE ${ARG_LIBRARIES})
  tarnhold_precompile(${name} std)
endfunction()

# A header that nearly every file includes, compiled once: cmake/<header>.h. Named relative to the build folder, so
# that all work trees share what ccache keeps.
function(tarnhold_precompile name header)
  if(NOT CMAKE_CXX_COMPILER_ID MATCHES Clang)
    return()
  endif()
  set(source ${CMAKE_SOURCE_DIR}/cmake/${header}.h)
  if(NOT TARGET precompiled_${header})
    string(TOUPPER "${CMAKE_BUILD_TYPE}" type)
    separate_arguments(flags UNIX_COMMAND "${CMAKE_CXX_FLAGS} ${CMAKE_CXX_FLAGS_${type}}")
    if(TARNHOLD_SANITIZE)
      list(APPEND flags ${TARNHOLD_SANITIZERS})
    endif()
    add_custom_command(OUTPUT ${CMAKE_BINARY_DIR}/${header}.pch
      COMMAND ${CMAKE_CXX_COMPILER} -std=c++20 ${flags} -ffp-contract=off -fwrapv -Xclang -fno-pch-timestamp
              -x c++-header ${source} -o ${header}.pch
      DEPENDS ${source} WORKING_DIRECTORY ${CMAKE_BINARY_DIR} VERBATIM)
    add_custom_target(precompiled_${header} DEPENDS ${CMAKE_BINARY_DIR}/${header}.pch)
    # What ccache takes for the content of the precompiled file.
    file(SHA1 ${source} sum)
    file(WRITE ${CMAKE_BINARY_DIR}/${header}.pch.sum "${CMAKE_CXX_COMPILER_VERSION} ${flags} ${sum}")
  endif()
  add_dependencies(${name} precompiled_${header})
  target_compile_options(${name} PRIVATE "SHELL:-include-pch ${header}.pch")
endfunction()

# One test program a folder of tests/.
function(tarnhold_test name)
  cmake_parse_arguments(ARG "" "" "DEPENDS;LIBRARIES;WITHOUT" ${ARGN})
  file(GLOB_RECURSE sources CONFIGURE_DEPENDS ${CMAKE_CURRENT_SOURCE_DIR}/*.cpp)
  foreach(folder ${ARG_WITHOUT})
    list(FILTER sources EXCLUDE REGEX "^${CMAKE_CURRENT_SOURCE_DIR}/${folder}(/|$)")
  endforeach()
  if(NOT sources)
    return()
  endif()
  add_executable(${name} ${sources})
  target_link_libraries(${name} PRIVATE tarnhold_flags ${ARG_DEPENDS} ${ARG_LIBRARIES} source_folder GTest::gtest GTest::gtest_main)
  target_include_directories(${name} PRIVATE ${CMAKE_SOURCE_DIR}/tests)
  tarnhold_precompile(${name} testing)
  gtest_discover_tests(${name} DISCOVERY_MODE PRE_TEST PROPERTIES TIMEOUT 300)
endfunction()

# One benchmark program a folder of bench/.
function(tarnhold_bench name)
  cmake_parse_arguments(ARG "" "" "DEPENDS;LIBRARIES" ${ARGN})
  file(GLOB_RECURSE sources CONFIGURE_DEPENDS ${CMAKE_CURRENT_SOURCE_DIR}/*.cpp)
  if(NOT sources)
    return()
  endif()
  add_executable(${name} ${sources})
  target_link_libraries(${name} PRIVATE tarnhold_flags ${ARG_DEPENDS} ${ARG_LIBRARIES} source_folder benchmark::benchmark benchmark::benchmark_main)
  target_include_directories(${name} PRIVATE ${CMAKE_SOURCE_DIR}/tests)
  tarnhold_precompile(${name} std)
endfunction()
