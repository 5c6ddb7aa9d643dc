-- The workshop, in which two pieces of furniture become a finer one. The game moves them about on the board.
local clock = require "clock"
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

local finest = {}       -- those that have come home in this frame

--- What can't become any finer has flown home, where it waits to be placed. Several may land at once, and all are shown.
events.on("OnFinestMerged", function(item)
    if #finest == 0 then
        clock.after(0, function()
            rewards.showItems(finest, nil, "Merge_Finest")
            finest = {}
        end)
    end
    for _, known in ipairs(finest) do
        if known.item_id == item then
            known.count = known.count + 1
            return
        end
    end
    finest[#finest + 1] = { item_id = item, count = 1 }
end)

return Merge
