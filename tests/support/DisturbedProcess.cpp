#include "support/DisturbedProcess.h"

#include <QtGlobal>

#if defined(__linux__) && defined(__x86_64__)

#include <cerrno>
#include <csignal>
#include <fcntl.h>
#include <sys/ptrace.h>
#include <sys/syscall.h>
#include <sys/user.h>
#include <sys/wait.h>
#include <unistd.h>

namespace {

bool changesFiles(const user_regs_struct &call)
{
    constexpr unsigned long long writing = O_WRONLY | O_RDWR | O_CREAT | O_TRUNC;
    switch (call.orig_rax) {
    case SYS_open:
        return (call.rsi & writing) != 0;
    case SYS_openat:
        return (call.rdx & writing) != 0;
    case SYS_write:
        return call.rdi > 2; // not what the test prints
    case SYS_pwrite64:
    case SYS_sendfile:
    case SYS_copy_file_range:
    case SYS_ftruncate:
    case SYS_fsync:
    case SYS_fdatasync:
    case SYS_syncfs:
    case SYS_utimensat:
    case SYS_fchmod:
    case SYS_chmod:
    case SYS_mkdir:
    case SYS_rmdir:
    case SYS_unlink:
    case SYS_unlinkat:
    case SYS_link:
    case SYS_linkat:
    case SYS_rename:
    case SYS_renameat:
    case SYS_renameat2:
        return true;
    default:
        return false;
    }
}

[[noreturn]] void runTraced(const std::function<int()> &work)
{
    ptrace(PTRACE_TRACEME, 0, nullptr, nullptr);
    raise(SIGSTOP);
    int code = -1;
    try {
        code = work();
    } catch (...) {
    }
    _exit(code);
}

} // namespace

DisturbedEnd runDisturbed(const std::function<int()> &work, int change, Disturbance disturbance)
{
    const pid_t child = fork();
    if (child == 0)
        runTraced(work);

    int status = 0;
    if (child < 0 || waitpid(child, &status, 0) != child || !WIFSTOPPED(status) ||
        ptrace(PTRACE_SETOPTIONS, child, nullptr, PTRACE_O_TRACESYSGOOD | PTRACE_O_EXITKILL) != 0)
        qFatal("Processes cannot be traced here");

    DisturbedEnd end;
    bool isEntering = false; // the process stops before each system call and after it
    bool isRefusing = false;
    std::intptr_t signal = 0;
    while (ptrace(PTRACE_SYSCALL, child, nullptr, signal) == 0 && waitpid(child, &status, 0) == child &&
           WIFSTOPPED(status)) {
        const bool isSystemCall = WSTOPSIG(status) == (SIGTRAP | 0x80);
        signal = isSystemCall ? 0 : WSTOPSIG(status);
        if (!isSystemCall)
            continue;
        isEntering = !isEntering;
        user_regs_struct call{};
        ptrace(PTRACE_GETREGS, child, nullptr, &call);
        if (isRefusing) {
            isRefusing = false;
            call.rax = static_cast<unsigned long long>(-ENOSPC);
            ptrace(PTRACE_SETREGS, child, nullptr, &call);
        } else if (isEntering && !end.wasDisturbed && changesFiles(call) && change-- == 0) {
            end.wasDisturbed = true;
            if (disturbance == Disturbance::Kill) {
                kill(child, SIGKILL);
            } else {
                isRefusing = true;
                call.orig_rax = static_cast<unsigned long long>(-1);
                ptrace(PTRACE_SETREGS, child, nullptr, &call);
            }
        }
    }
    if (WIFEXITED(status))
        end.exitCode = WEXITSTATUS(status);
    return end;
}

#else

DisturbedEnd runDisturbed(const std::function<int()> &, int, Disturbance)
{
    return {};
}

#endif
