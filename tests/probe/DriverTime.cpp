// The probe is loaded before the game's library, so the game's dear calls to the graphics driver come through here.

#include "probe/Stopwatch.h"

#include <GLES2/gl2.h>

#include <dlfcn.h>

// RTLD_NEXT finds the next definition after this one, which is the driver's; a plain call by name
// would come back here without end. The static keeps the lookup to once per function. The Break
// lives until the function returns and so spans the driver's call. Since the macro is several
// statements and returns nothing, it must be the whole body of a void function.
#define CALL_DRIVER(function, arguments)                                                                               \
    static const auto real = reinterpret_cast<decltype(&function)>(dlsym(RTLD_NEXT, #function));                       \
    const Stopwatch::Break inDriver;                                                                                   \
    real arguments

// The header's declaration gives this definition C linkage, and so the very name the game's
// library looks up.
void glClear(GLbitfield mask) {
    CALL_DRIVER(glClear, (mask));
}

void glDeleteTextures(GLsizei count, const GLuint* names) {
    CALL_DRIVER(glDeleteTextures, (count, names));
}

void glDrawElements(GLenum mode, GLsizei count, GLenum type, const void* indices) {
    CALL_DRIVER(glDrawElements, (mode, count, type, indices));
}

void glFinish() {
    // The empty parentheses are still needed, as they turn the pointer into a call.
    CALL_DRIVER(glFinish, ());
}

void glGenerateMipmap(GLenum target) {
    CALL_DRIVER(glGenerateMipmap, (target));
}

void glReadPixels(GLint x, GLint y, GLsizei width, GLsizei height, GLenum format, GLenum type, void* pixels) {
    CALL_DRIVER(glReadPixels, (x, y, width, height, format, type, pixels));
}

void glTexImage2D(GLenum target, GLint level, GLint storedFormat, GLsizei width, GLsizei height, GLint border,
                  GLenum format, GLenum type, const void* pixels) {
    CALL_DRIVER(glTexImage2D, (target, level, storedFormat, width, height, border, format, type, pixels));
}

void glTexSubImage2D(GLenum target, GLint level, GLint x, GLint y, GLsizei width, GLsizei height, GLenum format,
                     GLenum type, const void* pixels) {
    CALL_DRIVER(glTexSubImage2D, (target, level, x, y, width, height, format, type, pixels));
}
