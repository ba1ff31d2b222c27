/*
 * Hands an address to the system through SDL and turns a failure into an exception.
 */
#include "engine/app/Browser.h"

#include <SDL_error.h>
#include <SDL_misc.h>

#include <stdexcept>

void Browser::Open(const std::string& url) {
  if (SDL_OpenURL(url.c_str()) != 0)
    throw std::runtime_error("The address does not open: " + std::string(SDL_GetError()));
}
