#pragma once

/// Whoever draws pictures off screen is asked to draw them again in a new graphics context. Main thread only.
class FrameBufferOwner {
public:
    FrameBufferOwner();
    FrameBufferOwner(const FrameBufferOwner&) = delete;
    FrameBufferOwner& operator=(const FrameBufferOwner&) = delete;
    virtual ~FrameBufferOwner();

    virtual void refreshTexture() = 0;
};
