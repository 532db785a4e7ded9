# join_sources(TARGET MOST [ALONE...])
#
# With JOIN_SOURCES on, up to MOST files of a folder are compiled as one, which halves the work of a whole build. What
# their unnamed namespaces declare meets there: a file whose names are taken is renamed inside, or listed as ALONE.
function(join_sources target most)
  if(NOT JOIN_SOURCES)
    return()
  endif()
  # Many files have a `registered` and a `fresh`: each keeps its own.
  string(CONCAT own_fresh "#define OWN_(name) name##_fresh\n" "#define OWN(name) OWN_(name)\n" "#define fresh OWN(registered)")
  set_target_properties(${target} PROPERTIES
    UNITY_BUILD ON
    UNITY_BUILD_MODE GROUP
    UNITY_BUILD_UNIQUE_ID registered
    UNITY_BUILD_CODE_BEFORE_INCLUDE "${own_fresh}"
    UNITY_BUILD_CODE_AFTER_INCLUDE "#undef fresh")
  # A name that is first declared in a joined file is not the only one in the program, but means to be.
  target_compile_options(${target} PRIVATE -Wno-subobject-linkage)

  get_target_property(sources ${target} SOURCES)
  set(folders ${sources})
  list(TRANSFORM folders REPLACE "/[^/]*$" "")
  foreach(source folder IN ZIP_LISTS sources folders)
    cmake_path(GET source STEM name)
    if(name IN_LIST ARGN)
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
    set_source_files_properties(${source} PROPERTIES UNITY_GROUP ${folder}/${group})
  endforeach()
endfunction()
