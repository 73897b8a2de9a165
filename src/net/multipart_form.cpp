#include "net/multipart_form.h"

#include <fmt/format.h>

#include "app/guid.h"

namespace game {
namespace {

// A name can't end its own quotes or line.
std::string Quote(const std::string& name) {
    std::string quoted;
    for (const char letter : name) quoted += letter == '"' || letter == '\r' || letter == '\n' ? '_' : letter;
    return "\"" + quoted + "\"";
}

}  // namespace

MultipartForm::MultipartForm() : m_boundary("form-" + NewGuid()) {}

void MultipartForm::AddText(const std::string& name, const std::string& value) {
    AddPart("name=" + Quote(name), "text/plain; charset=utf-8", value);
}

void MultipartForm::AddFile(const std::string& name, const std::string& fileName, const std::string& bytes) {
    AddPart(fmt::format("name={}; filename={}", Quote(name), Quote(fileName)), "application/octet-stream",
            bytes);
}

void MultipartForm::AddPart(const std::string& disposition, const std::string& type,
                            const std::string& bytes) {
    m_parts += fmt::format("--{}\r\nContent-Disposition: form-data; {}\r\nContent-Type: {}\r\n\r\n",
                           m_boundary, disposition, type);
    m_parts += bytes;
    m_parts += "\r\n";
}

}  // namespace game
