#include "catalogue/AttribM.h"

#include "catalogue/Rows.h"
#include "framework/functions.h"

const Value& AttribM::getDB(int attributeId) {
    static const Table& attributes = DB::getTable("attrprop");
    return rowAt(attributes, attributeId);
}

std::string AttribM::getAttribDispName(int attributeId) {
    // The English column holds the words of messages, and players don't know these.
    static const std::map<int, const char*> kPrompts{
        {Hit, "accuracy"}, {DeCrit, "crit_def"}, {Pdefense, "phy_def"}, {Mdefense, "magic_def"}};
    if (const auto known = kPrompts.find(attributeId); known != kPrompts.end()) return getTips(known->second);
    return getDispText(getDB(attributeId), "Name");
}
std::string AttribM::getAttribEnNameByID(int attributeId) {
    return getDB(attributeId)["Name_EN"].text();
}
