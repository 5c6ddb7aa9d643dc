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

local APPEARS, TWINKLES, CONFETTI = 10001, 10002, 10004       -- in tables/CommonEffectConfig.txt
local FIRST, NEXT, FLIES = 0.35, 0.3, 0.45      -- seconds until the first thing appears, from one to the next, and until they fly
local MOST_COINS = 10           -- that fly; each stands for a part of them
local PRAISES = 5
local GATHERED = 2              -- seconds after which the player is praised, whatever still flies
local ABOVE_SHEET = 7
local COINS, FANS = 1, 9        -- items that need no place here: the former are counted with the others, the latter fly in the garden
local FILLS = 1.2       -- seconds that the bar of what was collected takes
local STEP, ROOM = 360, 740     -- of presents side by side: from one to the next, and what the sheet has
local LOW, FOR_GIFTS, FOR_PARTY = 800, 358, 140      -- heights: of the sheet with a star and coins alone, and what it needs besides
local GARDEN = 210              -- so far the way to the garden hangs below the sheet
local BUTTON = 270              -- above the sheet's lower edge what is collected begins, and above that the presents

local Won = panels.dialog { name = "LevelWon", sound = "Win" }

function Won:loaded()
    self.purse = purses.of(self)
end

local function layOut(view, thing)
    thing.view = view
    view:picture("Icon", thing.picture)
    view:text("Count", thing.amount == 1 and "" or thing.amount)
    if thing.name then view:text("Name", thing.name) end
    UITweenAlphaExport.ResetToBeginning(view.id)
    UITweenScaleExport.ResetToBeginning(view.id)
end

--- @param win What the level was and gave: number, Coins, Stars and gifts, a list of item_id and count.
function Won:opened(win)
    self.purse:open { Coins = win.Coins, Stars = win.Stars }
    UIWindowExport.SetCanvasOrder(self:find("Flights"), self.order + ABOVE_SHEET)
    local info = level.info(win.number)
    self:text("Sheet/Heading/Title", level.title(info))
    self:text("Sheet/Praise", "Level_Praise" .. math.random(PRAISES))
    self:text("Sheet/Next/Label", GameLevelExport.GetReachedIndex() > GameLevelExport.GetLastLevelIndex() and "Level_Road" or "Level_Next")
    self.isCalled = tasks:isCalling()
    self:show("Sheet/Garden", self.isCalled)
    for _, way in ipairs { "Sheet/Next", "Sheet/Garden" } do UITweenScaleExport.SetEnabled(self:find(way), false) end
    self:prepare(win)
    self:fit(#win.gifts > 0, self:showCollected())
    host.stand(self, "Process_win", self.isCalled and GARDEN)
    UIEffectExport.PlayByID(self:find("Host/Confetti"), CONFETTI, 0, false, "")
    self.later = clock.after(FIRST, function() self:present(1) end)
end

--- Lays out what the level gives: large what every level has, and below that presents with their names. Nothing is seen yet.
function Won:prepare(win)
    local counted, gifts = {}, {}
    for _, kind in ipairs { "Stars", "Coins" } do
        if win[kind] > 0 then counted[#counted + 1] = { kind = kind, picture = kind == "Stars" and "star" or "coin", count = win[kind], amount = win[kind] } end
    end
    for i, gift in ipairs(win.gifts) do
        gifts[i] = { picture = LuaGamePlayExport.GetItemIcon(gift.item_id), name = rewards.name(gift.item_id, gift.count), amount = rewards.amount(gift.item_id, gift.count) }
    end
    self:each("Sheet/Things/Thing", counted, layOut)
    self:each("Sheet/Gifts/All/Gift", gifts, layOut)
    local size = math.min(1, ROOM / (#gifts * STEP))
    UIWindowExport.SetLocalScale(self:find("Sheet/Gifts/All"), size, size, 1)
    self.things = counted
    for _, gift in ipairs(gifts) do counted[#counted + 1] = gift end
end

--- The sheet is as high as what stands on it.
function Won:fit(hasGifts, hasBrought)
    self:show("Sheet/Gifts", hasGifts)
    UIWindowExport.SetAnchoredPosition(self:find("Sheet/Gifts"), 0, BUTTON + (hasBrought and FOR_PARTY or 0))
    UIWindowExport.SetHeight(self:find("Sheet"), LOW + (hasGifts and FOR_GIFTS or 0) + (hasBrought and FOR_PARTY or 0))
end

--- What the level has brought for the party. Tells whether it has.
function Won:showCollected()
    local hasBrought = LuaGamePlayExport.ConvertBdSuccessTask()
    self:show("Sheet/Collected", hasBrought)
    if not hasBrought then return false end
    local before, now = {}, {}
    LuaGamePlayExport.GetOldCollectData(before)
    LuaGamePlayExport.GetDqCollectData(now)
    collect.show(self, "Sheet/Collected", now)
    local bar = self:find("Sheet/Collected/Done")
    UITweenSliderExport.Reset(bar, FILLS, before.progress, now.progress)
    UITweenSliderExport.Play(bar, true, true)
    return true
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
    UIEffectExport.PlayByID(thing.view.id, TWINKLES, 0, true, "")
end

function Won:fly()
    for _, thing in ipairs(self.things) do
        if thing.kind then
            local copies = math.min(thing.count, MOST_COINS)
            local element = self:find(thing.kind == "Stars" and "Flights/Star" or "Flights/Coin")
            flights.send(element, thing.view:find("Icon"), self.purse:icon(thing.kind), copies, function(landed)
                self.purse:take(thing.kind, math.floor(thing.count * landed / copies) - math.floor(thing.count * (landed - 1) / copies))
            end)
        end
    end
    self:invite()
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
    for _, thing in ipairs(self.things) do UIEffectExport.ClearLoopEffect(thing.view.id) end
end

function Won:back()
    self:hurry()
    self:close()
    if SceneManagerExport.GetProcedureName() ~= "Garden" then loading.go("Garden") end
end

Won.clicks = {
    Touch = function(self) self:hurry() end,
    ["Sheet/Garden"] = Won.back,
    ["Sheet/Next"] = function(self)
        local next = GameLevelExport.GetReachedIndex()
        self:hurry()
        if next > GameLevelExport.GetLastLevelIndex() then
            self:close()
            return map:come()
        end
        self:giveWay(start, next)
    end,
}

local open, opening     -- shows what the level gives; and what does so at last
local before        -- what the player had when the level was decided; nil when he has not won

events.on("OnNotifyGameResult", function(result)
    before = result.Result and purses.owned() or nil
    if before then before.number, before.reached = level.current(), GameLevelExport.GetReachedIndex() end
end)

--- Takes the gift of the level, which comes with its star.
local function takeGift(id)
    local group, gifts, counts = level.gift(id), {}, {}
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
    if win.Stars > 0 or before.reached ~= GameLevelExport.GetReachedIndex() then win.gifts = takeGift(GameLevelExport.GetIDByIndex(win.number)) end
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
    opening = clock.after(GATHERED, open)
    LuaGamePlayExport.GameWaitToReturnHall()
end)

--- What was left of the board is gathered, or the player has no time for that.
events.on("OnBattleGathered", function() if open then open() end end)

return Won
