-- Presents that nobody asks for: some of a new tool before the first level with it, and what was still on its way when the game ended.
local activities = require "activities"
local events = require "events"
local host = require "host"
local panels = require "panels"
local purses = require "purses"
local rewards = require "rewards"
local texts = require "texts"

local NewTool = panels.dialog { name = "NewTool", sound = "Reward" }

function NewTool:loaded()
    self.purse = purses.of(self)
end

--- @param gift What comes with the tool: item_id and count.
function NewTool:opened(gift)
    local item = {}
    LuaGamePlayExport.GetQmItemInfo(gift.item_id, item)
    self.purse:open()
    self:text("Sheet/Heading/Title", item.Name)
    self:picture("Sheet/Item/Icon", LuaGamePlayExport.GetItemIcon(gift.item_id))
    self:text("Sheet/Item/Count", gift.count)
    self:text("Sheet/Words", item.Des)
    host.stand(self, "Process_win")
end

NewTool.clicks = { ["Sheet/Thanks"] = function(self) self:close() end }

--- It is the player's before he sees it: whoever leaves now has lost nothing.
events.on("OnShowClaimInsideItem", function(part, group)
    local gifts = {}
    SystemUnlockExport.AddSystemUnlock(part)
    LuaRewardExport.GetRewardGroupInfo(group, gifts)
    NewTool:open(gifts[1])
end)

events.on("OnParcelsArrived", function(things)
    if #things > 0 then activities.present(function() rewards.showItems(things, nil, texts.of("Parcel_Title")) end) end
end)
