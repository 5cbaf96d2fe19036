#pragma once

#include "base/GxPointer.h"

#include <string>

/// A program for sprites. It gets the attributes `a_position` (0, in points of the target), `a_color` (1) and
/// `a_texCoord` (2), and the uniforms `mat4 u_projection` and `sampler2D u_texture`. Colours are premultiplied.
/// A program that doesn't compile is logged once, and its sprites are drawn plainly.
class GxShader final : public GxObject {
public:
    /// Null when a file is missing.
    static GxShader* createWithFiles(const std::string& vertexFile, const std::string& fragmentFile);
    GxShader(std::string name, std::string vertexSource, std::string fragmentSource);
    ~GxShader() override;

private:
    friend class GxDevice;

    std::string name_;
    std::string vertexSource_;
    std::string fragmentSource_;
};
