#pragma once

// Colours by hue (0 to 360 degrees), saturation and value. Nothing in the game uses it yet.
class HueToColorUtility {
 public:
  static Color GetColor(Vector3 hsv, float alpha);
  // The numbers as they come.
  static Color GetColor2(Vector3 hsv, float alpha) { return {hsv.x, hsv.y, hsv.z, alpha}; }
};
