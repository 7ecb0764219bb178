// Measures how long a layout of 300 widgets takes to read, and how many draw calls a full screen needs.
#include "base/Files.h"
#include "bench/Bench.h"
#include "engine/Layers.h"
#include "engine/Layout.h"
#include "engine/Stage.h"

namespace {

/// Writes a layout with rows of five widgets each, all with different texts.
std::string screen(int rows, int pictures) {
    Value children = Value::list();
    for (int i = 0; i < rows; ++i) {
        Value row = Value::list({
            Value::object({{"button", "small blue"}, {"at", Value::list({150, 28})}, {"text", "View"}}),
            Value::object({{"label", ""}, {"at", Value::list({80, 38})}, {"text", "Hero " + std::to_string(i)}}),
            Value::object({{"label", "quiet"}, {"at", Value::list({80, 18})}, {"text", "等级 " + std::to_string(i)}}),
        });
        for (int j = 0; j < pictures; ++j)
            row.push(Value::object({{"panel", j % 2 ? "entry" : "pill"}, {"size", Value::list({40, 40})}}));
        Value at = Value::list({100 + i % 5 * 190, 600 - i / 5 * 50});
        children.push(
            Value::object({{"panel", "row"}, {"at", at}, {"size", Value::list({180, 50})}, {"children", row}}));
    }
    return Value::object({{"styles", "res/asset/common/json/styles.json"}, {"children", children}}).json();
}

}  // namespace

BENCH(layouts) {
    files::setWritableFolder("build/bench");
    const std::string path = files::writableFolder() + "layout.json";
    files::setSearchFolders({".", "build/painted"});
    stage::open({.title = "layouts"});

    files::write(path, screen(60, 1));
    auto open = [&] {
        double begun = workedTime();
        std::unique_ptr<Node> root = layout::read(path);
        return (workedTime() - begun) * 1000;
    };
    figure("layouts: the first 300 widgets, with fonts and pictures", open());
    files::write(path, screen(60, 1) + "\n");  // to be read anew
    figure("layouts: a new file of 300 widgets", open());
    figure("layouts: 300 widgets once more", median(50, open));

    files::write(path, screen(66, 6));
    auto scene = std::make_unique<Scene>();
    scene->attach(layout::read(path));
    stage::replace(std::move(scene));
    stage::frame(1 / 60.0);
    figure("layouts: draw calls of 500 pictures and 200 labels", stage::drawCalls());
    stage::close();
    files::remove(path);
}
