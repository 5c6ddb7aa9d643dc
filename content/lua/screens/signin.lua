-- The gifts of five days, one more each day that the player comes: a small calendar, which opens by itself when one waits. After the fifth they begin anew.
local activities = require "activities"
local clock = require "clock"
local events = require "events"
local guests = require "guests"
local host = require "host"
local layers = require "layers"
local panels = require "panels"
local places = require "places"
local rewards = require "rewards"
local story = require "story"
local texts = require "texts"
local views = require "views"

local APPEARS = 10001       -- in tables/CommonEffectConfig.txt
local BEST_DAY = 5
local SECONDS_TICKED = 0.7
local SECONDS_UNTIL_RETRY = 0.1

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
    host.stand(self, "Idle_head1")
    local taken, waiting = progress()
    self:show("Host/Guest", #waiting > 0)
    if #waiting == 0 then return end
    local who, words = story.said("SignIn_By_" .. #taken + 1)
    guests.bring(self, "Host/Guest", who, words)
    guests.speak(self, "Host/Guest", who)
end

function SignIn:closed() guests.leave() end

function SignIn:update()
    local taken, waiting = progress()
    for _, day in ipairs(self.days) do day.isTaken, day.waits = false, false end
    for _, number in ipairs(taken) do self.days[number].isTaken = true end
    for _, number in ipairs(waiting) do self.days[number].waits = true end
    self.next = self.days[waiting[1]]
    self:each("Sheet/Days/Day", { table.unpack(self.days, 1, BEST_DAY - 1) }, function(view, day) self:showDay(view, day) end)
    self:showDay(self.last, self.days[BEST_DAY])
    self:text("Sheet/Take/Label", self.next and "SignIn_Take" or "SignIn_Bye")
    self:glint("Sheet/Take", self.next ~= nil)
end

function SignIn:showDay(view, day)
    day.view = view
    local gift = day.gifts[1]
    view:picture("", day.waits and "chosen" or day.number == BEST_DAY and "slot" or "card")
    view:text("Name", texts.of("SignIn_Day", { day = day.number }))
    view:picture("Icon", LuaGamePlayExport.GetItemPicture(gift.item_id))
    view:text("Count", rewards.phrase(gift.item_id, gift.count))
    view:show("Check", day.isTaken)
    UITweenScaleExport.SetEnabled(view:find("Icon"), day == self.next)
    if day ~= self.next then UITweenScaleExport.ResetToBeginning(view:find("Icon")) end
end

--- The gift is the player's at once, with or without a server. The day gets its tick, and then the gift is shown.
function SignIn:take()
    local day = self.next
    if not day then return self:close() end
    LuaRewardExport.ReceiveLoginAward(day.group, day.number)
    self:update()
    activities.update()
    UITweenScaleExport.Play(day.view:find("Check"), true, true)
    UIEffectExport.PlayByID(day.view:find("Icon"), APPEARS, 0, false, "")
    SoundEngineAudioServiceExport.Play("Reward")
    clock.after(SECONDS_TICKED, function()
        if not self.next then self:close() end
        rewards.showItems(day.gifts)
    end)
end

SignIn.clicks = { ["Sheet/Take"] = SignIn.take }

local coming        -- when it tries again to open

--- Opens it before the garden. Something else may have opened while it was read: that comes first.
local function come(activity)
    clock.cancel(coming)
    local front = layers.front("back")
    if front and front.name == "Hall" then return SignIn:open(activity) end
    coming = clock.after(SECONDS_UNTIL_RETRY, function() come(activity) end)
end

local asking        -- when the next gift comes

--- Asks the server which gifts wait, now and as soon as there is another one.
local function ask()
    clock.cancel(asking)
    LuaRewardExport.ReqLoginData()
    asking = clock.after(LuaRewardExport.GetNextRewardTime() + 1, ask)
end

places.entered(function(place)
    clock.cancel(coming)
    if place == "Garden" then ask() end
end)

--- The server may take its time: then it is not too late to open by itself.
events.on("OnSignInDays", function()
    if SignIn.isOpen then SignIn:update() end
    if LuaRewardExport.CanReceiveLoginReward() then activities.goOn() else activities.update() end
end)

activities.add(activities.SIGN_IN, {
    open = function(activity) SignIn:loadThen(function() come(activity) end) end,
    hasNews = LuaRewardExport.CanReceiveLoginReward,
    calls = LuaRewardExport.CanReceiveLoginReward,
    isThere = function()        -- without a server nobody knows the days
        local taken, waiting = progress()
        return #taken + #waiting > 0
    end,
})

return SignIn
