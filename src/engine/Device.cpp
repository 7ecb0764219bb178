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

namespace {

/// Gives the id that a file holds, or nothing when the file is missing or damaged.
std::string idIn(const std::string& path) {
    const std::string id = trim(files::read(path).value_or(""));
    return id.size() == 32 ? id : "";
}

}  // namespace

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
    static std::string id, folder;
    if (!id.empty() && folder == files::writableFolder()) return id;
    folder = files::writableFolder();
    // The player's account may hang on this id, so there is a spare copy in case the file gets damaged.
    const std::string path = folder + "device-id", spare = path + ".last";
    id = idIn(path);
    if (id.empty()) id = idIn(spare);
    if (id.empty()) id = genUUID();
    for (const std::string& copy : {path, spare})
        if (idIn(copy) != id) files::write(copy, id + "\n");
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
    for (const unsigned char c : address)
        if (c <= ' ' || c == 0x7F) return false;
    char opener[] = "xdg-open";
    char* arguments[] = {opener, address.data(), nullptr};
    pid_t child = 0;
    if (posix_spawnp(&child, opener, nullptr, nullptr, arguments, environ) != 0) return false;
    int status = 0;
    return waitpid(child, &status, WNOHANG) == 0 || (WIFEXITED(status) && WEXITSTATUS(status) == 0);
}
