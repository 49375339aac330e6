#pragma once

#include "world/titles/TitlePart.h"
#include "world/titles/UI_WorldEntryTitleBase.h"

class UT_3DUILayout;

// A mine's stars, and who gathers there.
class MineMarks {
 public:
  TitlePart StarsGrid;          // its children are the stars
  TitlePart IconBG, CollectBG;  // shown while somebody gathers, and the icon that tells who
  // On a canvas: how many places the mine has, and how many of so many are taken.
  TitlePart Slot1, Slot2, Slot3;
  TitlePart Collect1_1, Collect2_1, Collect2_2, Collect3_1, Collect3_2, Collect3_3;

 protected:
  void _refreshMineIcon(const Protocol::ST_WorldDataSimpleInfo_PB& kMine,
                        const CF_WorldEntryConfig::DataEntry& kRow, const char* kAtlas,
                        bool bShowPlaces) const;
};

template <class T>
void DescribeMineMarks(engine::Class<T>& type) {
  type.template Field<&T::StarsGrid>()
      .template Field<&T::IconBG>()
      .template Field<&T::CollectBG>()
      .template Field<&T::Slot1>()
      .template Field<&T::Slot2>()
      .template Field<&T::Slot3>()
      .template Field<&T::Collect1_1>()
      .template Field<&T::Collect2_1>()
      .template Field<&T::Collect2_2>()
      .template Field<&T::Collect3_1>()
      .template Field<&T::Collect3_2>()
      .template Field<&T::Collect3_3>();
}

// Over a mine: its level and its marks.
class UI_WorldEntryMineTitle_3D : public UI_WorldEntryTitleBase, public MineMarks {
 public:
  void SetData(SimpleInfo kData) override;

  TitlePart WorldEntryLevel;
  engine::Ref<UT_3DUILayout> BottomLayout, StarsLayout;

 private:
  friend void Describe(engine::Class<UI_WorldEntryMineTitle_3D>& type);

  virtual void _showMarks() { _refreshMineIcon(*theSimpData, *m_kWorldEntryConfig, "UI3Atlas", false); }
};

// The same on a canvas.
class UI_WorldEntryMineTitle : public UI_WorldEntryMineTitle_3D {
  friend void Describe(engine::Class<UI_WorldEntryMineTitle>& type);

  void _showMarks() override { _refreshMineIcon(*theSimpData, *m_kWorldEntryConfig, "UI3_2Atlas", true); }
};
