#pragma once

#include "core/QivSingleton.h"

// Stands beside BillingManager where the game is sold in Amazon's store.
class AmazonBillingManager : public QivSingleton<AmazonBillingManager> {};
