# The precompiled headers are named without their folder, so that ccache knows them again in another checkout.
include_directories(${CMAKE_SOURCE_DIR}/cmake)

# A floor sees the headers of the floors it NEEDS and no others: each floor's folder is linked into an include
# root of its own, so an include that goes up the house does not compile.
# PRECOMPILED are headers of its own that nearly every file of the floor reads: they cost each file no time then.
function(maple_floor name)
    cmake_parse_arguments(FLOOR "HOT" "" "FOLDERS;NEEDS;PRECOMPILED" ${ARGN})
    set(root ${CMAKE_BINARY_DIR}/include/${name})
    file(MAKE_DIRECTORY ${root})
    set(sources)
    foreach(folder ${FLOOR_FOLDERS})
        file(CREATE_LINK ${CMAKE_SOURCE_DIR}/src/${folder} ${root}/${folder} SYMBOLIC)
        file(GLOB_RECURSE found CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/src/${folder}/*.cpp)
        list(APPEND sources ${found})
    endforeach()
    add_library(${name} STATIC ${sources})
    target_include_directories(${name} PUBLIC ${root})
    target_link_libraries(${name} PUBLIC ${FLOOR_NEEDS})
    list(TRANSFORM FLOOR_PRECOMPILED REPLACE "(.+)" "\"\\1\"")
    set(MAPLE_PRECOMPILED_${name} ${FLOOR_PRECOMPILED} PARENT_SCOPE)
    target_precompile_headers(${name} PRIVATE [["Precompiled.h"]] ${FLOOR_PRECOMPILED})
    if(NOT MAPLE_SANITIZE)
        target_compile_options(${name} PRIVATE $<IF:$<BOOL:${FLOOR_HOT}>,-O2,-O1> -g1)
    endif()
endfunction()

# One test program per floor, from every source in tests/NAME. Tests run in the root of the repository.
function(maple_tests name)
    file(GLOB_RECURSE sources CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/tests/${name}/*.cpp)
    if(NOT sources)
        return()
    endif()
    add_executable(test_${name} ${sources})
    target_link_libraries(test_${name} PRIVATE ${name} ${ARGN} GTest::gtest_main)
    target_include_directories(test_${name} PRIVATE ${CMAKE_SOURCE_DIR}/tests)
    target_precompile_headers(test_${name} PRIVATE [["PrecompiledTests.h"]] ${MAPLE_PRECOMPILED_${name}})
    file(RELATIVE_PATH build ${CMAKE_SOURCE_DIR} ${CMAKE_BINARY_DIR})
    target_compile_definitions(test_${name} PRIVATE MAPLE_SOURCE_DIR="." MAPLE_BINARY_DIR="${build}")
    target_compile_options(test_${name} PRIVATE -O1 -g1)
    gtest_discover_tests(test_${name} TEST_PREFIX "${name}." DISCOVERY_MODE PRE_TEST
        WORKING_DIRECTORY ${CMAKE_SOURCE_DIR} PROPERTIES LABELS ${name} TIMEOUT 300)
endfunction()
