#pragma once

#include <csignal>
#include <string>
#include <ucontext.h>

/// Writes a crash in the minidump format, which debuggers read: the signal, the registers and the top of the stack of
/// the crashed thread, the libraries with their build ids, and the process's memory map.
class Minidump {
public:
    /// Notes the libraries that are loaded now. Later ones show only in the memory map.
    Minidump();

    /// Safe in a signal handler, on the crashed thread. The file must be empty. Only x86-64 is known.
    bool write(int file, const siginfo_t& signal, const ucontext_t& context) const;

private:
    /// The list of libraries, as it stands in the file.
    std::string modules_;
};
