# add_subsystem(<Name> [QML_MODULE] [LINK <libraries>...])
#     A static library of all sources in this folder and below it, as far as the next CMakeLists.txt, and, when there
#     are folders `tests`, the program <Name>Tests, which ctest runs. New files are found by themselves. With QML_MODULE,
#     its *.qml files and registered C++ types also become the QML module <Name>.
#
# add_program(<Name> LINK <libraries>...)
#     A program whose main function is in this folder's Main.cpp.

find_package(GTest REQUIRED)
find_package(PkgConfig REQUIRED)
set(QT_QML_OUTPUT_DIRECTORY ${CMAKE_BINARY_DIR}/qml)

# Two of Qt's tools run through scripts of ours, unless these are suspected of a fault.
option(PLAIN_QT_TOOLS "Let the build run Qt's moc and qmltyperegistrar as they are")
foreach(tool moc qmltyperegistrar)
    get_target_property(QT_TOOL Qt6::${tool} LOCATION)
    configure_file(${PROJECT_SOURCE_DIR}/tools/${tool} ${CMAKE_BINARY_DIR}/tools/${tool} @ONLY)
endforeach()
if(NOT PLAIN_QT_TOOLS)
    string(TOUPPER IMPORTED_LOCATION_${CMAKE_BUILD_TYPE} location)
    set_target_properties(Qt6::qmltyperegistrar PROPERTIES ${location} ${CMAKE_BINARY_DIR}/tools/qmltyperegistrar)
endif()

function(add_subsystem name)
    cmake_parse_arguments(PARSE_ARGV 1 arg "QML_MODULE" "" "LINK")
    require_above(${name} ${arg_LINK})
    find_own_files(files)
    set(sources ${files})
    list(FILTER sources EXCLUDE REGEX "/Main\\.cpp$|/tests/")

    add_library(${name} STATIC)
    if(arg_QML_MODULE)
        make_qml_module(${name} "${sources}" "${arg_LINK}")
    else()
        target_sources(${name} PRIVATE ${sources})
    endif()
    target_link_libraries(${name} PUBLIC CompilerSettings ${arg_LINK})
    set(precompiled Precompiled)
    if(Pryx.Logic.Shell IN_LIST arg_LINK)
        set(precompiled PrecompiledFeature)
    endif()
    target_precompile_headers(${name} REUSE_FROM ${precompiled})
    run_moc_after_changes(${name} "${sources}")

    set(tests ${files})
    list(FILTER tests INCLUDE REGEX "/tests/")
    if(tests)
        add_executable(${name}Tests ${tests})
        target_link_libraries(${name}Tests PRIVATE ${name} Testing)
        if(arg_QML_MODULE AND TARGET Ui)
            target_link_libraries(${name}Tests PRIVATE UiTesting)
        endif()
        if(TARGET Pryx.Logic.Content)
            target_link_libraries(${name}Tests PRIVATE Pryx.Testing)
        endif()
        target_precompile_headers(${name}Tests REUSE_FROM ${precompiled})
        set_target_properties(${name}Tests PROPERTIES UNITY_BUILD OFF) # they name their fixtures alike
        run_moc_after_changes(${name}Tests "${tests}")
        add_test(NAME ${name} COMMAND ${name}Tests)
        set_tests_properties(${name} PROPERTIES TIMEOUT 900)
    endif()
endfunction()

function(add_program name)
    cmake_parse_arguments(PARSE_ARGV 1 arg "" "" "LINK")
    add_executable(${name} Main.cpp)
    target_link_libraries(${name} PRIVATE CompilerSettings ${arg_LINK})
    target_precompile_headers(${name} REUSE_FROM Precompiled)
endfunction()

# The top CMakeLists.txt adds the libraries in the order of dependency.
function(require_above name)
    foreach(library ${ARGN})
        if(NOT TARGET ${library})
            message(FATAL_ERROR "${name} may use only what stands above it: not ${library}.")
        endif()
    endforeach()
endfunction()

# The C++ files below this folder that belong to no library further down.
function(find_own_files result)
    file(GLOB_RECURSE files CONFIGURE_DEPENDS *.h *.cpp)
    file(GLOB_RECURSE others RELATIVE ${CMAKE_CURRENT_SOURCE_DIR} CONFIGURE_DEPENDS CMakeLists.txt)
    list(REMOVE_ITEM others CMakeLists.txt)
    foreach(other ${others})
        get_filename_component(folder ${CMAKE_CURRENT_SOURCE_DIR}/${other} DIRECTORY)
        list(FILTER files EXCLUDE REGEX "^${folder}/")
    endforeach()
    set(${result} ${files} PARENT_SCOPE)
endfunction()

# By itself, moc looks only at headers newer than its last run. One that was moved here may be older.
function(run_moc_after_changes name files)
    if(NOT PLAIN_QT_TOOLS)
        set_target_properties(${name} PROPERTIES AUTOMOC_EXECUTABLE ${CMAKE_BINARY_DIR}/tools/moc)
    endif()
    if(NOT files STREQUAL "${${name}_FILES}")
        file(REMOVE ${CMAKE_CURRENT_BINARY_DIR}/${name}_autogen/timestamp)
        set(${name}_FILES "${files}" CACHE INTERNAL "")
    endif()
endfunction()

function(make_qml_module name sources libraries)
    file(GLOB_RECURSE qml_files RELATIVE ${CMAKE_CURRENT_SOURCE_DIR} CONFIGURE_DEPENDS *.qml)
    list(FILTER qml_files EXCLUDE REGEX "(^|/)tests/")
    foreach(file ${qml_files})
        file(STRINGS ${file} first_line LIMIT_COUNT 1)
        if(first_line MATCHES "pragma Singleton")
            set_source_files_properties(${file} PROPERTIES QT_QML_SINGLETON_TYPE TRUE)
        endif()
    endforeach()

    set(imports QtQuick)
    foreach(library ${libraries})
        if(TARGET ${library}plugin)
            list(APPEND imports ${library})
        endif()
    endforeach()

    # Compiled QML starts a program sooner, but each changed view model would compile that of all features anew.
    set(compiled)
    if(CMAKE_BUILD_TYPE STREQUAL Debug)
        set(compiled NO_CACHEGEN)
    endif()

    set(CMAKE_AUTOMOC OFF) # Qt adds up to six targets of its own; only the plugin has something for moc
    qt_add_qml_module(${name} URI ${name} VERSION 1.0 RESOURCE_PREFIX /qt/qml ${compiled}
        DEPENDENCIES ${imports} QML_FILES ${qml_files} SOURCES ${sources})
    set_target_properties(${name}plugin PROPERTIES AUTOMOC ON)
    target_link_libraries(${name}plugin_init PRIVATE CompilerSettings)
    target_precompile_headers(${name}plugin REUSE_FROM Precompiled)
    target_precompile_headers(${name}plugin_init REUSE_FROM Precompiled)
    # The generated registration file includes headers by their bare name.
    set(folders ${sources})
    list(TRANSFORM folders REPLACE "/[^/]*$" "")
    list(REMOVE_DUPLICATES folders)
    target_include_directories(${name} PRIVATE ${CMAKE_CURRENT_SOURCE_DIR} ${folders})
    # Qt names two functions after the module without its last part, so those of Pryx.UI.* would be the same.
    if(TARGET ${name}_qmlcache)
        string(REGEX REPLACE "\\.[^.]*$" "" family ${name})
        string(REPLACE . _ family qmlcache_${family})
        string(REPLACE . _ own qmlcache_${name})
        target_compile_definitions(${name}_qmlcache PRIVATE
            qInitResources_${family}=qInitResources_${own} qCleanupResources_${family}=qCleanupResources_${own})
    endif()
    # Whoever links the library also gets the plugin, without which a static module is not found.
    target_link_libraries(${name} INTERFACE ${name}plugin)
endfunction()
