/*
 * Keeps each owner registered for reloads from construction to destruction, provided the
 * application is an `AppDelegate`.
 */
#include "app/FrameBufferOwner.h"

#include "app/AppDelegate.h"

FrameBufferOwner::FrameBufferOwner() {
    if (AppDelegate* application = AppDelegate::get())
        application->addRefreshObject(this);
}

FrameBufferOwner::~FrameBufferOwner() {
    if (AppDelegate* application = AppDelegate::get())
        application->deleteRefreshObject(this);
}
