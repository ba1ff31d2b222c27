#pragma once

// The love tale at an arrival.
namespace LoveTaleHooks {

bool ShowIntro();
bool ShowAdBeforePopup();

}  // namespace LoveTaleHooks
