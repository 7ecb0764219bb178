#include "catalogue/AttribM.h"

#include "catalogue/Rows.h"
#include "framework/functions.h"

const Value& AttribM::getDB(int attributeId) {
    static const Table& attributes = DB::getTable("attrprop");
    return rowAt(attributes, attributeId);
}

std::string AttribM::getAttribDispName(int attributeId) {
    return getDispText(getDB(attributeId), "Name");
}
std::string AttribM::getAttribEnNameByID(int attributeId) {
    return getDB(attributeId)["Name_EN"].text();
}
