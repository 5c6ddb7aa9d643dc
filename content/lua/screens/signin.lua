-- The gifts of five days, one more each day that the player comes: a small calendar, which opens by itself when one waits. The next five are finer.
local activities = require "activities"
local chests = require "chests"
local clock = require "clock"
local dots = require "dots"
local events = require "events"
local guests = require "guests"
local host = require "host"
local layers = require "layers"
local panels = require "panels"
local popups = require "popups"
local places = require "places"
local rewards = require "rewards"
local story = require "story"
local texts = require "texts"
local views = require "views"

local APPEARS = 10001       -- in tables/CommonEffectConfig.txt
local LAST = 5              -- the day with the best gift
local COINS = 1             -- in tables/ItemBase.txt
local POSTMAN = "Pip"       -- knows what comes tomorrow
local TICKED = 0.7          -- seconds that a day is seen with its tick before its gift is shown
local BRINGERS, PORTERS = 10, 5         -- texts of neighbours who bring a gift, one after the other, and the best one
local WRAPPED = { "chest_present_mint", nil, "chest_present_pink", nil, "chest_present_royal" }       -- how the gift of each day comes; chests are chests
local SOON, PATIENCE = 0.1, 5       -- seconds until its pictures are looked for again, and until it opens without them
local HIGH = { Days = { { 0, -100 }, { 0, -480 } }, Last = { { 0, -692 }, { 0, -100 } } }       -- where four days and the fifth are, in high windows and in wide ones: as they follow each other, and when the fifth is today's and the others come after it
local WIDE = { Days = { { 70, -100 }, { 710, -100 } }, Last = { { -70, -100 }, { -880, -100 } } }
local LATE = 30             -- seconds after the player has come, in which it may still open as soon as the server has answered
local FIRST_ANEW = 0.3      -- seconds until the best one is unwrapped: nobody has seen it yet, so it gets no tick
local ROUNDS = "SignIn_Rounds"      -- a note of the player's: how often all five have been taken
local GIVEN = "SignIn_Given_"       -- notes of the player's, one for each day: which reward group it has given

local PROMISED = "SignIn_Promised_" -- the same for what the player has read of the day before, with the number of the round: "0:18003"

local SignIn = panels.dialog { name = "SignIn" }

local hasNewRound = false           -- the player has taken all five, and hasn't seen yet what the next ones bring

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

--- @param activity The row of the calendar.
function SignIn:opened(activity)
    self.isTaking, self.activity, hasNewRound = false, activity, false
    self:update()
    host.stand(self, "Idle_head1")
    local arrange = self.arrange
    self:inEveryWindow(function()
        arrange()
        self:arrangeDays()
    end)
    guests.speak(self, "Host/Guest", self.bringer)
end

function SignIn:closed()
    guests.leave()
    dots.look(activities.SIGN_IN, false)        -- what is left calls until it is taken
    activities.update()
end

local function rounds() return tonumber(PlayerNotesExport.Get(ROUNDS, "0")) end

--- How many days the player has come when they take that one's gift.
local function countTo(number) return rounds() * LAST + number end

--- What a day gives when it is its turn. Furniture that the player has had gives way to what such days bring later, as long as there is something new, and
--- then to what the last of them brings: that can be merged.
local function choose(groups, place)
    for later = 0, #groups - LAST, LAST do
        local group, gifts = groups[(place + later - 1) % #groups + 1], {}
        LuaRewardExport.GetRewardGroupInfo(group, gifts)
        if not LuaGamePlayExport.HasHadFurniture(gifts[1].item_id) then return group end
    end
    return groups[#groups - LAST + (place - 1) % LAST + 1]
end

--- What the player was told that a day of a round brings: that holds, whatever they have got since.
local function promised(number, turn)
    local round, group = PlayerNotesExport.Get(PROMISED .. number, ""):match("^(%d+):(%d+)$")
    return round == tostring(turn) and tonumber(group) or nil
end

local function promise(day, turn) PlayerNotesExport.Set(PROMISED .. day.number, turn .. ":" .. day.group) end

--- The five days that are on now. Whoever has taken the last gift sees at once what the next five bring.
--- @param activity The row of the calendar, which lists the reward groups of all days.
--- @param isNext Whether it is about the five days after them.
local function round(activity, isNext)
    local groups, days, turn = {}, {}, rounds() + (isNext and 1 or 0)
    for group in activity.ActivityParameter:gmatch("%d+") do groups[#groups + 1] = tonumber(group) end
    local before = math.min(turn * LAST, #groups - LAST)
    for number = 1, LAST do days[number] = { number = number, count = turn * LAST + number, gifts = {} } end
    local taken = progress()
    for _, number in ipairs(#taken < LAST and not isNext and taken or {}) do
        days[number].isTaken = true
        days[number].group = tonumber(PlayerNotesExport.Get(GIVEN .. number, tostring(groups[before + number])))
    end
    for number, day in ipairs(days) do
        day.group = day.group or promised(number, turn) or choose(groups, before + number)
        LuaRewardExport.GetRewardGroupInfo(day.group, day.gifts)
    end
    return days
end

--- The row of the calendar; nil as long as there is none.
local function calendar()
    for _, side in ipairs { activities.all() } do
        for _, activity in ipairs(side) do
            if activity.ActivityType == activities.SIGN_IN then return activity end
        end
    end
end

--- What the days bring that are still to come, the next one first, today or tomorrow: of each a list of item_id and count. None as long as there is no calendar.
function SignIn.coming()
    local activity = calendar()
    local days = activity and round(activity) or {}
    local coming = {}
    for number = activity and LuaRewardExport.GetLoginRewardIconId() or 1, #days do coming[#coming + 1] = days[number].gifts end
    return coming
end

--- The days that the calendar shows. For who has only the last gift left, those after it stand beside it, in place of what is taken.
local function shown(activity)
    local days, _, waiting = round(activity), progress()
    if waiting[1] ~= LAST then return days end
    local later = round(activity, true)
    later[1].isTomorrow, later[LAST] = true, days[LAST]
    return later
end

local function pictureOf(day) return day.number == LAST and WRAPPED[LAST] or LuaGamePlayExport.GetItemIcon(day.gifts[1].item_id) end

--- Whether the pictures of all days can be seen. If not, they are read from now on.
local function arePicturesRead(activity)
    local pictures = {}
    for number, day in ipairs(shown(activity)) do pictures[number] = pictureOf(day) end
    return UIImageExport.AreRead(pictures)
end

local coming        -- when it is tried again

--- Opens it with all its pictures, which takes a moment when the game has only just started, and after whatever else has come meanwhile.
local function come(activity, since)
    if coming then clock.cancel(coming) end
    coming = nil
    if SignIn.isOpen then return end
    if (layers.front("back") or {}).name ~= "Hall" then since = clock.now
    elseif arePicturesRead(activity) or clock.now > since + PATIENCE then return SignIn:open(activity) end
    coming = clock.after(SOON, function() come(activity, since) end)
end

--- The player has gone on to something else: it opens when they come again.
local function putOff()
    if not coming then return end
    clock.cancel(coming)
    coming = nil
    dots.look(activities.SIGN_IN, false)
    activities.callAgain(activities.SIGN_IN)
end

places.entered(putOff)
events.on("OnMainCinematicStart", putOff)
events.on("FurnitureWanted", putOff)

function SignIn:update()
    local _, waiting = progress()
    self.days = shown(self.activity)
    for _, number in ipairs(waiting) do self.days[number].waits = true end
    self.next = self.days[waiting[1]]
    for _, day in ipairs(self.days) do
        if day.count > countTo(LAST) then promise(day, rounds() + 1) end
    end
    self:each("Sheet/Days/Day", { table.unpack(self.days, 1, LAST - 1) }, function(view, day) self:showDay(view, day) end)
    self:showDay(self.last, self.days[LAST])
    self:text("Sheet/Heading/Title", self.next and countTo(self.next.number) > 1 and texts.of("SignIn_Number", { number = countTo(self.next.number) }) or "SignIn_Title")
    self:text("Sheet/Take/Label", self.next and "SignIn_Take" or "SignIn_Bye")
    self:glint("Sheet/Take", self.next ~= nil)
    self:arrangeDays()
    self:tell(#waiting)
end

--- Who reads from the left, or from above, reads what comes first.
function SignIn:arrangeDays()
    local order = self.days[1].count > self.days[LAST].count and 2 or 1
    for part, places in pairs(panels.areWide() and WIDE or HIGH) do UIWindowExport.SetAnchoredPosition(self:find("Sheet/" .. part), table.unpack(places[order])) end
end

--- How many lie beside the gift: more from one five days to the next.
local function coinsOf(day)
    for i = 2, #day.gifts do
        if day.gifts[i].item_id == COINS then return day.gifts[i].count end
    end
    return 0
end

function SignIn:showDay(view, day)
    day.view = view
    local gift, isLast = day.gifts[1], day.number == LAST
    local hint = "SignIn_Hint_" .. gift.item_id
    view:picture("", day.waits and "chosen" or isLast and "slot" or "card")
    local before = self.days[day.number - 1]
    local isTomorrow = day.isTomorrow or before and before.waits and not day.waits
    view:text("Name", isTomorrow and "SignIn_Tomorrow" or texts.of("SignIn_Day", { day = day.count }))
    view:picture("Icon", pictureOf(day))
    local amount = rewards.amount(gift.item_id, gift.count)
    view:text("Count", (isLast or rewards.isChest(gift.item_id)) and hint or amount == "" and rewards.phrase(gift.item_id, gift.count) or amount)
    view:show("Check", day.isTaken)
    local coins = coinsOf(day)
    view:show("Coins", coins > 0 and not day.isTaken)
    view:text("Coins/Count", "+" .. coins)
    view:show("Twin", not isLast and not day.isTaken and rewards.isTwin(gift.item_id, 1))
    UITweenScaleExport.SetEnabled(view:find("Icon"), day == self.next)
    if day ~= self.next then UITweenScaleExport.ResetToBeginning(view:find("Icon")) end
end

--- What comes tomorrow, if it is no surprise, and its picture. The player relies on it from now on.
local function tomorrow(days)
    local day = days[LuaRewardExport.GetLoginRewardIconId()]
    promise(day, rounds())
    if day.number == LAST then return texts.of("SignIn_Next_Last"), pictureOf(day) end
    local gift = day.gifts[1]
    return rewards.promise(texts.of(LuaRewardExport.GetLoginRewardFinish() and "SignIn_All" or "SignIn_Next", { gift = rewards.phrase(gift.item_id, gift.count) }), gift.item_id), LuaGamePlayExport.GetItemPicture(gift.item_id)
end

--- A neighbour has brought the gift, and says so. To who has taken it they name tomorrow's.
function SignIn:tell(waiting)
    if waiting == 0 then return self:say((tomorrow(self.days))) end
    local isLast = self.next.number == LAST
    local who, greeting = story.said(isLast and "SignIn_Last_By_" .. rounds() % PORTERS + 1 or "SignIn_By_" .. (rounds() * LAST + self.next.number) % BRINGERS + 1)
    local isTwin = not isLast and rewards.isTwin(self.next.gifts[1].item_id, 1)
    self.bringer = who
    self:say(isTwin and "SignIn_Twin" or waiting == 1 and greeting or texts.of("SignIn_Many", { count = waiting }))
end

function SignIn:say(words)
    self.bringer = self.bringer or POSTMAN
    guests.bring(self, "Host/Guest", self.bringer, words)
end

--- The gift is the player's at once, with or without a server. Then it gets its tick, and is shown.
function SignIn:take()
    local day = self.next
    if self.isTaking then return end
    if not day then return self:close() end
    self.isTaking = true
    for _, gift in ipairs(day.gifts) do gift.isNew = LuaGamePlayExport.IsFurniture(gift.item_id) and not LuaGamePlayExport.HasHadFurniture(gift.item_id) end
    PlayerNotesExport.Set(GIVEN .. day.number, tostring(day.group))
    LuaRewardExport.ReceiveLoginAward(day.group, day.number)
    if #progress() == LAST then
        PlayerNotesExport.Set(ROUNDS, tostring(rounds() + 1))
        hasNewRound = true
    end
    activities.update()
    day.view:show("Check", day.number < LAST)
    UITweenScaleExport.Play(day.view:find("Check"), true, true)
    UIEffectExport.PlayByID(day.view:find("Icon"), APPEARS, 0, false, "")
    SoundEngineAudioServiceExport.Play("Reward")
    clock.after(day.number < LAST and TICKED or FIRST_ANEW, function() self:unwrap(day) end)
end

--- After the last gift the calendar has nothing more to say. When the player has seen it, its next five days begin, or the garden tells of tomorrow.
function SignIn:unwrap(day)
    local _, waiting = progress()
    local gift, isOver = day.gifts[1].item_id, #waiting == 0
    self.isTaking = false
    if isOver then self:close() elseif self.isOpen then self:update() end
    local today, words, picture = clock.today(), nil, nil
    if isOver then words, picture = tomorrow(round(self.activity)) end
    local function goOn(_, leaves)
        if leaves or self.isOpen then return end
        if hasNewRound then self:open(self.activity) elseif words then popups.tell(words, function() return clock.today() == today end, picture) end
    end
    if rewards.isChest(gift) and LoginModuleExport.WhetherPlayerConnected() then        -- else it is shown like all other gifts, and waits
        return chests.openGiven({ gift }, goOn, not isOver, nil, { table.unpack(day.gifts, 2) })
    end
    local things = {}
    for _, item in ipairs(day.gifts) do table.insert(things, 1, rewards.of(item.item_id, item.count)) end         -- the best comes out last
    things[#things].isFeast = day.number == LAST
    local title = day.number == LAST and texts.of("SignIn_Last", { days = countTo(0) }) or things[#things].isTwin and "Reward_Pair" or nil       -- the next round has begun
    rewards.show(things, goOn, title, WRAPPED[day.number], nil, not isOver)
end

SignIn.clicks = { ["Sheet/Take"] = SignIn.take }

local asking        -- when the next gift comes

--- Asks the server which gifts wait, now and as soon as there is another one.
local function ask()
    clock.cancel(asking)
    LuaRewardExport.ReqLoginData()
    asking = clock.after(LuaRewardExport.GetNextRewardTime() + 1, ask)
end

local cameAt = 0

places.entered(function(place)
    if place ~= "Garden" then return end
    cameAt = clock.now
    ask()
end)

events.on("OnSignInDays", function()
    if SignIn.isOpen and not SignIn.isTaking then SignIn:update() end
    local activity = calendar()
    if activity then arePicturesRead(activity) end
    if LuaRewardExport.CanReceiveLoginReward() and clock.now < cameAt + LATE then activities.goOn() else activities.update() end
end)

activities.add(activities.SIGN_IN, {
    open = function(activity) SignIn:loadThen(function() come(activity, clock.now) end) end,
    hasNews = LuaRewardExport.CanReceiveLoginReward,
    calls = LuaRewardExport.CanReceiveLoginReward,
    isThere = function()        -- without a server nobody knows the days
        local taken, waiting = progress()
        return #taken + #waiting > 0
    end,
})

return SignIn
