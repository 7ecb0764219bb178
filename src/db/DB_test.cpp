#include "db/DB.h"

#include "base/Files.h"
#include "base/Ids.h"
#include "base/Log.h"

#include <gtest/gtest.h>

#include <filesystem>

namespace {

Table read(const std::string& text) {
    return Table::read("shop", "do local shop= " + text + " return shop end");
}

std::string complaint(const std::string& whole) {
    try {
        Table::read("shop", whole);
        return "none";
    } catch (const TableError& error) {
        return error.what();
    }
}

}  // namespace

TEST(Table, ReadsBothLayouts) {
    const Table exported =
        read("{\nRECORDS={\n[1]={\nID=1,\n1stMin=50,\nName=\"It\\'s\\194\\160a, {b}\",\n},\n[7]={\nID=7,\n},\n},\n}");
    const Table serialized = read(
        "{\nRECORDS={\n[7]={\nID=7\n},\n[1]={\nName=\"It's\xc2\xa0"
        "a, {b}\",\n1stMin=50\n,\nID=1\n}\n}\n}");
    for (const Table& table : {exported, serialized}) {
        EXPECT_EQ(table.count(), 2);
        EXPECT_EQ(table[1]["Name"].text(),
                  "It's\xc2\xa0"
                  "a, {b}");
        EXPECT_EQ(table[1]["1stMin"].integer(), 50);
        EXPECT_TRUE(table[2].isNothing());
        EXPECT_FALSE(table[7].has("Name"));
        EXPECT_EQ(&table.find("ID", 7), &table[7]);
    }
    EXPECT_EQ(read("{RECORDS={}}").count(), 0);
}

TEST(Table, SaysWhatIsWrongWithAText) {
    const std::string whole = "do local shop= {RECORDS={[3]={ID=3,Name=\"x\",},},} return shop end";
    const std::pair<std::string, std::string> cases[] = {
        {"", "table shop: it ends too early"},
        {"do local stop= {}", "table shop: shop expected, not stop"},
        {"do local shop= {RECORDS={[3]={Name=\"x},},} return shop end",
         "table shop, row 3, column Name: a text has no end"},
        {"do local shop= {RECORDS={[3]={ID=99999999999999999999}}}",
         "table shop, row 3, column ID: a number is too large"},
        {"do local shop= {RECORDS={[3]={ID={}}}}",
         "table shop, row 3, column ID: a cell is a number or a text, not a record"},
        {"do local shop= {RECORDS={[3]={},[3]={}}} return shop end", "table shop, row 3: it stands there twice"},
        {whole + " os.exit()", "table shop: something stands behind its end"},
    };
    EXPECT_EQ(complaint(whole), "none");
    for (const auto& [text, expected] : cases) EXPECT_EQ(complaint(text), expected);
    for (std::size_t length = 0; length < whole.size(); ++length)
        EXPECT_NE(complaint(whole.substr(0, length)), "none") << length;
}

TEST(Cells, ListsAreReadByStepOrByCount) {
    const ListCell prices(Value("100,100,150,200"));
    EXPECT_EQ(prices.afterCount(0).text(), "100");
    EXPECT_EQ(prices.afterCount(3).text(), "200");
    EXPECT_EQ(prices.afterCount(9).text(), "200");
    EXPECT_EQ(prices.atStep(4).integer(), 200);
    EXPECT_TRUE(prices.atStep(5).isNothing());
    EXPECT_TRUE(prices.atStep(0).isNothing());
    EXPECT_EQ(ListCell(Value(50)).afterCount(2).integer(), 50);
    EXPECT_EQ(pairs(Value("1,100;1.5,10")), (std::vector<std::pair<double, double>>{{1, 100}, {1.5, 10}}));
}

TEST(Cells, FormulasGiveTheirResults) {
    const std::pair<const char*, std::vector<double>> cases[] = {
        {"0", {0}},
        {"-1.5", {-1.5}},
        {"return Level/10+1,10+Level*2", {2.5, 40}},
        {"return (10+Level),(Level/30+1)", {25, 1.5}},
        {"return 8-2-1*4/2", {4}},
        {"return level*math.pow(Level+1, 0.5)", {8}},
    };
    for (const auto& [formula, expected] : cases)
        EXPECT_EQ(evaluate(formula, {{"Level", 15}, {"level", 2}}), expected) << formula;

    const std::string deep = "return " + std::string(100000, '(');
    for (const char* bad : {"", "return ", "return 1/0", "return Hero", "return 1 2", "return os.exit()", "return (1",
                            "hello", deep.c_str()})
        EXPECT_THROW(evaluate(bad, {{"Level", 15}}), std::runtime_error) << std::string(bad).substr(0, 40);
}

TEST(DB, NamesTheCellThatDoesNotWorkOut) {
    files::setSearchFolders({"."});
    const Table& skills = DB::getTable("skillprop");
    EXPECT_EQ(&DB::getTable("skillprop"), &skills);
    EXPECT_EQ(DB::result(skills[1101], "UpNeedCoin", {{"Level", 2}}), 500);

    std::string line;
    logs::watch([&](logs::Level, const std::string& said) { line = said; });
    EXPECT_EQ(DB::result(skills[1101], "UpNeedCoin", {}), 0);
    logs::watch(nullptr);
    EXPECT_EQ(line, "table skillprop, row 1101, column UpNeedCoin: nobody knows what Level is");
    EXPECT_THROW(DB::getTable("nosuchprop"), TableError);
}

TEST(DB, ADamagedDownloadStaysUnused) {
    const std::string downloads = (std::filesystem::temp_directory_path() / genUUID()).string();
    files::write(downloads + "/res/db/bossrulecontent", "do local bossrulecontent= {");
    files::setSearchFolders({downloads, "."});
    logs::setQuiet(true);
    EXPECT_GT(DB::getTable("bossrulecontent").count(), 0);
    logs::setQuiet(false);
    files::setSearchFolders({"."});
    std::filesystem::remove_all(downloads);
}
