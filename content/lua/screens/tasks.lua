-- What there is to do in the garden: stars of won levels pay for it, and the garden changes.
local clock = require "clock"
local events = require "events"
local looks = require "looks"
local panels = require "panels"
local popups = require "popups"
local purses = require "purses"
local texts = require "texts"

local TASK = 2          -- what a scene is for
local DONE = 2          -- how far a task is
local NONE = -1         -- in place of a scene's number
local RESTORING = "tasks/Restoring"     -- the scene of tasks that name none
local UNTOUCHED = 2     -- a timed task whose clock has not begun; others have less

local played            -- the task whose scene plays

local Tasks = panels.dialog { name = "Tasks" }

--- All about a task: see TaskExport.LuaGetTaskInfoTable.
local function describe(id)
    local task = {}
    TaskExport.LuaGetTaskInfoTable("tasks", id, task)
    return task
end

function Tasks:loaded()
    self.list = self:list("Sheet/List",
        function(row, task)
            row:text("Name", task.name)
            row:text("Tips", task.task_tips)
            row:text("Cost/Amount", task.consume_star)
            row:picture("Cost", purses.owned().Stars >= task.consume_star and "button_green" or "button_blue")
        end,
        function(task) self:start(task) end)
end

function Tasks:opened()
    local all = {}
    for _, id in ipairs(TaskExport.LuaCurrentTasks(0)) do
        local task = describe(id)
        if task.timetask_status <= UNTOUCHED then all[#all + 1] = task end
    end
    self.list:show(all)
    self:text("Sheet/Done", #all == 0 and "Tasks_None" or "")
end

function Tasks:start(task)
    local lacking = task.consume_star - purses.owned().Stars
    if lacking > 0 then return popups.toast(texts.of("Stars_Missing", { stars = lacking })) end
    self:close()
    TaskExport.StartTask(task.id)
end

events.on("PlayCinematicWhenTaskOk", function(task) TaskObjectExport.CreateTaskPrefabObjectsWhenTaskStart(task, TASK, false) end)
events.on("PlayCinematicWithPurpose", function(task, purpose) TaskObjectExport.CreateTaskPrefabObjectsWhenTaskStart(task, purpose, false) end)

--- The scene is over and the task is done, or its clock runs: the garden shows it, and belongs to the player again.
local function tidy(task)
    if TaskExport.GetTaskStatus(task) == DONE then TaskObjectExport.LuaDestroyOldTaskObjects(task) end
    TaskObjectExport.RefreshTaskStatus(task)
    TaskObjectExport.OnTaskCancelOrComplete(task, true)
    TaskExport.OnTaskCinematicFinished(task)
    LuaGamePlayExport.ResetCameraInGarden()
end

--- There was no scene, or the player has left it: the garden is as it was.
local function giveUp(task)
    TaskObjectExport.OnTaskCancelOrComplete(task, false)
    TaskObjectExport.RefreshTaskStatus(task)
    AgentExport.AgentServiceEnableUpdate(true)
    LuaGamePlayExport.ResetCameraInGarden()
end

--- The player's scenes must be through with an event before anything follows from it.
local function ended(follow)
    return function()
        local task = played
        played = nil
        if task then clock.after(0, function() follow(task) end) end
    end
end

events.on("OnTaskPrefabObjectsComplete", function(task, purpose, replay)
    local info = describe(task)
    LuaGamePlayExport.DisableCameraInGarden()
    played = task
    local sequence = info.sequence ~= "" and info.sequence or RESTORING
    if GameCinematicExport.PlayMainCinematic(info.cinematic, sequence, purpose, replay) == NONE then ended(giveUp)() end
end)
events.on("OnMainCinematicFinish", ended(tidy))
events.on("OnMainCinematicStop", ended(giveUp))

--- A scene has placed something. If it comes in several looks the player chooses one, and the scene waits.
events.on("OnCinematicNewTaskObject", function()
    local object = played and describe(played).skin_object or 0
    if object > 0 then
        looks:open(object, played)
        TaskObjectExport.OnSelectWhenCompleteTask(played, GameCinematicExport.GetCurSequenceID())
    else
        popups.toast("Story_Touch")
        clock.after(0, GameCinematicExport.ResumeMain)
    end
end)

--- Somebody is at work, and the player looks how far. Whoever has just begun is left alone.
events.on("OnOpenTaskTimePanel", function(id)
    local task = describe(id)
    if task.remain_time >= task.total_time then return end
    popups.ask("Task_Time_Title", texts.of("Task_Time", { time = purses.time(task.remain_time), coins = task.acc_jinbi }),
        function() TaskExport.AccelerateTimeTask(id) end)
end)

events.on("OnTimeTaskComplete", function(id)
    TaskObjectExport.LuaDestroyOldTaskObjects(id)
    TaskObjectExport.RefreshTaskStatus(id)
end)

return Tasks
