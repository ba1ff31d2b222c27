/*
 * Lets callers ask whether an app is installed, by package name.
 */
#pragma once

#include <string>

class QivPlatformUtility {
 public:
  static bool IsPackageInstalled(const std::string& packageName);
};
