-- The first script of all: what every other one may count on.
require("ui/ui_type")
