// Included in every file of the game by the build: what nearly all of them use anyway.
#pragma once

#include <algorithm>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Event.h"
#include "engine/base/Lists.h"
#include "engine/base/Log.h"
#include "engine/base/Math.h"
#include "engine/base/Object.h"
#include "engine/base/ProcessState.h"
#include "engine/records/Members.h"
