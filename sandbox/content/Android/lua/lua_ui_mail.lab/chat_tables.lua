-- The data of the screens that the chat opens.
function lua_UT_Helper.CreateUserInfoTable(_, id) return {id = id} end
function lua_UT_Helper.CreateReportData(sender, content) return {sender = sender, content = content} end
function lua_UT_Helper.CreateBattleReportTable(mailId) return {letter = mailId} end
function lua_UT_Helper.CreateBuildingTable(page) return {page = page} end
