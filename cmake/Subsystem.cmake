# subsystem(<target> <folder> [USES <subsystem>...] [LIBRARIES <library>...])
#
# Makes one static library of every source below the folder, the test program <target>Tests of
# Tests/<folder without Classes/> and the benchmark program <target>Bench of Benchmarks/<target>.
# Subsystems may call each other in a circle, so they are joined only once all of them exist:
# end the list with link_subsystems().
function(subsystem target folder)
    cmake_parse_arguments(ARG "" "" "USES;LIBRARIES" ${ARGN})
    file(GLOB_RECURSE sources CONFIGURE_DEPENDS ${folder}/*.cpp ${folder}/*.h)
    add_library(${target} STATIC ${sources})
    set_target_properties(${target} PROPERTIES LINKER_LANGUAGE CXX)
    target_include_directories(${target} PUBLIC ${folder})
    target_link_libraries(${target} PUBLIC ${ARG_LIBRARIES})
    set_property(GLOBAL APPEND PROPERTY SUBSYSTEMS ${target})
    set_property(TARGET ${target} PROPERTY SUBSYSTEM_USES ${ARG_USES})
    set_property(TARGET ${target} PROPERTY SUBSYSTEM_FOLDER ${folder})
endfunction()

function(link_subsystems)
    get_property(subsystems GLOBAL PROPERTY SUBSYSTEMS)
    foreach(target IN LISTS subsystems)
        get_property(uses TARGET ${target} PROPERTY SUBSYSTEM_USES)
        target_link_libraries(${target} PUBLIC ${uses})
    endforeach()
    foreach(target IN LISTS subsystems)
        get_property(folder TARGET ${target} PROPERTY SUBSYSTEM_FOLDER)
        string(REGEX REPLACE "^Classes/" "" mirrored ${folder})
        file(GLOB_RECURSE tests CONFIGURE_DEPENDS Tests/${mirrored}/*.cpp)
        if(tests)
            add_executable(${target}Tests ${tests} Tests/Support/OwnFolder.cpp)
            target_include_directories(${target}Tests PRIVATE Tests/Support)
            target_link_libraries(${target}Tests PRIVATE ${target} GTest::gmock GTest::gtest_main)
            target_compile_definitions(${target}Tests PRIVATE
                SOURCE_FOLDER="${CMAKE_SOURCE_DIR}")
            gtest_discover_tests(${target}Tests DISCOVERY_TIMEOUT 60 DISCOVERY_MODE PRE_TEST
                WORKING_DIRECTORY ${CMAKE_BINARY_DIR})
        endif()
        file(GLOB_RECURSE benches CONFIGURE_DEPENDS Benchmarks/${target}/*.cpp)
        if(benches)
            add_executable(${target}Bench ${benches})
            target_link_libraries(${target}Bench PRIVATE ${target} benchmark::benchmark_main)
        endif()
    endforeach()
endfunction()

function(game_library name)
    get_property(subsystems GLOBAL PROPERTY SUBSYSTEMS)
    file(TOUCH ${CMAKE_BINARY_DIR}/empty.cpp)
    add_library(${name} SHARED ${CMAKE_BINARY_DIR}/empty.cpp)
    # The shell finds its entry points by name at run time, so every object file has to come along.
    target_link_libraries(${name} PRIVATE
        -Wl,--whole-archive ${subsystems} -Wl,--no-whole-archive)
endfunction()
