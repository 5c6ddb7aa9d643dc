-- A level is won: its star and coins fly to their counters, gifts appear, and the next level waits. Nobody has to wait for any of it.
local clock = require "clock"
local collect = require "collect"
local events = require "events"
local flights = require "flights"
local host = require "host"
local level = require "level"
local loading = require "loading"
local map = require "map"
local news = require "news"
local panels = require "panels"
local purses = require "purses"
local rewards = require "rewards"
local start = require "start"
local streak = require "streak"
local tasks = require "tasks"
local texts = require "texts"

local APPEARS, TWINKLES, CONFETTI = 10001, 10002, 10004       -- in tables/CommonEffectConfig.txt
local FIRST, NEXT, FLIES = 0.35, 0.3, 0.45      -- seconds until the first thing appears, from one to the next, and until they fly
local MOST_COINS = 10           -- that fly; each stands for a part of them
local PRAISES = 5
local TOPIC = 28                -- letters of somebody's news that are shown at the most
local SMALL = " %a?%a?%a?%p*$"  -- a word at their end that leads nowhere, such as "for"
local STAR = 1.35               -- so much larger than the coins: the level was played for it
local FOLLOWS = 0.55            -- seconds from the start of the coins' flight to that of the star, which lands last
local GATHERED = 2              -- seconds after which the player is praised, whatever still flies
local ABOVE_SHEET = 7
local COINS, FANS = 1, 9        -- items that need no place here: the former are counted with the others, the latter fly in the garden
local FILLS = 1.2       -- seconds that the bar of what was collected takes
local STEP, ROOM = 250, 750     -- of presents side by side: from one to the next, and what the sheet has
local LARGEST = 1.12            -- of one or two, which have more room
local GARDEN = 210              -- so far the way to the garden hangs below the sheet
local BUTTON, ABOVE = 270, 530   -- heights at the lower and upper edge of the sheet; what else there is stands between them:
local BETWEEN = { { "Wish", 116 }, { "End", 270 }, { "Collected", 140 }, { "Gifts", 358 } }      -- from below, each with its height

local Won = panels.dialog { name = "LevelWon", sound = "Win" }

function Won:loaded()
    self.purse = purses.of(self)
end

local function layOut(view, thing)
    thing.view, thing.sparkles = view, thing.kind and view.id or view:find("Sparkles")
    view:picture("Icon", thing.picture)
    view:text("Count", thing.amount == 1 and "" or thing.amount)
    if thing.name then view:text("Name", thing.name) end
    local size = thing.kind == "Stars" and STAR or 1
    for _, part in ipairs { "Icon", "Rays", "Halo" } do UIWindowExport.SetLocalScale(view:find(part), size, size, 1) end
    UITweenAlphaExport.ResetToBeginning(view.id)
    UITweenScaleExport.ResetToBeginning(view.id)
end

--- @param win What the level was and gave: number, whether it isFirst, Coins, Stars and gifts, a list of item_id and count.
function Won:opened(win)
    self:showCollected(win)
    self.purse:open { Coins = win.Coins, Stars = win.Stars }
    UIWindowExport.SetCanvasOrder(self:find("Flights"), self.order + ABOVE_SHEET)
    local info = level.info(win.number)
    local isLast = win.number == GameLevelExport.GetLastLevelIndex()
    local isEnd = isLast and win.isFirst
    self:text("Sheet/Heading/Title", isEnd and "Level_Last" or level.title(info))
    self:text("Sheet/Praise", win.row and texts.of("Streak_Prize", { wins = win.row }) or isEnd and "Level_Praise" or isLast and "Level_Harvested" or "Level_Praise" .. math.random(PRAISES))
    self:showGarden(isEnd)
    for _, way in ipairs { "Sheet/Next", "Sheet/Garden" } do UITweenScaleExport.SetEnabled(self:find(way), false) end
    self:prepare(win)
    self:show("Sheet/Gifts", #win.gifts > 0)
    self:fit()
    host.stand(self, "Process_win", self.isOffered and GARDEN)
    UIEffectExport.PlayByID(self:find("Host/Confetti"), CONFETTI, 0, false, "")
    self.later = clock.after(FIRST, function() self:present(1) end)
end

--- The first words of what somebody has to tell: they say what it is about.
local function beginning(words)
    if #words <= TOPIC then return words end
    return words:sub(1, TOPIC):match("^(.+) "):gsub(SMALL, ""):gsub(SMALL, ""):gsub("%p+$", "") .. "…"
end

--- What the garden wants next, and the way there if it can have that, or if somebody has something to tell.
function Won:showGarden(isEnd)
    local told, wish, isReady = news.next(), tasks.next()
    self.isEnd, self.isWish = isEnd, tasks:isCalling()
    self.isCalled = self.isWish or told ~= nil and not isEnd
    self.isOffered = self.isCalled or level.areAllWon() and not isEnd      -- no level has to be played any more
    tasks.showNext(self, "Sheet/Wish")
    if isEnd or self.isWish then self:show("Sheet/Wish", false) end     -- the button says it
    self:show("Sheet/End", isEnd)
    self:text("Sheet/Next/Label", isEnd and "Level_Garden" or level.areAllWon() and "Level_Road" or "Level_Next")
    self:show("Sheet/Garden", self.isOffered)
    if not self.isOffered then return end
    self:picture("Sheet/Garden/Icon", self.isWish and "star" or told and "thought" or "icon_map")
    if not self.isCalled then return self:text("Sheet/Garden/Label", "Level_Garden") end
    self:text("Sheet/Garden/Label", not self.isWish and texts.of("Level_News", { who = told.who, about = beginning(told.First) }) or isReady and "Task_Look" or wish.name)
end

--- Lays out what the level gives: large what every level has, and below that presents with their names. Nothing is seen yet.
function Won:prepare(win)
    local counted, gifts = {}, {}
    for _, kind in ipairs { "Coins", "Stars" } do
        if win[kind] > 0 then counted[#counted + 1] = { kind = kind, picture = kind == "Stars" and "star" or "coin", count = win[kind], amount = win[kind] } end
    end
    for i, gift in ipairs(win.gifts) do
        gifts[i] = { picture = LuaGamePlayExport.GetItemPicture(gift.item_id), name = rewards.name(gift.item_id, gift.count), amount = rewards.amount(gift.item_id, gift.count) }
    end
    self:each("Sheet/Things/Thing", counted, layOut)
    self:each("Sheet/Gifts/All/Gift", gifts, layOut)
    local size = math.min(LARGEST, ROOM / (#gifts * STEP))
    UIWindowExport.SetLocalScale(self:find("Sheet/Gifts/All"), size, size, 1)
    self.things = counted
    for _, gift in ipairs(gifts) do counted[#counted + 1] = gift end
end

--- The sheet is as high as what stands on it.
function Won:fit()
    local height = BUTTON
    for _, part in ipairs(BETWEEN) do
        local element = self:find("Sheet/" .. part[1])
        if UIWindowExport.GetVisible(element) then
            UIWindowExport.SetAnchoredPosition(element, 0, height)
            height = height + part[2]
        end
    end
    UIWindowExport.SetHeight(self:find("Sheet"), height + ABOVE)
end

--- What the level has brought for the party, if it has. When that was all that was missing, the party's present comes with the others.
function Won:showCollected(win)
    local hasBrought = LuaGamePlayExport.ConvertBdSuccessTask() or level.areAllWon() and LuaGamePlayExport.CollectActiveOpen()     -- then it is what one plays for
    self:show("Sheet/Collected", hasBrought)
    if not hasBrought then return end
    local before, now = {}, {}
    LuaGamePlayExport.GetOldCollectData(before)
    LuaGamePlayExport.GetDqCollectData(now)
    collect.show(self, "Sheet/Collected", now)
    self:text("Sheet/Collected/Wish", collect.wish())
    local bar = self:find("Sheet/Collected/Done")
    UITweenSliderExport.Reset(bar, FILLS, before.progress, now.progress)
    UITweenSliderExport.Play(bar, true, true)
    local isFull = LuaGamePlayExport.CanGetCollectAward()
    self:show("Sheet/Collected/Check", isFull)
    if not isFull then return end
    local present = collect.take()
    if present.item_id == COINS then win.Coins = win.Coins + present.count else win.gifts[#win.gifts + 1] = present end
end

--- Lets one thing after another appear. Then what can be counted flies.
function Won:present(number)
    local thing = self.things[number]
    if not thing then
        self.later = clock.after(FLIES, function() self:fly() end)
        return
    end
    self:appear(thing)
    UIEffectExport.PlayByID(thing.view.id, APPEARS, 0, false, "")
    SoundEngineAudioServiceExport.Play("Collect")
    self.later = clock.after(NEXT, function() self:present(number + 1) end)
end

function Won:appear(thing)
    UITweenAlphaExport.Play(thing.view.id, true, false)
    UITweenScaleExport.Play(thing.view.id, true, false)
    UIEffectExport.PlayByID(thing.sparkles, TWINKLES, 0, true, "")
end

function Won:fly()
    self:invite()
    self:send(1)
end

--- Lets one kind after another fly to its counter.
function Won:send(number)
    local thing = self.things[number]
    if not thing or not thing.kind then return end
    local copies = math.min(thing.count, MOST_COINS)
    local element = self:find(thing.kind == "Stars" and "Flights/Star" or "Flights/Coin")
    flights.send(element, thing.view:find("Icon"), self.purse:icon(thing.kind), copies, function(landed)
        self.purse:take(thing.kind, math.floor(thing.count * landed / copies) - math.floor(thing.count * (landed - 1) / copies))
    end)
    self.later = clock.after(FOLLOWS, function() self:send(number + 1) end)
end

--- Only the garden waits any more, or the next level.
function Won:invite()
    UITweenScaleExport.SetEnabled(self:find(self.isCalled and "Sheet/Garden" or "Sheet/Next"), true)
end

--- Shows at once how all of it ends.
function Won:hurry()
    clock.cancel(self.later)
    flights.stop(self:find("Flights/Star"))
    flights.stop(self:find("Flights/Coin"))
    for _, thing in ipairs(self.things) do self:appear(thing) end
    self.purse:open()
    self:invite()
end

function Won:gone()
    for _, thing in ipairs(self.things) do UIEffectExport.ClearLoopEffect(thing.sparkles) end
end

function Won:back()
    self:hurry()
    self:close()
    if SceneManagerExport.GetProcedureName() ~= "Garden" then loading.go("Garden") end
end

Won.clicks = {
    Touch = function(self) self:hurry() end,
    ["Sheet/Garden"] = function(self)
        local isThere = SceneManagerExport.GetProcedureName() == "Garden"      -- he has left before the panel came
        self:back()
        if not isThere then
            tasks.isAwaited, news.isAwaited = self.isWish, not self.isWish
        elseif self.isWish then
            tasks:follow(true)
        end
    end,
    ["Sheet/Next"] = function(self)
        if self.isEnd then
            news.isAwaited = true       -- Marigold comes before anything opens by itself
            return self:back()
        end
        self:hurry()
        if not level.areAllWon() then return self:giveWay(start, level.next()) end
        self:close()
        map:come()
    end,
}

local open, opening     -- shows what the level gives; and what does so at last
local before        -- what the player had when the level was decided; nil when he has not won

events.on("OnNotifyGameResult", function(result)
    before = result.Result and purses.owned() or nil
    if before then before.number, before.reached = level.current(), GameLevelExport.GetReachedIndex() end
end)

--- Takes the gift of the level, which comes with its star, or another one.
local function takeGift(group)
    local gifts, counts = {}, {}
    LuaRewardExport.ReqLevelReward(group, counts, true)
    TaskExport.SetHasNewMakeFree(group, false)      -- the way to the dressing room tells of it
    LuaRewardExport.GetRewardGroupInfo(group, gifts)
    for i = #gifts, 1, -1 do
        gifts[i].count = counts[i]
        if gifts[i].item_id == COINS or gifts[i].item_id == FANS then table.remove(gifts, i) end
    end
    return gifts
end

--- What a hidden level is good for, the garden shows.
local function goOnInGarden()
    if not SceneManagerExport.IsSwitching() and SceneManagerExport.GetProcedureName() == "Battle" then loading.go("Garden") end
end

--- All that the level gives is the player's from now on, whatever he does.
events.on("OnBattleEnd", function()
    if not before then return end
    local win = { number = before.number, gifts = {}, Stars = purses.owned().Stars - before.Stars }
    win.isFirst = win.Stars > 0 or before.reached ~= GameLevelExport.GetReachedIndex()
    if win.isFirst then win.gifts = takeGift(level.gift(GameLevelExport.GetIDByIndex(win.number))) end
    local isHidden = GameLevelExport.IsEggLevelFinish(0)
    local prize = not isHidden and streak.takePrize()
    if prize then
        win.row = LuaGamePlayExport.GetRepeatWinNum()
        for _, gift in ipairs(takeGift(prize)) do table.insert(win.gifts, 1, gift) end
    end
    win.Coins = purses.owned().Coins - before.Coins
    before = nil
    open = function()
        open = nil
        clock.cancel(opening)
        if isHidden then return goOnInGarden() end
        loading.whenUncovered(function()        -- he may be on his way to the road already, or back at the title, where nothing is to be won
            if SceneManagerExport.GetProcedureName() ~= "Login" then Won:open(win) end
        end)
    end
    if SceneManagerExport.IsSwitching() then return open() end      -- nobody looks at the board any more
    opening = clock.after(GATHERED, open)
    LuaGamePlayExport.GameWaitToReturnHall()
end)

--- What was left of the board is gathered, or the player has no time for that.
events.on("OnBattleGathered", function() if open then open() end end)

return Won
