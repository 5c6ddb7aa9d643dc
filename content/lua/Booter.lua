-- The first script. The game calls the four global functions below and reaches the scripts in no other way.

--- Everything that happens in the game arrives here: the name of the event, then what it carries.
function FireEvent(name, ...)
end

--- Called once, when this file has run.
function Application_Startup()
    LuaGamePlayExport.SetTargetFrameRate(60)
end

--- Called less than twenty times a second, with the seconds of the game and of the clock since the last call.
function Application_Update(gameSeconds, realSeconds)
end

--- Called when the game ends.
function Application_Shutdown()
end
