-- The days of the story, which players know as its chapters, since each takes them several days of their own. A new one begins when all that belongs to the last is done, and often a scene tells of it.
local activities = require "activities"
local chats = require "chats"
local clock = require "clock"
local events = require "events"
local journey = require "journey"
local panels = require "panels"
local rewards = require "rewards"
local texts = require "texts"

local SECONDS_SEEN = 3.2

local days = {}

local Day = panels.notice { name = "Day", sound = "Whoosh" }
local told              -- the running scene has presented the new day
local later = {}        -- what waits until nothing of the sun is seen any more

--- "Chapter 2" and "Things with initials"; days without a name have only their number.
local function describe(day)
    local key = "Day_" .. day
    local name = texts.of(key)
    return texts.of("Day", { day = day }), name ~= key and name or ""
end

--- Both in one line.
function days.title(day)
    local number, name = describe(day)
    return name ~= "" and number .. ": " .. name or number
end

--- Shows a title and words, with the sun and a picture of what the day is about, and calls the function afterwards.
--- @param day Its number; nil for what is no day of the story.
function days.tell(day, title, words, after)
    clock.cancel(Day.leaving)
    Day.after = after
    Day:open(day, title, words)
    Day.leaving = clock.after(SECONDS_SEEN, function() Day:close() end)
end

function Day:opened(day, title, words)
    chats.hush(true)        -- bubbles would stick out from behind it
    self:show("Sky/World/Air/Scene", day ~= nil)
    if day then UIImageExport.SetImageName(self:find("Sky/World/Air/Scene"), "day_" .. day, true) end
    self:text("Sky/Ribbon/Title", title)
    self:text("Sky/Words", words)
    UITweenPositionExport.Play(self:find("Sky/World/Air/Sun"), true, true)      -- it only rises: the panel doesn't wait for it when it goes
end

function Day:closed()
    clock.cancel(self.leaving)
    local after = self.after
    self.after = nil
    if after then clock.after(0, after) end
end

--- What comes next has the screen for itself.
function Day:gone()
    chats.hush(false)
    local actions = later
    later = {}
    for _, action in ipairs(actions) do action() end
end

Day.back = Day.close
Day.clicks = { ["Sky"] = Day.close }

--- Gives the player what a finished day has for them, and returns what shows it.
local function takeGift(day, title)
    local reward, gifts = {}, {}
    LuaRewardExport.GetProgressReward(day, reward)
    LuaRewardExport.GetRewardGroupInfo(reward.rewardGroupId or 0, gifts)
    LuaRewardExport.ReqProgressReward(day)
    return function()
        if #gifts > 0 then rewards.showItems(gifts, nil, title or texts.of("Day_Gift")) end
    end
end

--- The last day has no next one: the story's end gives what it has.
function days.give(day, title) takeGift(day, texts.of(title))() end

--- Begins the next day if the last one is over. Returns whether that is so.
--- @param after Called when the player has taken what the day has for them; may be nil.
function days.goOn(after)
    local isTold, now = told, TaskExport.GetTaskProgress()
    told = false
    if not (now.progress >= 1) then return false end      -- that of a day without tasks is no number
    TaskExport.UpdateTaskDay(now.day)
    local next = TaskExport.GetTaskProgress().day
    if next == now.day then return false end
    local show = takeGift(now.day)
    local function present()
        show()
        rewards.whenTaken(function()
            activities.update()         -- what else wants to open has waited
            if after then after() end
        end)
    end
    journey.whenArrived(function()
        rewards.whenTaken(function()
            if not isTold and not Day.isOpen then days.tell(next, describe(next)) end
            if Day:isSeen() then later[#later + 1] = present else present() end
        end)
    end)
    return true
end

--- Nothing else may open before the sun, and Escape doesn't lead out of the garden.
function days.isTelling() return Day:isSeen() end

--- A scene tells of it, and waits.
events.on("OnCinematicTaskNewDay", function(title, words)
    told = true
    TaskExport.OnTaskNewDay(0, GameCinematicExport.GetCurSequenceID())
    days.tell(words:match("^Day_(%d+)$"), texts.of(title), texts.of(words), TaskExport.OnTaskNewDayEnd)
end)
events.on("OnMainCinematicStart", function() told = false end)
events.on("OnMainCinematicStop", function()
    Day.after = nil
    Day:close()
end)

return days
