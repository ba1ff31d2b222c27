# Most of a compiler's time goes into the same headers again and again, so the sources of a folder are compiled as one
# unit, in every kind of build. What a source keeps to itself therefore needs a name that is free in its folder.
option(UNITS "Compile the sources of a folder together; off for tools that look at one source at a time" ON)

# Makes an object library of the sources.
function(add_units target)
  set(sources ${ARGN})
  if(UNITS)
    set(units)
    foreach(source ${sources})
      file(RELATIVE_PATH source ${CMAKE_SOURCE_DIR} ${source})
      get_filename_component(folder ${source} DIRECTORY)
      list(APPEND units ${folder})
      # Unlike CMake's own units these hold no path of the checkout, so one compiler cache serves all checkouts.
      string(APPEND lines_${folder} "#include \"${source}\"\n")
    endforeach()
    list(REMOVE_DUPLICATES units)
    set(sources)
    foreach(folder ${units})
      file(CONFIGURE OUTPUT ${CMAKE_BINARY_DIR}/units/${folder}.cpp CONTENT "${lines_${folder}}")
      list(APPEND sources ${CMAKE_BINARY_DIR}/units/${folder}.cpp)
    endforeach()
  endif()
  add_library(${target} OBJECT ${sources})
  target_link_libraries(${target} PUBLIC ground)
  target_include_directories(${target} PRIVATE ${CMAKE_SOURCE_DIR})
endfunction()
