-- Somebody is seen at what takes its time, from the first blow to the last.
local events = require "events"
local places = require "places"

local GARDEN = 1
local NO_FRIEND = 0
local GLAD = 382        -- what they do when it is done: a row of tables/AIGroup.txt

-- By the task: who works (a row of tables/TableTaskPrefab.txt), what they do, and where they begin when they aren't there yet.
local WORKERS = {
    [10005] = { who = 2009, does = 380, x = -4.4, z = 2 },
    [10013] = { who = 2009, does = 381, x = -3.15, z = -12.3 },
}

local seen = {}         -- tasks at which somebody works before the player's eyes

local function isHere()
    return SceneManagerExport.GetProcedureName() == "Garden" and GardenExport.LuaGetCurrGardenId() == GARDEN and not GameCinematicExport.IsPlaying()
end

--- Its clock runs on.
events.on("UpdateTimeTaskView", function(task)
    local worker = WORKERS[task]
    if not worker or seen[task] or not isHere() then return end
    seen[task] = true
    TaskObjectExport.LaborNPC(NO_FRIEND, worker.who, worker.does, worker.x, 0, worker.z, false, "")
end)

events.on("OnTimeTaskRunOver", function(task)
    local worker = WORKERS[task]
    if not worker then return end
    if not seen[task] then return TaskObjectExport.DestroyLaborNPC(NO_FRIEND, worker.who, false, "") end      -- the player was away: nobody goes on working
    seen[task] = nil
    TaskObjectExport.LaborNPCReward(NO_FRIEND, worker.who, GLAD, worker.x, 0, worker.z, "")
end)

places.entered(function() seen = {} end)
