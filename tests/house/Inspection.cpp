/*
 * Reads a source tree as plain text and reports loose ends between its code, layouts and texts,
 * one line for each in a sorted set. The constructor splits the sources into code and quoted
 * strings and gathers the translations; nothing changes these afterwards, so the checks can be
 * called in any order. A typical check collects the names that one side declares and those that
 * the other side uses, and keeps the difference. Checks that need the structure of a layout parse
 * it again from disk, so the tree must still be there when they run.
 */
#include "tests/house/Inspection.h"

#include <algorithm>
#include <cctype>
#include <pugixml.hpp>
#include <regex>

#include "engine/draw/Sprite.h"
#include "game/foundation/text/LocalizationHelper.h"
#include "localserver/Answers.h"

using Engine::NotFound;
using Engine::Path;

namespace {

// isalnum is undefined for a negative char, which a byte of a UTF-8 letter can be, hence the cast.
bool IsWordLetter(char letter) { return std::isalnum(static_cast<unsigned char>(letter)) || letter == '_'; }

std::string WordAt(std::string_view text, std::size_t start) {
  return {text.begin() + start, std::find_if_not(text.begin() + start, text.end(), IsWordLetter)};
}

// The name of a class, without its namespaces.
std::string ClassAt(std::string_view text, std::size_t start) {
  // In "Engine::Path" the word "Engine" is followed by "::", so the start moves on by 6 + 2 and
  // "Path" is returned.
  std::string name = WordAt(text, start);
  while (text.substr(start + name.size(), 2) == "::") name = WordAt(text, start += name.size() + 2);
  return name;
}

// Where `opening` ends, each time that it stands in the text.
std::vector<std::size_t> EndsOf(std::string_view text, std::string_view opening) {
  std::vector<std::size_t> ends;
  for (std::size_t at = text.find(opening); at != NotFound; at = text.find(opening, at + 1)) {
    ends.push_back(at + opening.size());
  }
  return ends;
}

std::vector<std::string> Between(std::string_view text, std::string_view opening, std::string_view closing) {
  std::vector<std::string> pieces;
  for (const std::size_t start : EndsOf(text, opening)) {
    pieces.emplace_back(text.substr(start, text.find(closing, start) - start));
  }
  return pieces;
}

// A quoted string stands in both: in `code` with its quotes, where openings such as Sprite(" are
// searched, and in `quoted` without them.
struct Scanned {
  std::string code;
  std::vector<std::string> quoted;
};

// Goes through the text once. A quoted string is swallowed whole as soon as it opens, so a "//"
// inside a literal isn't taken for a comment.
Scanned ReadSource(std::string_view text, bool isXml) {
  const std::string_view comment = isXml ? "<!--" : "//";
  Scanned scanned;
  for (std::size_t at = 0; at < text.size();) {
    const std::size_t start = at;
    const char letter = text[at++];
    if (letter == comment[0] && text.substr(start).starts_with(comment)) {
      // The newline that ends a "//" comment isn't skipped: it stays in the code and keeps the
      // lines apart. A comment without an end gives npos, which ends the loop.
      at = text.find(isXml ? "-->" : "\n", at);
      continue;
    }
    // An apostrophe right after a word letter, as in 900'000, opens no literal. Taken for a quote,
    // it would swallow the code up to the next one.
    const bool separatesDigits = start > 0 && IsWordLetter(text[start - 1]);
    if (letter == '"' || (letter == '\'' && !separatesDigits)) {
      while (at < text.size() && text[at] != letter) at += !isXml && text[at] == '\\' ? 2 : 1;
      // `at` is on the closing quote and moves behind it once the length is taken. For "ab"
      // opening at 10, `at` is 13 and the length 13 - 10 - 1 = 2.
      scanned.quoted.emplace_back(text.substr(start + 1, at++ - start - 1));
    }
    scanned.code += text.substr(start, at - start);
  }
  return scanned;
}

// "Shop/Title", but neither "N/A" nor a path.
bool LooksLikeKey(std::string_view text) {
  // "Shop" starts with a capital, isn't all capitals and has a slash behind it. "N" equals its own
  // upper case and is refused, as "VIP/Title" would be. A space anywhere also refuses the text.
  const std::string first = WordAt(text, 0);
  if (first.empty() || !std::isupper(first[0]) || first == ToUpper(first) || text.substr(first.size(), 1) != "/") {
    return false;
  }
  return std::all_of(text.begin(), text.end(), [](char c) { return IsWordLetter(c) || Contains("/{}.-", {&c, 1}); });
}

// What code replaces must be in every translation: {0}, #VALUE, :dollars:.
std::multiset<std::string> Placeholders(const std::string& text) {
  // In a multiset the number counts and the order doesn't: "{0} of {0}" differs from "{0}", but a
  // translation may swap {0} and {1}.
  static const std::regex placeholder(R"(\{\d\}|#[A-Z_]+#?|:[a-z-]+:)");
  if (text.find_first_of("{#:") == NotFound) return {};
  return {std::sregex_token_iterator(text.begin(), text.end(), placeholder), std::sregex_token_iterator()};
}

// The folders of assets of which every file is read.
bool IsReadWhole(std::string_view asset) {
  constexpr std::array folders = {"popups/",  "screens/", "footers/", "scenes/",
                                  "sprites/", "sounds/",  "look/",    "settings/"};
  return std::ranges::any_of(folders, [&](const char* folder) { return asset.starts_with(folder); });
}

}  // namespace

// Paths are kept from the root and with forward slashes, because the checks compare prefixes such
// as "game/". With the error code, a folder that doesn't exist is passed over instead of throwing.
Inspection::Inspection(const Path& root) : _root(root) {
  for (const char* folder : {"engine", "game", "localserver", "assets"}) {
    std::error_code missing;
    for (const auto& entry : std::filesystem::recursive_directory_iterator(root / folder, missing)) {
      const std::string path = entry.path().lexically_relative(root).generic_string();
      if (path.starts_with("assets/texts/") && path.ends_with(".txt")) ReadTexts(path);
      if (!path.ends_with(".h") && !path.ends_with(".cpp") && !path.ends_with(".xml")) continue;
      Scanned scanned = ReadSource(*Engine::ReadFile(entry.path()), path.ends_with(".xml"));
      _files.push_back({path, std::move(scanned.code), std::move(scanned.quoted)});
    }
  }
}

// Expects "[Shop/Title]" and below it lines such as "de = Laden", stored under "de" from the sixth
// letter on. A later line for the same key and language replaces the earlier one; an empty value
// is passed over.
void Inspection::ReadTexts(const std::string& path) {
  std::string key;
  for (const std::string& line : Split(*Engine::ReadFile(_root / path), "\n")) {
    if (line.starts_with('[')) {
      key = line.substr(1, line.find(']') - 1);
      _fileOfText[key] = Path(path).filename().string();
      // Makes the entry even if no translation follows: MissingTexts then knows the key, and
      // UnfinishedTexts reports it.
      _texts[key];
    } else if (line.size() > 5 && line.substr(2, 3) == " = ") {
      _texts[key][line.substr(0, 2)] = line.substr(5);
    }
  }
}

// The pointers lead into _files, which stays as the constructor left it. A file that matches two
// of the folders would come twice.
std::vector<const Inspection::File*> Inspection::Below(std::initializer_list<std::string_view> folders) const {
  std::vector<const File*> files;
  for (const File& file : _files) {
    for (const std::string_view folder : folders) {
      if (file.path.starts_with(folder)) files.push_back(&file);
    }
  }
  return files;
}

Inspection::Findings Inspection::ShutDoors() const {
  Findings declared, opened;
  for (const File* file : Below({"game/"})) {
    const std::string& code = file->code;
    for (std::size_t at : EndsOf(code, "Door<")) {
      // Template arguments can be nested: in Door<std::vector<int>> OpenShop the depth goes 1, 2,
      // 1, 0, and the name is read behind the last bracket.
      for (int depth = 1; depth > 0 && at < code.size(); ++at) depth += (code[at] == '<') - (code[at] == '>');
      const std::string name = WordAt(code, code.find_first_not_of(" \n", at));
      if (!name.empty()) declared.insert("door " + name);
    }
    for (const std::size_t at : EndsOf(code, "Doors::")) {
      const std::string name = WordAt(code, at);
      if (code.compare(at + name.size(), 6, ".Open(") == 0) opened.insert("door " + name);
    }
  }
  std::erase_if(declared, [&](const std::string& door) { return opened.contains(door); });
  return declared;
}

Inspection::Findings Inspection::UnansweredCalls() const {
  Findings found;
  for (const File* file : Below({"game/"})) {
    for (const std::string& text : file->quoted) {
      const bool posts = text.starts_with("POST /");
      if ((!posts && !text.starts_with("GET /")) || text.ends_with(" /")) continue;
      // "GET /alliance/search?page=1" is asked for as "/alliance/search"; placeholders in the path
      // stay in it.
      const std::string call = text.substr(0, text.find('?'));
      const auto method = posts ? Engine::HttpMethod::Post : Engine::HttpMethod::Get;
      if (!Local::IsAnswered(method, call.substr(call.find('/')))) found.insert("call " + call);
    }
  }
  return found;
}

// Code puts keys together: of a piece it can only be asked that some key has it.
Inspection::Findings Inspection::MissingTexts() const {
  Findings found;
  const auto isNameOfPreference = [](const File& file, const std::string& text) {
    const std::size_t start = file.code.find('"' + text + '"');
    // On the first line rfind gives npos, and npos + 1 wraps to 0, the start of the code.
    const std::size_t line = file.code.rfind('\n', start) + 1;
    return start != std::string::npos && Contains(file.code.substr(line, start - line), "PlayerPref");
  };
  const auto isPieceOfAKey = [&](const std::string& text) {
    // "Shop/Item{0}" is cut to "Shop/Item", which some key must start with. "Title" also fits the
    // end of "Shop/Title", but the slash in front keeps it from fitting half a word.
    const std::string piece = text.substr(0, text.find('{'));
    return std::any_of(_texts.begin(), _texts.end(), [&](const auto& entry) {
      return entry.first.starts_with(piece) || entry.first.ends_with("/" + piece);
    });
  };
  for (const File* file : Below({"game/", "assets/"})) {
    const bool isLayout = file->path.ends_with(".xml");
    for (const std::string& text : file->quoted) {
      if (!LooksLikeKey(text) || _texts.contains(text) || isNameOfPreference(*file, text)) continue;
      // A layout's key must exist exactly as written, unless it ends in a slash. Then, as in code,
      // some key with that piece is enough.
      if ((isLayout && !text.ends_with('/')) || !isPieceOfAKey(text)) found.insert("text " + text);
    }
    for (const char* opening : {"Translation(\"", "FromKey(\""}) {
      for (const std::size_t start : EndsOf(file->code, opening)) {
        const std::size_t end = file->code.find('"', start);
        const std::string key = file->code.substr(start, end - start);
        // A bracket after the closing quote shows that the literal is the whole argument. In
        // Translation("Shop/" + name) a space follows, and the piece isn't asked for as a key.
        if (file->code[end + 1] == ')' && !_texts.contains(key)) found.insert("text " + key);
      }
    }
  }
  return found;
}

Inspection::Findings Inspection::UnfinishedTexts() const {
  Findings found;
  for (const auto& [key, translations] : _texts) {
    const auto english = translations.find("en");
    if (english == translations.end()) {
      found.insert("text " + key);
      continue;
    }
    // Reported by file, so many gaps in one file give a single line. The languages that are there
    // still have their placeholders compared with the English ones.
    if (translations.size() < GameLanguages.size()) found.insert("translations " + _fileOfText.at(key));
    const std::multiset<std::string> wanted = Placeholders(english->second);
    for (const auto& [language, text] : translations) {
      if (Placeholders(text) != wanted) found.insert(Format("placeholders {0} {1}", key, language));
    }
  }
  return found;
}

// In code a sprite is known by its family, "Picto_", or by the call that it stands in. Layouts complain by themselves.
Inspection::Findings Inspection::MissingSprites() const {
  std::set<std::string> families{"icon/"};
  for (const std::string& name : Engine::SpriteNames()) {
    if (Contains(name, "_")) families.insert(name.substr(0, name.find('_') + 1));
  }
  Findings found;
  const auto check = [&](const std::string& name) {
    // A name that ends in '_' or '/' or has a '{' is just a piece, which can't be looked up.
    const bool isWhole = !name.empty() && !name.ends_with('_') && !name.ends_with('/') && !Contains(name, "{");
    if (isWhole && !Engine::HasSprite(name)) found.insert("sprite " + name);
  };
  for (const File* file : Below({"game/", "assets/"})) {
    if (file->path.starts_with("assets/sprites/")) continue;
    for (const std::string& text : file->quoted) {
      // Without '_' or '/' npos + 1 gives length 0, and the empty text is no family. In a list
      // such as "Picto_A,Picto_B" the first name decides for the whole list.
      if (!families.contains(text.substr(0, text.find_first_of("_/") + 1))) continue;
      for (const std::string& name : Split(text, ",")) check(Trim(name));
    }
    for (const std::string& name : Between(file->code, "Sprite(\"", "\"")) check(name);
  }
  return found;
}

Inspection::Findings Inspection::MissingSounds() const {
  Findings named, known;
  for (const File* file : Below({"game/", "assets/"})) {
    for (const std::string& text : file->quoted) {
      if (!text.starts_with("event:/") && !text.starts_with("snapshot:/")) continue;
      (file->path.starts_with("assets/sounds/") ? known : named).insert("sound " + text);
    }
  }
  std::erase_if(named, [&](const std::string& sound) { return known.contains(sound); });
  return named;
}

// The order of the lines in CMakeLists.txt is the order of the floors, lowest first. A file may
// include from its own floor and those below: with engine/, game/ui/, game/shop/ a file in
// game/ui/ is on 1, so a header of game/shop/, on 2, is reported.
Inspection::Findings Inspection::UpwardIncludes() const {
  std::vector<std::string> floors;
  for (const std::string& line : Split(*Engine::ReadFile(_root / "CMakeLists.txt"), "\n")) {
    if (line.starts_with("room(")) floors.push_back(Between(line, "room(", ")").front() + "/");
    if (line.starts_with("include(localserver/")) floors.push_back("localserver/");
  }
  const auto floorOf = [&](std::string_view path) {
    return std::find_if(floors.begin(), floors.end(),
                        [&](const std::string& floor) { return path.starts_with(floor); });
  };
  Findings found;
  for (const File* file : Below({"engine/", "game/", "localserver/"})) {
    for (const std::string& header : Between(file->code, "#include \"", "\"")) {
      // Nothing stands on the local server.
      const bool leavesClient = header.starts_with("localserver/") && !file->path.starts_with("localserver/");
      // A header on no floor is reported too. A file on no floor has the end iterator, which
      // counts as higher than each floor.
      if (floorOf(header) == floors.end() || floorOf(header) > floorOf(file->path) || leavesClient) {
        found.insert(Format("include {0} in {1}", header, file->path));
      }
    }
  }
  return found;
}

// A popup that is alwaysLoaded must be named by a popupName in some layout. Another needs its
// file: bundle "bank" and asset "detail" give assets/bank/detail.xml.
Inspection::Findings Inspection::PopupsWithoutLayout() const {
  std::set<std::string> standing;  // in a scene, from the beginning
  for (const File* file : Below({"assets/"})) {
    for (const std::string& name : Between(file->code, " popupName=\"", "\"")) standing.insert(name);
  }
  Findings found;
  for (const File* file : Below({"assets/popups/"})) {
    pugi::xml_document document;
    document.load_file((_root / file->path).c_str());
    for (const pugi::xml_node popup : document.document_element().child("list").children("item")) {
      const std::string name = popup.attribute("name").value();
      const Path layout = _root / "assets" / popup.attribute("assetBundleName").value() /
                          (std::string(popup.attribute("assetName").value()) + ".xml");
      const bool isThere = popup.attribute("alwaysLoaded").as_bool() ? standing.contains(name) : exists(layout);
      if (!isThere) found.insert("popup " + name);
    }
  }
  return found;
}

// They are named in one list, their elements in another: with a name left out, the next ones open the wrong screen.
Inspection::Findings Inspection::ExchangedScreens() const {
  Findings found;
  for (const File* file : Below({"assets/screens/"})) {
    pugi::xml_document document;
    document.load_file((_root / file->path).c_str());
    const pugi::xml_node screens = document.document_element();
    const std::vector<std::string> layouts = Split(screens.attribute("vezududUIScreens").value(), ",");
    const std::vector<std::string> elements = Split(screens.attribute("screenNames").value(), ",");
    // Runs to the end of the longer list. With three layouts and two elements, the third layout is
    // paired with an empty element name instead of being dropped.
    for (std::size_t i = 0; i < std::max(layouts.size(), elements.size()); ++i) {
      const std::string layout = i < layouts.size() ? Trim(layouts[i]) : "";
      const std::string element = i < elements.size() ? Trim(elements[i]) : "";
      const auto isFor = [&](const File& one) {
        return one.path == "assets/" + layout + ".xml" && Contains(one.code, "element=\"" + element + "\"");
      };
      if (std::ranges::none_of(_files, isFor)) found.insert("screen " + (layout.empty() ? element : layout));
    }
  }
  return found;
}

Inspection::Findings Inspection::ForgottenPieces() const {
  Findings found = ComponentsInNoLayout();
  found.merge(UnnamedAssets());
  for (const std::string& line : Split(Engine::ReadFile(_root / "tests/house/alone.txt").value_or(""), "\n")) {
    if (!line.starts_with("  ")) continue;  // why
    for (const std::string& name : Split(Trim(line), " ")) {
      // erase tells whether the name was a finding. If it was none, the entry itself is reported,
      // so alone.txt can't keep names that are in use by now. The component goes first; an asset
      // of the same name remains a finding.
      if (!found.erase("component " + name) && !found.erase("asset " + name)) found.insert("not alone " + name);
    }
  }
  return found;
}

// Some are added by code, or are what others are made of.
Inspection::Findings Inspection::ComponentsInNoLayout() const {
  // A component counts as placed when it is a tag in assets, stands in Add<, or is a public base
  // class. ClassAt drops namespaces on both sides, so Shop::Cart in code meets the tag Cart.
  Findings components, placed;
  const auto note = [](Findings& names, const std::string& code, const char* opening) {
    for (const std::size_t start : EndsOf(code, opening)) names.insert("component " + ClassAt(code, start));
  };
  for (const File* file : Below({"assets/"})) note(placed, file->code, "<");
  for (const File* file : Below({"game/"})) {
    note(components, file->code, "COMPONENT(");
    for (const char* opening : {"Add<", ": public ", ", public "}) note(placed, file->code, opening);
  }
  std::erase_if(components, [&](const std::string& component) { return placed.contains(component); });
  return components;
}

// Some are found by their class, which may have another name there.
Inspection::Findings Inspection::UnnamedAssets() const {
  // `classes` has what ASSET( declares, `named` what may lead to an asset: literals, classes in
  // TheAsset< and TheStore<, and attribute values. An asset is reported when neither its class nor
  // its own name is among them.
  Findings classes, named;
  std::multimap<std::string, std::string> aliases;
  for (const File* file : Below({"engine/", "game/"})) {
    const std::string& code = file->code;
    named.insert(file->quoted.begin(), file->quoted.end());
    for (const std::size_t start : EndsOf(code, "ASSET(")) classes.insert(ClassAt(code, start));
    for (const char* opening : {"TheAsset<", "TheStore<"}) {
      for (const std::size_t start : EndsOf(code, opening)) named.insert(ClassAt(code, start));
    }
    for (const std::size_t start : EndsOf(code, "using ")) {
      const std::string alias = WordAt(code, start);
      if (code.compare(start + alias.size(), 3, " = ") == 0)
        aliases.emplace(alias, ClassAt(code, start + alias.size() + 3));
    }
  }
  // Waits until the code is read, as an alias may be used in another file. With using Cart =
  // ShopCart, a TheAsset<Cart> makes ShopCart count as named.
  for (const auto& [alias, meaning] : aliases) {
    if (named.contains(alias)) named.insert(meaning);
  }
  for (const File* file : Below({"assets/"})) {
    for (const std::string& value : file->quoted) {
      for (const std::string& name : Split(value, ",")) named.insert(Trim(name));
    }
  }

  Findings found;
  const auto check = [&](const pugi::xml_node& asset, const std::string& name) {
    if (classes.contains(asset.name()) && !named.contains(asset.name()) && !named.contains(name))
      found.insert("asset " + name);
  };
  for (const File* file : Below({"assets/"})) {
    // "assets/shop/cart.xml" has 20 letters: 7 are skipped, and 20 - 11 = 9 are taken,
    // "shop/cart".
    const std::string name = file->path.substr(7, file->path.size() - 11);  // without "assets/" and ".xml"
    if (IsReadWhole(name)) continue;
    pugi::xml_document document;
    document.load_file((_root / file->path).c_str());
    const pugi::xml_node root = document.document_element();
    check(root, name);
    // A child is looked for as "shop/cart/price", so its own name attribute, "price", which is in
    // `named` too, doesn't make it count as used.
    for (const pugi::xml_node asset : root.children()) check(asset, name + "/" + asset.attribute("name").value());
  }
  return found;
}
