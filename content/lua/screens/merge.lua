-- The workshop, in which two pieces of furniture become a finer one. The game moves them about on the board.
local events = require "events"
local panels = require "panels"
local rewards = require "rewards"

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
    self:text("Sheet/Fame/Text", info.level)
    UISliderExport.SetValue(self:find("Sheet/Fame"), info.progress)
end

events.on("OnNotifyRefreshBagItems", function()
    if Merge.isOpen then Merge:refresh() end
end)

--- What can't become any finer has flown home, where it waits to be placed. Several may land at once: each has its own moment.
events.on("OnFinestMerged", function(item) rewards.showItems({ { item_id = item, count = 1 } }, nil, "Merge_Finest") end)

return Merge
