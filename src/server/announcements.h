#pragma once
#include <filesystem>
#include <string>

#include "server/answers.h"

namespace marchlit::protobuf {
class AnnouncementGetRequest;
}

namespace server {

class Content;
class Login;

// Tells players what is new: each announcement is a picture that leads to a page, and the server hands out
// both.
class Announcements {
  public:
    static constexpr const char* PATH = "news/";  // what the paths of its files begin with

    // `folder` holds the pictures and pages, `address` is where the game reaches this server.
    Announcements(Answers& answers, Login& login, std::filesystem::path folder, const Content& content,
                  const std::string& address);

    Reply GetFile(const std::string& path) const;

  private:
    Outcome Get(const Caller& caller, const marchlit::protobuf::AnnouncementGetRequest& request,
                Payload& payload);
    int FindNewest() const;

    std::filesystem::path m_folder;
    const Content& m_content;
    const std::string& m_address;
};

}  // namespace server
