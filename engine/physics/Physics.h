#pragma once

#include <memory>
#include <vector>

#include "engine/ui/Rect.h"

class b2Body;
class b2Fixture;
class b2Shape;

// Things that fall and bounce on the screen.
//
//   <object>
//     <PhysicsWorld length="540" gravity="0 -2"/>
//     <image size="44" sprite="circle"><Body2D mass="0.005"/><CircleCollider2D bounce="0.5"/></image>
//     <image at="bottom wide" height="20"><BoxCollider2D/></image>
//   </object>
//
// Places and sizes are in the units of the world's rectangle; speeds, forces and gravity count in its lengths. Objects
// may be moved and turned, but their scale takes no part.
namespace Engine {

class PhysicsWorld;

// Without a body on its object it stands still.
class Collider2D : public Component {
 public:
  bool IsTrigger() const { return _isTrigger; }  // bodies pass through it
  void SetIsTrigger(bool isTrigger);

  FIELDS(Collider2D, Component, _isTrigger, _bounce, _friction)

 protected:
  void OnEnabled() override;
  void OnDisabled() override;
  virtual std::unique_ptr<b2Shape> MakeShape(float metresAUnit) const = 0;

 private:
  friend class PhysicsWorld;

  bool _isTrigger = false;
  float _bounce = 0;  // of two that meet, the higher one counts
  float _friction = 0.4f;

  Ref<PhysicsWorld> _world;
  b2Fixture* _fixture = nullptr;
};

// Both fill their rectangle, as it is when they are first needed.
class CircleCollider2D final : public Collider2D {
  std::unique_ptr<b2Shape> MakeShape(float metresAUnit) const override;
};
class BoxCollider2D final : public Collider2D {
  std::unique_ptr<b2Shape> MakeShape(float metresAUnit) const override;
};

class PolygonCollider2D final : public Collider2D {
 public:
  FIELDS(PolygonCollider2D, Collider2D, _points)

 private:
  std::unique_ptr<b2Shape> MakeShape(float metresAUnit) const override;

  std::vector<Vector2> _points;  // three to eight, around the pivot; it is the hull around them
};

// Moves its object, with the colliders on that.
class Body2D final : public Component {
 public:
  // One that isn't follows its object, touches nothing, and has no speed.
  bool Simulated() const { return _simulated; }
  void SetSimulated(bool simulated);

  Vector2 Velocity() const { return _velocity; }
  void SetVelocity(Vector2 velocity);
  void AddForce(Vector2 force) { _force += force; }  // for the next step

  FIELDS(Body2D, Component, _mass, _simulated)

 protected:
  void OnEnabled() override;
  void OnDisabled() override;

 private:
  friend class PhysicsWorld;
  struct Pose {
    Vector2 place;
    float degrees = 0;
  };

  float _mass = 1;
  bool _simulated = true;

  Ref<PhysicsWorld> _world;
  b2Body* _body = nullptr;
  Vector2 _velocity;
  bool _hasNewVelocity = false;
  Vector2 _force;
  Pose _before;  // the last step: it is drawn between the two
  Pose _after;
};

// A component that hears what its object's colliders meet. That comes after the step: anything may be hidden or
// destroyed.
class ContactHandler {
 public:
  virtual ~ContactHandler() = default;
  virtual void OnCollisionEnter(Collider2D& /*other*/) {}
  virtual void OnTriggerEnter(Collider2D& /*other*/) {}
};

// Of all that is below it. It steps only while a body is simulated.
class PhysicsWorld final : public Component {
 public:
  PhysicsWorld();
  ~PhysicsWorld() override;

  // Triggers too; the one whose middle is nearest comes first.
  std::vector<Collider2D*> CollidersAt(Vector2 onScreen);
  int BodyCount() const;  // each collider that stands still is one

  FIELDS(PhysicsWorld, Component, _length, _gravity)

 private:
  friend class Body2D;
  friend class Collider2D;
  struct Simulation;

  void OnFixedStep() override;
  void OnUpdate() override;

  float MetresAUnit() const;
  Placement PlacementOf(const Rect* rect) const;
  Body2D::Pose PoseOf(const Component& component) const;
  b2Body* NewBody(const Component& component, bool moves);
  void CatchUp();
  void CatchUp(Collider2D& collider);
  void TakeOut(Collider2D& collider);
  void TakeOut(Body2D& body);
  void WakeAll();
  void TellContacts();

  float _length = 100;  // in units
  Vector2 _gravity{0, -9.81f};

  std::unique_ptr<Simulation> _simulation;
  std::vector<Body2D*> _bodies;  // the enabled ones
  std::vector<Collider2D*> _colliders;
  double _sinceStep = 0;
};

}  // namespace Engine
