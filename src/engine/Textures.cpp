#include "engine/Textures.h"

#include "base/Files.h"
#include "base/Log.h"
#include "base/Value.h"
#include "engine/Page.h"
#include "engine/Sheet.h"
#include "engine/Stage.h"
#include "engine/Texture.h"
#include "engine/Timers.h"

#include <algorithm>
#include <map>
#include <set>

namespace {

/// This file lists the pictures that were packed into sheets, and their sheets.
const std::string kPackedList = "res/asset/packed.json";
constexpr int kFramesKept = 120;  // a page that nobody has used for so many may take other pictures

using Loaded = std::function<void(bool)>;

struct Shelf : Owner {
    std::map<std::string, Picture, std::less<>> files;
    std::map<std::string, Sheet, std::less<>> sheets;
    Pages pages;
    std::unique_ptr<Page> nextPage;                           // an empty one, made ahead
    std::map<std::string, std::string, std::less<>> sheetOf;  // frame names of sheets that were asked for
    std::set<std::string, std::less<>> told;                  // each failure gives one error line
    std::set<std::string, std::less<>> present;               // found, but not read yet
    std::optional<Value> packed;
    std::string packedFolder;
    std::map<std::string, std::vector<std::pair<Handle, Loaded>>> loading;
};

Shelf& shelf() {
    static Shelf* one = new Shelf();
    return *one;
}

void tell(std::string_view path, const std::string& why) {
    if (shelf().told.insert(std::string(path)).second) echoError("no picture from '{}': {}", path, why);
}

/// Gives the search folder that has the file.
std::string folderOf(std::string_view path) {
    const std::string found = files::find(path);
    return found.size() > path.size() ? found.substr(0, found.size() - path.size()) : "";
}

/// Gives the sheet into which a picture was packed. A picture file in an earlier search folder comes first; then there
/// is no sheet.
std::string packedIn(std::string_view path) {
    Shelf& all = shelf();
    if (!all.packed) {
        std::optional<std::string> text = files::read(kPackedList);
        all.packed = text ? Value::parse(*text).value_or(Value()) : Value();
        all.packedFolder = folderOf(kPackedList);
    }
    const std::string sheet = (*all.packed)[path].text();
    if (sheet.empty() || !files::exists(sheet)) return "";
    return !files::exists(path) || folderOf(path) == all.packedFolder ? sheet : "";
}

bool keepSheet(const std::string& path, Sheet sheet) {
    if (shelf().sheets.count(path)) return true;  // somebody couldn't wait for the other thread, and read it too
    if (!sheet.error().empty()) {
        tell(path, sheet.error());
        return false;
    }
    if (!sheet.leftOut().empty())
        tell(path,
             fmt::format("{} of its frames make no sense, first '{}'", sheet.leftOut().size(), sheet.leftOut()[0]));
    sheet.makeTexture();
    sheet.texture()->prepare();
    shelf().sheets[path] = std::move(sheet);
    return true;
}

Sheet* sheetAt(const std::string& path) {
    Shelf& all = shelf();
    if (!all.sheets.count(path) && (all.told.count(path) || !keepSheet(path, Sheet::read(files::find(path)))))
        return nullptr;
    return &all.sheets[path];
}

void nameFrames(const std::string& path) {
    for (auto& [name, frame] : shelf().sheets[path].frames()) shelf().sheetOf[name] = path;
}

Png readPicture(const std::string& file, std::optional<Value>& slice) {
    Png png = Png::read(file);
    if (std::optional<std::string> text = files::read(file.substr(0, file.rfind('.')) + ".slice.json"))
        slice = Value::parse(*text).value_or(Value());
    return png;
}

/// Notes that a picture is wanted now. Drawing it notes that too, but a screen also has pictures that are hidden at
/// first, and they should stay in memory as long as the others.
const Picture& taken(const Picture& picture) {
    picture.texture->noteUse();
    return picture;
}

Picture frameNamed(std::string_view name) {
    Shelf& all = shelf();
    auto sheet = all.sheetOf.find(name);
    if (sheet == all.sheetOf.end()) return {};
    return pictures::frame(sheet->second, name);
}

std::set<const Texture*> unusedTextures() {
    Shelf& all = shelf();
    std::map<const Texture*, long> ours;
    for (auto& [path, picture] : all.files) ++ours[picture.texture.get()];
    for (auto& [path, sheet] : all.sheets) ours[sheet.texture().get()] += 1 + static_cast<long>(sheet.frames().size());
    for (auto& page : all.pages) ++ours[page->texture().get()];
    std::set<const Texture*> unused;
    auto note = [&](const std::shared_ptr<Texture>& texture) {
        if (texture.use_count() == ours[texture.get()]) unused.insert(texture.get());
    };
    for (auto& [path, picture] : all.files) note(picture.texture);
    for (auto& [path, sheet] : all.sheets) note(sheet.texture());
    for (auto& page : all.pages) note(page->texture());
    return unused;
}

void drop(const std::set<const Texture*>& textures) {
    std::erase_if(shelf().files, [&](auto& one) { return textures.count(one.second.texture.get()) > 0; });
    std::erase_if(shelf().sheets, [&](auto& one) { return textures.count(one.second.texture().get()) > 0; });
    std::erase_if(shelf().pages, [&](auto& one) { return textures.count(one->texture().get()) > 0; });
}

/// Makes the next page in a frame that has taken in no picture. The frame that needs the page would be late if it had
/// to make it, too.
void makePageAhead() {
    timers::after(shelf(), 0, [] {
        if (Texture::lastUpload() == stage::frameNumber()) return makePageAhead();
        if (shelf().nextPage) return;
        shelf().nextPage = smallPicturesPage();
        shelf().nextPage->texture()->prepare();
    });
}

/// Gives a page whose pictures nobody has needed for a while, or a new one.
Page& emptyPage() {
    const std::set<const Texture*> unused = unusedTextures();
    const int since = stage::frameNumber() - kFramesKept;
    for (const std::unique_ptr<Page>& page : shelf().pages) {
        if (!unused.count(page->texture().get()) || page->texture()->usedSince(since)) continue;
        std::erase_if(shelf().files, [&](auto& one) { return one.second.texture == page->texture(); });
        page->empty();
        return *page;
    }
    std::unique_ptr<Page> next = std::move(shelf().nextPage);
    makePageAhead();
    return *shelf().pages.emplace_back(next ? std::move(next) : smallPicturesPage());
}

bool keepPicture(const std::string& path, Png png, const std::optional<Value>& slice) {
    if (shelf().files.count(path)) return true;  // somebody couldn't wait for the other thread, and read it too
    if (!png.error.empty()) {
        tell(path, png.error);
        return false;
    }
    const float density = png.pixelsPerPoint;
    const bool isSmall = std::max(png.width, png.height) <= kSmallSide && !png.pixels.empty();
    Picture made =
        isSmall ? placedOn(shelf().pages, std::move(png), slice.has_value(), emptyPage) : pictureOf(std::move(png));
    if (slice && !readSlice(*slice, density, made)) tell(path, "its slice isn't four numbers");
    made.texture->prepare();
    shelf().files[path] = std::move(made);
    return true;
}

/// Reads a file once, however many wait for it.
template <class Read, class Keep>
void loadOnce(const std::string& path, Owner& owner, Loaded done, Read read, Keep keep) {
    auto& waiting = shelf().loading[path];
    waiting.emplace_back(owner.own([] {}), std::move(done));
    if (waiting.size() > 1) return;
    using Result = std::invoke_result_t<Read>;
    auto result = std::make_shared<Result>();
    stage::inBackground([result, read] { *result = read(); }, shelf(),
                        [=] {
                            const bool loaded = keep(std::move(*result));
                            auto told = std::move(shelf().loading[path]);
                            shelf().loading.erase(path);
                            for (auto& [wanted, function] : told) {
                                if (!wanted.running()) continue;
                                wanted.end();
                                stage::guard([&tell = function, loaded] { tell(loaded); });
                            }
                        });
}

/// Answers for a picture that is known already. If it had to make room, its file is read again first.
void answerLater(const std::shared_ptr<Texture>& texture, Owner& owner, Loaded done) {
    if (texture->isResting())
        return loadOnce(
            texture->file(), owner, std::move(done), [file = texture->file()] { return Png::read(file); },
            [texture](Png png) {
                texture->wake(std::move(png));
                return true;
            });
    texture->noteUse();
    const Handle wanted = owner.own([] {});
    stage::later([=] {
        if (!wanted.running()) return;
        wanted.end();
        done(true);
    });
}

/// Reads a picture's own file, whose path is its name.
void loadFile(const std::string& name, Owner& owner, Loaded done) {
    const std::string file = files::find(name);
    using Result = std::pair<Png, std::optional<Value>>;
    loadOnce(
        name, owner, std::move(done),
        [file] {
            Result read;
            read.first = readPicture(file, read.second);
            return read;
        },
        [name](Result read) { return keepPicture(name, std::move(read.first), read.second); });
}

}  // namespace

Picture pictures::find(std::string_view name) {
    if (name.empty()) return {};
    if (name[0] == '#') return frameNamed(name.substr(1));
    Shelf& all = shelf();
    auto known = all.files.find(name);
    if (known != all.files.end()) return taken(known->second);
    const std::string path(name);
    if (const std::string packed = packedIn(name); !packed.empty()) {
        if (Sheet* sheet = sheetAt(packed)) {
            auto frame = sheet->frames().find(name);
            if (frame != sheet->frames().end()) return taken(all.files[path] = frame->second);
        }
    }
    const std::string file = files::find(name);
    if (file.empty() || all.told.count(name)) return {};
    std::optional<Value> slice;
    Png png = readPicture(file, slice);
    return keepPicture(path, std::move(png), slice) ? all.files[path] : Picture();
}

Picture pictures::get(std::string_view name) {
    Picture found = find(name);
    if (!found && !name.empty()) tell(name, name[0] == '#' ? "no loaded sheet has such a frame" : "no such file");
    return found;
}

bool pictures::has(std::string_view name) {
    if (name.empty()) return false;
    if (name[0] == '#') return shelf().sheetOf.count(name.substr(1)) > 0;
    Shelf& all = shelf();
    if (all.files.count(name) || all.present.count(name)) return true;
    if (!files::exists(name) && packedIn(name).empty()) return false;
    all.present.insert(std::string(name));
    return true;
}

Picture pictures::frame(std::string_view sheetPath, std::string_view name) {
    Sheet* sheet = sheetAt(std::string(sheetPath));
    if (!sheet) return {};
    auto frame = sheet->frames().find(name);
    return frame == sheet->frames().end() ? Picture() : taken(frame->second);
}

void pictures::loadSheet(std::string_view path) {
    const std::string name(path);
    if (sheetAt(name)) nameFrames(name);
}

std::vector<std::string> pictures::framesOf(std::string_view sheetPath) {
    std::vector<std::string> names;
    if (Sheet* sheet = sheetAt(std::string(sheetPath)))
        for (auto& [name, frame] : sheet->frames()) names.push_back(name);
    return names;
}

void pictures::load(std::string_view path, Owner& owner, std::function<void(bool loaded)> done) {
    const std::string name(path);
    if (auto known = shelf().files.find(name); known != shelf().files.end())
        return answerLater(known->second.texture, owner, std::move(done));
    if (const std::string packed = packedIn(path); !packed.empty()) {
        if (auto known = shelf().sheets.find(packed); known != shelf().sheets.end())
            return answerLater(known->second.texture(), owner, std::move(done));
        const std::string file = files::find(packed);
        return loadOnce(
            packed, owner, std::move(done), [file] { return Sheet::read(file); },
            [packed](Sheet sheet) { return keepSheet(packed, std::move(sheet)); });
    }
    loadFile(name, owner, std::move(done));
}

void pictures::loadSheet(std::string_view path, Owner& owner, std::function<void(bool loaded)> done) {
    const std::string name(path), file = files::find(path);
    if (auto known = shelf().sheets.find(name); known != shelf().sheets.end()) {
        nameFrames(name);
        return answerLater(known->second.texture(), owner, std::move(done));
    }
    loadOnce(
        name, owner, std::move(done), [file] { return Sheet::read(file); },
        [name](Sheet sheet) {
            if (!keepSheet(name, std::move(sheet))) return false;
            nameFrames(name);
            return true;
        });
}

Picture pictures::make(int width, int height, const std::uint8_t* rgba, float pixelsPerPoint) {
    if (width <= 0 || height <= 0 || width > Png::LargestSide || height > Png::LargestSide) return {};
    const std::size_t bytes = std::size_t(width) * std::size_t(height) * 4;
    Png png{width, height, pixelsPerPoint > 0 ? pixelsPerPoint : 1, {rgba, rgba + bytes}, {}};
    png.multiply();
    return pictureOf(std::move(png));
}

void pictures::forget(std::string_view path) {
    Shelf& all = shelf();
    const std::string name(path);
    std::string sheet = all.sheets.count(name) ? name : packedIn(path);
    all.told.erase(name);
    all.present.erase(name);
    all.files.erase(name);
    auto known = all.sheets.find(sheet);
    if (known == all.sheets.end()) return;
    // A sheet of packed pictures is forgotten together with the last picture that is in use.
    const bool used = sheet != name && std::ranges::any_of(all.files, [&](auto& one) {
                          return one.second.texture == known->second.texture();
                      });
    if (used) return;
    std::erase_if(all.sheetOf, [&](auto& one) { return one.second == sheet; });
    all.sheets.erase(known);
}

void pictures::forgetAll() {
    Shelf& all = shelf();
    all.files.clear();
    all.sheets.clear();
    all.pages.clear();
    all.nextPage = nullptr;
    all.sheetOf.clear();
    all.told.clear();
    all.present.clear();
    all.packed.reset();
}

void pictures::forgetUnused() {
    drop(unusedTextures());
    shelf().nextPage = nullptr;
    shelf().sheetOf.clear();
    shelf().told.clear();
}

void pictures::keepWithin(std::size_t bytes, int frame) {
    const std::set<const Texture*> unused = unusedTextures();
    std::set<std::shared_ptr<Texture>> all;
    for (auto& [path, picture] : shelf().files) all.insert(picture.texture);
    for (auto& [path, sheet] : shelf().sheets) all.insert(sheet.texture());
    std::vector<std::shared_ptr<Texture>> oldestFirst(all.begin(), all.end());
    std::ranges::sort(oldestFirst, {}, &Texture::lastUse);
    std::set<const Texture*> forgotten;
    std::size_t room = 0;  // that they will leave
    for (auto next = oldestFirst.begin(); next != oldestFirst.end() && memory() > bytes + room; ++next) {
        if (unused.count(next->get())) {
            forgotten.insert(next->get());
            if (!(*next)->isResting()) room += (*next)->bytes();
        } else if (!(*next)->usedSince(frame)) {
            (*next)->rest();
        }
    }
    drop(forgotten);
}

std::size_t pictures::memory() {
    return Texture::allBytes();
}
