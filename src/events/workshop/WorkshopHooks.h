#pragma once

struct LevelNews;

// Santa's workshop at an arrival and in a level.
namespace WorkshopHooks {

bool StartEvent();
bool ShowPresents();
bool GiveDailySnowballs();
void ForgetLastSnowballs(const LevelNews&);
void CollectSnowballs(const LevelNews& news);

}  // namespace WorkshopHooks
