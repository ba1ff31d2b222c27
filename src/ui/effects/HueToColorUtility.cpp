/*
 * Converts hue, saturation and value to a colour by sixths of the hue circle.
 */
#include "ui/effects/HueToColorUtility.h"

Color HueToColorUtility::GetColor(Vector3 hsv, float alpha) {
  const float s = hsv.y, v = hsv.z;
  if (s == 0) return {v, v, v, alpha};
  // A hue of 90 gives sector 1 and f 0.5; at full saturation and value that is {0.5, 1, 0}.
  const float sector = std::trunc(hsv.x / 60), f = hsv.x / 60 - sector;
  const float p = v * (1 - s), q = v * (1 - s * f), u = v * (1 - s * (1 - f));
  const Color sectors[] = {{v, u, p, alpha}, {q, v, p, alpha}, {p, v, u, alpha},
                           {p, q, v, alpha}, {u, p, v, alpha}, {v, p, q, alpha}};
  return sectors[sector >= 0 && sector < 5 ? static_cast<int>(sector) : 5];
}
