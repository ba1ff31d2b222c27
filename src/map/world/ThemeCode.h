#pragma once

// The season in which the map is decorated.
enum class ThemeCode { Regular, Christmas, Valentines, Halloween };
