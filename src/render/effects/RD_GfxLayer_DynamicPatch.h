#pragma once

#include "engine/graphics/MeshRenderer.h"
#include "render/effects/RD_GfxLayerBase.h"

// A layer that shows a number as a centred row of quads: a sign, a label and the digits, each of them
// optional. They are tiles of the built-in textures "UE/<file>", counted row by row from v = 0, and the edge
// of a tile with the lower v is drawn at the top. Digit d is tile d; the last two tiles are plus and minus.
class RD_GfxLayer_DynamicPatch : public RD_GfxLayerBase {
 public:
  void Init() override;
  void Active(QualityRunTimeType eQualityRunTimeType) override;
  void Deactive() override;
  bool Play(double fDeltaTime) override;

  // The number and its base, for the next Active. Zero shows no digit, nor does a negative one without a
  // sign. One that has more digits than there are slots shows its lowest.
  void SetExtParam(int64_t iParam, int32_t iHexHumber, int32_t iParam2);
  int64_t Number() const { return m_iExtParam; }
  void UpdateShowNumber();

  // Materials come from a cache that all numbers share.
  void UpdateShader();
  void ReleaseMaterial();
  static engine::Held<engine::Material> GetMaterial(const std::string& kTextureFile);
  static void ClearCache();  // of those that aren't in use
  static engine::Shader* UEShader();

 private:
  friend void Describe(engine::Class<RD_GfxLayer_DynamicPatch>& type);

  enum class Sign { None, Minus, Plus };

  bool _hasPatches() const { return m_bShowSpecialSymbol || m_bShowDynamicPatch; }
  std::vector<int64_t> _digits() const;  // the highest first

  int64_t m_iExtParam = 0;
  int32_t m_iExtParam2 = 0;    // a change of it only asks for a rebuild
  uint32_t m_iHexNumber = 10;  // the base

  bool m_bShowText = false;  // the label
  float m_fTextWidth = 0, m_fTextHeight = 0;
  float m_fTextGap = 0;  // templates carry it for their editor
  std::string m_strTextTextureFile;
  int32_t m_iTextTexTileRowNumber = 0, m_iTextTexTileColNumber = 0;
  int32_t m_iSpecialTextIdx0 = 0;  // its tile

  bool m_bShowSpecialSymbol = false;  // the sign
  bool m_bShowDynamicPatch = false;   // the digits
  float m_fPatchWidth = 0, m_fPatchHeight = 0, m_fPatchGap = 0;
  int32_t m_nPatchs = 0;  // slots for digits
  std::string m_strTextureFile;
  int32_t m_iTexTileRowNumber = 1, m_iTexTileColNumber = 1;

  bool m_bActive = false;
  bool m_bNeedActivate = true;  // the next Active rebuilds the row
  Sign m_iCurrentSpecialSymbol = Sign::None;
  engine::Vector3 m_kCenterOffset;
  engine::Ref<engine::MeshRenderer> m_kRenderer;
  engine::Held<engine::Material> m_kTextMaterial, m_kPatchMaterial;
};
