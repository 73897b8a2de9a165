#pragma once
#include <map>
#include <string>

namespace server {

// A request as it comes in: its path without the leading slash, its headers by lower-case name, its body.
struct Call {
    std::string path;
    std::map<std::string, std::string> headers;
    std::string body;
};

struct Reply {
    int status = 200;
    std::string body;
    double delaySeconds = 0;
    bool isCutOff = false;  // the connection ends in the middle of the body
    std::string contentType = "application/octet-stream";
};

}  // namespace server
