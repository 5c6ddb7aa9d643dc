-- The player's treasure chests: what may be in each kind, and opening them. The server draws what is.
local activities = require "activities"
local events = require "events"
local grids = require "grids"
local loading = require "loading"
local panels = require "panels"
local popups = require "popups"
local rewards = require "rewards"
local texts = require "texts"

local KINDS = { { id = 601, picture = "chest_wood" }, { id = 602, picture = "chest_silver" }, { id = 603, picture = "chest_gold" } }
local THING_STEP, LARGEST_THING = { 142, 144 }, 1.4

local Chests = panels.dialog { name = "Chests" }

local opened        -- the kind of the one that is being opened, until the player has seen what was in it

local function owned(kind) return LuaGamePlayExport.GetItemsCountWithID(kind.id) end

local function best()
    for i = #KINDS, 1, -1 do
        if owned(KINDS[i]) > 0 then return KINDS[i] end
    end
end

function Chests:opened() self:choose(best() or KINDS[1]) end

function Chests:choose(chosen)
    self.chosen = chosen
    self:each("Sheet/Shelf/Chest", KINDS, function(view, kind)
        view:picture("Picture", kind.picture)
        UIImageExport.SetGrayEffectEnable(view:find("Picture"), owned(kind) == 0)
        view:show("Halo", kind == chosen)
        view:show("Count", owned(kind) > 0)
        view:text("Count/Number", owned(kind))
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

--- What each such chest holds, and of what it holds one, the most precious last: the colour of the tiles tells how precious they are.
function Chests:showContents()
    local levels, always, one = {}, {}, {}
    TreasureChestExport.GetChestReward(self.chosen.id, levels)
    for level, things in ipairs(levels) do
        for _, thing in ipairs(things) do
            thing.level = level
            table.insert(thing.min > 0 and always or one, thing)
        end
    end
    local function show(tile, thing)
        tile:picture("", "furniture_rank" .. math.min(thing.level, 3))
        tile:picture("Icon", LuaGamePlayExport.GetItemIcon(thing.id))
        tile:text("Count", thing.max == 1 and "" or thing.min > 0 and thing.min < thing.max and thing.min .. "–" .. thing.max or thing.max)
        tile:listen("", "OnClick", function() popups.tip(tile.id, rewards.name(thing.id, 1)) end)
    end
    self:each("Sheet/Contents/Always/Thing", always, show)
    grids.fill(self, "Sheet/Contents/One", one, THING_STEP, LARGEST_THING, show)
end

Chests.clicks = { ["Sheet/Open"] = function(self)
    if opened or owned(self.chosen) == 0 then return end
    opened = self.chosen
    TreasureChestExport.OpenTreasureChestReq(opened.id)
end }

--- How precious something is. Furniture outlasts all else.
local function worth(thing) return LuaGamePlayExport.IsFurniture(thing.id) and thing.level or 0 end

local function finish()
    opened = nil
    GameEventQueueManagerExport.SetBlock(false)
    activities.update()
    if not Chests.isOpen then return end
    if best() then Chests:choose(owned(Chests.chosen) > 0 and Chests.chosen or best()) else Chests:close() end
end

--- The best comes last.
events.on("TreasureChestRsp", function(things)
    if #things == 0 then
        finish()
        return popups.refuse(texts.of("Chest_Stuck"))
    end
    local items = {}
    table.sort(things, function(a, b) return worth(a) < worth(b) end)
    for i, thing in ipairs(things) do items[i] = { item_id = thing.id, count = thing.num } end
    rewards.showItems(items, finish, texts.of("Chest_Title"), opened.picture)
end)

--- The server has told which chests there are. The player may have gone on meanwhile.
events.on("OpenTreasureChestPanel", function()
    if not loading.isCovering() and SceneManagerExport.GetProcedureName() == "Garden" then Chests:open() end
end)

--- One has come, from wherever that may be.
events.on("OnNotifyGameItemCountChanged", function(_, item)
    if item >= KINDS[1].id and item <= KINDS[#KINDS].id then activities.update() end
end)

activities.add(activities.CHESTS, { open = LuaGamePlayExport.ReqTreasureChest, isThere = function() return best() ~= nil end, hasNews = function() return best() ~= nil end })

return Chests
