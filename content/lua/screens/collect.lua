-- The party: won levels bring pieces for it, stage after stage. Each stage pays, and adds something to the garden table.
local activities = require "activities"
local guests = require "guests"
local level = require "level"
local map = require "map"
local panels = require "panels"
local purses = require "purses"
local rewards = require "rewards"
local start = require "start"
local texts = require "texts"

local PIECE_PICTURES = {
    [50001] = "red", [50002] = "yellow", [50003] = "blue", [50004] = "green", [50005] = "pink",
    [50101] = "area", [50103] = "rainbow", [50104] = "plane", [50106] = "line_v", [50107] = "line_h",
}
local PARTY_THINGS = 20 -- stages after them fill up what was used
local LATER_GIFTS = 4
local COINS_ITEM = 1
local SECONDS_TO_FILL = 1.2
local GUESTS = { Olive = false, Clover = false, Willow = false, Bruno = false, Basil = false, Hazel = false, Finn = guests.WHOLE, Iris = guests.WHOLE } -- the last two stand before the table

local collect = {}
local Collect = panels.dialog { name = "Collect" }

--- Whether there is a stage to fill: the row after the last one wants nothing.
local function isOn() return LuaGamePlayExport.CollectActiveOpen() and LuaGamePlayExport.GetFinishCollectFailNumber() > 0 end

local function canTake() return isOn() and LuaGamePlayExport.CanGetCollectAward() end

--- See LuaGamePlayExport.GetAllCollectDate.
local function stages()
    local all = {}
    LuaGamePlayExport.GetAllCollectDate(all)
    return all
end

--- "3/6". What a level has brought too much isn't told.
local function progress()
    local needs = LuaGamePlayExport.GetFinishCollectFailNumber()
    return math.min(LuaGamePlayExport.GetFinishCollectDqNumber(), needs) .. "/" .. needs
end

--- Shows the stage's piece, how many of it are there, and the gift. Returns what LuaGamePlayExport.GetDqCollectData tells.
--- @param before How full the bar was, from 0 to 1, if it grows from there.
local function show(panel, path, before)
    local stage, bar = {}, panel:find(path .. "/Done")
    LuaGamePlayExport.GetDqCollectData(stage)
    panel:picture(path .. "/Piece", PIECE_PICTURES[stage.CollectToolIcon])
    panel:text(path .. "/Done/Text", progress())
    panel:picture(path .. "/Gift/Icon", stage.CollectAwardIcon)
    panel:text(path .. "/Gift/Count", rewards.amount(stage.AwardItem, stage.AwardCount))
    UITweenSliderExport.Reset(bar, SECONDS_TO_FILL, before or stage.progress, stage.progress)
    UITweenSliderExport.Play(bar, true, true)
    return stage
end

--- Shows what the level that was just won has brought for the party. Tells whether it has.
function collect.showWon(panel, path)
    if not LuaGamePlayExport.ConvertBdSuccessTask() or not isOn() then return false end
    local before = {}
    LuaGamePlayExport.GetOldCollectData(before)
    show(panel, path, before.progress)
    return true
end

--- What so many of a piece are called: "strawberries".
function collect.name(piece, count)
    return texts.of((count == 1 and "Piece_" or "Piece_Several_") .. PIECE_PICTURES[piece])
end

function Collect:loaded() self.purse = purses.of(self) end

function Collect:opened()
    self.purse:open()
    for guest, place in pairs(GUESTS) do guests.pose(self:find("Sheet/Party/" .. guest), guest, "Idle", place) end
    self:refresh()
end

function Collect:closed() guests.leave() end

function Collect:refresh()
    local all = stages()
    self.stage = show(self, "Sheet/Stage/Now")
    self:text("Sheet/Stage/Now/Name", all.DqCollectMessage)
    local next = all.finishTaskNumber + 1
    local later = { table.unpack(all.items, next + 1, math.min(next + LATER_GIFTS, #all.items - 1)) }     -- the last one only ends it
    self:lay(next)
    self:show("Sheet/Stage/Later", #later > 0)
    self:each("Sheet/Stage/Later/Gift", later, function(view, stage)
        view:picture("Icon", stage.icon)
        view:text("Count", rewards.amount(stage.AwardItem, stage.AwardCount))
    end)
    self:text("Sheet/Stage/Take/Label", canTake() and "Collect_Take" or level.areAllWon() and "Hall_Levels" or "Level_Play")
    self:glint("Sheet/Stage/Take", canTake())
end

--- What stages have brought is there. Of all else one sees the shape, and of what comes next as much as levels have won.
function Collect:lay(next)
    for number = 1, PARTY_THINGS do
        local thing = "Sheet/Party/Thing" .. number
        local shade = number < next and UIImageExport.DisableOneSingleColor or UIImageExport.EnableOneSingleColor
        shade(self:find(thing))
        self:show(thing .. "/Won", number == next)
        if number == next then
            self:picture(thing .. "/Won", "party/part_" .. number)
            UIImageExport.SetFillAmount(self:find(thing .. "/Won"), self.stage.progress)
        end
    end
end

--- Takes the gift, or goes where more pieces are.
Collect.clicks = { ["Sheet/Stage/Take"] = function(self)
    if canTake() then return self:take() end
    if not level.areAllWon() then return self:giveWay(start, level.next()) end
    self:close()
    map:come()
end }

--- The gift is the player's before it is shown.
function Collect:take()
    local gift = { item_id = self.stage.AwardItem, count = self.stage.AwardCount }
    local coins = gift.item_id == COINS_ITEM and gift.count or 0
    LuaGamePlayExport.GetCollectAward()
    self.purse:open { Coins = coins }
    rewards.showItems({ gift }, function()
        if not self.isOpen then return end
        if coins > 0 then self.purse:take("Coins", coins) end
        if isOn() then self:refresh() else self:close() end
    end, texts.of("Collect_Gift"))
    activities.update()
end

activities.add(activities.COLLECTING, {
    open = function() Collect:open() end,
    isThere = isOn,
    hasNews = canTake,
    calls = function() return canTake() and "stage " .. stages().finishTaskNumber end,
    progress = progress,
})

return collect
