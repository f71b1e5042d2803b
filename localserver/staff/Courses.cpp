/*
 * Reads the domains and courses of staff training from their tables, once each at first use, and
 * finds a course by its id. Ids are places in the list counted from 1, so the order of the rows in
 * courses.csv decides them.
 */
#include "localserver/staff/Courses.h"

#include "localserver/world/IconPictures.h"
#include "localserver/world/Tables.h"

namespace Local {

const std::vector<StaffDomain>& StaffDomains() {
  static const std::vector<StaffDomain> domains = [] {
    std::vector<StaffDomain> read;
    for (const Cells& cells : ReadTable("domains.csv")) {
      StaffDomain& domain = read.emplace_back(StaffDomain{cells[0], cells[1], Whole(cells[2]), {}, cells[4]});
      for (const std::string& key : Engine::SplitWords(cells[3])) {
        domain.characteristics.push_back(CharacteristicIndex(key));
      }
    }
    return read;
  }();
  return domains;
}

const std::vector<StaffCourse>& StaffCourses() {
  static const std::vector<StaffCourse> courses = [] {
    // The recruits aren't in the file. They get id 1 and no domain.
    std::vector<StaffCourse> read{{1, -1, 0, StaffLevels[0].label, "person", {}}};
    for (const Cells& cells : ReadTable("courses.csv")) {
      // The first row gets id 2, after the recruits. The file counts ranks from the first trained
      // level, hence one more.
      StaffCourse course{
          static_cast<int>(read.size()) + 1, Whole(cells[0]), Whole(cells[1]) + 1, cells[2], cells[3], {}};
      for (const std::string& points : Engine::SplitWords(cells[4])) course.points.push_back(Whole(points));
      read.push_back(std::move(course));
    }
    return read;
  }();
  return courses;
}

const StaffCourse& CourseWithId(int id) {
  if (id < 1 || id > std::ssize(StaffCourses())) throw Refusal("There is no such course");
  return StaffCourses()[static_cast<std::size_t>(id - 1)];
}

std::string PictureOf(const StaffDomain& domain) { return IconPicturePath(domain.icon, domain.hue); }

std::string PictureOf(const StaffCourse& course) {
  // Recruits have no domain to take a hue from.
  constexpr int hueOfRecruits = 220;
  return IconPicturePath(
      course.icon, course.domain < 0 ? hueOfRecruits : StaffDomains()[static_cast<std::size_t>(course.domain)].hue);
}

}  // namespace Local
