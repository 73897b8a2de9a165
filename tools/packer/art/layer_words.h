#pragma once
#include <map>
#include <string>
#include <string_view>
#include <vector>

namespace packer {

// The words of one layer of a drawing, such as "glyph broadsword gold size=40 turn=15": plain words in their
// order, then settings by name. Remembers the first thing that is wrong with them.
class LayerWords {
  public:
    explicit LayerWords(std::string_view text);

    // The next plain word; `meaning` names it when it is missing.
    std::string Next(std::string_view meaning);
    std::string NextOr(std::string_view fallback);
    bool HasNext() const { return m_next < m_words.size(); }
    float Number(const std::string& name, float fallback);

    void Fail(std::string message);
    // What was wrong, words that nobody asked for included; empty when all is well.
    std::string Finish();

  private:
    std::vector<std::string> m_words;
    size_t m_next = 0;
    std::map<std::string, std::string> m_settings;
    std::string m_fault;
};

}  // namespace packer
