-- The first script of all: what every other one, and the program itself, may count on.
require("ui/helper")
require("ui/ui_type")
require("ui/tips_manager")
require("ui/mail/chat_tables")
require("ui/battle/data")
require("ui/beginnertutorial/data")
require("ui/building/statue")
require("ui/league/league_box")
