-- What the program asks of the scripts for the chat: the data of the screens that it opens, and to show a march.
function lua_UT_Helper.CreateUserInfoTable(_, id) return {id = id} end
function lua_UT_Helper.CreateReportData(sender, content) return {sender = sender, content = content} end
function lua_UT_Helper.CreateBattleReportTable(mailId) return {letter = mailId} end
function lua_UT_Helper.CreateBuildingTable(page) return {page = page} end
function lua_UT_Helper.ShowWarDetail(march) UI_Manager.Instance:LoadUISystemLua("UI_SYSTEM_MARCH_INFO", {march}) end
