-- A short film that shows how something is done. Opened by: require("film"):open()
local panels = require "panels"

return panels.dialog { name = "samples/Film", clicks = { ["Sheet/Ok"] = function(self) self:close() end } }
