# subsystem(<target> <folder> [USES <subsystem>...] [LIBRARIES <library>...])
#
# Makes one static library of the sources in the folder, the test program <target>Tests of
# Tests/<folder without Classes/> and the benchmark program <target>Bench of Benchmarks/<target>.
# A folder inside is a subsystem of its own. Only subsystems that exist already can be used, so no
# two can call each other.
function(subsystem target folder)
    cmake_parse_arguments(ARG "" "" "USES;LIBRARIES" ${ARGN})
    foreach(used IN LISTS ARG_USES)
        if(NOT TARGET ${used})
            message(FATAL_ERROR "${target} can't use ${used}, which comes after it")
        endif()
    endforeach()
    file(GLOB sources CONFIGURE_DEPENDS ${folder}/*.cpp ${folder}/*.h)
    add_library(${target} STATIC ${sources})
    set_target_properties(${target} PROPERTIES LINKER_LANGUAGE CXX)
    target_include_directories(${target} PUBLIC ${folder})
    target_link_libraries(${target} PUBLIC ${ARG_USES} ${ARG_LIBRARIES})
    set_property(GLOBAL APPEND PROPERTY SUBSYSTEMS ${target})

    string(REGEX REPLACE "^Classes/" "" mirrored ${folder})
    file(GLOB tests CONFIGURE_DEPENDS Tests/${mirrored}/*.cpp)
    if(tests)
        add_executable(${target}Tests ${tests} Tests/Support/TestProcess.cpp)
        # Tests take longer to compile than to run. But without any optimiser they run much longer,
        # too, and the compiler misses what it should warn of.
        target_compile_options(${target}Tests PRIVATE $<$<CONFIG:RelWithDebInfo>:-O1>)
        target_include_directories(${target}Tests PRIVATE Tests/Support)
        target_link_libraries(${target}Tests PRIVATE ${target} GTest::gmock GTest::gtest_main)
        target_compile_definitions(${target}Tests PRIVATE SOURCE_FOLDER="${CMAKE_SOURCE_DIR}")
        gtest_discover_tests(${target}Tests TEST_PREFIX ${target}. DISCOVERY_TIMEOUT 60
            DISCOVERY_MODE PRE_TEST NO_PRETTY_VALUES WORKING_DIRECTORY ${CMAKE_BINARY_DIR})
    endif()
    file(GLOB benches CONFIGURE_DEPENDS Benchmarks/${target}/*.cpp)
    if(benches)
        add_executable(${target}Bench ${benches})
        target_link_libraries(${target}Bench PRIVATE ${target} benchmark::benchmark_main)
        target_compile_definitions(${target}Bench PRIVATE SOURCE_FOLDER="${CMAKE_SOURCE_DIR}")
    endif()
endfunction()

function(game_library name)
    get_property(subsystems GLOBAL PROPERTY SUBSYSTEMS)
    file(TOUCH ${CMAKE_BINARY_DIR}/empty.cpp)
    add_library(${name} SHARED ${CMAKE_BINARY_DIR}/empty.cpp)
    # The shell finds its entry points by name at run time, so every object file has to come along.
    target_link_libraries(${name} PRIVATE
        -Wl,--whole-archive ${subsystems} -Wl,--no-whole-archive)
endfunction()
