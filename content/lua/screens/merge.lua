-- The workshop, in which two pieces of furniture become a finer one. The game moves them about on the board; the bench shows what can be made, and then what has been.
local events = require "events"
local panels = require "panels"
local rewards = require "rewards"
local texts = require "texts"

local ROOM_ON_BENCH = 5
local ALPHA_OF_MISSING = 0.3

local Merge = panels.dialog { name = "Merge" }

Merge.clicks = {
    ["Sheet/Actions/All"] = function() GameEventManagerExport.SendEvent("MeregeOnceKeyClick") end,
    ["Sheet/Actions/Place"] = function(self)
        self:close()
        events.raise("FurnitureWanted")
    end,
}

events.on("OnOpenMergeSystem", function() Merge:open() end)

function Merge:opened()
    local recipe = {}
    MergeExport.GetRecipe(recipe)
    self:count()
    self:show("Sheet/Actions/Place", false)
    self:use(recipe.part and "Recipe")
    if not recipe.part then return self:text("Sheet/Bench/Words", "Merge_Nothing") end
    self:text("Sheet/Bench/Words", texts.of("Merge_Recipe", { name = rewards.name(recipe.finer, 1) }))
    for place, item in pairs { One = recipe.part, Other = recipe.part, Finer = recipe.finer } do
        self:picture("Sheet/Bench/Recipe/" .. place, LuaGamePlayExport.GetItemIcon(item))
    end
    UIImageExport.SetImageColor(self:find("Sheet/Bench/Recipe/Other"), 1, 1, 1, recipe.isPair and 1 or ALPHA_OF_MISSING)
end

--- Furniture flies out of the box, as much as there is room for.
function Merge:arrived() GameEventManagerExport.SendEvent("MeregeBagClick") end

function Merge:closed() events.raise("MergeClosed") end

--- The bench shows one of its parts, or none.
function Merge:use(part)
    for _, other in ipairs { "Recipe", "Made" } do self:show("Sheet/Bench/" .. other, other == part) end
end

--- How many pieces are still in the box.
function Merge:count()
    local info = {}
    MergeExport.GetInfo(self.id, info)
    self:text("Sheet/Actions/Box/Count", info.BagCount > 0 and "+" .. info.BagCount or "")
end

--- A pair has made room on the board, or the server has told what the player really has.
events.on("OnNotifyRefreshBagItems", function()
    if not Merge.isOpen then return end
    Merge:count()
    Merge:arrived()
end)

events.on("OnFurnitureMade", function(made, canPlace)
    Merge:use("Made")
    Merge:show("Sheet/Actions/Place", canPlace)
    Merge:text("Sheet/Bench/Words", #made == 1 and texts.of("Merge_Made", { name = rewards.name(made[1], 1) }) or "Merge_Made_Several")
    Merge:each("Sheet/Bench/Made/Things/Thing", { table.unpack(made, 1, ROOM_ON_BENCH) }, function(thing, item)
        thing:picture("Icon", LuaGamePlayExport.GetItemIcon(item))
        UITweenScaleExport.Play(thing:find("Icon"), true, true)
    end)
end)

return Merge
