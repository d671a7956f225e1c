# folder(PATH [NEEDS PATH...] [LIBRARIES NAME...])
# Builds src/PATH, and with it tests/PATH and bench/PATH where they exist. NEEDS names the folders below it,
# whose own needs come along.
if(NOT FOR_PHONES)  # which has no tests: they need a developer's tools
  find_package(GTest REQUIRED)
  find_package(benchmark REQUIRED)
endif()

# Objects, not archives: an archive would drop the files that only register their classes.
function(folder path)
  cmake_parse_arguments(ARG "" "" "NEEDS;LIBRARIES" ${ARGN})
  with_needs(folders libraries "${ARG_NEEDS}")
  list(APPEND folders ${path})
  list(APPEND libraries ${ARG_LIBRARIES})
  set_property(GLOBAL PROPERTY folders_of_${path} "${folders}")
  set_property(GLOBAL PROPERTY libraries_of_${path} "${libraries}")
  objects(${path})
  tests_and_benchmarks(${path} "${folders}" "${libraries}")
endfunction()

# game(PATH... NEEDS PATH... [LIBRARIES NAME...])
# Folders that may all call one another: the tests of each link them all. The program itself is src/app.
function(game)
  cmake_parse_arguments(ARG "" "" "NEEDS;LIBRARIES" ${ARGN})
  with_needs(folders libraries "${ARG_NEEDS}")
  list(APPEND libraries ${ARG_LIBRARIES})
  foreach(path ${ARG_UNPARSED_ARGUMENTS})
    objects(${path})
    list(APPEND folders ${path})
  endforeach()
  program(lumenfell src/app "${folders}" "${libraries}")
  if(FOR_PHONES)
    return()
  endif()
  # What their tests share.
  file(GLOB sources CONFIGURE_DEPENDS ${PROJECT_SOURCE_DIR}/tests/support/*.cpp)
  add_library(test_support OBJECT ${sources})
  target_include_directories(test_support PRIVATE ${PROJECT_SOURCE_DIR}/src ${PROJECT_SOURCE_DIR})
  read_headers_once(test_support files)
  list(APPEND folders test_support)
  foreach(path ${ARG_UNPARSED_ARGUMENTS} app)
    tests_and_benchmarks(${path} "${folders}" "${libraries}")
  endforeach()
endfunction()

# The standard headers take a quarter of the time of a build. They are read once, for all files of the game and for all
# tests. A file still includes what it uses: -DREAD_HEADERS_ONCE=OFF checks that.
option(READ_HEADERS_ONCE "Precompiles the standard headers" ON)
set(headers_of_files <algorithm> <array> <charconv> <chrono> <cmath> <coroutine> <functional> <map> <memory> <optional>
    <span> <string> <unordered_map> <variant> <vector>)
set(headers_of_tests ${headers_of_files} <gmock/gmock.h>)
set(version_of_tests ${GTest_VERSION})

function(read_headers_once target kind)
  if(NOT READ_HEADERS_ONCE)
    return()
  endif()
  get_property(first GLOBAL PROPERTY first_of_${kind})
  if(first)
    target_precompile_headers(${target} REUSE_FROM ${first})
  else()
    set_property(GLOBAL PROPERTY first_of_${kind} ${target})
    target_precompile_headers(${target} PRIVATE ${headers_of_${kind}})
    # No two precompiled files are the same. By this one ccache knows that they hold the same, so that folders share it.
    file(WRITE ${PROJECT_BINARY_DIR}/CMakeFiles/${target}.dir/cmake_pch.hxx.gch.sum
         "${headers_of_${kind}} ${version_of_${kind}} ${CMAKE_CXX_COMPILER_VERSION} ${CMAKE_CXX_FLAGS} ${CMAKE_BUILD_TYPE}")
  endif()
  target_compile_options(${target} PRIVATE -fpch-preprocess)  # for ccache
  # The standard headers switch these off inside themselves; GCC forgets that once they are precompiled.
  target_compile_options(${target} PRIVATE -Wno-stringop-overflow -Wno-stringop-overread -Wno-array-bounds)
endfunction()

function(with_needs foldersName librariesName needs)
  foreach(need ${needs})
    get_property(below GLOBAL PROPERTY folders_of_${need})
    get_property(belowLibraries GLOBAL PROPERTY libraries_of_${need})
    list(APPEND folders ${below})
    list(APPEND libraries ${belowLibraries})
  endforeach()
  list(REMOVE_DUPLICATES folders)
  list(REMOVE_DUPLICATES libraries)
  set(${foldersName} "${folders}" PARENT_SCOPE)
  set(${librariesName} "${libraries}" PARENT_SCOPE)
endfunction()

function(objects path)
  string(REPLACE "/" "_" name ${path})
  file(GLOB_RECURSE sources CONFIGURE_DEPENDS ${PROJECT_SOURCE_DIR}/src/${path}/*.cpp)
  if(sources)
    add_library(${name} OBJECT ${sources})
    target_include_directories(${name} PRIVATE ${PROJECT_SOURCE_DIR}/src)
    see_libraries(${name})
    read_headers_once(${name} files)
  endif()
endfunction()

# Libraries whose headers lie in a folder of their own, in the system that is built for.
foreach(header bullet/btBulletCollisionCommon.h recastnavigation/Recast.h freetype2/ft2build.h harfbuzz/hb.h
        fribidi/fribidi.h)
  get_filename_component(folder ${header} DIRECTORY)
  get_filename_component(file ${header} NAME)
  find_path(HEADERS_OF_${folder} ${file} PATH_SUFFIXES ${folder} REQUIRED)
  list(APPEND library_headers ${HEADERS_OF_${folder}})
endforeach()

function(see_libraries name)
  target_include_directories(${name} SYSTEM PRIVATE ${library_headers})
endfunction()

# Those that take longest run in several processes at once.
foreach(path app config modes server world)
  set(processes_of_${path} 4)
endforeach()

function(run_tests path program)
  if(NOT DEFINED processes_of_${path})
    add_test(NAME ${path} COMMAND ${program} WORKING_DIRECTORY ${PROJECT_SOURCE_DIR})
    return()
  endif()
  set(count ${processes_of_${path}})
  foreach(number RANGE 1 ${count})
    add_test(NAME ${path}/${number} COMMAND ${program} WORKING_DIRECTORY ${PROJECT_SOURCE_DIR})
    math(EXPR index "${number} - 1")
    set_tests_properties(${path}/${number} PROPERTIES ENVIRONMENT "GTEST_TOTAL_SHARDS=${count};GTEST_SHARD_INDEX=${index}")
  endforeach()
endfunction()

# Tests may use tests/support, which knows all that the folder under test knows.
function(tests_and_benchmarks path folders libraries)
  if(FOR_PHONES)
    return()
  endif()
  string(REPLACE "/" "_" name ${path})
  program(test_${name} tests/${path} "${folders}" "${libraries};cpp-httplib;GTest::gmock;GTest::gtest;GTest::gtest_main")
  if(TARGET test_${name})
    read_headers_once(test_${name} tests)
    run_tests(${path} test_${name})
  endif()
  program(bench_${name} bench/${path} "${folders}" "${libraries};GTest::gtest;benchmark::benchmark;benchmark::benchmark_main")
  if(TARGET bench_${name})
    see_libraries(bench_${name})  # which they measure against
  endif()
endfunction()

# Links every source below `from`, and the objects of `folders`, into one program.
function(program name from folders libraries)
  file(GLOB_RECURSE sources CONFIGURE_DEPENDS ${PROJECT_SOURCE_DIR}/${from}/*.cpp)
  if(NOT sources)
    return()
  endif()
  if(ANDROID)  # whose own program loads it
    add_library(${name} SHARED ${sources})
  else()
    add_executable(${name} ${sources})
  endif()
  target_include_directories(${name} PRIVATE ${PROJECT_SOURCE_DIR}/src ${PROJECT_SOURCE_DIR})
  foreach(path ${folders})
    string(REPLACE "/" "_" part ${path})
    if(TARGET ${part})
      target_link_libraries(${name} PRIVATE ${part})
    endif()
  endforeach()
  target_link_libraries(${name} PRIVATE ${libraries})
endfunction()
