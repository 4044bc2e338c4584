#include "support/DisturbedProcess.h"

#if defined(__linux__) && defined(__x86_64__)

#include <cerrno>
#include <csignal>
#include <cstddef>
#include <cstdint>
#include <fcntl.h>
#include <linux/filter.h>
#include <linux/seccomp.h>
#include <sys/prctl.h>
#include <sys/ptrace.h>
#include <sys/syscall.h>
#include <sys/user.h>
#include <sys/wait.h>
#include <unistd.h>
#include <vector>

namespace {

constexpr unsigned CHANGING_CALLS[] = {
    SYS_open,      SYS_openat, SYS_write,     SYS_pwrite64, SYS_sendfile,  SYS_copy_file_range,
    SYS_ftruncate, SYS_fsync,  SYS_fdatasync, SYS_syncfs,   SYS_utimensat, SYS_chmod,
    SYS_fchmod,    SYS_mkdir,  SYS_rmdir,     SYS_unlink,   SYS_unlinkat,  SYS_link,
    SYS_linkat,    SYS_rename, SYS_renameat,  SYS_renameat2};

bool changesFiles(const user_regs_struct &call)
{
    constexpr unsigned long long writing = O_WRONLY | O_RDWR | O_CREAT;
    switch (call.orig_rax) {
    case SYS_open:
        return (call.rsi & writing) != 0;
    case SYS_openat:
        return (call.rdx & writing) != 0;
    case SYS_write:
        return call.rdi > 2; // not what the work prints
    default:
        return true;
    }
}

// The kernel stops this process at the calls above and lets all others pass.
bool requestStops()
{
    std::vector<sock_filter> filter{{BPF_LD | BPF_W | BPF_ABS, 0, 0, offsetof(seccomp_data, nr)}};
    for (const unsigned call : CHANGING_CALLS) {
        filter.push_back({BPF_JMP | BPF_JEQ | BPF_K, 0, 1, call});
        filter.push_back({BPF_RET | BPF_K, 0, 0, SECCOMP_RET_TRACE});
    }
    filter.push_back({BPF_RET | BPF_K, 0, 0, SECCOMP_RET_ALLOW});
    const sock_fprog program{static_cast<unsigned short>(filter.size()), filter.data()};
    return prctl(PR_SET_NO_NEW_PRIVS, 1, 0, 0, 0) == 0 &&
           prctl(PR_SET_SECCOMP, SECCOMP_MODE_FILTER, &program) == 0;
}

[[noreturn]] void runAndExit(const std::function<int()> &work)
{
    int code = -1;
    try {
        code = work();
    } catch (...) {
    }
    _exit(code);
}

[[noreturn]] void runTraced(const std::function<int()> &work)
{
    if (ptrace(PTRACE_TRACEME, 0, nullptr, nullptr) == 0 && raise(SIGSTOP) == 0 && requestStops())
        runAndExit(work);
    _exit(-1);
}

std::optional<int> exitCode(int status)
{
    return WIFEXITED(status) ? std::optional(WEXITSTATUS(status)) : std::nullopt;
}

} // namespace

bool canDisturbProcesses()
{
    const auto work = [] { return rmdir("/no such folder") == -1 && errno == ENOSPC ? 1 : 0; };
    return runDisturbed(work, 0, Disturbance::Refuse).exitCode == 1;
}

DisturbedEnd runDisturbed(const std::function<int()> &work, int change, Disturbance disturbance)
{
    const pid_t child = fork();
    if (child == 0)
        runTraced(work);

    // Of its threads, too: those that nobody traces could change no file at all.
    constexpr int FOLLOWED = PTRACE_O_TRACESECCOMP | PTRACE_O_TRACECLONE | PTRACE_O_EXITKILL;
    DisturbedEnd end;
    int status = 0;
    for (;;) {
        const pid_t thread = child > 0 ? waitpid(-1, &status, __WALL) : -1;
        if (thread < 0 || (thread == child && !WIFSTOPPED(status)))
            break;
        if (!WIFSTOPPED(status))
            continue;
        // The first stop is the one that the child asks for.
        ptrace(PTRACE_SETOPTIONS, thread, nullptr, FOLLOWED);
        user_regs_struct call{};
        if (status >> 8 == (SIGTRAP | PTRACE_EVENT_SECCOMP << 8) && !end.wasDisturbed &&
            ptrace(PTRACE_GETREGS, thread, nullptr, &call) == 0 && changesFiles(call) && change-- == 0) {
            end.wasDisturbed = true;
            if (disturbance == Disturbance::Kill)
                kill(child, SIGKILL);
            call.orig_rax = static_cast<unsigned long long>(-1); // no call at all
            call.rax = static_cast<unsigned long long>(-ENOSPC);
            ptrace(PTRACE_SETREGS, thread, nullptr, &call);
        }
        const int signal =
            WSTOPSIG(status); // the work's own ones, such as that of a crash, take their course
        ptrace(PTRACE_CONT, thread, nullptr,
               std::intptr_t(signal == SIGTRAP || signal == SIGSTOP ? 0 : signal));
    }
    end.exitCode = exitCode(status);
    return end;
}

std::array<std::optional<int>, 2> runTwice(const std::function<int()> &work)
{
    std::array<pid_t, 2> children{};
    for (pid_t &child : children) {
        child = fork();
        if (child == 0)
            runAndExit(work);
    }
    std::array<std::optional<int>, 2> codes;
    for (std::size_t i = 0; i < children.size(); ++i) {
        int status = 0;
        if (children[i] > 0 && waitpid(children[i], &status, 0) == children[i])
            codes[i] = exitCode(status);
    }
    return codes;
}

#else

bool canDisturbProcesses()
{
    return false;
}

DisturbedEnd runDisturbed(const std::function<int()> &, int, Disturbance)
{
    return {};
}

std::array<std::optional<int>, 2> runTwice(const std::function<int()> &)
{
    return {};
}

#endif
