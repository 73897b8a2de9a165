#pragma once
#include <filesystem>

#include "server/answers.h"

namespace server {

// Hands out what the app may download. Each file below the patch folder is a piece of the patch.
class Patch {
  public:
    static constexpr const char* PATH = "patch/";  // what the paths of its files begin with

    // `address` is where the game reaches this server.
    Patch(Answers& answers, std::filesystem::path folder, const std::string& address);

    Reply GetFile(const std::string& path) const;

  private:
    Outcome Check(const Caller& caller, Payload& payload);
    std::string Describe() const;  // the patch's meta.json

    std::filesystem::path m_folder;
    const std::string& m_address;
};

}  // namespace server
