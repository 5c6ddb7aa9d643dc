-- The workshop, in which two pieces of furniture become a finer one. The game moves them about on the board.
local clock = require "clock"
local events = require "events"
local panels = require "panels"
local popups = require "popups"
local rewards = require "rewards"
local texts = require "texts"

local LARGE = 2.2       -- how much larger than others the finest things are shown
local TOGETHER = 0.5    -- seconds in which others may land
local UP = 50           -- how much higher, so that their names stand clear of the button

local Merge = panels.dialog { name = "Merge" }

Merge.clicks = {
    ["Sheet/Unpack"] = function(self)
        if MergeExport.IsFull(self.id) then popups.refuse("Merge_Full") else GameEventManagerExport.SendEvent("MeregeBagClick") end
    end,
    ["Sheet/All"] = function() GameEventManagerExport.SendEvent("MeregeOnceKeyClick") end,
}

events.on("OnOpenMergeSystem", function() Merge:open() end)

function Merge:opened()
    self:refresh()
    self:look(self:promising())
end

--- Something to look forward to: a piece that waits with its twin. Those of which there are few lie on the board, others may still be in the box.
function Merge:promising()
    local bag, found = {}, { count = math.huge }
    LuaGamePlayExport.GetHomeFurniture(bag)
    for _, thing in ipairs(bag.items) do
        if thing.nextLevelId ~= 0 and thing.count > 1 and thing.count < found.count then found = thing end
    end
    return found.id
end

--- Once the sheet is at rest, everything that is new flies out of the box.
function Merge:arrived()
    GameEventManagerExport.SendEvent("MeregeBagClick")
end

function Merge:closed() events.raise("MergeClosed") end

local info = {}

function Merge:refresh()
    MergeExport.GetInfo(self.id, info)
    self:text("Sheet/Name", info.name)
    self:text("Sheet/Unpack/Count", info.BagCount > 0 and "+" .. info.BagCount or "")
    self:enable("Sheet/Unpack", info.BagCount > 0)
    self:enable("Sheet/All", MergeExport.HasPairs())
    self:text("Sheet/Fame/Text", info.level)
    UISliderExport.SetValue(self:find("Sheet/Fame"), info.progress)
end

events.on("OnNotifyRefreshBagItems", function()
    if Merge.isOpen then Merge:refresh() end
end)

--- Shows a piece large, with all that can come of it. Without one the player reads what else can be done.
function Merge:look(item)
    self:show("Sheet/Piece", item ~= nil)
    self:text("Sheet/Tip", item and "" or "OnceMergeTip_Message")
    if not item then return end
    local finer, line = MergeExport.GetFiner(item), {}
    local becomes = finer
    while finer ~= 0 do
        line[#line + 1] = { picture = LuaGamePlayExport.GetItemIcon(finer), isKnown = finer == becomes or LuaGamePlayExport.HasHadFurniture(finer) }
        finer = MergeExport.GetFiner(finer)
    end
    self:picture("Sheet/Piece/Icon", LuaGamePlayExport.GetItemIcon(item))
    self:text("Sheet/Piece/Name", rewards.name(item, 1))
    self:text("Sheet/Piece/Text", becomes == 0 and "Merge_Finest" or texts.of("Merge_Next", { name = rewards.name(becomes, 1) }))
    self:each("Sheet/Piece/Line/Step", line, function(step, thing)
        step:show("Icon", thing.isKnown)
        step:show("Shadow", not thing.isKnown)
        step:picture(thing.isKnown and "Icon" or "Shadow", thing.picture)
    end)
    UITweenScaleExport.Play(self:find("Sheet/Piece/Icon"), true, true)
end

events.on("OnFurnitureTouched", function(item) Merge:look(item) end)

local finest = {}       -- what has landed, and is still to be shown
local showing

--- What can't become any finer has flown home, where it waits to be placed. By itself it is seen large; what lands together is shown together.
events.on("OnFinestMerged", function(item)
    local thing = rewards.of(item, 1)
    thing.isFeast = MergeExport.IsMasterpiece(item)
    table.insert(finest, thing.isFeast and 1 or #finest + 1, thing)
    clock.cancel(showing)
    showing = clock.after(TOGETHER, function()
        local first, title = finest[1], finest[1].isFeast and "Merge_Masterpiece" or "Merge_Finest"
        if #finest == 1 then first.size, first.y, first.isFeast, first.isFurniture = LARGE, UP, true, false end
        rewards.show(finest, nil, title)
        finest = {}
    end)
end)

return Merge
