#pragma once

// The gold piggy bank at an arrival.
namespace PiggyHooks {

bool WaitForFreeBreak();
bool ShowLastOffer();
bool ShowVaultIntro();

}  // namespace PiggyHooks
