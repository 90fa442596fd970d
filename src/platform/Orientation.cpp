/*
 * Asks SDL about the first display; false until video is initialised.
 */
#include "platform/Orientation.h"

#include <SDL.h>

namespace brinvale {

bool isScreenRotatedRight() {
    return SDL_WasInit(SDL_INIT_VIDEO) && SDL_GetDisplayOrientation(0) == SDL_ORIENTATION_LANDSCAPE_FLIPPED;
}

}  // namespace brinvale
