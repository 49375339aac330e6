#pragma once

#include "engine/scene/Behaviour.h"

// What stands on tiles of the city and can be tapped: a building, a statue, an event, a box of the alliance.
class ISelectableCityObject : public engine::Behaviour {
 public:
  // The footprint, in whole tiles; its y runs along the world's z.
  virtual engine::Rect GetPosRect() const = 0;
  virtual bool IsSelected() const = 0;
  virtual void SetIsSelected(bool value) = 0;
};
void Describe(engine::Class<ISelectableCityObject>& type);
