-- The first screen: the game's name over the garden, and the way in.
local events = require "events"
local panels = require "panels"
local places = require "places"
local login = require "login"
local settings = require "settings"

local Title = panels.screen {
    name = "Title",
    clicks = {
        ["Play"] = login.start,
        ["Offline"] = login.playOffline,
        ["Settings"] = function() settings:open() end,
    },
}

function Title:opened()
    LoginModuleExport.Init()
    self:show("Offline", login.hasFailed)
end

events.on("LoginFailed", function() Title:show("Offline", true) end)

places.show(Title, "Login")
