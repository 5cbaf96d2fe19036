#pragma once

#include <string>
#include <string_view>

/// The encodings of a signed request.
class GxS3Utils {
public:
    GxS3Utils() = delete;

    static std::string encodeBase64(std::string_view bytes);
    /// In hexadecimal digits.
    static std::string MD5(std::string_view data);
    /// 20 raw bytes.
    static std::string HMACSHA1(std::string_view key, std::string_view data);
    /// Makes Base64 fit for a query: escapes "+" and "/", and leaves "=".
    static std::string replaceNotAllowed(std::string_view text);

    static std::string canonicalResource(const std::string& bucket, std::string_view key);
    /// `encodeURI` without a leading "/".
    static std::string encodeURL(std::string_view text);
    /// Percent-encodes what follows `start`, every "/" included.
    static std::string encodeURI(std::string_view text, std::size_t start = 0);

    /// A path that doesn't begin with "/" lies in the documents folder.
    static std::string resolveLocalPath(const std::string& path);
};

inline std::string gxEncodeToBase64(std::string_view text) {
    return GxS3Utils::encodeBase64(text);
}
