#pragma once
#pragma GCC system_header  // so that g++ doesn't explain each reading below when a name is wrong

// ENGINE_EACH(item, a, b) is item(a) item(b), for up to 85 names; with more the compiler knows no ENGINE_REST. Each
// time that the preprocessor reads the rest again, it takes one off.
#define ENGINE_EACH(item, ...) ENGINE_READ(ENGINE_READ(ENGINE_READ(ENGINE_READ(ENGINE_FIRST(item, __VA_ARGS__)))))
#define ENGINE_READ(...) ENGINE_READ2(ENGINE_READ2(ENGINE_READ2(ENGINE_READ2(__VA_ARGS__))))
#define ENGINE_READ2(...) ENGINE_READ3(ENGINE_READ3(ENGINE_READ3(ENGINE_READ3(__VA_ARGS__))))
#define ENGINE_READ3(...) __VA_ARGS__
#define ENGINE_FIRST(item, name, ...) item(name) __VA_OPT__(ENGINE_REST ENGINE_NOTHING(item, __VA_ARGS__))
#define ENGINE_REST() ENGINE_FIRST
#define ENGINE_NOTHING ()
