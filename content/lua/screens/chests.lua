-- The player's treasure chests: what may be in each kind, and opening them. The server draws what is.
local activities = require "activities"
local events = require "events"
local panels = require "panels"
local popups = require "popups"
local rewards = require "rewards"
local texts = require "texts"

local KINDS = { { id = 601, picture = "chest_wood" }, { id = 602, picture = "chest_silver" }, { id = 603, picture = "chest_gold" } }

local Chests = panels.dialog { name = "Chests" }

local isOpening = false     -- one at a time, until the player has seen what was in it

local function owned(kind) return LuaGamePlayExport.GetItemsCountWithID(kind.id) end

local function best()
    for i = #KINDS, 1, -1 do
        if owned(KINDS[i]) > 0 then return KINDS[i] end
    end
end

function Chests:opened()
    self:choose(best() or KINDS[1])
end

function Chests:choose(chosen)
    self.chosen = chosen
    self:each("Sheet/Shelf/Chest", KINDS, function(view, kind)
        local count = owned(kind)
        view:picture("Picture", kind.picture)
        UIImageExport.SetGrayEffectEnable(view:find("Picture"), count == 0)
        view:show("Halo", kind == chosen)
        view:show("Count", count > 0)
        view:text("Count/Number", count)
        view:listen("", "OnClick", function() self:choose(kind) end)
    end)
    local info = {}
    LuaGamePlayExport.GetQmItemInfo(chosen.id, info)
    self:text("Sheet/Name", info.Name)
    self:text("Sheet/Words", owned(chosen) > 0 and info.Des or "Chest_None")
    self:showContents()
    self:enable("Sheet/Open", owned(chosen) > 0)
    self:glint("Sheet/Open", owned(chosen) > 0)
end

--- What may be in it, the most precious things last: the colour of their tiles tells how precious they are.
function Chests:showContents()
    local levels, things = {}, {}
    TreasureChestExport.GetChestReward(self.chosen.id, levels)
    for level, list in ipairs(levels) do
        for _, thing in ipairs(list) do things[#things + 1] = { level = level, id = thing.id, min = math.max(thing.min, 1), max = thing.max } end
    end
    self:each("Sheet/Contents/All/Thing", things, function(tile, thing)
        tile:picture("", "furniture_rank" .. math.min(thing.level, 3))
        tile:picture("Icon", LuaGamePlayExport.GetItemIcon(thing.id))
        tile:text("Count", thing.max == 1 and "" or thing.min == thing.max and thing.max or thing.min .. "-" .. thing.max)
        tile:listen("", "OnClick", function()
            local info = {}
            LuaGamePlayExport.GetQmItemInfo(thing.id, info)
            popups.tip(tile.id, info.Name)
        end)
    end)
end

Chests.clicks = { ["Sheet/Open"] = function(self)
    if isOpening or owned(self.chosen) == 0 then return end
    isOpening = true
    TreasureChestExport.OpenTreasureChestReq(self.chosen.id)
end }

events.on("TreasureChestRsp", function(things)
    if #things == 0 then
        isOpening = false
        return popups.refuse(texts.of("Chest_Stuck"))
    end
    local items = {}
    for i, thing in ipairs(things) do items[i] = { item_id = thing.id, count = thing.num } end
    rewards.showItems(items, function()
        isOpening = false
        GameEventQueueManagerExport.SetBlock(false)
        activities.update()
        if not Chests.isOpen then return end
        if best() then Chests:choose(owned(Chests.chosen) > 0 and Chests.chosen or best()) else Chests:close() end
    end, "Chest_Title", Chests.chosen.picture)
end)

--- The server has told which chests there are.
events.on("OpenTreasureChestPanel", function() Chests:open() end)

--- One has come, from wherever that may be.
events.on("OnNotifyGameItemCountChanged", function(_, item)
    if item >= KINDS[1].id and item <= KINDS[#KINDS].id then activities.update() end
end)

activities.add(activities.CHESTS, { open = LuaGamePlayExport.ReqTreasureChest, isThere = function() return best() ~= nil end, hasNews = function() return true end })

return Chests
