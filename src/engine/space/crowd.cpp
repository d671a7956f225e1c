#include "engine/space/crowd.h"

#include "engine/base/loop.h"
#include "engine/base/per_run.h"
#include "engine/base/time.h"
#include "engine/space/nav_way.h"

namespace engine {

static PerRun<Crowd> crowd;

Crowd& Crowd::Get() { return *crowd; }

void Crowd::Leave(NavAgent& agent) {
  std::erase(agents_, &agent);
  std::erase(waiting_, &agent);
}

void Crowd::BindToObject(NavAgent& agent) { agent.way_->Bind(agent.Position() - Vector3::Up() * agent.baseOffset); }

void Crowd::PlaceObject(NavAgent& agent) {
  const Vector3 position = agent.way_->Place() + Vector3::Up() * agent.baseOffset;
  if (agent.Position() != position) agent.Owner().SetPosition(position);
}

// ---- planning ----

void Crowd::Plan(NavAgent& agent) {
  agent.way_->Plan();
  workLeft_ -= WorkAPlan + (agent.way_->IsOnMesh() ? agent.way_->Mesh().WorkOfLastWay() : 0);
}

void Crowd::PlanSoon(NavAgent& agent) {
  if (workLeft_ > 0 && waiting_.empty())
    Plan(agent);
  else if (std::ranges::find(waiting_, &agent) == waiting_.end())
    waiting_.push_back(&agent);
}

void Crowd::PlanForWaiting() {
  workLeft_ = WorkAFrame;
  size_t done = 0;
  for (; done < waiting_.size() && workLeft_ > 0; ++done)
    if (waiting_[done]->way_->IsPending()) Plan(*waiting_[done]);
  waiting_.erase(waiting_.begin(), waiting_.begin() + static_cast<ptrdiff_t>(done));
}

// ---- neighbours ----

constexpr float Foresight = 1.2f;  // in widths of both

void Crowd::FindWalkers() {
  walkers_.clear();
  int number = 0;
  for (NavAgent* agent : agents_) {
    ++number;
    if (!agent->way_->IsOnMesh()) continue;
    const Vector3 place = agent->way_->OnMesh().point;
    const float sight = agent->radius * (1 + Foresight);
    walkers_.push_back({agent, number, place.x - sight, place.x + sight, place, agent->way_->Desired()});
  }
}

// Only those who are near along one axis are looked at.
void Crowd::FindNeighbours() {
  std::ranges::sort(walkers_, {}, [](const Walker& walker) { return std::pair(walker.from, walker.number); });
  neighbours_.clear();
  for (uint32_t i = 0; i < walkers_.size(); ++i) {
    const Walker& one = walkers_[i];
    for (uint32_t j = i + 1; j < walkers_.size() && walkers_[j].from <= one.to; ++j) {
      const Walker& other = walkers_[j];
      const Vector3 offset = other.start - one.start;
      const float reach = (one.agent->radius + other.agent->radius) * (1 + Foresight);
      if (offset.Flat().SquaredLength() < reach * reach &&
          std::abs(offset.y) < std::max(one.agent->height, other.agent->height))
        neighbours_.push_back({i, j});
    }
  }
}

static bool MakesWayFor(const NavAgent& agent, const NavAgent& other) {
  return agent.avoidancePriority >= other.avoidancePriority;
}

// ---- walking ----

void Crowd::Step(float seconds) {
  for (NavAgent* agent : agents_) {
    if (!agent->way_->IsOnMesh()) BindToObject(*agent);
    agent->way_->FollowMesh();
    if (agent->way_->IsStale()) PlanSoon(*agent);
  }
  PlanForWaiting();
  FindWalkers();
  FindNeighbours();
  for (const Pair& pair : neighbours_) {
    StepAside(walkers_[pair.one], walkers_[pair.other]);
    StepAside(walkers_[pair.other], walkers_[pair.one]);
  }
  for (const Walker& walker : walkers_) Walk(walker, seconds);
  PushApart(seconds);
  for (const Walker& walker : walkers_)
    if (walker.agent->updatePosition) PlaceObject(*walker.agent);
}

// Around those who stand or come the other way: to the side on which they are not.
void Crowd::StepAside(Walker& walker, const Walker& other) {
  const float pace = walker.wanted.Length();
  if (pace == 0 || !MakesWayFor(*walker.agent, *other.agent)) return;
  const Vector3 direction = walker.wanted / pace, offset = other.start - walker.start;
  const float width = walker.agent->radius + other.agent->radius;
  const float ahead = Dot(offset, direction), beside = Dot(offset, Cross(Vector3::Up(), direction));
  if (ahead <= 0 || std::abs(beside) >= width || Dot(other.wanted, direction) > pace * 0.8f) return;
  walker.aside += (beside > 0 ? -1.0f : 1.0f) * (1 - std::abs(beside) / width);
}

void Crowd::Walk(const Walker& walker, float seconds) {
  NavAgent& agent = *walker.agent;
  NavAgent::Way& way = *agent.way_;
  if (way.IsOnLink()) return way.Advance(agent.speed * seconds);
  const float wanted = walker.wanted.Length();
  float pace = MoveTowards(way.velocity.Length(), wanted, agent.acceleration * seconds);
  if (wanted == 0) {
    way.velocity = way.velocity.Normalized() * pace;
    if (pace > 0) way.Move(way.velocity * seconds);
    return;
  }
  const Vector3 direction = walker.wanted.Normalized(), right = Cross(Vector3::Up(), direction);
  // Whoever was held up presses on less, so that a jam dissolves.
  constexpr float Patience = 0.4f;
  const float heldUp = -Dot(way.push, direction);
  if (heldUp > 0) pace *= 1 - Patience * std::min(heldUp / (wanted * seconds), 1.0f);
  way.velocity = (direction + right * std::clamp(walker.aside, -1.0f, 1.0f)).Normalized() * pace;
  if (walker.aside == 0)
    way.Advance(pace * seconds);
  else
    way.Move(way.velocity * seconds);
  if (agent.updateRotation) {
    const Quaternion ahead = Quaternion::Look(way.velocity);
    agent.Owner().SetRotation(RotateTowards(agent.Owner().Rotation(), ahead, agent.angularSpeed * seconds));
  }
}

// ---- making room ----

// Nobody stands in another, and nobody jumps to get out: a heap spreads at a walk.
void Crowd::PushApart(float seconds) {
  constexpr int Passes = 3;
  for (Walker& walker : walkers_) {
    const NavAgent::Way& way = *walker.agent->way_;
    // A body that is carried is taken to go on as it did.
    walker.place = walker.headed = way.isCarried ? walker.start + way.carriedBy : way.OnMesh().point;
    walker.toGo = way.HasPath() ? Distance(walker.place, way.Destination()) : 0;
  }
  FindTouching();
  for (int pass = 0; pass < Passes; ++pass)
    for (const Pair& pair : touching_) Part(walkers_[pair.one], walkers_[pair.other], pair.share);
  for (const Walker& walker : walkers_) {
    NavAgent::Way& way = *walker.agent->way_;
    way.push = (walker.place - walker.headed).Flat();
    if (std::exchange(way.isCarried, false) || way.push.SquaredLength() == 0) continue;
    way.push = WithoutAJump(*walker.agent, way.push, (walker.headed - walker.start).Flat(), seconds);
    way.Move(way.push);
  }
}

// As much of a push as makes no jump, together with the step that it takes itself.
Vector3 Crowd::WithoutAJump(const NavAgent& agent, Vector3 push, Vector3 ownStep, float seconds) {
  constexpr float SlowestPace = 2, MostSteps = 1.9f;
  const float longest = std::max(std::max(agent.speed, SlowestPace) * seconds * MostSteps, ownStep.Length());
  return MoveTowards(Vector3{}, ownStep + push, longest) - ownStep;
}

// Whoever has farther to go makes more room, so that a pack around its prey stands firm; and those in the middle have
// the last word.
void Crowd::FindTouching() {
  constexpr float Firmness = 2;  // for each unit
  constexpr float Reach = 1.2f;  // one push leads to others
  touching_.clear();
  touching_.reserve(neighbours_.capacity());  // both grow together, and then no more
  for (const Pair& pair : neighbours_) {
    const Walker &a = walkers_[pair.one], &b = walkers_[pair.other];
    const float width = a.agent->radius + b.agent->radius;
    if ((a.place - b.place).Flat().SquaredLength() > width * width * Reach * Reach) continue;
    const float share = 1 / (1 + std::exp(Firmness * (b.toGo - a.toGo)));
    touching_.push_back({pair.one, pair.other, share, a.toGo + b.toGo});
  }
  std::ranges::sort(touching_, std::greater(), &Pair::toGo);
}

void Crowd::Part(Walker& a, Walker& b, float share) {
  const Vector3 offset = (a.place - b.place).Flat();
  const float width = a.agent->radius + b.agent->radius, apart = offset.Length();
  if (apart >= width) return;
  const float angle = static_cast<float>(a.number) * 2.4f;  // from the very same spot, each its own way
  const Vector3 direction = apart > 1e-3f ? offset / apart : Vector3{std::cos(angle), 0, std::sin(angle)};
  const Vector3 way = direction * (width - apart);
  a.place += way * share, b.place -= way * (1 - share);
}

static void StepAgents() { Crowd::Get().Step(Time::Delta()); }
static const Loop::Joined agents(Stage::Navigation, 0, &StepAgents);

}  // namespace engine
