// For the file with main(): phones' systems begin a program by another name.
#pragma once
#include <SDL2/SDL_main.h>
