# Read by ctest, not by the build. It makes one test of each GoogleTest suite, so that starting processes costs little, and
# several of a suite with many cases, so that all cores have work.
set(most_cases 20)
set(leaks "suppressions=\"${CMAKE_CURRENT_LIST_DIR}/leaks.txt\":print_suppressions=0")

if(NOT EXISTS ${program})
  message(FATAL_ERROR "The tests are not built")
endif()
execute_process(COMMAND ${program} --gtest_list_tests OUTPUT_VARIABLE list COMMAND_ERROR_IS_FATAL ANY)
string(REGEX REPLACE "  # [^\n]*" "" list "\n${list}")
string(REGEX MATCHALL "\n[^ \n]+\\.(\n  [^\n]+)+" suites "${list}")
foreach(suite ${suites})
  string(REGEX MATCH "[^ \n]+\\." name "${suite}")
  string(REGEX MATCHALL "\n  " cases "${suite}")
  list(LENGTH cases count)
  math(EXPR last "(${count} - 1) / ${most_cases}")
  math(EXPR parts "${last} + 1")
  foreach(part RANGE ${last})
    set(test "${name}${part}")
    add_test(${test} ${program} --gtest_brief=1 --gtest_filter=${name}*)
    set_tests_properties(${test} PROPERTIES TIMEOUT 900
      ENVIRONMENT "GTEST_TOTAL_SHARDS=${parts};GTEST_SHARD_INDEX=${part};LSAN_OPTIONS=${leaks}")
  endforeach()
endforeach()
