#pragma once

struct LevelNews;

// What levels do to the key rush.
namespace KeyRushHooks {

void DropKeys(const LevelNews&);
void KeepKeys(const LevelNews&);

}  // namespace KeyRushHooks
