/*
 * Reads the two source files of a shader and keeps their text under a joint name. Nothing is
 * compiled here; the device is told to forget the shader when it goes.
 */
#include "graphics/GxShader.h"

#include "files/GxFileUtils.h"
#include "graphics/GxDevice.h"

namespace {

std::optional<std::string> readSource(const std::string& file) {
    std::optional<std::string> source = GxFileUtils::get()->readFile(file);
    if (!source)
        gxLogOnce("The shader %s is missing", file.c_str());
    return source;
}

} // namespace

GxShader* GxShader::createWithFiles(const std::string& vertexFile, const std::string& fragmentFile) {
    // Both files are read before either is tested, so that two missing files are both logged.
    const auto vertexSource = readSource(vertexFile);
    const auto fragmentSource = readSource(fragmentFile);
    if (!vertexSource || !fragmentSource)
        return nullptr;
    return gxAutorelease(new GxShader(vertexFile + " with " + fragmentFile, *vertexSource, *fragmentSource));
}

GxShader::GxShader(std::string name, std::string vertexSource, std::string fragmentSource)
    : name_(std::move(name)), vertexSource_(std::move(vertexSource)), fragmentSource_(std::move(fragmentSource)) {}

GxShader::~GxShader() {
    GxDevice::get()->forget(this);
}
