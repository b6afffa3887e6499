/*
 * Opens one hidden graphics context on the first call and keeps it.
 */
#include "support/HiddenScreen.h"

#include "engine/draw/GraphicsContext.h"

bool OpenHiddenScreen() {
    static engine::GraphicsContext* context = engine::GraphicsContext::Open({.width = 200, .height = 100, .isHidden = true}).release();
    return context;
}
