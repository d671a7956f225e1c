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
  static Vector3 WithoutAJump(const NavAgent& agent, Vector3 push, Vector3 ownStep, float seconds);

 private:
  // Plans are limited by the work that they are, in polygons looked at: neither many nor long ones hold up a frame, and
  // yet a game goes the same way on every device.
  static constexpr int WorkAFrame = 4000, WorkAPlan = 20;
  struct Walker {
    NavAgent* agent;
    int number;       // in the order of their coming
    float from, to;   // how far it looks, along one axis
    Vector3 start;    // of this frame
    Vector3 wanted;   // velocity
    float aside = 0;  // to the right of that, -1 to 1
    Vector3 headed;   // where it gets without others
    Vector3 place;
    float toGo = 0;
  };
  struct Pair {
    uint32_t one, other;
    float share = 0;  // of the way apart that `one` goes
    float toGo = 0;   // of both
  };

  void Plan(NavAgent& agent);
  void PlanForWaiting();
  void FindWalkers();
  void FindNeighbours();
  static void StepAside(Walker& walker, const Walker& other);
  static void Walk(const Walker& walker, float seconds);
  void PushApart(float seconds);
  void FindTouching();
  static void Part(Walker& a, Walker& b, float share);

  std::vector<NavAgent*> agents_, waiting_;
  std::vector<Walker> walkers_;
  std::vector<Pair> neighbours_, touching_;
  int workLeft_ = WorkAFrame;
};

}  // namespace engine
