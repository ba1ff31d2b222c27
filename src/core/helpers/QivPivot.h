#pragma once

// Where something sits around its anchor.
enum class QivPivot { None, TopLeft, TopCenter, TopRight, BottomLeft, BottomCenter, BottomRight, Middle };
