#pragma once

#include <map>
#include <string>

namespace localworld {

struct HttpRequest {
    std::string method, path;                 // decoded, without what follows a "?"
    std::map<std::string, std::string> form;  // the decoded fields of a POST
};

struct HttpReply {
    int status = 200;
    std::string type = "application/json", body;
};

}  // namespace localworld
