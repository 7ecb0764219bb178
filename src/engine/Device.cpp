#include "engine/Device.h"

#include "base/Files.h"
#include "base/Ids.h"
#include "base/Text.h"

#include <SDL.h>
#include <fmt/format.h>
#include <spawn.h>
#include <sys/utsname.h>
#include <sys/wait.h>

extern char** environ;

std::string device::platform() {
    return "linux";
}

std::string device::model() {
    utsname facts{};
    return uname(&facts) == 0 ? facts.machine : "";
}

std::string device::language() {
    std::string language = "en";
    if (SDL_Locale* locales = SDL_GetPreferredLocales()) {
        if (locales->language) language = locales->language;
        SDL_free(locales);
    }
    return language;
}

std::string device::osVersion() {
    utsname facts{};
    return uname(&facts) == 0 ? fmt::format("{} {}", facts.sysname, facts.release) : "";
}

std::string device::id() {
    static std::string id;
    if (!id.empty()) return id;
    std::string path = files::writableFolder() + "device-id";
    id = trim(files::read(path).value_or(""));
    if (id.size() != 32) {
        id = genUUID();
        files::write(path, id + "\n");
    }
    return id;
}

std::string device::clipboard() {
    char* text = SDL_GetClipboardText();
    std::string copy = text ? text : "";
    SDL_free(text);
    return copy;
}

void device::copy(std::string_view text) {
    SDL_SetClipboardText(std::string(text).c_str());
}

bool device::openAddress(std::string_view url) {
    std::string address(url), start = lower(url.substr(0, 8));
    if (start.rfind("http://", 0) != 0 && start != "https://") return false;
    for (unsigned char c : address)
        if (c <= ' ' || c == 0x7F) return false;
    char opener[] = "xdg-open";
    char* arguments[] = {opener, address.data(), nullptr};
    pid_t child = 0;
    if (posix_spawnp(&child, opener, nullptr, nullptr, arguments, environ) != 0) return false;
    int status = 0;
    return waitpid(child, &status, WNOHANG) == 0 || (WIFEXITED(status) && WEXITSTATUS(status) == 0);
}
