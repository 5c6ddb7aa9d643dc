-- The first screen: the game's name over the garden, and the way in.
local events = require "events"
local panels = require "panels"
local places = require "places"
local login = require "login"
local settings = require "settings"

local Title = panels.screen {
    name = "Title",
    sound = "Welcome",
    clicks = {
        ["Play"] = login.play,
        ["Offline"] = login.playAlone,
        ["Settings"] = function() settings:open() end,
    },
}

function Title:opened()
    LoginModuleExport.Init()
    login.begin()
    self:offer()
end

--- Whoever could not be logged in can play all the same. So can who has no connection: he is only told.
function Title:offer()
    self:show("Offline", login.hasFailed)
    self:show("CutOff", login.isCutOff)
end

events.on("LoginEnded", function()
    if Title.isOpen then Title:offer() end
end)
events.on("PlayerAgreed", login.begin)

places.show(Title, "Login")
