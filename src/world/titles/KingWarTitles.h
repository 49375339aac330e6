#pragma once

#include "world/titles/TitlePart.h"
#include "world/titles/UI_WorldEntryTitleBase.h"

class UT_3DUILayout;

// Four lines that tell how the war for the big miracle stands.
class KingWarLines {
 public:
  TitlePart KingWarState, KingWarTime, KingWarLeague, KingWarKingName;

 protected:
  enum Line { State = 1, Time = 2, League = 4, King = 8 };

  explicit KingWarLines(UI_WorldEntryTitleBase& title) : title_(title) {}
  ~KingWarLines() = default;

  void _clearKingWarLines();
  // From the title's data; the rest comes with the alliance that it asks for.
  void _updateKingWarData();
  void _showKingWarLeague(const Protocol::ST_League_Simple_Info& kLeague);

  // On a canvas the time is written once, and lines are only ever added.
  virtual void _showTime(int32_t iTextID, uint64_t ulSeconds);
  virtual void _showLines(int lines);
  virtual bool _namesKingAfterOccupation() const { return true; }

 private:
  enum class Question { Holder, HolderAndKing, Occupier, HolderAfterOccupation };

  void _ask(Question question, uint64_t ulLeagueID);
  void _showOccupier(const Protocol::ST_League_Simple_Info& kLeague);
  void _requestKing();

  UI_WorldEntryTitleBase& title_;
  Question m_eQuestion = Question::Holder;
  bool m_isRequestInfo = false;  // the king's name was asked for in this stage
};

template <class T>
void DescribeKingWarLines(engine::Class<T>& type) {
  type.template Field<&T::KingWarState>()
      .template Field<&T::KingWarTime>()
      .template Field<&T::KingWarLeague>()
      .template Field<&T::KingWarKingName>();
}

// Over the big miracle, on a canvas: its name and the lines of its war.
class UI_WorldEntryKingWarTitle : public UI_WorldEntryTitleBase, public KingWarLines {
 public:
  UI_WorldEntryKingWarTitle() : KingWarLines(static_cast<UI_WorldEntryTitleBase&>(*this)) {}

  void Reuse() override { _clearKingWarLines(); }
  void SetData(SimpleInfo kData) override;
  void HideKingWarIcon() const { title::Show(KingWarTitleIcon, false); }

  TitlePart WorldEntryName, KingWarTitleIcon;

 private:
  friend void Describe(engine::Class<UI_WorldEntryKingWarTitle>& type);

  engine::Color _getTextColor() const override { return kTextColor2; }
  void _onLeagueInfo(const Protocol::ST_League_Simple_Info& kLeague) override { _showKingWarLeague(kLeague); }
};

// The same in the world, where the time counts down.
class UI_WorldEntryKingWarTitle_3D : public UI_WorldEntryKingWarTitle {
 public:
  void OnDealloc() override;

  engine::Ref<UT_3DUILayout> InfoLayout;

 private:
  friend void Describe(engine::Class<UI_WorldEntryKingWarTitle_3D>& type);

  void _showTime(int32_t iTextID, uint64_t ulSeconds) override;
  void _showLines(int lines) override;
  bool _namesKingAfterOccupation() const override { return false; }
  void UpdateTime();

  int32_t m_iTimeDescID = 0;
  uint64_t m_ulCountDown = 0;
  uint64_t m_ulEndTime = 0;
};
