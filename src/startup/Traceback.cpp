#include "startup/Traceback.h"

#include <cxxabi.h>
#include <dlfcn.h>
#include <execinfo.h>

#include <cstdlib>

namespace {

constexpr int kDeepest = 32;

// The functions that an exception came through are noted when it is thrown. When it is caught, they are gone from the
// stack.
struct Thrown {
    void* frames[kDeepest];
    int count = 0;
};
thread_local Thrown thrown;

std::string nameOf(void* address) {
    Dl_info found{};
    if (dladdr(address, &found) == 0) return fmt::format("{}", address);
    const char* symbol = found.dli_sname;
    if (!symbol)
        return fmt::format("{} +{:#x}", found.dli_fname,
                           static_cast<char*>(address) - static_cast<char*>(found.dli_fbase));
    int status = 0;
    char* readable = abi::__cxa_demangle(symbol, nullptr, nullptr, &status);
    std::string name = readable ? readable : symbol;
    std::free(readable);
    return name;
}

}  // namespace

std::string lastTraceback() {
    std::string text;
    for (int i = 1; i < thrown.count; ++i) text += "\n  " + nameOf(thrown.frames[i]);
    return text;
}

// This function takes the place of the runtime's own, which every `throw` calls. It notes the stack and calls that one.
extern "C" void comeThrough(void* object, void* type, void (*destroy)(void*)) __asm__("__cxa_throw");
extern "C" void comeThrough(void* object, void* type, void (*destroy)(void*)) {
    static const auto go = reinterpret_cast<decltype(&comeThrough)>(dlsym(RTLD_NEXT, "__cxa_throw"));
    thrown.count = backtrace(thrown.frames, kDeepest);
    go(object, type, destroy);
}
