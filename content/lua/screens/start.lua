-- Before a level: what it asks for, and what the player takes with him. It also follows a lost one.
local clock = require "clock"
local comfort = require "comfort"
local events = require "events"
local host = require "host"
local layers = require "layers"
local level = require "level"
local loading = require "loading"
local packs = require "packs"
local panels = require "panels"
local popups = require "popups"
local purses = require "purses"
local rewards = require "rewards"
local streak = require "streak"
local texts = require "texts"

local BOOSTERS = {
    { name = "plane", item = 6, opens = 106, owned = "Avion" },
    { name = "bomb", item = 7, opens = 107, owned = "Bomb" },
    { name = "rainbow", item = 8, opens = 108, owned = "Rainbow" },
}

local SHEET_PARTS = { "Message", "Goals", "Gift", "Comfort", "Streak", "Boosters", "Play" }
local FORM = { top = 92, gap = 20, bottom = 76, beside = { Comfort = true, Streak = true, Boosters = true } }
local STREAK_GIFTS = {
    { picture = "plane", wins = 1 }, { picture = "line_v", wins = 1 }, { picture = "area", wins = 2 }, { picture = "rainbow", wins = 3 },
}

local PLENTY = 6        -- boosters, of all kinds: whoever has so many may well use some

local Start = panels.dialog { name = "LevelStart" }

--- Boosters that whoever has them for a day wouldn't leave at home.
local function free()
    local chosen = {}
    for _, booster in ipairs(BOOSTERS) do
        if LuaGamePlayExport.IsFreeToday(booster.item) and SystemUnlockExport.CheckOutLevelGuide(booster.opens) then chosen[booster.name] = 1 end
    end
    return chosen
end

--- Begins the level at once: the player has just said that they want to play it.
function Start.play(number) return level.play(number, free()) end

--- The player wants to play the level. What they have just found opens first.
function Start:come(number)
    local from = layers.front("back")
    rewards.whenTaken(function()
        if layers.front("back") == from then self:open(number) end      -- else they have gone on with what they got
    end)
end

--- @param missing How much was missing, when the player has just lost the level.
function Start:opened(number, missing)
    self.number, self.chosen, self.isLost = number, free(), missing ~= nil
    self.sound = missing and "Loss" or "Open"
    local info = level.info(number)
    self.purse:open()
    self:text("Sheet/Heading/Title", level.title(info))
    local message = missing and level.encourage("Missed", info, missing) or info.LevelModel == level.HIDDEN and "Level_Hidden"
    self:show("Sheet/Message", message ~= false)
    if message then self:text("Sheet/Message", message) end
    self:text("Sheet/Play/Label", missing and "Level_Again" or "Level_Play")
    level.showGoals(self, "Sheet/Goals", info)
    local offer = missing and comfort.afterDefeat()
    self:showComfort(offer)
    self:showGift(not offer and self:gift(info))     -- there is no room for both
    self:showStreak(info.LevelModel == level.NORMAL, missing ~= nil)
    self:showBoosters()
    host.stand(self, missing and "Process_Loss" or "Idle_head2")
end

function Start:fit() host.lay(self, SHEET_PARTS, FORM) end

--- The best of what the level gives who wins it now; nil or false for nothing.
function Start:gift(info)
    if info.LevelModel == level.HIDDEN then return level.hiddenGift(info.id) end
    return self.number == GameLevelExport.GetReachedIndex() and level.hasGift(info.id) and level.bestGift(info.id)
end

function Start:showGift(gift)
    self:show("Sheet/Gift", gift and true or false)
    if not gift then return end
    self:picture("Sheet/Gift/Item/Icon", LuaGamePlayExport.GetItemPicture(gift.item_id))
    self:text("Sheet/Gift/Item/Count", rewards.amount(gift.item_id, gift.count))
    self:text("Sheet/Gift/Words", texts.of("Level_Gift", { gift = rewards.phrase(gift.item_id, gift.count) }))
end

--- What is offered after the first defeat.
function Start:showComfort(pack)
    self:show("Sheet/Comfort", pack and true or false)
    if not pack then return end
    packs.show(self, "Sheet/Comfort/Crate", pack)
    self:text("Sheet/Comfort/Buy/Price/Amount", pack.Price)
end

--- What winning in a row brings into this level, or what was lost with the last one. Levels beside the road have no part in it.
function Start:showStreak(counts, isLost)
    local wins = LuaGamePlayExport.GetRepeatWinNum()
    local isShown = counts and streak.reaches(self.number) and wins > (isLost and 1 or 0)
    self:show("Sheet/Streak", isShown)
    if not isShown then return end
    if isLost then wins = 0 end
    self:text("Sheet/Streak/Words", isLost and streak.lost() or streak.words(wins))
    self:each("Sheet/Streak/Gifts/Gift", STREAK_GIFTS, function(view, gift)
        view:picture("Icon", gift.picture)
        UIImageExport.SetGrayEffectEnable(view:find("Icon"), gift.wins > wins)
        view:show("Check", gift.wins <= wins)
    end)
end

--- Why the player should take some, if there is a reason, as the end of a text's name.
function Start:advice(player)
    local count = 0
    for _, booster in ipairs(BOOSTERS) do
        local isCounted = SystemUnlockExport.CheckOutLevelGuide(booster.opens) and not LuaGamePlayExport.IsFreeToday(booster.item)
        count = count + (isCounted and player[booster.owned] or 0)
    end
    if count == 0 then return "", count end
    return self.isLost and "_Lost" or level.info(self.number).Diff > 0 and "_Hard" or count >= PLENTY and "_Plenty" or "", count
end

--- Those that nobody can have yet are left out.
function Start:showBoosters()
    local player = {}
    LuaGamePlayExport.GetPlayerData(player)
    local reason, all = self:advice(player)
    self:show("Sheet/Boosters", SystemUnlockExport.CheckOutLevelGuide(BOOSTERS[1].opens))
    self:text("Sheet/Boosters/Hint", texts.of("Level_Boosters" .. reason, { count = all }))
    self:each("Sheet/Boosters/All/Booster", BOOSTERS, function(choice, booster)
        local isOpen, count = SystemUnlockExport.CheckOutLevelGuide(booster.opens), player[booster.owned]
        local isFree = isOpen and LuaGamePlayExport.IsFreeToday(booster.item)
        local isChosen = self.chosen[booster.name] ~= nil
        choice:picture("Tile/Icon", LuaGamePlayExport.GetItemIcon(booster.item))
        UIImageExport.SetGrayEffectEnable(choice:find("Tile/Icon"), not isOpen or count == 0 and not isFree)
        choice:show("Halo", isChosen)
        choice:glint("Tile", reason ~= "" and isOpen and count > 0 and next(self.chosen) == nil)
        choice:show("Tile/Check", isChosen)
        choice:show("Tile/Lock", not isOpen)
        choice:show("Tile/Count", isOpen and not isChosen and not isFree)
        choice:text("Tile/Count/Number", count)
        choice:show("Opens", not isOpen or isFree)
        choice:text("Opens", isFree and texts.of("Booster_Day") or texts.of("Level_Name", { level = SystemUnlockExport.GetInsideUnlockLevelName(booster.opens) }))
        choice:listen("Tile", "OnClick", function() self:choose(booster, isOpen, isFree and 1 or count) end)
    end)
end

--- Takes a booster, or puts it back.
function Start:choose(booster, isOpen, count)
    if not isOpen then return popups.refuse(texts.of("Booster_Locked", { level = SystemUnlockExport.GetInsideUnlockLevelName(booster.opens) })) end
    if count == 0 then return popups.refuse(texts.of("Booster_None")) end
    self.chosen[booster.name] = not self.chosen[booster.name] and 1 or nil
    self:showBoosters()
    if self.chosen[booster.name] then self:text("Sheet/Boosters/Hint", LuaGamePlayExport.GetItemShortDes(booster.item)) end
end

function Start:loaded()
    self.purse = purses.of(self)
end

Start.clicks = {
    ["Sheet/Play"] = function(self) level.play(self.number, self.chosen) end,
    ["Sheet/Comfort/Buy"] = comfort.buy,
}

--- What was in it may be of use right away, as soon as the player has it.
events.on("BuyResult", function()
    clock.after(0, function()
        if not Start.isOpen then return end
        Start:showBoosters()
        Start:showComfort(nil)
        host.stand(Start, "Idle_head1")
    end)
end)

--- A tool that is new in the next level comes with a present.
function Start:arrived()
    if self.number == GameLevelExport.GetReachedIndex() then SystemUnlockExport.CheckSystemUnlockReward() end
end

--- Whoever does not want to play goes to the road.
function Start:back()
    self:close()
    loading.toGarden()
end

return Start
