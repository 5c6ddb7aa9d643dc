-- A level is won: its star and coins fly to their counters, gifts appear, and the next level waits. Nobody has to wait for any of it.
local clock = require "clock"
local collect = require "collect"
local events = require "events"
local flights = require "flights"
local host = require "host"
local level = require "level"
local loading = require "loading"
local map = require "map"
local panels = require "panels"
local purses = require "purses"
local rewards = require "rewards"
local start = require "start"
local tasks = require "tasks"

local APPEARS, TWINKLES, CONFETTI = 10001, 10002, 10004 -- in tables/CommonEffectConfig.txt
local SECONDS_UNTIL_FIRST, SECONDS_UNTIL_NEXT, SECONDS_UNTIL_FLIGHT = 0.35, 0.3, 0.45
local MOST_COPIES = 10                                  -- each stands for a part of them
local SECONDS_TO_GATHER = 2                             -- the player is praised then, whatever still flies
local PRAISES = 5
local ABOVE_SHEET = 7
local COINS_ITEM, FANS_ITEM = 1, 9
local COUNTED = {                                       -- what levels have of them, from the left, and how large it is: the level was played for its star
    { kind = "Coins", picture = "coin", flies = "Coin", size = 0.9 }, { kind = "Stars", picture = "star", flies = "Star", size = 1.75 }, { kind = "Fans", picture = "fans", size = 0.84 },
}
local GIFTS_WIDTH, GIFT_STEP = 712, 250
local FREE = { 360, 420 }       -- what stays free below the sheet for the ways on, in high and in wide windows
local SHEET_PARTS = { "Gains", "Gifts", "Collected", "End" }
local FORM = { top = 84, gap = 22, bottom = 72, beside = { Gifts = true, Collected = true, End = true } }

local Won = panels.dialog { name = "LevelWon", sound = "Win" }

function Won:loaded()
    self.purse = purses.of(self)
end

local function layOut(view, thing)
    thing.view, thing.sparkles = view, view:has("Sparkles") or view.id
    view:picture("Icon", thing.picture)
    view:text("Count", thing.amount == 1 and "" or thing.amount)
    view:text("Name", thing.name or "")
    for _, part in ipairs { "Icon", "Rays", "Halo" } do UIWindowExport.SetLocalScale(view:find(part), thing.size or 1, thing.size or 1, 1) end
    UITweenAlphaExport.ResetToBeginning(view.id)
    UITweenScaleExport.ResetToBeginning(view.id)
end

--- @param win What the level was and gave: number, whether it isFirst, Coins, Stars, Fans and gifts, a list of item_id and count.
function Won:opened(win)
    self.purse:open { Coins = win.Coins, Stars = win.Stars }
    UIWindowExport.SetCanvasOrder(self:find("Flights"), self.order + ABOVE_SHEET)
    self.isEnd = win.isFirst and win.number == GameLevelExport.GetLastLevelIndex()
    self.praise = (self.praise or math.random(PRAISES)) % PRAISES + 1         -- never the same twice running
    self:text("Sheet/Heading/Title", self.isEnd and "Level_Last" or level.title(level.info(win.number)))
    self:text("Sheet/Gains/Praise", self.isEnd and "Level_Praise" or "Level_Praise" .. self.praise)
    self:show("Sheet/End", self.isEnd)
    self:prepare(win)
    self:show("Sheet/Collected", not self.isEnd and collect.showWon(self, "Sheet/Collected"))
    self:showWays()
    host.stand(self, "Process_win", FREE)
    UIEffectExport.PlayByID(self:find("Host/Confetti"), CONFETTI, 0, false, "")
    self.later = clock.after(SECONDS_UNTIL_FIRST, function() self:present(1) end)
end

function Won:fit() host.lay(self, SHEET_PARTS, FORM) end

--- The next level, and what the garden wants: with a button as soon as it can have that.
function Won:showWays()
    local wish, isReady = tasks.next()
    self.isCalled = not self.isEnd and tasks:isCalling()
    self:text("Ways/Next/Label", self.isEnd and "Level_Garden" or level.areAllWon() and "Level_Road" or "Level_Next")
    for _, way in ipairs { "Ways/Next", "Ways/Garden" } do UITweenScaleExport.SetEnabled(self:find(way), false) end
    self:show("Ways/Garden", self.isCalled)
    if self.isCalled then
        self:picture("Ways/Garden/Icon", "wish_" .. wish.id)
        self:text("Ways/Garden/Label", isReady and "Task_Look" or wish.name)
    end
    self:renewWish()
end

--- The garden's clocks run on.
function Won:renewWish()
    local isTicking = tasks.showNext(self, "Ways/Wish")
    if self.isEnd or self.isCalled then self:show("Ways/Wish", false) end
    if isTicking then self.ticking = clock.after(1, function() self:renewWish() end) end
end

--- Lays out what the level gives: large what every level has, and below that presents with their names. Nothing is seen yet.
function Won:prepare(win)
    local gifts, row = {}, {}
    self.things = {}
    for _, sort in ipairs(COUNTED) do
        local count = win[sort.kind]
        local thing = { kind = sort.kind, picture = sort.picture, flies = sort.flies, size = sort.size, count = count, amount = count }
        if count > 0 then self.things[#self.things + 1] = thing end
        if count > 0 or win.Stars > 0 then row[#row + 1] = thing end        -- what there is none of is never seen, but keeps the star in the middle
    end
    self:each("Sheet/Gains/Things/Thing", row, layOut)
    for i, gift in ipairs(win.gifts) do
        local shown = rewards.of(gift.item_id, gift.count)
        gifts[i] = { picture = shown.picture, name = shown.name, amount = shown.count }
        self.things[#self.things + 1] = gifts[i]
    end
    self:show("Sheet/Gifts", #gifts > 0)
    self:each("Sheet/Gifts/All/Gift", gifts, layOut)
    local size = math.min(1, GIFTS_WIDTH / (#gifts * GIFT_STEP))
    UIWindowExport.SetLocalScale(self:find("Sheet/Gifts/All"), size, size, 1)
end

--- Lets one thing after another appear. Then what can be counted flies.
function Won:present(number)
    local thing = self.things[number]
    if not thing then
        self.later = clock.after(SECONDS_UNTIL_FLIGHT, function() self:fly() end)
        return
    end
    self:appear(thing)
    UIEffectExport.PlayByID(thing.view.id, APPEARS, 0, false, "")
    SoundEngineAudioServiceExport.Play("Collect")
    self.later = clock.after(SECONDS_UNTIL_NEXT, function() self:present(number + 1) end)
end

function Won:appear(thing)
    UITweenAlphaExport.Play(thing.view.id, true, false)
    UITweenScaleExport.Play(thing.view.id, true, false)
    UIEffectExport.PlayByID(thing.sparkles, TWINKLES, 0, true, "")
end

function Won:fly()
    for _, thing in ipairs(self.things) do
        if thing.flies then
            local copies = math.min(thing.count, MOST_COPIES)
            flights.send(self:find("Flights/" .. thing.flies), thing.view:find("Icon"), self.purse:icon(thing.kind), copies, function(landed)
                self.purse:take(thing.kind, math.floor(thing.count * landed / copies) - math.floor(thing.count * (landed - 1) / copies))
            end)
        end
    end
    self:invite()
end

--- Only the garden waits any more, or the next level.
function Won:invite()
    UITweenScaleExport.SetEnabled(self:find(self.isCalled and "Ways/Garden" or "Ways/Next"), true)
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

function Won:closed() clock.cancel(self.ticking) end

function Won:gone()
    for _, thing in ipairs(self.things) do UIEffectExport.ClearLoopEffect(thing.sparkles) end
end

function Won:back()
    self:hurry()
    self:close()
    loading.toGarden()
end

Won.clicks = {
    Touch = Won.hurry,
    ["Ways/Garden"] = function(self)
        local isThere = SceneManagerExport.GetProcedureName() == "Garden"      -- he has left before the panel came
        self:back()
        if isThere then tasks:follow(true) else tasks.isAwaited = true end
    end,
    ["Ways/Next"] = function(self)
        if self.isEnd then return self:back() end
        self:hurry()
        if not level.areAllWon() then return self:giveWay(start, level.next()) end
        self:close()
        map:come()
    end,
}

--- Work is done in the garden.
events.on("OnTimeTaskRunOver", function()
    if not Won.isOpen then return end
    Won:showWays()
    Won:invite()
end)

local open, opening     -- shows what the level gives; and what does so at last
local before        -- what the player had when the level was decided; nil when he has not won

events.on("OnNotifyGameResult", function(result)
    before = result.Result and purses.owned() or nil
    if before then before.number, before.reached = level.current(), GameLevelExport.GetReachedIndex() end
end)

--- Takes the gift of the level, which comes with its star. Returns its fans apart.
local function takeGift(id)
    local group, gifts, counts, fans = level.gift(id), {}, {}, 0
    LuaRewardExport.ReqLevelReward(group, counts, true)
    TaskExport.SetHasNewMakeFree(group, false)      -- the way to the dressing room tells of it
    LuaRewardExport.GetRewardGroupInfo(group, gifts)
    for i = #gifts, 1, -1 do
        gifts[i].count = counts[i]
        if gifts[i].item_id == FANS_ITEM then fans = counts[i] end
        if gifts[i].item_id == COINS_ITEM or gifts[i].item_id == FANS_ITEM then table.remove(gifts, i) end
    end
    return gifts, fans
end

--- What a hidden level is good for, the garden shows.
local function goOnInGarden()
    if not SceneManagerExport.IsSwitching() and SceneManagerExport.GetProcedureName() == "Battle" then loading.go("Garden") end
end

--- All that the level gives is the player's from now on, whatever he does.
events.on("OnBattleEnd", function()
    if not before then return end
    local win = { number = before.number, gifts = {}, Fans = 0, Stars = purses.owned().Stars - before.Stars }
    win.isFirst = win.Stars > 0 or before.reached ~= GameLevelExport.GetReachedIndex()
    if win.isFirst then win.gifts, win.Fans = takeGift(GameLevelExport.GetIDByIndex(win.number)) end
    win.Coins = purses.owned().Coins - before.Coins
    before = nil
    local isHidden = GameLevelExport.IsEggLevelFinish(0)
    open = function()
        open = nil
        clock.cancel(opening)
        if isHidden then return goOnInGarden() end
        loading.whenUncovered(function()        -- he may be on his way to the road already, or back at the title, where nothing is to be won
            if SceneManagerExport.GetProcedureName() ~= "Login" then Won:open(win) end
        end)
    end
    if SceneManagerExport.IsSwitching() then return open() end      -- nobody looks at the board any more
    opening = clock.after(SECONDS_TO_GATHER, open)
    LuaGamePlayExport.GameWaitToReturnHall()
end)

--- What was left of the board is gathered, or the player has no time for that.
events.on("OnBattleGathered", function() if open then open() end end)

return Won
