#pragma once

// Where a rescued creature looks when it flies.
enum class FaceDirection { NONE, LEFT, RIGHT };
