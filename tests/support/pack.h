// A pack that hunts, and how well its members keep apart. Include it in one source file of a test program.
#pragma once
#include <algorithm>
#include <map>
#include <vector>

#include "engine/base/register.h"
#include "engine/space/nav_agent.h"
#include "tests/support/stepped_engine.h"

namespace engine {

// Runs after its prey until it is near. Its body follows its agent, or goes where its clips take it.
class PackMember final : public Component {
 public:
  static constexpr float Near = 1.8f;

  void OnUpdate() override {
    isNear_ = Distance(prey->Position(), Position()) < (isNear_ ? 2 * Near : Near);
    agent->SetStopped(isNear_);
    if (!isNear_) agent->SetDestination(prey->Position());
    const Vector3 way = (agent->SteeringTarget() - Position()).Flat();
    if (way.SquaredLength() > 1e-4f)
      Owner().SetRotation(RotateTowards(Owner().Rotation(), Quaternion::Look(way), 360 * Time::Delta()));
    pace_ = MoveTowards(pace_, isNear_ ? 0 : agent->speed, 14 * agent->speed * Time::Delta());
    if (!isCarriedByClips) Owner().SetPosition(agent->NextPosition());
  }
  void OnAfterAnimation() override {
    if (isCarriedByClips) Owner().SetPosition(agent->Carry(Owner().Forward() * pace_ * Time::Delta()));
  }

  Ref<SceneObject> prey;
  Ref<NavAgent> agent;
  bool isCarriedByClips = false;

 private:
  bool isNear_ = false;
  float pace_ = 0;
};

class Pack {
 public:
  void Add(Vector3 place, Ref<SceneObject> prey, bool isCarriedByClips) {
    const auto wolf = SceneObject::Make("wolf");
    wolf->SetPosition(place);
    const auto member = wolf->Add<PackMember>();
    member->prey = prey, member->isCarriedByClips = isCarriedByClips;
    member->agent = wolf->Add<NavAgent>();
    member->agent->speed = 4.5f, member->agent->avoidancePriority = Random::Between(30, 60);
    member->agent->updatePosition = member->agent->updateRotation = false;
    members_.push_back({member, place});
  }

  size_t Size() const { return members_.size(); }

  // To be told after each frame.
  void Look(float frame) {
    for (Member& one : members_) {
      const Vector3 place = one.wolf->Position(), step = place - std::exchange(one.place, place);
      longestStep = std::max(longestStep, step.Flat().Length() / one.wolf->agent->speed / frame);
      highestStep = std::max(highestStep, std::abs(step.y));
    }
    for (size_t i = 0; i < members_.size(); ++i)
      for (size_t j = 0; j < i; ++j) {
        const PackMember &one = *members_[i].wolf, &other = *members_[j].wolf;
        const bool isHalfInside =
            Distance(one.Position(), other.Position()) < (one.agent->radius + other.agent->radius) / 2;
        float& time = together_[{i, j}];
        time = isHalfInside ? time + frame : 0;
        longestTogether = std::max(longestTogether, time);
      }
  }
  int CountNear(float distance) const {
    return static_cast<int>(std::ranges::count_if(members_, [&](const Member& member) {
      return Distance(member.wolf->Position(), member.wolf->prey->Position()) < distance;
    }));
  }

  float longestTogether = 0;  // seconds that one stood half inside another
  float longestStep = 0;      // in a frame, measured in steps of its walk
  float highestStep = 0;      // units up or down

 private:
  struct Member {
    Ref<PackMember> wolf;
    Vector3 place;
  };
  std::vector<Member> members_;
  std::map<std::pair<size_t, size_t>, float> together_;
};

}  // namespace engine
COMPONENT(engine::PackMember)
