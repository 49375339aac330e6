#pragma once

#include "engine/graphics/Camera.h"
#include "engine/graphics/Material.h"
#include "engine/graphics/Mesh.h"
#include "engine/scene/Behaviour.h"

class RD_WorldLineBase;

// A march's line as a flat strip, which RD_BatchLineManager merges with the others.
class RD_BatchLine : public engine::Behaviour {
 public:
  void SetWorldLine(RD_WorldLineBase* kLine);
  void SetStartPosition(const engine::Vector3& kPosition) { m_StartPos = kPosition; }
  void SetEndPosition(const engine::Vector3& kPosition) { m_EndPos = kPosition; }
  // The speed reaches the shader as the vertices' alpha.
  void SetDirectionAndVertexAlphaSpeed(const engine::Color& kColor, float fSpeed, bool bForward);
  void EnableBatchLine();
  void DisableBatchLine();

 private:
  friend class RD_BatchLineManager;
  friend void Describe(engine::Class<RD_BatchLine>& type);

  void OnCreated() override;
  void OnFixedStep() override;
  void UpdateLine();
  void GenWorldLineVertexAndUV();

  engine::Vector3 m_StartPos, m_EndPos;
  bool m_IsBatchLineForward = true;
  engine::Color m_WorldLineColor{0, 1, 0, 1};
  engine::Ref<RD_WorldLineBase> m_WorldLineComp;
  bool m_IsInScreen = false;
  engine::Held<engine::Mesh> m_LineMesh = engine::MakeAsset<engine::Mesh>();
};

// Draws the batch lines that are in view as one mesh, through the mesh renderer of its object.
class RD_BatchLineManager : public engine::Behaviour {
 public:
  // On the object "RD_BatchLineManager"; null without one.
  static engine::Ref<RD_BatchLineManager> Instance();

  // Whether it crosses a diagonal of the view.
  bool IsLineInScreen(const engine::Vector3& kStart, const engine::Vector3& kEnd) const;
  static bool FasterLineSegmentIntersection(engine::Vector2 p1, engine::Vector2 p2, engine::Vector2 p3,
                                            engine::Vector2 p4);
  void UpdateTotalBatchLine();

 private:
  friend class RD_BatchLine;
  friend void Describe(engine::Class<RD_BatchLineManager>& type);

  void OnCreated() override;
  void OnLateStep() override;

  engine::Held<engine::Material> m_WorldlineMaterial;
  engine::Ref<engine::Camera> CurMainCamera;
  std::vector<engine::Ref<RD_BatchLine>> m_subWorldLineList;
  engine::Held<engine::Mesh> m_TotalWorldlineMesh = engine::MakeAsset<engine::Mesh>();
  size_t m_CompareRefreshFlag = 0;  // how many lines the mesh holds
  bool IsNeedUpdate = false;
};
