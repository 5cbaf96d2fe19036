#pragma once

#include <array>
#include <optional>
#include <string>
#include <string_view>

/// Gzip files, and protected archives: zip files with one AES-encrypted entry, whose password follows from the file's
/// name and the settings `archive_salt` and `archive_alphabet`. Without a salt no archive is written or read.
/// An operation that fails leaves its destination as it was.
class SecurityUtils {
public:
    using Digest = std::array<unsigned char, 20>;

    SecurityUtils() = delete;

    static bool gzCompressFile(const std::string& source, const std::string& destination);
    /// A source that isn't gzip data is copied as it is.
    static bool gzDecompressFile(const std::string& source, const std::string& destination);

    // Of a password source only the last path component counts.
    static bool saveData(std::string_view bytes, const std::string& path) { return saveData(bytes, path, path); }
    static bool saveData(std::string_view bytes, const std::string& path, const std::string& passwordSource);
    /// Nothing for an archive that is missing, damaged or empty, or that has another password.
    static std::optional<std::string> getFileData(const std::string& path) { return getFileData(path, path); }
    static std::optional<std::string> getFileData(const std::string& path, const std::string& passwordSource);
    static std::optional<std::string> getMemData(std::string_view archive, const std::string& name,
                                                 const std::string& passwordSource);

    static std::string getFilePassword(const std::string& passwordSource);
    /// One character for each byte before the first zero.
    static std::string generatePassword(const Digest& digest);

    // This edition neither packs nor encrypts its other files.
    static bool zipCompressFile(const std::string&, const std::string&, const std::string&) { return true; }
    static bool zipDecompressFile(const std::string&, const std::string&, const std::string&) { return true; }
    static bool aesCryptFile(const std::string&, const std::string&) { return true; }
    static bool aesDecryptFile(const std::string&, const std::string&) { return true; }
};
