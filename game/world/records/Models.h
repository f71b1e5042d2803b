/*
 * Describes aircraft models and the list they come in. The fields of a model have very short
 * names, which the field lists use, and the accessors give each a readable one, so other code is
 * easier to follow when it goes through them. The category is not stored but worked out from the
 * take-off distance on each call.
 */
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "game/world/records/Envelope.h"

// The catalogue of aircraft models.
namespace APIJSON::DUV_MODEL {

struct Manufacturer {
  int id = 0;
  std::string n;

  const std::string& Name() const { return n; }

  FIELDS_DECLARED(Manufacturer)
};

struct Model {
  int id = 0;
  std::string n;
  int r = 0;
  int sp = 0;
  int p = 0;
  int td = 0;
  // The type is written with its namespace because the member has the same name; inside the
  // struct, plain Manufacturer means the member.
  DUV_MODEL::Manufacturer Manufacturer;
  int mdr = 0;
  int ds = 0;
  float ws = 0;
  int snb = 0;

  int Id() const { return id; }
  const std::string& Name() const { return n; }
  int Range() const { return r; }
  int Speed() const { return sp; }
  int Payload() const { return p; }
  int TakeoffDistance() const { return td; }
  int MaxDurationRental() const { return mdr; }
  int DefaultSkinId() const { return ds; }
  float WearSpeed() const { return ws; }
  int SeatNumbers() const { return snb; }
  int Category() const;  // 1 to 10, by its take-off distance

  FIELDS_DECLARED(Model)
  ENTRIES(Model, void, Name, Category)
};

struct ModelsListResult : GLOBAL::BaseMessage {
  std::vector<Ptr<Model>> modelList;

  Ptr<Model> GetModelWithId(int id) const;
  Ptr<Model> GetModelWithName(std::string_view name) const;

  FIELDS_DECLARED(ModelsListResult)
};

}  // namespace APIJSON::DUV_MODEL
