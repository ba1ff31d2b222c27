#include "engine/picture/Screen.h"

#include "engine/app/App.h"

int Screen::Width() { return App::Options().width; }
int Screen::Height() { return App::Options().height; }
