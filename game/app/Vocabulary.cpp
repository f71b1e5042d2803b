/*
 * Gathers the words found in the files under assets into two sets, names from the XML files and
 * texts from files directly in a folder called texts, both cut out by Collect.
 */
#include "game/app/Vocabulary.h"

#include "game/foundation/Engine.h"

namespace {

// All that stands between the two marks.
void Collect(std::string_view content, std::string_view before, char after, std::set<std::string, std::less<>>& found) {
  for (std::size_t start = 0; (start = content.find(before, start)) != Engine::NotFound;) {
    start += before.size();
    // Without a closing mark the length becomes huge and substr stops at the end, so a last line
    // "a = Yes" still gives "Yes".
    found.emplace(content.substr(start, content.find(after, start) - start));
  }
}

}  // namespace

Engine::Vocabulary ReadVocabulary() {
  Engine::Vocabulary vocabulary;
  for (const auto& entry : std::filesystem::recursive_directory_iterator("assets")) {
    const Engine::Path& file = entry.path();
    if (file.extension() == ".xml") {
      Collect(Engine::ReadFile(file).value_or(""), " name=\"", '"', vocabulary.names);
    } else if (file.parent_path().filename() == "texts") {
      Collect(Engine::ReadFile(file).value_or(""), " = ", '\n', vocabulary.texts);
    }
  }
  return vocabulary;
}
