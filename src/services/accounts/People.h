#pragma once

#include <array>
#include <functional>
#include <optional>
#include <string>

class SharedFile;

// Somebody who has an account at each of the networks that the stand-ins offer.
struct Person {
  std::string id, firstName, lastName, email, gender;

  std::string Name() const { return firstName + " " + lastName; }
  // Everybody's picture lies below this address, as <id>/picture.
  static std::string PictureSite();
};

class People {
 public:
  static constexpr int nobody = -1;
  static inline const std::array<Person, 3> all = {{
      {"1001", "Ada", "Rosewood", "ada@mail.example", "female"},
      {"1002", "Ben", "Thistle", "ben@mail.example", "male"},
      {"1003", "Cleo", "Marsh", "cleo@mail.example", "other"},
  }};

  // In a window the player says who they are, or cancels; without one it is the person that is given.
  static void Choose(const std::string& title, int unseen, std::function<void(int person)> chosen);

  // A proof of the login that the other services accept from this network.
  static std::string MakeToken(const std::string& network, int person);
  static std::optional<Person> OwnerOf(const SharedFile& file, const std::string& network, const std::string& token);
};
