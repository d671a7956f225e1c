// All agents that are switched on, and how they make way for one another. Internal to space.
#pragma once
#include <vector>

#include "engine/space/nav_agent.h"

namespace engine {

class Crowd {
 public:
  static Crowd& Get();
  void Join(NavAgent& agent) { agents_.push_back(&agent); }
  void Leave(NavAgent& agent);
  void PlanSoon(NavAgent& agent);  // at once, while the frame has time for it
  void Step(float seconds);

  static void BindToObject(NavAgent& agent);
  static void PlaceObject(NavAgent& agent);

 private:
  static constexpr int PlansAFrame = 24;
  struct Walker {
    NavAgent* agent;
    float radius;
    Vector3 place, wanted;  // `wanted`: velocity
  };
  void PlanForWaiting();
  Vector3 StepAside(const Walker& walker) const;
  void Walk(const Walker& walker, float seconds);
  void PushApart();

  std::vector<NavAgent*> agents_, waiting_;
  std::vector<Walker> walkers_;
  int plansLeft_ = PlansAFrame;
};

}  // namespace engine
