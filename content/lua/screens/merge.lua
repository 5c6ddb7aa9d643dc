-- The workshop, in which two pieces of furniture become a finer one. The game moves them about on the board.
local clock = require "clock"
local events = require "events"
local panels = require "panels"
local rewards = require "rewards"
local texts = require "texts"

local TOGETHER = 0.5    -- seconds in which others may land

local function tell(event)
    return function() GameEventManagerExport.SendEvent(event) end
end

local Merge = panels.dialog { name = "Merge" }

Merge.clicks = {
    ["Sheet/Unpack"] = tell "MeregeBagClick",
    ["Sheet/All"] = tell "MeregeOnceKeyClick",
}

events.on("OnOpenMergeSystem", function() Merge:open() end)

function Merge:opened()
    self:refresh()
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
    self:show("Sheet/Next/Icon", false)
    self:text("Sheet/Next/Text", MergeExport.HasPairs() and "" or "OnceMergeTip_Message")
    self:text("Sheet/Fame/Text", info.level)
    UISliderExport.SetValue(self:find("Sheet/Fame"), info.progress)
end

events.on("OnNotifyRefreshBagItems", function()
    if Merge.isOpen then Merge:refresh() end
end)

events.on("OnFurnitureTouched", function(finer)
    Merge:show("Sheet/Next/Icon", true)
    Merge:picture("Sheet/Next/Icon", LuaGamePlayExport.GetItemIcon(finer))
    Merge:text("Sheet/Next/Text", texts.of("Merge_Next", { name = rewards.name(finer, 1) }))
end)

local finest = {}       -- what has landed, and is still to be shown
local showing

--- What can't become any finer has flown home, where it waits to be placed. What lands together is shown together. A masterpiece is a feast.
events.on("OnFinestMerged", function(item)
    local thing = rewards.of(item, 1)
    thing.isFeast = MergeExport.IsMasterpiece(item)
    table.insert(finest, thing.isFeast and 1 or #finest + 1, thing)
    clock.cancel(showing)
    showing = clock.after(TOGETHER, function()
        rewards.show(finest, nil, finest[1].isFeast and "Merge_Masterpiece" or "Merge_Finest")
        finest = {}
    end)
end)

return Merge
