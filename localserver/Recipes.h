#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "localserver/accounts/Accounts.h"

// A key of the states that are written by hand, beside the function that makes it true:
//
//   void AddLoans(State& state, const Airline& airline, const std::vector<LoanRecipe>& loans) { ... }
//   RECIPE("loans", Stage::Company, AddLoans)
//
// It is a key of an airline, or of the whole state when the function takes no airline. The function refuses what is
// impossible.
#define RECIPE(key, stage, function) AT_SERVER_START(::Local::AddRecipe(key, stage, function))

namespace Local {

// In this order. The state's days of history pass before Present.
enum class Stage { Hubs, Routes, Fleet, Company, Present };

// The texts of a state: those of the one that it is based on, "states/NAME.json", then all in "states/NAME/".
struct WrittenState {
  struct File {
    std::string name;
    std::string json;
  };
  std::vector<File> files;
};

// All three throw std::runtime_error, which names the file and what is wrong in it.
WrittenState NamedState(std::string_view name);
WrittenState StateOfText(std::string_view json);
// In the place of all that there was, so that it is ready at the state's Now().
void Load(State& state, const WrittenState& written, std::uint64_t seed);

struct Credentials {
  std::string email;
  std::string password;
};
Credentials FirstLogin(const WrittenState& written);

// ---------------------------------------------------------------- For RECIPE

struct Recipe {
  Stage stage;
  bool isOfAirline;
  std::function<void(State&, const Airline*, std::string_view json)> follow;
};
void AddRecipeFor(const char* key, Recipe recipe);
void ReadExactly(std::string_view json, const Engine::Type& type, void* value);

template <class T>
T ReadExactly(std::string_view json) {
  T value{};
  ReadExactly(json, Engine::TypeOf<T>(), &value);
  return value;
}

template <class T>
void AddRecipe(const char* key, Stage stage, void (*function)(State&, const Airline&, const T&)) {
  AddRecipeFor(key, {stage, true, [function](State& state, const Airline* airline, std::string_view json) {
                       function(state, *airline, ReadExactly<T>(json));
                     }});
}

template <class T>
void AddRecipe(const char* key, Stage stage, void (*function)(State&, const T&)) {
  AddRecipeFor(key, {stage, false, [function](State& state, const Airline*, std::string_view json) {
                       function(state, ReadExactly<T>(json));
                     }});
}

}  // namespace Local
