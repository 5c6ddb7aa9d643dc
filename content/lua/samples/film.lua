-- A short film that shows how something is done. Opened by: require("film"):open()
local panels = require "panels"

local Film = panels.dialog { name = "samples/Film", clicks = { ["Sheet/Ok"] = function(self) self:close() end } }

function Film:opened()
    local seconds = UIPlayAnimationExport.GetVideoClipLength(self:find("Sheet/Film"), 0)
    self:text("Sheet/Text", ("Drag a piece onto its neighbour. It takes %.0f seconds."):format(seconds))
end

return Film
