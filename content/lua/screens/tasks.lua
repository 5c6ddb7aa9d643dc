-- What there is to do in the garden: stars of won levels pay for it, and the garden changes.
local cart = require "cart"
local clock = require "clock"
local days = require "days"
local events = require "events"
local homecoming = require "homecoming"
local layers = require "layers"
local level = require "level"
local loading = require "loading"
local looks = require "looks"
local panels = require "panels"
local popups = require "popups"
local purses = require "purses"
local rewards = require "rewards"
local start = require "start"
local texts = require "texts"

local PURPOSE_TASK = 2
local STATUS_OPEN = 3
local NO_SCENE = -1
local USUAL_SCENE = "tasks/Restoring"
local SECONDS_TO_LOOK = 2.5
local SECONDS_TO_ADMIRE = 3.2
local SECONDS_OF_FLIGHT = 1.2
local MARK_POPPED_UP = 4
local WORKS, WAITS = 3, 4               -- the clock of a timed task runs; it has run, and the player takes what was made

local played            -- the task whose scene plays
local region            -- the part of the garden in which it began
local made              -- the timed task of which the last scene plays
local chosen            -- the task for which the player comes from another garden
local isNew = {}        -- tasks that have opened since the player last looked at the list

local Tasks = panels.dialog { name = "Tasks", isAwaited = false }      -- whether the player comes to the garden for its wish
local Work = panels.dialog { name = "TaskTime" }
local Region = panels.notice { name = "Region", sound = "Whoosh" }

--- All about a task: see TaskExport.LuaGetTaskInfoTable.
local function describe(id)
    local task = {}
    TaskExport.LuaGetTaskInfoTable("tasks", id, task)
    return task
end

local function isUnderWay(task) return task.timetask_status == WORKS or task.timetask_status == WAITS end

local function canPay(task) return purses.owned().Stars >= task.consume_star end

--- The open tasks, in whichever garden the story goes on.
local function open()
    local all = {}
    for _, id in ipairs(TaskExport.GetTaskProgress()) do all[#all + 1] = describe(id) end
    return all
end

--- The garden of the story; when all is told, the one where everybody lives.
local function storyGarden() return homecoming.isOver() and homecoming.GARDEN or TaskExport.LuaGetCurMaxGarden() end

--- Whether the player is in another garden than the story.
local function isElsewhere() return storyGarden() ~= GardenExport.LuaGetCurrGardenId() end

--- Takes the player to the garden of the story if he is in another one.
function Tasks.travel()
    if not isElsewhere() then return end
    LuaGamePlayExport.SetMapPointGarden(tostring(storyGarden()))
    LuaGamePlayExport.EnterMapPointGarden()
end

--- Leaves a panel for the garden of the story, where a task begins.
--- @param task nil for the garden's next wish.
local function leaveFor(panel, task)
    panel:close()
    Tasks.isAwaited, chosen = true, task
    Tasks.travel()
end

--- Whether the player can begin with one of them, or take what was made.
local function areCalling(tasks)
    for _, task in ipairs(tasks) do
        if task.timetask_status == WAITS or not isUnderWay(task) and canPay(task) then return true end
    end
    return false
end

function Tasks:isCalling() return areCalling(open()) end

--- The player taps on the wish. If it is of this garden and they can pay for it, it begins at once.
function Tasks:ask()
    chosen = nil
    self:follow(not isElsewhere() and self:isCalling())
end

--- The player sees already how far all work is.
function Tasks:isWatched() return self.isOpen or Work.isOpen end

function Tasks:loaded()
    self.list = self:list("Sheet/List",
        function(row, task)
            row:text("About/Name", task.name)
            row:picture("Picture", "wish_" .. task.id)
            row:show("New", isNew[task.id] == true and canPay(task))
            row:text("About/Words", task.timetask_status == WAITS and "Task_Ready" or isUnderWay(task) and "Task_Work" or task.task_tips)
            row:show("Cost", not isUnderWay(task))
            row:text("Cost/Amount", Tasks.progress(task))
            row:picture("Cost", canPay(task) and "button_green" or "plate")
            row:show("Look", task.timetask_status == WAITS)
            row:show("Work", task.timetask_status == WORKS)
            row:text("Work/Left", purses.time(task.remain_time))
        end,
        function(task) self:start(task) end):within(self:find("Sheet"))
end

--- What the garden asks for, and whether it is ready or somebody works at it: first to look at what was made, then what
--- the player can afford soonest, and only then to wait. nil when all is done.
function Tasks.next()
    local next, urgency
    for _, task in ipairs(open()) do
        local wait = task.timetask_status == WAITS and -1 or task.timetask_status == WORKS and math.huge or task.consume_star
        if not next or wait < urgency then next, urgency = task, wait end
    end
    return next, urgency == -1, urgency == math.huge
end

--- Leads to it.
--- @param begins The player has said already that it shall begin.
function Tasks:follow(begins)
    local task, isReady = self.next()
    local wished = begins and (chosen or task)
    chosen = nil
    if isReady then return self:reveal(task.id) end
    if wished and canPay(wished) and not isUnderWay(wished) then self:begin(wished) else self:open() end
end

--- Nothing lies over the garden.
local function isSeen() return not loading.isCovering() and (layers.front("back") or {}).name == "Hall" end

--- The garden changes at once; only a new day comes first. Whoever turns to something else while the stars fly keeps them.
function Tasks:begin(task)
    if isElsewhere() then return leaveFor(self, task) end
    if self.paid or days.goOn(function() self:begin(task) end) then return end
    popups.hush()
    self.paid = task.id
    events.raise("WishPaid", task.consume_star)
    clock.after(SECONDS_OF_FLIGHT, function()
        self.paid = nil
        if isSeen() then TaskExport.StartTask(task.id) end
    end)
end

--- How many of its stars the player has.
function Tasks.progress(task) return math.min(purses.owned().Stars, task.consume_star) .. "/" .. task.consume_star end

--- Shows that on an "interface/Wish" of the panel, with the stars or minutes that are still missing. Tells whether a clock runs.
function Tasks.showNext(panel, path)
    local task, isReady, isWorking = Tasks.next()
    panel:show(path, task ~= nil)
    if not task then return false end
    panel:picture(path .. "/Sign", isReady and "check_mark" or isWorking and "world/clock" or "star")
    panel:text(path .. "/Stars", isReady and "" or isWorking and purses.time(task.remain_time) or Tasks.progress(task))
    panel:text(path .. "/Name", isReady and "" or task.name)
    panel:text(path .. "/News", isReady and "Task_Come" or "")
    panel:glint(path, isReady or not isWorking and canPay(task))
    return isWorking
end

--- The cart in the garden holds what stars have brought for its next wish.
function Tasks.prepare()
    local task, isReady, isWorking = Tasks.next()
    if not task or isReady or isWorking or isElsewhere() then cart.leave() else cart.load(task.id, purses.owned().Stars) end
end

--- The player taps on the cart.
events.on("OnIdolActivityClicked", function() Tasks:open() end)

function Tasks:opened()
    popups.hush()
    days.goOn()
    self:update()
    local next = not level.areAllWon() and level.next()
    self:text("Sheet/Levels/Play/Label", next and level.title(level.info(next)) or "Hall_Levels")
    self:listen("Sheet/Levels/Play", "OnClick", function()
        if next then return self:giveWay(start, next) end
        self:close()
        events.raise("RoadWanted")
    end)
end

--- What the player wins levels for.
local function reasonToPlay(hasTasks)
    if hasTasks and isElsewhere() then return "Tasks_In_" .. TaskExport.LuaGetCurMaxGarden() end
    if not homecoming.isOver() then return "Tasks_Stars" end
    return level.areAllWon() and "Tasks_Again" or "Tasks_Levels"
end

--- Clocks run on while the player looks.
function Tasks:update()
    local all, isTicking = open(), false
    for _, task in ipairs(all) do isTicking = isTicking or task.timetask_status == WORKS end
    self.list:show(all)
    self:text("Sheet/None", #all > 0 and "" or homecoming.isOver() and "Tasks_End" or "Tasks_None")
    self:text("Sheet/Levels/Words", reasonToPlay(#all > 0))
    self:picture("Sheet/Levels/Icon", homecoming.isOver() and "coin" or "star")
    self:glint("Sheet/Levels/Play", not areCalling(all))
    local day = TaskExport.GetTaskProgress()
    self:text("Sheet/Day", days.title(day.day))
    UITweenSliderExport.SetTo(self:find("Sheet/Done"), day.progress)
    UITweenSliderExport.PlayFromCurrentValue(self:find("Sheet/Done"), true, true)
    clock.cancel(self.ticking)
    if isTicking then self.ticking = clock.after(1, function() self:update() end) end
end

function Tasks:closed()
    clock.cancel(self.ticking)
    isNew = {}
end

events.on("OnAnimationEventTaskSystem", function(step)
    if step == MARK_POPPED_UP then SoundEngineAudioServiceExport.Play("Pop") end
end)

function Tasks:start(task)
    if task.timetask_status == WAITS then return self:reveal(task.id) end
    if task.timetask_status == WORKS then return self:giveWay(Work, task.id) end
    local lacking = task.consume_star - purses.owned().Stars
    if lacking > 0 then
        UITweenScaleExport.Play(self:find("Sheet/Levels/Icon"), true, true)
        return popups.refuse(texts.of(lacking == 1 and "Star_Missing" or "Stars_Missing", { stars = lacking }))
    end
    self:close()
    self:begin(task)
end

--- The player comes and sees what was made.
function Tasks:reveal(id)
    if isElsewhere() then return leaveFor(self) end
    self:close()
    TaskExport.CompleteTimeTask(id)
end

--- Somebody is at work, and the player looks how far.
function Work:opened(id)
    self.task = id
    self:update()
end

function Work:update()
    local task = describe(self.task)
    local isReady = task.timetask_status ~= WORKS
    self:text("Sheet/Heading/Title", task.name)
    self:text("Sheet/Left", isReady and texts.of("Task_Ready") or purses.time(task.remain_time))
    self:text("Sheet/Words", isReady and "Task_Come" or "Task_Hurry")
    self:show("Sheet/Buy", not isReady)
    self:show("Sheet/Take", isReady)
    self:text("Sheet/Buy/Price/Amount", task.acc_jinbi)
    self:picture("Sheet/Clock", isReady and "world/ready" or "world/clock")
    self:show("Sheet/Clock/Hand", not isReady)
    UIWindowExport.SetLocalRotation(self:find("Sheet/Clock/Hand"), 0, 0, math.floor(360 * task.remain_time / math.max(task.total_time, 1)))
    clock.cancel(self.ticking)
    if not isReady then self.ticking = clock.after(1, function() self:update() end) end
end

function Work:closed() clock.cancel(self.ticking) end

Work.clicks = {
    ["Sheet/Buy"] = function(self)
        if TaskExport.AccelerateTimeTask(self.task) then self:update() end
    end,
    ["Sheet/Take"] = function(self) Tasks.reveal(self, self.task) end,
}

--- Whoever has just begun is left alone.
events.on("OnOpenTaskTimePanel", function(id)
    local task = describe(id)
    if task.remain_time < task.total_time then Work:open(id) end
end)

events.on("PlayCinematicWhenTaskOk", function(task) TaskObjectExport.CreateTaskPrefabObjectsWhenTaskStart(task, PURPOSE_TASK, false) end)
events.on("PlayCinematicWithPurpose", function(task, purpose) TaskObjectExport.CreateTaskPrefabObjectsWhenTaskStart(task, purpose, false) end)

local news = {}         -- those that the last task has opened
events.on("ShowAndUpdateTask", function(_, next)
    news = {}
    for _, id in ipairs(next) do news[id], isNew[id] = true, true end
end)

--- Tells what can be done now that couldn't before.
local function announce()
    local told = news
    news = {}
    for _, task in ipairs(open()) do
        if told[task.id] then return popups.tell(texts.of("Task_New", { name = task.name }), function() return isNew[task.id] end) end
    end
end

local admiredUntil = 0

--- The camera comes close to what the garden has got.
local function comeClose(task)
    admiredUntil = clock.now + SECONDS_TO_ADMIRE
    TaskObjectExport.Admire(task, SECONDS_TO_ADMIRE)
end

--- Whether the player looks at something new: nobody explains anything meanwhile.
function Tasks.isAdmired() return clock.now < admiredUntil end

--- The player has seen how work began, and hears when it is done.
local function promise(task)
    if task.timetask_status ~= WORKS then return end
    comeClose(task.id)
    popups.toast(texts.of("Task_Begun_" .. task.id, { wait = purses.wait(task.remain_time) }))
end

--- The player has a good look at what the scene has brought, unless they have gone on already.
local function admire(task)
    if not TaskExport.LuaIsTaskComplete("tasks", task) then return end
    rewards.whenTaken(function()
        if not isSeen() then return end
        comeClose(task)
        SoundEngineAudioServiceExport.Play("Restored")
    end)
end

--- The scene is over and the task is done, or its clock runs: the garden shows it, and belongs to the player again.
local function tidy(task)
    if TaskExport.GetTaskStatus(task) ~= STATUS_OPEN then TaskObjectExport.LuaDestroyOldTaskObjects(task) end
    TaskObjectExport.RefreshTaskStatus(task)
    TaskObjectExport.OnTaskCancelOrComplete(task, true)
    TaskExport.OnTaskCinematicFinished(task)
    LuaGamePlayExport.ResetCameraInGarden()
    TaskObjectExport.LookTowards(task)
    promise(describe(task))
    local isOpening = region and TaskExport.GetTaskProgress().region > region
    if isOpening then Region:open() end
    if homecoming.follows(task) then return end
    if days.goOn(function() admire(task) end) then return end
    if not isOpening then admire(task) end
    announce()
end

--- Nothing leads away while clouds part over what was closed until now.
function Region.back() end
function Region:opened() GameEventManagerExport.SendEvent("UnlockRegionAnimation") end
events.on("OnAnimationEventEnd_TaskNewRegion", function()
    GameEventManagerExport.SendEvent("DeactiveCameraSnapshot")
    Region:close()
end)

--- There was no scene, or the player has left it: the garden is as it was, unless the task was done already. Nobody sees that on the way to another place.
local function giveUp(task)
    local isDone = TaskExport.GetTaskStatus(task) ~= STATUS_OPEN
    if isDone and not loading.isCovering() then return tidy(task) end
    if isDone then TaskObjectExport.LuaDestroyOldTaskObjects(task) end
    TaskObjectExport.OnTaskCancelOrComplete(task, isDone)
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
    played, region = task, TaskExport.GetTaskProgress().region
    LuaGamePlayExport.NotifyGardenAudioLoaded()     -- what has just come may be heard, too
    local sequence = info.sequence ~= "" and info.sequence or USUAL_SCENE
    if GameCinematicExport.PlayMainCinematic(info.cinematic, sequence, purpose, replay) ~= NO_SCENE then return end
    if GameCinematicExport.IsPlaying() then return ended(giveUp)() end
    TaskExport.FinishWithoutScene()     -- it is lost, and the player must get on
    ended(tidy)()
end)
events.on("OnMainCinematicFinish", ended(tidy))
events.on("OnMainCinematicStop", ended(giveUp))

--- A scene has placed something. If it has several looks the player chooses one, and the scene waits.
events.on("OnCinematicNewTaskObject", function()
    local task = played and describe(played) or {}
    if (task.skin_object or 0) > 0 then
        looks.show(task.skin_object, played)
        TaskObjectExport.OnSelectWhenCompleteTask(played, GameCinematicExport.GetCurSequenceID())
    else
        popups.toast("Story_Touch")
        clock.after(0, GameCinematicExport.ResumeMain)
    end
end)

--- The camera shows an object for a moment, wherever the player stands.
local function show(object)
    LuaGamePlayExport.DisableCameraInGarden()
    TaskExport.LookAtPrefabObject(object)
    clock.after(SECONDS_TO_LOOK, function()
        if not GameCinematicExport.IsPlaying() then LuaGamePlayExport.ResetCameraInGarden() end
    end)
end

--- What was made is there. Some of it is worth a scene of its own.
events.on("OnTimeTaskComplete", function(id)
    TaskObjectExport.LuaDestroyOldTaskObjects(id)
    TaskObjectExport.RefreshTaskStatus(id)
    TaskObjectExport.LuaOnTimeTaskEnd(id)
    local task = describe(id)
    if task.finish_sequence ~= "" and GameCinematicExport.PlayMainCinematic(task.finish_cinematic, task.finish_sequence, 0, false) ~= NO_SCENE then
        made = id
        return
    end
    show(task.made_object)
    days.goOn()
end)

for _, ending in ipairs { "OnMainCinematicFinish", "OnMainCinematicStop" } do
    events.on(ending, function()
        local task = made
        made = nil
        if task then clock.after(0, function() admire(task) end) end
    end)
end

--- Who has won many levels in a row hears that the garden waits, unless that is why he comes.
events.on("OnLevelContinousSuccess", function()
    TaskExport.LuaRemoveTaskHintOfContinueSucc()
    if not Tasks.isAwaited then popups.tell("Tasks_Call", function() return Tasks:isCalling() end) end
end)

--- A developer has jumped to another task.
events.on("OnGMResetTasks", function() Tasks:close() end)

return Tasks
