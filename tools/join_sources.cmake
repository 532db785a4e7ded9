# join_sources(TARGET MOST [ALONE...])
#
# With JOIN_SOURCES on, up to MOST files of a folder are compiled as one, which halves the work of a whole build. What
# their unnamed namespaces declare meets there: a file whose names are taken is renamed inside, or listed as ALONE, and so
# is one that has definitions of its own.
#
# CMake would join them by their whole paths. Here they are the same in every folder, so that ccache knows them in all.
function(join_sources target most)
  if(NOT JOIN_SOURCES)
    return()
  endif()
  # A name that is first declared in a joined file is not the only one in the program, but means to be.
  target_compile_options(${target} PRIVATE -Wno-subobject-linkage)

  get_target_property(sources ${target} SOURCES)
  list(TRANSFORM sources PREPEND "${CMAKE_SOURCE_DIR}/")
  list(TRANSFORM sources REPLACE "^${CMAKE_SOURCE_DIR}/${CMAKE_SOURCE_DIR}/" "${CMAKE_SOURCE_DIR}/")
  set(folders ${sources})
  list(TRANSFORM folders REPLACE "/[^/]*$" "")
  foreach(source folder IN ZIP_LISTS sources folders)
    cmake_path(GET source STEM name)
    if(name IN_LIST ARGN)
      list(APPEND compiled ${source})
      continue()
    endif()

    set(neighbours ${folders})
    list(FILTER neighbours INCLUDE REGEX "^${folder}$")
    list(LENGTH neighbours count)
    set(groups 1)
    set(room ${most})
    while(room LESS count)
      math(EXPR groups "${groups} * 2")
      math(EXPR room "${groups} * ${most}")
    endwhile()

    # Its name alone says to which group a file belongs: a new file moves no others.
    string(MD5 hash ${name})
    string(SUBSTRING ${hash} 0 6 hash)
    math(EXPR group "0x${hash} % ${groups}")
    cmake_path(RELATIVE_PATH folder BASE_DIRECTORY ${CMAKE_SOURCE_DIR})
    cmake_path(RELATIVE_PATH source BASE_DIRECTORY ${CMAKE_SOURCE_DIR})
    set(joined ${CMAKE_BINARY_DIR}/joined/${target}/${folder}/${group}.cpp)
    list(APPEND compiled ${joined})
    # Many files have a `registered` and a `fresh`: each keeps its own.
    string(APPEND "text-${joined}" "#define registered registered_${name}\n#define fresh fresh_${name}\n"
      "#include \"${source}\"\n#undef registered\n#undef fresh\n\n")
  endforeach()

  list(REMOVE_DUPLICATES compiled)
  set_property(TARGET ${target} PROPERTY SOURCES ${compiled})
  list(FILTER compiled INCLUDE REGEX "^${CMAKE_BINARY_DIR}/")
  foreach(joined IN LISTS compiled)
    file(CONFIGURE OUTPUT ${joined} CONTENT "${text-${joined}}" @ONLY)
  endforeach()
endfunction()
