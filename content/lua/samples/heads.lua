-- A name that stays over somebody in the garden. Opened by: require("heads"):open()
local panels = require "panels"

local Heads = panels.screen { name = "samples/Heads", clicks = { Close = function(self) self:close() end } }

function Heads:opened() UIWindowExport.SetNPCHead(self:find("Tansy"), "0", 0, "Tansy") end

return Heads
