#include "graphics/GxDevice.h"

#include "graphics/GxPictureSources.h"

#include <GLES2/gl2.h>
#include <GLES2/gl2ext.h>

#include <cmath>
#include <cstddef>
#include <cstring>
#include <map>

namespace {

enum Attribute { kPosition, kColor, kTexCoords };

/// The smallest level has one pixel a point; smaller ones would mix the neighbours on a sheet.
constexpr int kLastMipmapLevel = 2;
/// Stored pixels a drawn one. With the shader's bias, GL takes the next level a little later.
constexpr float kShrinkingWithMipmaps = 2.1f;
/// Beyond this, the picture files that were not drawn for longest leave GL. They are decoded again when they are
/// needed, which costs a frame 10 to 20 ms. The factory of a late game takes 96 MB, and a window over it must not throw
/// out what the return needs.
constexpr std::size_t kRoomForFiles = 112 << 20;

constexpr const char* kVertexShader = R"(
attribute vec4 a_position;
attribute vec4 a_color;
attribute vec2 a_texCoord;
uniform mat4 u_projection;
varying lowp vec4 v_color;
varying vec2 v_texCoord;
void main() {
    gl_Position = u_projection * a_position;
    v_color = a_color;
    v_texCoord = a_texCoord;
})";

// The bias keeps the full picture until it is shrunk to well below half, so that nothing looks soft.
constexpr const char* kFragmentShader = R"(
#ifdef GL_FRAGMENT_PRECISION_HIGH
precision highp float;
#else
precision mediump float;
#endif
uniform sampler2D u_texture;
varying lowp vec4 v_color;
varying vec2 v_texCoord;
void main() {
    gl_FragColor = v_color * texture2D(u_texture, v_texCoord, -0.75);
})";

/// Dense art is often drawn far smaller than it was rendered, and so is a text that was large for a moment.
bool isOftenShrunk(const GxPictureSource& source) {
    const auto* scalable = dynamic_cast<const GxScalableSource*>(&source);
    return scalable ? scalable->zoom > 1 : source.isFile && source.density > 1;
}

bool hasExtension(const char* name) {
    const auto* all = reinterpret_cast<const char*>(glGetString(GL_EXTENSIONS));
    return all && std::strstr(all, name);
}

void attachShader(GLuint program, GLenum kind, const char* source) {
    const GLuint shader = glCreateShader(kind);
    glShaderSource(shader, 1, &source, nullptr);
    glCompileShader(shader);
    glAttachShader(program, shader);
    glDeleteShader(shader);
}

/// Leaves the new texture bound.
GLuint createTexture(int width, int height, const GxColor4B* pixels, bool withMipmaps = false) {
    GLuint name = 0;
    glGenTextures(1, &name);
    glBindTexture(GL_TEXTURE_2D, name);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, withMipmaps ? GL_LINEAR_MIPMAP_NEAREST : GL_LINEAR);
    // Told of the smaller levels beforehand, the driver needn't move the picture to make room for them.
    if (withMipmaps)
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAX_LEVEL_APPLE, kLastMipmapLevel);
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA, width, height, 0, GL_RGBA, GL_UNSIGNED_BYTE, pixels);
    return name;
}

void describeAttribute(Attribute attribute, int size, GLenum type, std::size_t offset) {
    glEnableVertexAttribArray(attribute);
    glVertexAttribPointer(attribute, size, type, type != GL_FLOAT, sizeof(GxVertex), reinterpret_cast<void*>(offset));
}

/// Rounds the edges, not the size, so that neighbouring boxes meet.
void sendBox(void (*function)(GLint, GLint, GLsizei, GLsizei), const GxRect& box) {
    const int left = std::lround(box.minX());
    const int bottom = std::lround(box.minY());
    function(left, bottom, std::lround(box.maxX()) - left, std::lround(box.maxY()) - bottom);
}

} // namespace

GxDevice* GxDevice::get() {
    static auto* device = new GxDevice;
    return device;
}

void GxDevice::attach() {
    dropContext(); // The last one may have gone without notice.
    attached_ = true;
    canMakeMipmaps_ = hasExtension("GL_OES_texture_npot") && hasExtension("GL_APPLE_texture_max_level");
    glGetIntegerv(GL_MAX_TEXTURE_SIZE, &maxTextureSide_);
    glEnable(GL_BLEND);
    glDisable(GL_DITHER);

    const GxColor4B white{255, 255, 255, 255};
    whiteTexture_ = createTexture(1, 1, &white);
    glGenFramebuffers(1, &framebuffer_);
    createProgram();
    createBuffers();
}

void GxDevice::createBuffers() {
    constexpr int kCornersOfTwoTriangles[] = {0, 1, 2, 2, 1, 3};
    std::vector<GLushort> indexes(kMaxQuads * 6);
    GLushort* index = indexes.data();
    for (std::size_t quad = 0; quad < kMaxQuads; ++quad)
        for (int corner : kCornersOfTwoTriangles)
            *index++ = quad * 4 + corner;

    glGenBuffers(2, buffers_);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, buffers_[0]);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, indexes.size() * sizeof(GLushort), indexes.data(), GL_STATIC_DRAW);
    glBindBuffer(GL_ARRAY_BUFFER, buffers_[1]);
    describeAttribute(kPosition, 2, GL_FLOAT, offsetof(GxVertex, position));
    describeAttribute(kColor, 4, GL_UNSIGNED_BYTE, offsetof(GxVertex, color));
    describeAttribute(kTexCoords, 2, GL_FLOAT, offsetof(GxVertex, texCoords));
}

void GxDevice::detach() {
    const std::lock_guard lock(texturesMutex_);
    for (const auto& [texture, upload] : textures_) {
        const int width = texture->getPixelsWide();
        const int height = texture->getPixelsHigh();
        const float density = texture->getDensity();
        if (texture->drawnInto_ && setTarget(texture, {0, 0, width, height}, texture->getContentSize()))
            texture->source_ =
                std::make_shared<GxCanvasSource>(width, height, density, readPixels(width, height, density));
    }
    dropContext();
}

void GxDevice::dropContext() {
    const std::lock_guard lock(texturesMutex_);
    for (const auto& [texture, upload] : textures_)
        texture->glName_ = 0;
    textures_.clear();
    forgottenTextures_.clear();
    attached_ = false;
}

void GxDevice::forget(GxTexture* texture) {
    const std::lock_guard lock(texturesMutex_);
    if (textures_.erase(texture))
        forgottenTextures_.push_back(std::exchange(texture->glName_, 0));
}

void GxDevice::deleteForgotten() {
    const std::lock_guard lock(texturesMutex_);
    glDeleteTextures(forgottenTextures_.size(), forgottenTextures_.data());
    forgottenTextures_.clear();
}

bool GxDevice::setTarget(GxTexture* texture, const GxRect& viewport, GxSize size) {
    // The software driver holds on to the textures of a finished target until another one takes its place in the queue.
    if (finishesEachTarget_)
        glFinish();
    deleteForgotten();
    sendBox(glViewport, viewport);
    targetScale_ = viewport.size.width / size.width;
    const GLfloat projection[4][4] = {
        {2 / size.width, 0, 0, 0}, {0, 2 / size.height, 0, 0}, {0, 0, 1, 0}, {-1, -1, 0, 1}};
    glUniformMatrix4fv(projection_, 1, GL_FALSE, projection[0]);
    glBindFramebuffer(GL_FRAMEBUFFER, texture ? framebuffer_ : 0);
    if (!texture)
        return true;
    bind(texture);
    texture->drawnInto_ = true;
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, texture->glName_, 0);
    return glCheckFramebufferStatus(GL_FRAMEBUFFER) == GL_FRAMEBUFFER_COMPLETE;
}

void GxDevice::setScissor(const std::optional<GxRect>& box) {
    if (!box) {
        glDisable(GL_SCISSOR_TEST);
        return;
    }
    glEnable(GL_SCISSOR_TEST);
    sendBox(glScissor, *box);
}

void GxDevice::clear(GxColor4B premultiplied) {
    glClearColor(premultiplied.r / 255.0f, premultiplied.g / 255.0f, premultiplied.b / 255.0f,
                 premultiplied.a / 255.0f);
    glClear(GL_COLOR_BUFFER_BIT);
}

void GxDevice::draw(const std::vector<GxQuad>& quads, GxTexture* texture, GxBlendFunc blend) {
    bind(texture, quads);
    if (texture)
        makeMipmapsIfShrunk(quads, texture);
    // Colours carry their alpha already. Coverage adds up under every blend function, so that a shadow or a glow in
    // an off-screen target is still there when the target is drawn or saved.
    glBlendFuncSeparate(blend.source == kGxSrcAlpha ? kGxOne : blend.source, blend.destination, GL_ONE,
                        GL_ONE_MINUS_SRC_ALPHA);
    for (std::size_t first = 0; first < quads.size(); first += kMaxQuads) {
        const std::size_t count = std::min(kMaxQuads, quads.size() - first);
        glBufferData(GL_ARRAY_BUFFER, count * sizeof(GxQuad), &quads[first], GL_STREAM_DRAW);
        glDrawElements(GL_TRIANGLES, count * 6, GL_UNSIGNED_SHORT, nullptr);
    }
}

GxBitmap GxDevice::readPixels(int width, int height, float density) {
    GxBitmap bitmap(width, height, density);
    glReadPixels(0, 0, bitmap.width, bitmap.height, GL_RGBA, GL_UNSIGNED_BYTE, bitmap.pixels.data());
    return bitmap;
}

void GxDevice::finish() {
    glFinish();
}

void GxDevice::createProgram() {
    const GLuint program = glCreateProgram();
    attachShader(program, GL_VERTEX_SHADER, kVertexShader);
    attachShader(program, GL_FRAGMENT_SHADER, kFragmentShader);
    glBindAttribLocation(program, kPosition, "a_position");
    glBindAttribLocation(program, kColor, "a_color");
    glBindAttribLocation(program, kTexCoords, "a_texCoord");
    glLinkProgram(program);
    GLint linked = GL_FALSE;
    glGetProgramiv(program, GL_LINK_STATUS, &linked);
    if (!linked) {
        char message[512] = "";
        glGetProgramInfoLog(program, sizeof message, nullptr, message);
        gxLogError("The sprites' shader is broken: %s", message);
    }
    projection_ = glGetUniformLocation(program, "u_projection");
    glUseProgram(program);
}

void GxDevice::bind(GxTexture* texture, const std::vector<GxQuad>& quads) {
    if (texture && !texture->glName_)
        upload(texture, quads);
    glBindTexture(GL_TEXTURE_2D, texture ? texture->glName_ : whiteTexture_);
    if (!texture)
        return;
    if (texture->source_->isFile) {
        const std::lock_guard lock(texturesMutex_);
        textures_[texture].lastFrame = frame_;
    }
    const bool nearest = texture->aliased_ && texture->source_->isFile && texture->getDensity() == 1;
    if (nearest == texture->sampledNearest_)
        return;
    texture->sampledNearest_ = nearest;
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, nearest ? GL_NEAREST : GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, nearest ? GL_NEAREST : GL_LINEAR);
}

void GxDevice::upload(GxTexture* texture, const std::vector<GxQuad>& quads) {
    Upload upload;
    {
        const std::lock_guard lock(texturesMutex_);
        upload = textures_[texture]; // A picture that had to go had better get its smaller copies back at once.
    }
    upload.isFile = texture->source_->isFile;
    upload.mayNeedMipmaps = canMakeMipmaps_ && isOftenShrunk(*texture->source_);
    const auto send = [&](const GxBitmap& band, int top, int wholeHeight) {
        if (std::max(band.width, wholeHeight) > maxTextureSide_)
            return gxLogOnce("The picture %s is too large for this device", texture->getName().c_str());
        if (top == 0) {
            upload.width = band.width;
            upload.height = wholeHeight;
            upload.hasMipmaps = upload.mayNeedMipmaps && (upload.hasMipmaps || isShrunk(quads, upload));
            if (upload.isFile)
                makeRoom(upload.countBytes());
            texture->glName_ = createTexture(band.width, wholeHeight, nullptr, upload.hasMipmaps);
        }
        glTexSubImage2D(GL_TEXTURE_2D, 0, 0, top, band.width, band.height, GL_RGBA, GL_UNSIGNED_BYTE,
                        band.pixels.data());
    };
    if (upload.isFile)
        static_cast<GxFileSource&>(*texture->source_).makeBands(send);
    else if (const GxBitmap whole = texture->source_->makePixels(); !whole.isEmpty())
        send(whole, 0, whole.height);
    if (const GxColor4B clear{}; !texture->glName_)
        texture->glName_ = createTexture(1, 1, &clear);
    else if (upload.hasMipmaps)
        glGenerateMipmap(GL_TEXTURE_2D);
    texture->sampledNearest_ = false;

    upload.lastFrame = frame_;
    const std::lock_guard lock(texturesMutex_);
    textures_[texture] = upload;
}

std::size_t GxDevice::Upload::countBytes() const {
    const std::size_t bytes = sizeof(GxColor4B) * width * height;
    return hasMipmaps ? bytes + bytes / 4 + bytes / 16 : bytes;
}

bool GxDevice::isShrunk(const std::vector<GxQuad>& quads, const Upload& upload) const {
    return std::any_of(quads.begin(), quads.end(), [&](const GxQuad& quad) {
        const GxPoint across = quad.bottomRight.position - quad.bottomLeft.position;
        const GxPoint up = quad.topLeft.position - quad.bottomLeft.position;
        const GxPoint texCoords = quad.topRight.texCoords - quad.bottomLeft.texCoords;
        // A skewed picture, such as a shadow, is closer between its edges than along them.
        const float area = std::abs(across.x * up.y - across.y * up.x) * targetScale_ * kShrinkingWithMipmaps;
        return area > 0 && (std::abs(texCoords.x) * upload.width * up.length() > area ||
                            std::abs(texCoords.y) * upload.height * across.length() > area);
    });
}

/// They take a third of the picture's memory again, and many pictures are never drawn that small.
void GxDevice::makeMipmapsIfShrunk(const std::vector<GxQuad>& quads, GxTexture* texture) {
    const std::lock_guard lock(texturesMutex_);
    Upload& upload = textures_[texture];
    if (!upload.mayNeedMipmaps || upload.hasMipmaps || !isShrunk(quads, upload))
        return;
    upload.hasMipmaps = true;
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR_MIPMAP_NEAREST);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAX_LEVEL_APPLE, kLastMipmapLevel);
    glGenerateMipmap(GL_TEXTURE_2D);
}

void GxDevice::makeRoom(std::size_t bytes) {
    const std::lock_guard lock(texturesMutex_);
    std::multimap<long, GxTexture*> idle;
    for (const auto& [texture, upload] : textures_) {
        if (!texture->glName_ || !upload.isFile)
            continue;
        bytes += upload.countBytes();
        if (upload.lastFrame + 1 < frame_)
            idle.emplace(upload.lastFrame, texture);
    }
    for (auto oldest = idle.begin(); oldest != idle.end() && bytes > kRoomForFiles; ++oldest) {
        bytes -= textures_[oldest->second].countBytes();
        forgottenTextures_.push_back(std::exchange(oldest->second->glName_, 0));
    }
    deleteForgotten();
}
