-- The first screen: the game's name over the garden, and the way in.
local panels = require "panels"
local places = require "places"
local loading = require "loading"
local settings = require "settings"

local Title = panels.screen {
    name = "Title",
    clicks = {
        ["Play"] = function() loading.go("Garden") end,
        ["Settings"] = function() settings:open() end,
    },
}

places.show(Title, "Login")
