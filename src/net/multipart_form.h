#pragma once
#include <string>

namespace game {

// A form with texts and files, as servers take uploads.
class MultipartForm {
  public:
    MultipartForm();
    void AddText(const std::string& name, const std::string& value);
    void AddFile(const std::string& name, const std::string& fileName, const std::string& bytes);

    std::string GetContentType() const { return "multipart/form-data; boundary=" + m_boundary; }
    std::string GetBody() const { return m_parts + "--" + m_boundary + "--\r\n"; }

  private:
    void AddPart(const std::string& disposition, const std::string& type, const std::string& bytes);

    std::string m_boundary;  // stands in no part
    std::string m_parts;
};

}  // namespace game
