/*
 * Writes a crash of this process as a minidump, in two stages. Ahead of time, the constructor
 * walks the loaded libraries and prepares their list as ready bytes, with offsets that already
 * count from the start of the file. After a crash, write() needs only that string, fixed records
 * on the stack and system calls: it leaves room for Head, appends the list, the stack and the
 * memory map, and then goes back to fill in Head. The list must stand directly behind Head,
 * because the constructor computed its offsets for that place.
 */
#include "android/Minidump.h"

#include "Jni/JavaBridge.h"

#include <algorithm>
#include <cstddef>
#include <cstdint>
#include <cstring>
#include <ctime>
#include <fcntl.h>
#include <filesystem>
#include <link.h>
#include <sys/syscall.h>
#include <unistd.h>
#include <vector>

namespace {

using std::uint16_t;
using std::uint32_t;
using std::uint64_t;

constexpr uintptr_t kPage = 4096;
constexpr uintptr_t kStackBytes = 16 * kPage;
/// Functions may keep data this far below the stack pointer.
constexpr uintptr_t kRedZone = 128;

// The records of the format. Offsets count from the start of the file.
#pragma pack(push, 4)

struct Location {
    uint32_t size = 0;
    uint32_t offset = 0;
};

struct Memory {
    uint64_t address = 0;
    Location bytes;
};

struct Stream {
    enum Type : uint32_t { Threads = 3, Modules, Memories, Exception, System, MemoryMap = 0x47670009 } type;
    Location location;
};

struct Header {
    char signature[4] = {'M', 'D', 'M', 'P'};
    uint32_t version = 0xa793;
    uint32_t streamCount = 0;
    uint32_t streamsOffset = 0;
    uint32_t checksum = 0;
    uint32_t time = 0;
    uint64_t flags = 0;
};

struct SystemRecord {
    uint16_t architecture = 9; // x86-64
    uint16_t processor[3] = {};
    uint32_t version[3] = {};
    uint32_t platform = 0x8201; // Linux
    uint32_t versionTextOffset = 0;
    uint32_t features[7] = {};
};

struct ExceptionRecord {
    uint64_t threadId = 0;
    uint32_t signal = 0;
    uint32_t signalCode = 0;
    uint64_t nested = 0;
    uint64_t address = 0;
    uint64_t parameters[16] = {};
    Location registers;
};

struct ThreadList {
    uint32_t count = 1;
    uint32_t threadId = 0;
    uint32_t scheduling[5] = {};
    Memory stack;
    Location registers;
};

struct MemoryList {
    uint32_t count = 1;
    Memory stack;
};

struct Registers {
    uint64_t home[6] = {};
    uint32_t contents = 0x100003; // The control and integer registers of x86-64.
    uint32_t mxcsr = 0;
    uint16_t segments[6] = {};
    uint32_t flags = 0;
    uint64_t debug[6] = {};
    uint64_t general[17] = {};
    char floatingPoint[976] = {};
};

struct Module {
    uint64_t address = 0;
    uint32_t size = 0;
    uint32_t stamps[2] = {};
    uint32_t nameOffset = 0;
    uint32_t version[13] = {};
    Location identity;
    uint32_t reserved[6] = {};
};

/// What the file begins with. The list of libraries, the stack and the memory map follow.
struct Head {
    Header header;
    Stream streams[6] = {};
    SystemRecord system;
    ExceptionRecord exception;
    ThreadList threads;
    MemoryList memories;
    Registers registers;
    uint32_t emptyText[2] = {};
};

#pragma pack(pop)

// The format sets these sizes, and packing to 4 bytes is what yields them: with 8-byte alignment a
// Module would grow from 108 to 112 bytes.
static_assert(sizeof(Header) == 32 && sizeof(SystemRecord) == 56 && sizeof(ExceptionRecord) == 168 &&
              sizeof(ThreadList) == 52 && sizeof(Registers) == 1232 && sizeof(Module) == 108);

// Head stands at offset 0, so an offset inside it is also the offset in the file. For system that
// is 32 + 6 * 12 = 104.
#define LOCATION_OF(member) (Location{sizeof(Head::member), offsetof(Head, member)})

struct Library {
    std::u16string path;
    uintptr_t begin = UINTPTR_MAX;
    uintptr_t end = 0;
    std::string buildId;
};

// Walks the notes of one segment. Each is a 12-byte header, a name and a description, the last two
// padded to 4 bytes: a name of 4 and an id of 20 bytes put the id at 16 and the next note at 36.
// The result is empty if there is no build id.
std::string findBuildId(const char* notes, size_t size) {
    const auto padded = [](size_t length) { return (length + 3) / 4 * 4; };
    for (size_t at = 0; at + sizeof(ElfW(Nhdr)) <= size;) {
        const auto* note = reinterpret_cast<const ElfW(Nhdr)*>(notes + at);
        const size_t content = at + sizeof *note + padded(note->n_namesz);
        at = content + padded(note->n_descsz);
        // By now "at" is the end of this note, so the check keeps the id within the segment.
        if (note->n_type == NT_GNU_BUILD_ID && at <= size)
            return {notes + content, note->n_descsz};
    }
    return {};
}

// dl_iterate_phdr calls this for each loaded object. The program itself has an empty name, so its
// path comes from /proc/self/exe. The address range spans the lowest to the highest loaded
// segment. Returning 0 keeps the walk going.
int addLibrary(dl_phdr_info* loaded, size_t, void* libraries) {
    Library& library = static_cast<std::vector<Library>*>(libraries)->emplace_back();
    std::error_code ignored;
    const std::string path =
        *loaded->dlpi_name ? loaded->dlpi_name : std::filesystem::read_symlink("/proc/self/exe", ignored).string();
    library.path = JavaBridge::toUtf16(path);
    for (const ElfW(Phdr)* part = loaded->dlpi_phdr; part != loaded->dlpi_phdr + loaded->dlpi_phnum; ++part) {
        const uintptr_t address = loaded->dlpi_addr + part->p_vaddr;
        if (part->p_type == PT_LOAD) {
            library.begin = std::min(library.begin, address);
            library.end = std::max(library.end, address + part->p_memsz);
        } else if (part->p_type == PT_NOTE && library.buildId.empty()) {
            library.buildId = findBuildId(reinterpret_cast<const char*>(address), part->p_memsz);
        }
    }
    return 0;
}

template <class Record>
std::string bytesOf(const Record& record) {
    return {reinterpret_cast<const char*>(&record), sizeof record};
}

/// Its length in bytes, the characters and a closing zero.
std::string textRecord(const std::u16string& text) {
    // The size leaves out the closing zero: "ab" gives the number 4 and then 6 bytes.
    const auto size = static_cast<uint32_t>(text.size() * sizeof(char16_t));
    return bytesOf(size) + std::string(reinterpret_cast<const char*>(text.c_str()), size + sizeof(char16_t));
}

/// Straight to the kernel, which answers an unreadable address with an error, and past any sanitizer's checks.
bool append(int file, const void* bytes, size_t size) {
    return syscall(SYS_write, file, bytes, size) == static_cast<long>(size);
}

uint32_t position(int file) {
    return static_cast<uint32_t>(lseek(file, 0, SEEK_CUR));
}

/// The first readable run of pages: after an overflow the stack pointer itself is out of bounds.
Memory appendStack(int file, uintptr_t stackPointer) {
    // The red zone is taken off before rounding down to a page: 0x5040 becomes 0x4fc0 and then
    // 0x4000.
    Memory stack{(stackPointer - kRedZone) / kPage * kPage, {0, position(file)}};
    // Unreadable pages count as tried too, so the loop ends after 16 pages at the latest. They
    // shift the start up until a page can be written. From then on the first failure ends the run,
    // since the record describes one unbroken range.
    for (uintptr_t tried = 0; tried < kStackBytes; tried += kPage) {
        if (append(file, reinterpret_cast<const void*>(stack.address + stack.bytes.size), kPage))
            stack.bytes.size += kPage;
        else if (stack.bytes.size == 0)
            stack.address += kPage;
        else
            break;
    }
    return stack;
}

Location appendMemoryMap(int file) {
    const uint32_t start = position(file);
    const int map = open("/proc/self/maps", O_RDONLY | O_CLOEXEC);
    char block[kPage];
    // The length of the map isn't known beforehand, so it is copied block by block and measured by
    // the file position. If the map can't be opened, read fails at once and the length is 0.
    for (ssize_t size; (size = read(map, block, sizeof block)) > 0 && append(file, block, size);) {
    }
    close(map);
    return {position(file) - start, start};
}

/// The stack pointer, or 0 on a processor that isn't known here.
uintptr_t copyRegisters(const ucontext_t& context, Registers& registers) {
#ifdef __x86_64__
    // The dump's order of the registers, with the instruction pointer last. The context from the
    // kernel has another order, so each one is looked up by its index there.
    constexpr int kOrder[] = {REG_RAX, REG_RCX, REG_RDX, REG_RBX, REG_RSP, REG_RBP, REG_RSI, REG_RDI, REG_R8,
                              REG_R9,  REG_R10, REG_R11, REG_R12, REG_R13, REG_R14, REG_R15, REG_RIP};
    const greg_t* values = context.uc_mcontext.gregs;
    for (size_t index = 0; index < std::size(kOrder); ++index)
        registers.general[index] = values[kOrder[index]];
    registers.flags = static_cast<uint32_t>(values[REG_EFL]);
    return values[REG_RSP];
#else
    return 0;
#endif
}

} // namespace

Minidump::Minidump() {
    std::vector<Library> libraries;
    dl_iterate_phdr(addLibrary, &libraries);

    modules_ = bytesOf(static_cast<uint32_t>(libraries.size()));
    // The names and build ids begin behind the count and all the fixed records: with two libraries
    // at sizeof(Head) + 4 + 216.
    const size_t detailsOffset = sizeof(Head) + modules_.size() + libraries.size() * sizeof(Module);
    std::string details;
    const auto addDetail = [&](const std::string& bytes) {
        const Location location{static_cast<uint32_t>(bytes.size()),
                                static_cast<uint32_t>(detailsOffset + details.size())};
        details += bytes;
        return location;
    };
    for (const Library& library : libraries) {
        Module module;
        module.address = library.begin;
        module.size = static_cast<uint32_t>(library.end - library.begin);
        module.nameOffset = addDetail(textRecord(library.path)).offset;
        module.identity = addDetail("LEpB" + library.buildId); // The format's mark of an ELF build id.
        modules_ += bytesOf(module);
    }
    modules_ += details;
}

bool Minidump::write(int file, const siginfo_t& signal, const ucontext_t& context) const {
    Head head;
    const uintptr_t stackPointer = copyRegisters(context, head.registers);
    // An unknown processor ends here with the file untouched. Otherwise the seek leaves a gap for
    // Head, which can be filled in only when the places of the stack and the map are known.
    if (!stackPointer || lseek(file, sizeof head, SEEK_SET) < 0 || !append(file, modules_.data(), modules_.size()))
        return false;
    head.threads.stack = head.memories.stack = appendStack(file, stackPointer);

    head.header.streamCount = std::size(head.streams);
    head.header.streamsOffset = offsetof(Head, streams);
    head.header.time = static_cast<uint32_t>(std::time(nullptr));
    head.system.versionTextOffset = offsetof(Head, emptyText);
    head.exception.threadId = head.threads.threadId = gettid();
    head.exception.registers = head.threads.registers = LOCATION_OF(registers);
    head.exception.signal = signal.si_signo;
    head.exception.signalCode = signal.si_code;
    // A positive code comes from the kernel. With the others, as after kill or raise, the same
    // bytes of siginfo_t can hold the sender instead of an address.
    head.exception.address = signal.si_code > 0 ? reinterpret_cast<uintptr_t>(signal.si_addr) : 0;

    uint32_t moduleCount = 0;
    std::memcpy(&moduleCount, modules_.data(), sizeof moduleCount);
    // The stream covers the count and the fixed records. The names and build ids behind them are
    // reached through their own offsets.
    const auto listSize = static_cast<uint32_t>(sizeof moduleCount + moduleCount * sizeof(Module));
    const Stream streams[] = {{Stream::System, LOCATION_OF(system)},      {Stream::Exception, LOCATION_OF(exception)},
                              {Stream::Threads, LOCATION_OF(threads)},    {Stream::Memories, LOCATION_OF(memories)},
                              {Stream::Modules, {listSize, sizeof head}}, {Stream::MemoryMap, appendMemoryMap(file)}};
    std::copy(std::begin(streams), std::end(streams), head.streams);
    // Head comes last, so a dump that broke off earlier doesn't start with the signature.
    return lseek(file, 0, SEEK_SET) == 0 && append(file, &head, sizeof head);
}
