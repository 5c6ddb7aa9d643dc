-- The first script. The game calls the seven global functions below and reaches the scripts in no other way.
local events = require "events"
local clock = require "clock"
local leaving = require "leaving"
local login = require "login"
require "screens"

--- Everything that happens in the game arrives here: the name of the event, then what it carries.
function FireEvent(name, ...)
    events.raise(name, ...)
end

--- Called once, when this file has run.
function Application_Startup()
    LuaGamePlayExport.SetTargetFrameRate(60)
end

--- Called less than twenty times a second, with the seconds of the game and of the clock since the last call.
function Application_Update(gameSeconds, realSeconds)
    clock.advance(realSeconds)
end

--- Called when the game ends.
function Application_Shutdown()
    events.raise("Shutdown")
end

--- Called when the player's account goes, so that another one can come.
function OnMessageLogout()
    login.leave()
end

--- Called when the player closes the window. Returns whether he is asked something first.
function OnWindowClosing()
    return leaving.close()
end

--- How well known the player is, for looks that wait for that.
function GetProsperityDisplayLevel()
    return PopularityExport.GetCurLevel()
end
