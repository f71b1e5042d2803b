/*
 * Keeps a Box2D world in step with the components of a scene. Enabled bodies and colliders merely
 * enlist with a world above them; CatchUp makes their Box2D counterparts before a step or a query,
 * and TakeOut removes those but leaves the component enlisted, so that the next CatchUp builds it
 * anew with its present settings. A fixed step hands velocities, forces and gravity in, steps,
 * copies speeds and poses back, and then tells handlers what has met. Each frame blends the last
 * two poses into the rectangles.
 */
#include "engine/physics/Physics.h"

#include <box2d/box2d.h>

#include <algorithm>
#include <stdexcept>

#include "engine/scene/Game.h"
#include "engine/scene/Guard.h"

namespace Engine {

COMPONENT(PhysicsWorld)
COMPONENT(Body2D)
COMPONENT(CircleCollider2D)
COMPONENT(BoxCollider2D)
COMPONENT(PolygonCollider2D)

namespace {

// Box2D is tuned for things of about a metre, and those on a screen are about a tenth of a length.
constexpr float MetresALength = 10;

b2Vec2 InBox2D(Vector2 vector) { return {vector.x, vector.y}; }
Vector2 FromBox2D(b2Vec2 vector) { return {vector.x, vector.y}; }
Collider2D* OwnerOf(b2Fixture& fixture) { return reinterpret_cast<Collider2D*>(fixture.GetUserData().pointer); }

// Brings a body to the wanted mass and scales its inertia alike, so that it turns as a body of
// that shape and weight would: from mass 4 and inertia 2 to mass 1, the inertia becomes 0.5.
void SetMass(b2Body& body, float mass) {
  b2MassData data;
  body.GetMassData(&data);
  if (data.mass > 0) data.I *= mass / data.mass;
  data.mass = mass;
  body.SetMassData(&data);
}

}  // namespace

// ---------------------------------------------------------------- Colliders

void Collider2D::SetIsTrigger(bool isTrigger) {
  _isTrigger = isTrigger;
  // Box2D gets the flag when a fixture is made, so this one goes and the next CatchUp makes
  // another.
  if (_world) _world->TakeOut(*this);
}

void Collider2D::OnEnabled() {
  _world = &Object()->RequireUpward<PhysicsWorld>();
  _world->_colliders.push_back(this);
}

void Collider2D::OnDisabled() {
  if (!_world) return;
  _world->TakeOut(*this);
  std::erase(_world->_colliders, this);
}

std::unique_ptr<b2Shape> CircleCollider2D::MakeShape(float metresAUnit) const {
  const Rectangle area = Rect::Of(*this).Local();
  auto circle = std::make_unique<b2CircleShape>();
  circle->m_p = InBox2D(area.Center() * metresAUnit);
  circle->m_radius = std::min(area.width, area.height) / 2 * metresAUnit;
  return circle;
}

std::unique_ptr<b2Shape> BoxCollider2D::MakeShape(float metresAUnit) const {
  const Rectangle area = Rect::Of(*this).Local();
  if (area.Empty()) throw std::invalid_argument("A box that collides needs a size");
  auto box = std::make_unique<b2PolygonShape>();
  box->SetAsBox(area.width / 2 * metresAUnit, area.height / 2 * metresAUnit, InBox2D(area.Center() * metresAUnit), 0);
  return box;
}

std::unique_ptr<b2Shape> PolygonCollider2D::MakeShape(float metresAUnit) const {
  // Box2D ends the program for one without an area.
  const auto spansAnArea = [this](Vector2 point) {
    // Twice the area, in square units, of the triangle that the point makes with the first edge.
    // For (0,0), (10,0) and (5,0) it is 0; with (5,1) it is 10.
    return std::abs(Cross(Vector3(_points[1] - _points[0]), Vector3(point - _points[0])).z) >= 1;
  };
  // The count comes first, as spansAnArea reads the first two points.
  if (_points.size() < 3 || _points.size() > b2_maxPolygonVertices || std::ranges::none_of(_points, spansAnArea)) {
    throw std::invalid_argument("A polygon that collides needs three to eight points around an area");
  }
  std::vector<b2Vec2> corners;
  for (const Vector2 point : _points) corners.push_back(InBox2D(point * metresAUnit));
  auto polygon = std::make_unique<b2PolygonShape>();
  polygon->Set(corners.data(), static_cast<int>(corners.size()));
  return polygon;
}

// ---------------------------------------------------------------- Bodies

void Body2D::OnEnabled() {
  _world = &Object()->RequireUpward<PhysicsWorld>();
  _world->_bodies.push_back(this);
}

void Body2D::OnDisabled() {
  if (!_world) return;
  _world->TakeOut(*this);
  std::erase(_world->_bodies, this);
}

void Body2D::SetSimulated(bool simulated) {
  _simulated = simulated;
  if (simulated) return;
  // The fixtures go with the body, and CatchUp gives the object's colliders none while its Body2D
  // has no Box2D body.
  if (_world) _world->TakeOut(*this);
  _velocity = _force = {};
}

void Body2D::SetVelocity(Vector2 velocity) {
  if (std::exchange(_velocity, velocity) != velocity) _hasNewVelocity = true;
}

// ---------------------------------------------------------------- The world

struct PhysicsWorld::Simulation : b2ContactListener {
  Simulation() { world.SetContactListener(this); }
  // Box2D calls this in the midst of a step, while its world is locked and nothing may be made or
  // destroyed. So the pair is only noted, for TellContacts.
  void BeginContact(b2Contact* contact) override {
    begun.emplace_back(OwnerOf(*contact->GetFixtureA()), OwnerOf(*contact->GetFixtureB()));
  }

  b2World world{{0, 0}};
  std::vector<std::pair<Ref<Collider2D>, Ref<Collider2D>>> begun;
};

PhysicsWorld::PhysicsWorld() : _simulation(std::make_unique<Simulation>()) {}
PhysicsWorld::~PhysicsWorld() = default;

int PhysicsWorld::BodyCount() const { return _simulation->world.GetBodyCount(); }
// With a length of 540, a unit is 10 / 540 or about 0.0185 metres, and 44 units are about 0.81.
float PhysicsWorld::MetresAUnit() const { return MetresALength / _length; }

// Multiplies the placements of the rectangle and its parents up to the world's object, which
// itself is left out. A rotation of 90 degrees gives the axes (0, 1) and (-1, 0).
Placement PhysicsWorld::PlacementOf(const Rect* rect) const {
  if (!rect || rect->Object() == Object()) return {};
  const float angle = rect->Rotation() * DegreesToRadians;
  const Vector2 right{std::cos(angle), std::sin(angle)};
  return PlacementOf(rect->Parent()) * Placement{right, {-right.y, right.x}, rect->LocalPosition().XY()};
}

Body2D::Pose PhysicsWorld::PoseOf(const Component& component) const {
  const Placement placement = PlacementOf(&Rect::Of(component));
  return {placement.origin, std::atan2(placement.right.y, placement.right.x) * RadiansToDegrees};
}

b2Body* PhysicsWorld::NewBody(const Component& component, bool moves) {
  const auto [place, degrees] = PoseOf(component);
  b2BodyDef definition;
  definition.type = moves ? b2_dynamicBody : b2_staticBody;
  definition.bullet = moves;
  definition.position = InBox2D(place * MetresAUnit());
  definition.angle = degrees * DegreesToRadians;
  return _simulation->world.CreateBody(&definition);
}

// With what has happened to the objects since the last step.
void PhysicsWorld::CatchUp() {
  // Bodies first: a collider on one of them needs its Box2D body to hang the fixture on.
  for (Body2D* body : _bodies) {
    if (!body->_simulated || body->_body) continue;
    body->_body = NewBody(*body, true);
    // Both poses alike, so that OnUpdate doesn't blend from a place it had before.
    body->_before = body->_after = PoseOf(*body);
    body->_hasNewVelocity = true;
    SetMass(*body->_body, body->_mass);
  }
  std::vector<Collider2D*> faulty;
  for (Collider2D* collider : _colliders) {
    if (!Guard(collider->Object(), [&] { CatchUp(*collider); })) faulty.push_back(collider);
  }
  // Disabling takes a collider out of _colliders, which the loop above was walking; so the faulty
  // ones wait until here.
  for (Collider2D* collider : faulty) collider->SetEnabled(false);
}

void PhysicsWorld::CatchUp(Collider2D& collider) {
  if (collider._fixture) {
    b2Body& body = *collider._fixture->GetBody();
    if (body.GetType() != b2_staticBody) return;
    const auto [place, degrees] = PoseOf(collider);
    const b2Vec2 position = InBox2D(place * MetresAUnit());
    // The same sums on an unmoved object give the same floats, so exact comparison will do.
    if (body.GetPosition() == position && body.GetAngle() == degrees * DegreesToRadians) return;
    body.SetTransform(position, degrees * DegreesToRadians);
    // SetTransform wakes nobody, and a sleeping body would hang in the air where its floor was.
    return WakeAll();
  }

  const Body2D* mover = collider.Object()->Get<Body2D>();
  if (mover && !mover->_body) return;
  const std::unique_ptr<b2Shape> shape = collider.MakeShape(MetresAUnit());
  b2FixtureDef definition;
  definition.shape = shape.get();
  definition.isSensor = collider._isTrigger;
  definition.restitution = collider._bounce;
  definition.friction = collider._friction;
  definition.density = 1;
  definition.userData.pointer = reinterpret_cast<std::uintptr_t>(&collider);
  // CreateFixture copies the shape, so ours may go at the end. A collider without a Body2D gets a
  // static body of its own.
  collider._fixture = (mover ? mover->_body : NewBody(collider, false))->CreateFixture(&definition);
  // The new fixture has made Box2D reckon the mass from area and density again.
  if (mover) SetMass(*mover->_body, mover->_mass);
}

void PhysicsWorld::TakeOut(Collider2D& collider) {
  b2Fixture* fixture = std::exchange(collider._fixture, nullptr);
  if (!fixture) return;
  b2Body* body = fixture->GetBody();
  if (body->GetType() == b2_staticBody) {
    _simulation->world.DestroyBody(body);
  } else {
    // Destroying a fixture reckons the mass anew from those that remain; the body keeps the one it
    // had.
    const float mass = body->GetMass();
    body->DestroyFixture(fixture);
    SetMass(*body, mass);
  }
  WakeAll();
}

void PhysicsWorld::TakeOut(Body2D& body) {
  b2Body* own = std::exchange(body._body, nullptr);
  if (!own) return;
  // DestroyBody frees the fixtures too, so their colliders must forget them first.
  for (b2Fixture* fixture = own->GetFixtureList(); fixture; fixture = fixture->GetNext()) {
    OwnerOf(*fixture)->_fixture = nullptr;
  }
  _simulation->world.DestroyBody(own);
  WakeAll();
}

void PhysicsWorld::WakeAll() {
  for (Body2D* body : _bodies) {
    if (body->_body) body->_body->SetAwake(true);
  }
}

void PhysicsWorld::OnFixedStep() {
  constexpr int VelocityIterations = 8;
  constexpr int PositionIterations = 3;
  const double seconds = Game::Current().Clock().FixedDelta();
  // OnUpdate adds the frame's time again. With steps of 0.02 s and frames of 0.016 s: after 0.016
  // a step leads to -0.004, and the next frame to 0.012, a share of 0.6.
  _sinceStep -= seconds;
  if (std::ranges::none_of(_bodies, &Body2D::Simulated)) return;

  CatchUp();
  for (Body2D* body : _bodies) {
    if (!body->_body) continue;
    // Given once; from then on the speed is Box2D's, read back after the step. Two lengths a
    // second become 20 metres a second.
    if (std::exchange(body->_hasNewVelocity, false)) {
      body->_body->SetLinearVelocity(InBox2D(body->_velocity * MetresALength));
    }
    const Vector2 force = std::exchange(body->_force, {});
    if (force != Vector2()) body->_body->ApplyForceToCenter(InBox2D(force * MetresALength), true);
  }
  _simulation->world.SetGravity(InBox2D(_gravity * MetresALength));
  _simulation->world.Step(static_cast<float>(seconds), VelocityIterations, PositionIterations);
  for (Body2D* body : _bodies) {
    if (!body->_body) continue;
    const b2Body& moved = *body->_body;
    body->_velocity = FromBox2D(moved.GetLinearVelocity()) / MetresALength;
    body->_before = body->_after;
    body->_after = {FromBox2D(moved.GetPosition()) / MetresAUnit(), moved.GetAngle() * RadiansToDegrees};
  }
  // Last, as handlers may disable bodies and colliders, which changes the lists walked above and
  // the Box2D world.
  TellContacts();
}

void PhysicsWorld::TellContacts() {
  for (const auto& [one, other] : std::exchange(_simulation->begun, {})) {
    if (!one || !other) continue;
    const auto hear =
        one->IsTrigger() || other->IsTrigger() ? &ContactHandler::OnTriggerEnter : &ContactHandler::OnCollisionEnter;
    // Both hear of it, even if the first destroys the second's partner: memory stays good until the frame ends.
    Collider2D* const both[] = {one.Get(), other.Get()};
    for (const int side : {0, 1}) {
      const Engine::Object* object = both[side]->Object();
      for (Component* component : object->GetAll<Component>()) {
        auto* handler = dynamic_cast<ContactHandler*>(component);
        // Asked for each component in turn, as an earlier handler may have switched this one off.
        if (handler && component->ActiveAndEnabled()) Guard(object, [&] { (handler->*hear)(*both[1 - side]); });
      }
    }
  }
}

// Frames fall between steps: bodies are drawn where they were one step ago.
void PhysicsWorld::OnUpdate() {
  const Clock& clock = Game::Current().Clock();
  _sinceStep = std::clamp(_sinceStep + clock.Delta(), 0.0, clock.FixedDelta());
  const auto share = static_cast<float>(_sinceStep / clock.FixedDelta());
  for (const Body2D* body : _bodies) {
    if (!body->_body) continue;
    Rect& rect = Rect::Of(*body);
    const Placement parent = PlacementOf(rect.Parent());
    // Poses are in the world's space, the rectangle wants its parent's: with a body at 50 degrees
    // under a parent at 30, the rotation is set to 20.
    rect.SetLocalPosition(parent.Inverse()(Lerp(body->_before.place, body->_after.place, share)));
    rect.SetRotation(Lerp(body->_before.degrees, body->_after.degrees, share) -
                     std::atan2(parent.right.y, parent.right.x) * RadiansToDegrees);
  }
}

std::vector<Collider2D*> PhysicsWorld::CollidersAt(Vector2 onScreen) {
  // Something may have been added or moved since the last step, or none has run.
  CatchUp();
  const b2Vec2 point = InBox2D(Rect::Of(*this).ToLocal(onScreen) * MetresAUnit());
  std::vector<Collider2D*> found = _colliders;
  std::erase_if(found, [&](const Collider2D* one) { return !one->_fixture || !one->_fixture->TestPoint(point); });
  std::ranges::stable_sort(found, {}, [&](const Collider2D* one) {
    return b2DistanceSquared(one->_fixture->GetBody()->GetPosition(), point);
  });
  return found;
}

}  // namespace Engine
