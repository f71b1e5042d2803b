#pragma once

#include <map>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Files.h"

// What is wrong with a tree, a line each. It reads the sources as text.
class Inspection {
 public:
  using Findings = std::set<std::string>;

  explicit Inspection(const Engine::Path& root);

  Findings ShutDoors() const;            // door OpenShop
  Findings UnansweredCalls() const;      // call GET /bank/{0}
  Findings MissingTexts() const;         // text Shop/Title
  Findings UnfinishedTexts() const;      // translations shop.txt; placeholders Shop/Title de
  Findings MissingSprites() const;       // sprite Picto_Shop
  Findings MissingSounds() const;        // sound event:/Shop/open
  Findings UpwardIncludes() const;       // include game/shop/Shop.h in game/ui/Home.cpp
  Findings PopupsWithoutLayout() const;  // popup Bank Detail
  Findings ExchangedScreens() const;     // screen bank/loans: its layout isn't for the element that is named beside it
  // component ShopCart: it stands in no layout; asset shop/cart: nothing names it. alone.txt has those that may.
  Findings ForgottenPieces() const;

 private:
  struct File {
    std::string path;                 // from the root
    std::string code;                 // without comments
    std::vector<std::string> quoted;  // its string literals, or the values of its attributes
  };
  using Translations = std::map<std::string, std::string>;  // by language

  void ReadTexts(const std::string& path);
  Findings ComponentsInNoLayout() const;
  Findings UnnamedAssets() const;
  std::vector<const File*> Below(std::initializer_list<std::string_view> folders) const;

  Engine::Path _root;
  std::vector<File> _files;
  std::map<std::string, Translations> _texts;
  std::map<std::string, std::string> _fileOfText;
};
