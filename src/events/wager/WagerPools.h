#pragma once

#include <array>

// The levels that a wager's runs are drawn from. The tool that makes the levels makes them as hard as their pool says.
namespace WagerPools {

// A level that stands twice comes up twice as often.
inline constexpr std::array meadiumLevelSet = {172, 223, 242, 317, 441, 172, 278, 373, 565, 606};
inline constexpr std::array hardLevelSetbelow400 = {353, 389, 446,  587,  671,  746,  819,
                                                    899, 926, 1039, 1196, 1251, 1413, 1777};
inline constexpr std::array veryHardLevelSetbelow400 = {726, 447, 583, 613, 876, 1102, 815, 1330, 1388, 1418};
inline constexpr std::array hardLevelSetAfter400 = {353,  389,  446,  587,  671,  746,  819, 899,  926,
                                                    1039, 1196, 1251, 1413, 1777, 273,  448, 1247, 1249,
                                                    1376, 1413, 1444, 2463, 1802, 1878, 2116};
inline constexpr std::array veryHardLevelSetAfter400 = {726,  447,  583,  613,  876,  1102, 815,
                                                        1330, 1388, 1418, 1531, 1468, 1286, 1282};

}  // namespace WagerPools
