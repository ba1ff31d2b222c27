#pragma once

// The wager at an arrival.
namespace WagerHooks {

bool StartEvent();

}  // namespace WagerHooks
