-- A picture below a cover that the player wipes away. Opened by: require("scratch"):open()
local clock = require "clock"
local events = require "events"
local panels = require "panels"
local rewards = require "rewards"

local LINE, SECONDS, RADIUS = 0.8, 1.6, 260     -- the width of a stroke, how long the end takes, and how far out all has to be touched

local Scratch = panels.dialog { name = "samples/Scratch" }

--- The panel has its size and place now.
function Scratch:arrived()
    LuaGamePlayExport.InitEraseBlack(self:find("Sheet/Cover"), LINE, SECONDS, RADIUS)
    LuaGamePlayExport.StartOpperation(self:find("Sheet/Cover"))
end

events.on("EraseBlackSkipComplete", function(seconds)
    if not Scratch.isOpen then return end
    clock.after(seconds + 1, function()
        Scratch:close()
        rewards.show({ { picture = "star" } }, nil, "A garden!")
    end)
end)

return Scratch
