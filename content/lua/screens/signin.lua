-- The gifts of five days, one more each day that the player comes: a small calendar, which opens by itself when one waits.
local activities = require "activities"
local clock = require "clock"
local events = require "events"
local panels = require "panels"
local places = require "places"
local purses = require "purses"
local rewards = require "rewards"
local texts = require "texts"
local views = require "views"

local APPEARS = 10001       -- in tables/CommonEffectConfig.txt
local LAST = 5              -- the day with the best gift

local SignIn = panels.dialog { name = "SignIn" }

--- The days whose gifts were taken, and those whose gifts wait.
local function progress()
    local taken, waiting = {}, {}
    LuaRewardExport.GetSignedDayReward(taken)
    LuaRewardExport.GetWaitedDayReward(waiting)
    return taken, waiting
end

function SignIn:loaded()
    self.last = views.of(self:find("Sheet/Last"))
end

--- @param activity The row of the calendar, which lists the reward groups of its days.
function SignIn:opened(activity)
    self.days = {}
    for group in activity.ActivityParameter:gmatch("%d+") do
        local gifts = {}
        LuaRewardExport.GetRewardGroupInfo(tonumber(group), gifts)
        self.days[#self.days + 1] = { number = #self.days + 1, group = tonumber(group), gifts = gifts }
    end
    self:update()
end

function SignIn:update()
    local taken, waiting = progress()
    for _, day in ipairs(self.days) do day.isTaken, day.waits = false, false end
    for _, number in ipairs(taken) do self.days[number].isTaken = true end
    for _, number in ipairs(waiting) do self.days[number].waits = true end
    self.next = self.days[waiting[1]]
    self:each("Sheet/Days/Day", { table.unpack(self.days, 1, LAST - 1) }, function(view, day) self:showDay(view, day) end)
    self:showDay(self.last, self.days[LAST])
    self:text("Sheet/Take/Label", self.next and "SignIn_Take" or "SignIn_Bye")
    self:glint("Sheet/Take", self.next ~= nil)
    self:tell(#waiting)
end

local function nameOf(gift)
    local item = {}
    LuaGamePlayExport.GetQmItemInfo(gift.item_id, item)
    return item.Name
end

function SignIn:showDay(view, day)
    day.view = view
    local gift, isLast = day.gifts[1], day.number == LAST
    view:picture("", day.waits and "chosen" or isLast and "slot" or "card")
    view:text("Name", texts.of("SignIn_Day", { day = day.number }))
    view:picture("Icon", LuaGamePlayExport.GetItemIcon(gift.item_id))
    view:text("Count", isLast and nameOf(gift) or rewards.amount(gift.item_id, gift.count))
    view:show("Check", day.isTaken)
    UITweenScaleExport.SetEnabled(view:find("Icon"), day == self.next)
    if day ~= self.next then UITweenScaleExport.ResetToBeginning(view:find("Icon")) end
end

--- Greets the player, or says when there is more.
function SignIn:tell(waiting)
    clock.cancel(self.ticking)
    if waiting > 0 then return self:text("Sheet/Words", waiting == 1 and "SignIn_Today" or texts.of("SignIn_Many", { count = waiting })) end
    local time = purses.time(LuaRewardExport.GetNextRewardTime())
    self:text("Sheet/Words", texts.of(LuaRewardExport.GetLoginRewardFinish() and "SignIn_All" or "SignIn_Next", { time = time }))
    self.ticking = clock.after(1, function() self:tell(0) end)
end

function SignIn:closed() clock.cancel(self.ticking) end

--- The gift is the player's at once, with or without a server.
function SignIn:take()
    local day = self.next
    if not day then return self:close() end
    LuaRewardExport.ReceiveLoginAward(day.group, day.number)
    self:update()
    activities.update()
    UITweenScaleExport.Play(day.view:find("Check"), true, true)
    UIEffectExport.PlayByID(day.view:find("Icon"), APPEARS, 0, false, "")
    SoundEngineAudioServiceExport.Play("Reward")
    if day.number == LAST then rewards.showItems(day.gifts, nil, texts.of("SignIn_Last")) end
end

SignIn.clicks = { ["Sheet/Take"] = SignIn.take }

local asking        -- when the next gift comes

--- Asks the server which gifts wait, now and as soon as there is another one.
local function ask()
    clock.cancel(asking)
    LuaRewardExport.ReqLoginData()
    asking = clock.after(LuaRewardExport.GetNextRewardTime() + 1, ask)
end

places.entered(function(place)
    if place == "Garden" then ask() end
end)

events.on("OnSignInDays", function()
    if SignIn.isOpen then SignIn:update() end
    activities.update()
end)

activities.add(activities.SIGN_IN, {
    open = function(activity) SignIn:loadThen(function() SignIn:open(activity) end) end,
    hasNews = LuaRewardExport.CanReceiveLoginReward,
    calls = LuaRewardExport.CanReceiveLoginReward,
    isThere = function()        -- without a server nobody knows the days
        local taken, waiting = progress()
        return #taken + #waiting > 0
    end,
})

return SignIn
