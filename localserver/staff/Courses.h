#pragma once

#include <string>
#include <vector>

#include "localserver/company/Characteristics.h"

// What employees can be trained in: data/domains.csv and data/courses.csv.
namespace Local {

struct StaffLevel {
  const char* key;
  const char* label;
  int salary;         // a day
  int trainingPrice;  // of one who comes up to it; of a recruit, his hiring
  Time trainingTime;  // in the game
};
inline constexpr StaffLevel StaffLevels[] = {
    {"recruits", "Recruits", 100, 1'500, 0},
    {"entries", "Juniors", 120, 2'500, 2 * Hour},
    {"professionals", "Professionals", 160, 6'000, 6 * Hour},
    {"managers", "Managers", 260, 15'000, 12 * Hour},
};
inline constexpr int AgencySalary = 150;
inline constexpr int LedByAManager = 10;
inline constexpr int SavedByAManager = 5;  // percent of the salaries of those whom he leads

struct StaffCourse {
  int id = 0;       // from 1, in the order of StaffCourses()
  int domain = -1;  // none for the recruits
  int rank = 0;     // in StaffLevels; clients count from the first trained level
  std::string label;
  std::string icon;
  std::vector<int> points;  // for each characteristic of its domain, as clients get them

  std::size_t Index() const { return static_cast<std::size_t>(id - 1); }
  const StaffLevel& Level() const { return StaffLevels[rank]; }
};

struct StaffDomain {
  std::string label;
  std::string icon;
  int hue = 0;
  std::vector<std::size_t> characteristics;
  std::string description;
};

const std::vector<StaffDomain>& StaffDomains();
const std::vector<StaffCourse>& StaffCourses();  // the recruits' first
const StaffCourse& CourseWithId(int id);         // refuses one that there isn't
std::string PictureOf(const StaffDomain& domain);
std::string PictureOf(const StaffCourse& course);

}  // namespace Local
