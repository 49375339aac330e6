#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "chat/public/ChatStream.h"
#include "chat/public/LC_ChatChannelVersion.h"
#include "engine/core/Callback.h"
#include "engine/core/Event.h"
#include "engine/core/Math.h"
#include "engine/core/Singletons.h"
#include "net/PendingRequest.h"

class NW_Task;
namespace engine {
class Text;
}

// The client of the public chat: the world's board of topics with their replies, and two streams, that of the
// alliance and a second one of the world. It keeps what it has fetched in memory, and marks each change.
class LC_ChatController {
 public:
  using ChatChannelType = Protocol::ChatChannelType;
  using WorldChannelType = Protocol::WorldChannelType;  // the board's sub-channels; a stream has only 0
  using ChatContentType = Protocol::ChatContentType;
  using Title = std::shared_ptr<LC_ChatTitle>;
  using Reply = std::shared_ptr<LC_ChatReplay>;
  // Where a message belongs: a channel, and there the topic that it replies to, the partner, or 0.
  using Place = std::pair<ChatChannelType, uint64_t>;

  enum class ShareType : int32_t { LST_WORLD = 0, LST_LEAGUE = 1, LST_WORLD_WX = 2 };
  // What the chat window is opened for.
  enum class DefaultType : int32_t { DT_NONE = 0, DT_SHARE = 1, DT_WELCOME = 2 };

  static constexpr int32_t MAX_REQUEST_CHAT_COUNT = 10;
  static constexpr float REFRESH_CHAT_TIME_STEP = 0.5f;
  // Preferences: when the player last wrote to each stream.
  static constexpr const char* LEAGUE_MESSAGE_INTERVAL_TIME = "LEAGUE_MESSAGE_INTERVAL_TIME";
  static constexpr const char* WORLD_WX_MESSAGE_INTERVAL_TIME = "WORLD_WX_MESSAGE_INTERVAL_TIME";
  // The parameters of links.
  static constexpr std::string_view TILE_ID = "tileid", MARCH_ID = "march_action_id", MAIL_ID = "mailid",
                                    MAIL_TYPE = "mailtype", TARGET_NAME = "target_name",
                                    BE_TARGET_LAN_ID = "be_target_language_id",
                                    LEAGUE_SECRET_CHEST = "league_secret_chest", USER_NAME = "user_name";
  // Of links to reports and to places.
  static constexpr engine::Color m_kBattleReportColor{0, 96 / 255.0f, 1, 1};
  static constexpr engine::Color m_kLocationReportColor{165 / 255.0f, 103 / 255.0f, 13 / 255.0f, 1};

  static LC_ChatController* Instance() { return engine::PerGame<LC_ChatController>(); }
  // The head of a sender whose own one is unknown.
  static std::string SYSTEM_HEAD_ICON() { return Instance()->m_kSystemHeadIcon; }

  void Init();
  // For a window that is shown anew: no channel is open, and all but the world's stream is fetched again.
  void ReUse();
  // Keeps what is open up to date.
  void UpdateLogic(double fProcessTime);

  // ---- What is open
  ChatChannelType pro_CurChannel() const { return m_eCurChannel; }
  void Setpro_CurChannel(ChatChannelType eChannel) { m_eCurChannel = m_eSeenChannel = eChannel; }
  void Rest() { m_eSeenChannel = {}; }  // the channel stays, but isn't kept up to date behind a closed window
  WorldChannelType pro_SubChannel() const { return m_eCurSubChannel; }
  void Setpro_SubChannel(WorldChannelType eSubChannel);           // its topics are fetched again
  uint64_t pro_CurChatTitleID() const { return m_ulCurTitleID; }  // the topic whose replies are open, or 0
  void Setpro_CurChatTitleID(uint64_t ulTitleID) { m_ulCurTitleID = ulTitleID; }
  bool pro_AutoTranslate() const { return m_bAutoTranslate; }
  void Setpro_AutoTranslate(bool bOn);
  ChatChannelType GetLastChannelType() const { return m_tLastChannelType; }
  void SetLastChannelType(ChatChannelType eChannel) { m_tLastChannelType = eChannel; }
  void ClearSubChatTitle(int32_t iSubChannel) { m_kWorldChatTitleMap.erase(iSubChannel); }

  // ---- Reading. Rows are null where there is none; those of a stream include its gap rows.
  int32_t GetChatTitleCount(ChatChannelType eChannel, WorldChannelType eSubChannel = {}) const;
  Title GetChatTitle(ChatChannelType eChannel, WorldChannelType eSubChannel, int32_t iIndex) const;
  Title GetChatTitle(ChatChannelType eChannel, int32_t iIndex) const {
    return GetChatTitle(eChannel, {}, iIndex);
  }
  Title FindChatTitle(ChatChannelType eChannel, WorldChannelType eSubChannel, uint64_t ulTitleID) const;
  int32_t FindChatTitleIndex(ChatChannelType eChannel, WorldChannelType eSubChannel,
                             uint64_t ulTitleID) const;  // -1 when it isn't there
  // The newest first, without gap rows.
  std::vector<Title> GetNewestChatTitleList(ChatChannelType eChannel) const;
  // The id of a stream's oldest message.
  uint64_t GetLocalMinChatTitleVersion(ChatChannelType eChannel) const;
  // Replies are in the order of their entry indices.
  int32_t GetChatReplayCount(uint64_t ulTitleID) const;
  Reply GetChatReplay(uint64_t ulTitleID, int32_t iIndex) const;
  // Of the row or the reply at that position; empty when there is none yet.
  std::string GetTranslateResult(int32_t iChannel, int32_t iSubChannel, uint64_t ulTitleID,
                                 Protocol::TranslateType eType, int32_t iDataIndex) const;

  // ---- Answers. Pages come with what was asked for.
  // Each message of the player's own that comes, with its time: public and private ones, from any answer.
  engine::Event<Place, std::string, uint64_t> OwnMessageCame;
  void TellIfOwn(uint64_t ulSenderID, const Place& kPlace, const std::string& kContent, uint64_t ulSendTime);
  void ReceiveChatTitle(int32_t iChannel, int32_t iSubChannel, const Protocol::ST_Chat_Title_PB& kTitle);
  void ReceiveChatTitleList(const Protocol::ST_Chat_TitleList_PB& kList, uint64_t ulStartIndex = 0,
                            uint64_t ulVersion = 0);
  void ReceiveChatReplay(int32_t iChannel, uint64_t ulTitleID, const Protocol::ST_Chat_Entry_PB& kEntry);
  void ReceiveChatReplayList(const Protocol::ST_Chat_EntryList_PB& kList, uint64_t ulStartIndex = 0);
  void ReceivePriase(uint64_t ulTitleID, uint32_t uiPraiseCount);
  bool RemoveFollow(uint64_t ulTitleID);  // whether it was among the followed topics
  void ReceiveTranslate(const Protocol::ST_TranslateResult_PB& kResult);

  // ---- Requests (LC_ChatController_Requests.cpp). A text that is too long gives a tip and isn't sent.
  // What is new in a channel, unless it was taken already or is on its way.
  void RequestNews(ChatChannelType eChannel, WorldChannelType eSubChannel = {});
  // Those that may be missing before that row of a stream.
  void RequestMissing(ChatChannelType eChannel, int32_t iIndex);
  // The next page of a topic's replies.
  void RequestMoreReplies(uint64_t ulTitleID);
  bool MayHaveMoreReplies(uint64_t ulTitleID) { return m_kChatReplayMap[ulTitleID].m_bMayHaveMore; }
  // What an answer with messages counts as. The server sends the request's type back with it.
  static constexpr int32_t TYPE_PAGE = 0, TYPE_IGNORED = 1, TYPE_NEWS = 2;
  // From the first on, or else those before the message that the version names.
  void RequestChatTitleList(ChatChannelType eChannel, WorldChannelType eSubChannel, uint64_t ulStartIndex,
                            int32_t iCount, uint64_t ulVersion, int32_t iType);
  void RequestChatReplayList(ChatChannelType eChannel, WorldChannelType eSubChannel, uint64_t ulTitleID,
                             uint64_t ulStartIndex, int32_t iCount);
  void SendChatTitleMessage(ChatChannelType eChannel, WorldChannelType eSubChannel, ChatContentType eType,
                            const std::string& kContent, engine::Callback<bool(NW_Task*)> callback = {});
  bool SendChatReplyMessage(ChatChannelType eChannel, WorldChannelType eSubChannel, ChatContentType eType,
                            uint64_t ulTitleID, const std::string& kContent,
                            engine::Callback<bool(NW_Task*)> callback = {});
  // The translation if it is known; otherwise it is asked for.
  std::optional<std::string> RequestTranslate(int32_t iChannel, int32_t iSubChannel, uint64_t ulTitleID,
                                              int32_t iDataIndex, const std::string& kContent,
                                              Protocol::TranslateType eType, uint32_t uiEntryIndex);
  // The same request for any channel, private ones too.
  static void SendTranslate(Protocol::TranslateType eType, int32_t iChannel, int32_t iSubChannel,
                            uint64_t ulTitleID, const std::string& kContent, uint32_t uiEntryIndex);

  // The longest texts, as GetChatInputLength counts, and the pauses that get a gap row, in seconds.
  int32_t pro_WorldChannelContentLimit() { return _setting(m_iWorldChannelLimit, 67); }
  int32_t pro_LeagueChannelContentLimit() { return _setting(m_iLeagueChannelLimit, 66); }
  int32_t pro_WorldWeiXinChannelCententLimit() { return _setting(m_iNewWorldChannelLimit, 204); }
  int32_t pro_ReplyChannelContentLimit() { return _setting(m_iReplyLimit, 70); }
  uint64_t pro_LeagueMsgTimeInterval() { return static_cast<uint64_t>(_setting(m_iTimeInterval, 152)); }
  uint64_t pro_WorldWeXinMsgTimeInterval() { return pro_LeagueMsgTimeInterval(); }

  // ---- Versions (LC_ChatController_Versions.cpp). The latest ones come with answers. One is taken when the
  // channel's newest messages have come that were asked for under it.
  void ReceiveChatVersion(const Protocol::ST_Chat_ChannelInfoList_PB& kList);
  // Whether the latest version differs from the one that was taken, and nobody has asked for the news yet.
  bool CheckChannelVersion(ChatChannelType eChannel, WorldChannelType eSubChannel) const;
  // How far it is ahead of that. The server was reset when its count went down.
  uint64_t GetDeltaVersionValue(int32_t iChannel, int32_t iSubChannel, bool& bServerReset,
                                uint64_t& ulNewVersion) const;
  uint64_t GetNewVersion(int32_t iChannel, int32_t iSubChannel) const;
  uint64_t GetCurChannelNewVersion() const;
  uint32_t GetChatTitlePraiseCount(int32_t iChannel, int32_t iSubChannel, uint64_t ulTitleID) const;
  // Asks for the news.
  void ResetChatChannelVersion(int32_t iChannel, int32_t iSubChannel, int32_t iType);
  // The same for the main screen, which shows only the two newest messages; the board and the alliance's
  // stream are emptied first.
  void ResetChatChannelVersion_InMainUI(ChatChannelType eChannel, WorldChannelType eSubChannel);

  // ---- Sharing (LC_ChatController_Shares.cpp). The first three open the chat window, the others send at
  // once.
  void SetDefaultMessage(ChatChannelType eChannel);
  void ShareLocation(ShareType eType);
  void ShareLocation(ShareType eType, int32_t iTileID, int32_t iWorldEntryTypeID, int32_t iWorldEntryLevel);
  void ShareBattleReport(int32_t iMailType, uint64_t ulMailID, ShareType eType, const std::string& kTarget,
                         bool bTargetIsTextID, engine::Callback<bool(NW_Task*)> callback = {});
  void ShareMarch(uint64_t ulMarchID, engine::Callback<bool(NW_Task*)> callback = {});
  void ShareLeagueSecretChest();

  // ---- Texts (LC_ChatController_Markup.cpp; ChatMarkup.h tells the tags)
  std::string ParseChatContent(std::string_view kContent, int32_t iSpriteAssetID) const;  // for an InlineText
  std::string ParseSystemMessage(std::string_view kContent) const;
  static bool IsBattleReportShare(std::string_view kContent);
  static bool IsLeagueSecretChestShare(std::string_view kContent);
  static bool IsLocationShare(std::string_view kContent);
  // "See [-1#Shop@page7]!" gives "See [Shop]!", "See [-1#Shop]!" and "page7".
  static std::string SubStringShow(std::string_view kContent);
  static std::string SubStringHref(std::string_view kContent);
  static std::optional<std::string> SubStringURL(std::string_view kContent);
  static int32_t GetChatInputLength(std::string_view kContent);
  static int32_t GetChatInputLength(std::string_view kContent, int32_t& iExpressionCount,
                                    int32_t& iExpressionLength);
  // Shows the source with this opacity, 0 to 255, in each of its colour tags.
  static void SetTextContentAlpha(engine::Text* kText, std::string_view kSource, int32_t iAlpha);

 private:
  friend void Describe(engine::Class<LC_ChatController>& type);

  using Version = std::shared_ptr<const LC_ChatChannelVersion>;  // replaced, never changed
  using Key = std::pair<int32_t, int32_t>;                       // a channel and its sub-channel

  // How far something was fetched. What isn't answered is asked for again.
  struct Progress {
    bool Wants(uint64_t ulLatest) const { return !m_kRequest && m_ulTaken != ulLatest; }
    void Ask(uint64_t ulLatest, uint64_t ulNewestID = 0) {
      if (m_kRequest) return;
      m_ulAsked = ulLatest;
      m_ulNewestID = ulNewestID;
    }
    void Take() {
      m_ulTaken = m_ulAsked;
      m_kRequest.End();
    }

    PendingRequest m_kRequest;         // for what is newest
    PendingRequest m_kMissingRequest;  // for what may be missing before that
    uint64_t m_ulAsked = 0;            // the latest version when it was asked for,
    uint64_t m_ulNewestID = 0;         // and a stream's newest message
    std::optional<uint64_t> m_ulTaken;
  };
  // The replies to a topic.
  struct Thread {
    std::vector<Reply> m_kReplies;  // by their entry indices
    uint64_t m_ulFetched = 0;       // of the server's list; the player's own may lie far beyond
    bool m_bMayHaveMore = true;     // until a page comes that isn't full
    bool m_bWantsAll = false;       // since the player has written, and his own comes last
    Progress m_kProgress;
  };

  // The callback of a request. Its flag ends when the exchange fails, but not with an answer that brings
  // nothing: that isn't asked for again at once.
  template <class Find>
  static engine::Callback<bool(NW_Task*)> _watch(Find flag) {
    return [flag, exchange = flag().Watch()](NW_Task*) {
      flag().Begin();
      return true;
    };
  }
  static bool _isStream(ChatChannelType eChannel) {
    return eChannel == ChatChannelType::CT_ALLIANCE || eChannel == ChatChannelType::CT_WORLD_WX;
  }
  static Key _key(ChatChannelType eChannel, WorldChannelType eSubChannel) {
    return {int32_t(eChannel), _isStream(eChannel) ? 0 : int32_t(eSubChannel)};
  }
  static int32_t _setting(int32_t& iCached, int32_t iRow);
  const ChatStream& _stream(ChatChannelType eChannel) const;
  ChatStream& _openStream(ChatChannelType eChannel);  // to add to it
  void _mergeTopics(const Protocol::ST_Chat_TitleList_PB& kList, bool bNewest);
  const std::vector<Title>& _topics(ChatChannelType eChannel, WorldChannelType eSubChannel) const;
  const std::vector<Reply>& _replies(uint64_t ulTitleID) const;
  Reply _findReply(uint64_t ulTitleID, uint32_t uiEntryIndex) const;
  void _addReply(int32_t iChannel, uint64_t ulTitleID, const Protocol::ST_Chat_Entry_PB& kEntry);
  Version _latest(int32_t iChannel, int32_t iSubChannel) const;
  uint64_t _boardVersion() const {  // which replies raise, too
    return GetNewVersion(int32_t(ChatChannelType::CT_WORLD), int32_t(m_eCurSubChannel));
  }

  std::map<int32_t, std::vector<Title>> m_kWorldChatTitleMap;  // by sub-channel, in the server's order
  ChatStream m_kLeagueChatList;
  ChatStream m_kWorldWeiXinChatList;
  std::map<uint64_t, Thread> m_kChatReplayMap;  // by topic

  std::map<Key, Version> m_kChatVersionMap;  // the latest
  std::map<Key, Progress> m_kProgressMap;
  double m_fLastRequestTime = 0;

  ChatChannelType m_eCurChannel{};
  ChatChannelType m_eSeenChannel{};  // the same until its window closes
  WorldChannelType m_eCurSubChannel{};
  ChatChannelType m_tLastChannelType{};
  uint64_t m_ulCurTitleID = 0;
  bool m_bAutoTranslate = false;
  std::string m_kSystemHeadIcon = "icon_hero_default";

  int32_t m_iWorldChannelLimit = 0;
  int32_t m_iLeagueChannelLimit = 0;
  int32_t m_iNewWorldChannelLimit = 0;
  int32_t m_iReplyLimit = 0;
  int32_t m_iTimeInterval = 0;
};
