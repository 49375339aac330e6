#pragma once

#include "city/scene/ISelectableCityObject.h"

// What the player places and moves in the city: a building or a statue. The scene drives it. A tile is that
// of the footprint's lower left corner.
class IMovableCityObject : public ISelectableCityObject {
 public:
  // The server doesn't know of a place for it yet.
  virtual bool IsBuildNew() const = 0;
  virtual void SetPos(engine::Vector2 tile) = 0;
  // The model that is merged into the city's mesh while the object stands still, or null.
  virtual engine::Ref<engine::SceneObject> GetMeshObject() const = 0;
  void MergeModel() const;
  void SeparateModel() const;

  // It has been picked up.
  virtual bool CanDrag() const = 0;
  virtual void SetCanDrag(bool value) = 0;
  // Its present place is free.
  virtual bool CanDrop() const = 0;
  virtual void SetCanDrop(bool value) = 0;
  virtual void ShowMovingArrow() = 0;
  virtual void HideMovingArrow() = 0;

  // A finger holds it.
  bool IsDraging() const { return m_bIsDraging; }
  void SetIsDraging(bool value) { m_bIsDraging = value; }
  virtual void OnDragBegin(engine::Vector2 /*tile*/) {}
  virtual void OnDraging(engine::Vector2 tile) { SetPos(tile); }
  virtual void OnDragFinsh(engine::Vector2 /*tile*/) {}

  // Asks the server for the present place, if that is new and free.
  virtual bool TryConfirmPos() = 0;
  // Back to where the server has it.
  virtual void CancelMove() = 0;

 protected:
  static constexpr float m_fMovingDeltaHeight = 0.1f;  // it is lifted that far while it is moved

 private:
  bool m_bIsDraging = false;
};
void Describe(engine::Class<IMovableCityObject>& type);
