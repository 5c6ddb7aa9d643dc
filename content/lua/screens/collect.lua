-- The party: won levels bring pieces for it, stage after stage, and each stage pays.
local activities = require "activities"
local clock = require "clock"
local guests = require "guests"
local host = require "host"
local level = require "level"
local map = require "map"
local panels = require "panels"
local purses = require "purses"
local rewards = require "rewards"
local start = require "start"
local story = require "story"
local texts = require "texts"

local PICTURES = {      -- of the pieces that stages want
    [50001] = "red", [50002] = "yellow", [50003] = "blue", [50004] = "green", [50005] = "pink",
    [50101] = "area", [50103] = "rainbow", [50104] = "plane", [50106] = "line_v", [50107] = "line_h",
}

local COINS = 1         -- their item
local NEXT = 2          -- presents of later stages that are shown before the last one, which is large
local SHEET, CARD = 1510, 220       -- heights of the whole sheet, and of the card that it lacks when the party is over
local BELOW_GUEST = -748        -- where the first card lies
local ARRIVES = 10001      -- in tables/CommonEffectConfig.txt
local FIRST, FOLLOWS = 0.6, 0.5     -- seconds until something new appears on the table, and until the next
local SEEN = "Party_Seen"           -- a note of the player's: how many stages' things they have seen there

--- How many there are of a gift: a single thing needs no number.
local function amount(text) return text == "x1" and "" or (text:gsub("^x", "")) end

local collect = {}
local Collect = panels.dialog { name = "Collect" }

--- All stages in their order, and how many of them are over: see LuaGamePlayExport.GetAllCollectDate. None for a player who has come to
--- one that only a newer version of the game knows.
local function stages()
    local all = { items = {}, finishTaskNumber = 0 }
    LuaGamePlayExport.GetAllCollectDate(all)
    table.remove(all.items)     -- the last one only ends it
    return all.items, math.min(all.finishTaskNumber, #all.items), all.DqCollectMessage
end

local function seen() return tonumber(PlayerNotesExport.Get(SEEN, "0")) end

--- Whether something stands on the table that the player hasn't seen there.
local function isNew()
    local _, finished = stages()
    return finished > seen()
end

--- Whether the present of a stage waits; after the last one nothing does.
local function canTake() return LuaGamePlayExport.CollectActiveOpen() and LuaGamePlayExport.CanGetCollectAward() end

local function hasNews() return isNew() or canTake() end

--- What the party gets next: "Olive's cake".
function collect.wish()
    local _, finished = stages()
    return texts.of("Party_" .. finished + 1)
end

--- Shows a piece, how many the player has, and what they are for. The description is that of LuaGamePlayExport.GetDqCollectData.
function collect.show(panel, path, stage)
    panel:picture(path .. "/Piece", PICTURES[stage.CollectToolIcon])
    panel:text(path .. "/Done/Text", stage.progress < 1 and stage.progressText or texts.of("Collect_Full"))
    panel:picture(path .. "/Gift/Icon", stage.CollectAwardIcon)
    panel:text(path .. "/Gift/Count", amount(stage.AwardNumber))
end

--- Shows on an "interface/Wish" of the panel what the party gets next, and how much of it is there; nothing when it is over.
function collect.showWish(panel, path)
    local isOn, stage = LuaGamePlayExport.CollectActiveOpen(), {}
    panel:show(path, isOn)
    if not isOn then return end
    LuaGamePlayExport.GetDqCollectData(stage)
    panel:picture(path .. "/Sign", PICTURES[stage.CollectToolIcon])
    panel:text(path .. "/Stars", stage.progressText)
    panel:text(path .. "/Name", collect.wish())
    panel:text(path .. "/News", "")
end

--- Opens the party.
function collect.come() Collect:open() end

--- Takes what the full stage pays, and begins the next one. Returns item_id and count.
function collect.take()
    local stage = {}
    LuaGamePlayExport.GetDqCollectData(stage)
    LuaGamePlayExport.GetCollectAward()
    LuaGamePlayExport.GetAwardPassedID()
    LuaGamePlayExport.SetAwardPassedIDOnNotReset(0)
    LuaGamePlayExport.ResetCollectAwardLastNumber()
    activities.update()
    return { item_id = stage.AwardItem, count = stage.AwardCount }
end

--- What so many of a piece are called: "strawberries".
function collect.name(piece, count)
    return texts.of((count == 1 and "Piece_" or "Piece_Several_") .. PICTURES[piece])
end

function Collect:loaded() self.purse = purses.of(self) end

function Collect:opened()
    self.purse:open()
    self:refresh()
end

function Collect:refresh()
    local all, finished, message = stages()
    local isOver = finished == #all
    self.now = {}
    LuaGamePlayExport.GetDqCollectData(self.now)
    self:invite(message .. (not isOver and self.now.progress >= 0.5 and "_Half" or ""))
    collect.show(self, "Sheet/Now", self.now)
    if self.now.AwardItem then self:text("Sheet/Now/Prize", texts.of("Collect_Prize", { gift = rewards.phrase(self.now.AwardItem, self.now.AwardCount) })) end
    UISliderExport.SetValue(self:find("Sheet/Now/Done"), self.now.progress)
    self:show("Sheet/Now", not isOver)
    self:promise(all, finished)
    UIWindowExport.SetAnchoredPosition(self:find("Sheet/Later"), 0, BELOW_GUEST - (isOver and 0 or CARD))
    self:lay(#all, finished)
    self:text("Sheet/Take/Label", canTake() and "Collect_Take" or level.areAllWon() and "Hall_Levels" or "Level_Play")
    self:glint("Sheet/Take", canTake())
    UIWindowExport.SetHeight(self:find("Sheet"), SHEET - (isOver and CARD or 0))
    host.stand(self, "Idle_head2")
end

--- Somebody comes to the table. They speak when all that is new lies there.
function Collect:invite(line)
    local who, words = story.said(line)
    self.guest = who
    self:text("Sheet/Guest/Name", who)
    UITweenAlphaExport.ResetToBeginning(self:find("Sheet/Guest"))
    guests.bring(self, "Sheet/Guest", who, words)
end

function Collect:speak()
    UITweenAlphaExport.Play(self:find("Sheet/Guest"), true, true)
    guests.speak(self, "Sheet/Guest", self.guest)
end

--- What the next stages pay, and large what crowns the party.
function Collect:promise(all, finished)
    local left, last = #all - finished, all[#all]
    local first = left > 0 and finished + 2 or #all - NEXT
    local gifts = { table.unpack(all, first, math.min(first + NEXT, #all) - 1) }
    self:each("Sheet/Later/Gifts/Gift", gifts, function(view, stage)
        view:picture("Item/Icon", stage.icon)
        view:text("Item/Count", amount(stage.awardNumber))
        view:text("Name", rewards.name(stage.AwardItem, stage.AwardCount))
    end)
    self:show("Sheet/Later/Last", #gifts == 0)
    local gift = rewards.phrase(last.AwardItem, last.AwardCount)
    self:picture("Sheet/Later/Crown/Icon", last.icon)
    self:text("Sheet/Later/Crown/Name", left > 1 and texts.of("Collect_Left", { left = left, gift = gift }) or gift)
end

--- What levels have won for the party stands on the table and around it, and of what comes next one sees the shape.
function Collect:lay(count, finished)
    local known = math.min(seen(), finished)
    for stage = 1, count do
        local thing = self:find("Sheet/Party/Part" .. stage)
        local shade = stage <= known and UIImageExport.DisableOneSingleColor or UIImageExport.EnableOneSingleColor
        shade(thing)
        self:show("Sheet/Party/Part" .. stage, stage <= finished + 1)
    end
    PlayerNotesExport.Set(SEEN, tostring(finished))
    clock.cancel(self.laying)
    self.laying = clock.after(FIRST, function() self:bring(known + 1, finished) end)
end

--- Lets one new thing after another appear.
function Collect:bring(stage, last)
    if stage > last then
        self:speak()
        return activities.update()
    end
    local thing = self:find("Sheet/Party/Part" .. stage)
    UIImageExport.DisableOneSingleColor(thing)
    UITweenScaleExport.Play(thing, true, true)
    UIEffectExport.PlayByID(thing, ARRIVES, 0, false, "")
    SoundEngineAudioServiceExport.Play("Collect")
    self.laying = clock.after(FOLLOWS, function() self:bring(stage + 1, last) end)
end

function Collect:closed()
    clock.cancel(self.laying)
    guests.leave()
end

--- Takes the gift, or goes where more pieces are.
Collect.clicks = { ["Sheet/Take"] = function(self)
    if not canTake() then
        if not level.areAllWon() then return self:giveWay(start, level.next()) end
        self:close()
        return map:come()
    end
    local gift = collect.take()
    local coins = gift.item_id == COINS and gift.count or 0
    self.purse:open { Coins = coins }
    rewards.showItems({ gift }, function()
        if coins > 0 then self.purse:take("Coins", coins) end
        self:refresh()
    end, texts.of("Collect_Gift"))
end }

activities.add(activities.COLLECTING, {
    open = collect.come,
    isThere = function()
        local all, finished = stages()
        return #all > 0 and (LuaGamePlayExport.CollectActiveOpen() or finished == #all)     -- what has been won stays there to be looked at
    end,
    hasNews = hasNews,
    calls = hasNews,
})

return collect
