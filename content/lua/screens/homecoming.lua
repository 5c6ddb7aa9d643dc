-- The story's last task is done at the lake: everybody goes home, where one more scene, a letter and a present wait.
-- Whoever leaves the game on the way finds the end next time.
local clock = require "clock"
local days = require "days"
local events = require "events"
local loading = require "loading"
local places = require "places"

local homecoming = { GARDEN = 1 }       -- where everybody lives

local LAST_TASK, DAY_OF_TASK = 20005, 4
local SCENE = "cinematics/Homecoming"
local NOTE, WAITS, TOLD = "Homecoming", "waits", "told"

local scene             -- the number of the running one
local last              -- the place where the player was before

local function isWaiting() return PlayerNotesExport.Get(NOTE, "") == WAITS end

--- All is told, and the day has its present.
local function tell()
    scene = nil
    PlayerNotesExport.Set(NOTE, TOLD)
    days.give(DAY_OF_TASK, "Homecoming_Gift")
end

local function goHome()
    LuaGamePlayExport.SetMapPointGarden(tostring(homecoming.GARDEN))
    LuaGamePlayExport.EnterMapPointGarden()
end

local function goOn()
    if not isWaiting() or scene or GameCinematicExport.IsPlaying() or SceneManagerExport.GetProcedureName() ~= "Garden" then return end
    if GardenExport.LuaGetCurrGardenId() ~= homecoming.GARDEN then
        loading.darken(0)       -- the last scene has ended in darkness
        return goHome()
    end
    scene = GameCinematicExport.PlayMainCinematic(0, SCENE, 0, false)
    if scene < 0 then tell() end        -- it is lost, and the present comes all the same
end

--- In the frame that books the task: who leaves the game in the next one would never see the end.
events.on("OnTaskComplete", function(task)
    if task == LAST_TASK then PlayerNotesExport.Set(NOTE, WAITS) end
end)

--- Begins after the story's last task. Returns whether that was the one.
function homecoming.follows(task)
    if task ~= LAST_TASK then return false end
    goOn()
    return true
end

--- All is told, and stars have nothing more to pay for.
function homecoming.isOver() return PlayerNotesExport.Get(NOTE, "") ~= "" end

--- Whether the player is in the garden where everybody lives.
function homecoming.isThere() return GardenExport.LuaGetCurrGardenId() == homecoming.GARDEN end

places.entered(function(place)
    scene = nil
    local hasJustCome = last == "Login"
    last = place
    if place ~= "Garden" then return end
    if isWaiting() then return loading.whenUncovered(goOn) end
    if hasJustCome and homecoming.isOver() and not homecoming.isThere() then clock.after(0, goHome) end      -- nobody lives at the lake any more
end)

events.on("OnMainCinematicFinish", function()
    if scene then tell() end
end)
events.on("OnMainCinematicStop", function() scene = nil end)

return homecoming
