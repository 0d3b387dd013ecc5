#include "CrashNote.h"

#include <array>
#include <csignal>
#include <cstring>
#include <cxxabi.h>
#include <exception>
#include <execinfo.h>
#include <fcntl.h>
#include <memory>
#include <QFile>
#include <sys/prctl.h>
#include <typeinfo>
#include <unistd.h>

namespace System {

namespace {
struct Reason {
    int Signal;
    const char* Text;
};
constexpr Reason Reasons[] = {
    {SIGSEGV, "SIGSEGV Segmentation fault\n"},
    {SIGBUS, "SIGBUS Bus error\n"},
    {SIGFPE, "SIGFPE Arithmetic error\n"},
    {SIGILL, "SIGILL Illegal instruction\n"},
    {SIGABRT, "SIGABRT Aborted\n"},
};

int file = -1;

void Write(const char* text) {
    (void)!write(file, text, strlen(text));
}

using Calls = std::array<void*, 100>;

void WriteStack() {
    Calls calls;
    backtrace_symbols_fd(calls.data(), backtrace(calls.data(), int(calls.size())), file);
    close(std::exchange(file, -1)); // the first note counts
}

// Anything may be broken here: only what the system allows in a signal handler.
void NoteSignal(int signal) {
#ifdef NDEBUG
    // A dump would hold all tokens. Not forbidden sooner: browsers that we open would inherit a limit, and
    // the desktop's portals look into the process.
    prctl(PR_SET_DUMPABLE, 0);
#endif
    if (file >= 0) {
        for (const Reason& reason : Reasons)
            if (reason.Signal == signal)
                Write(reason.Text);
        WriteStack();
    }
    raise(signal); // this time without a handler
}

// A failure that nobody has caught: its class says more than the signal. Its message may hold secrets.
void NoteFailure() {
    const std::type_info* type = abi::__cxa_current_exception_type();
    if (file >= 0 && type) {
        Write(type->name());
        Write(" Nobody has caught it\n");
        WriteStack();
    }
    abort();
}
} // namespace

QByteArray KeepCrashNotes(const QString& path) {
    QFile before(path);
    const QByteArray note = before.open(QFile::ReadOnly) ? before.readAll() : QByteArray();
    file = open(QFile::encodeName(path).constData(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, 0600);

    void* first = nullptr;
    backtrace(&first, 1); // its first call loads a library, which a handler may not

    static std::array<char, 64 * 1024> stack; // its own: the usual one may have run out
    const stack_t place{.ss_sp = stack.data(), .ss_flags = 0, .ss_size = stack.size()};
    sigaltstack(&place, nullptr);
    struct sigaction action{};
    action.sa_handler = NoteSignal;
    action.sa_flags = int(SA_ONSTACK | SA_RESETHAND | SA_NODEFER);
    for (const Reason& reason : Reasons)
        sigaction(reason.Signal, &action, nullptr);
    std::set_terminate(NoteFailure);
    return note;
}

QByteArray DescribeStack() {
    Calls calls;
    const int count = backtrace(calls.data(), int(calls.size()));
    const std::unique_ptr<char*, decltype(&free)> lines(backtrace_symbols(calls.data(), count), free);
    QByteArray stack;
    for (int i = 1; lines && i < count; ++i) // without this function
        stack += QByteArray(lines.get()[i]) + '\n';
    return stack;
}

} // namespace System
