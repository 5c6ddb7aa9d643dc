-- The first screen: the game's name over the garden, and the way in.
local events = require "events"
local panels = require "panels"
local settings = require "settings"

local Title = panels.define {
    name = "Title",
    order = 10,
    clicks = {
        ["Play"] = function() SceneManagerExport.LoadScene("Garden") end,
        ["Settings"] = function() settings:open() end,
    },
}

events.on("OnNotifyLoadEnd", function()
    if SceneManagerExport.GetSceneName() == "Login" then Title:open() else Title:close() end
end)
