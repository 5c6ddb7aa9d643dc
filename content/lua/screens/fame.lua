-- How well known the player's home is: the panel, and what people bring for each new level.
local activities = require "activities"
local clock = require "clock"
local events = require "events"
local panels = require "panels"
local texts = require "texts"

local SOON = 0.4        -- seconds in which the cover goes and the buttons take their places

local Fame = panels.dialog { name = "Fame" }
local Tip = panels.notice { name = "FameTip", sound = "Whoosh" }

function Fame:loaded()
    self.list = self:list("Sheet/List", function(row, level)
        row:text("Badge/Level", level.level)
        row:text("About/Name", level.name)
        row:text("About/Words", level.name2)
        row:show("Gift", #level.icon > 0)
        row:show("Gift/Check", level.state)
        if #level.icon > 0 then row:picture("Gift/Icon", level.icon[1].icon) end
        UIWindowExport.SetGroupAlpha(row.id, level.state and 0.6 or 1)
    end)
end

--- The place of the lowest level that is not reached yet: the highest stand first.
local function nextOf(levels)
    for place, level in ipairs(levels) do
        if level.state then return math.max(place - 1, 1) end
    end
    return #levels
end

function Fame:opened()
    local fame = {}
    PopularityExport.GetPopularityPanelData(fame)
    self:text("Sheet/Name", fame.userName)
    self:text("Sheet/Fans/Level", fame.levelText)
    self:text("Sheet/Done/Text", fame.nextValue)
    UISliderExport.SetValue(self:find("Sheet/Done"), fame.progress)
    self:text("Sheet/Next", fame.nextLV < 0 and "Fame_Last" or texts.of("Fame_Next", { fans = fame.nextLV }))
    self.list:show(fame.popularityItem)
    EasyListViewExport.ScrollToIndex(self.list.id, nextOf(fame.popularityItem) - 1)
    PopularityExport.InitMakeUpBase(self:find("Sheet/Frame/Portrait"))
end

function Fame:gone() PopularityExport.RelasePopularityMakeupBase() end

events.on("OnOpenPopularity", function() Fame:open() end)

--- The first fans come with the first level. Furniture makes the home known, too.
local function isKnown()
    local player = {}
    LuaGamePlayExport.GetPlayerData(player)
    return (player.FansCount or 0) > 0 or PopularityExport.GetCurLevel() > 1
end

activities.add(activities.FAME, { open = PopularityExport.OpenPopularityPanel, isThere = isKnown })

--- What levels have won flies to the fame's button, and the server tells what that brings.
events.on("HallUpAniFansCollect", function(fans)
    PopularityExport.OnFansChanged()
    clock.after(SOON, function() UILabelTipsExport.ShowPopuitemTips(fans, 0, 0, 0) end)
end)

-- New levels, one after the other

function Tip:opened(gift)
    self:text("Tip/Heading/Title", texts.of("Home_Famous", { level = gift.level }))
    self:each("Tip/Items/Item", gift.items, function(view, item)
        view:picture("Icon", item.icon)
        view:text("Count", item.num > 1 and item.num or "")
        PopularityExport.SetPopulevelItemData(view.id, item.itemid)
    end)
    PopularityExport.PlayerAnimation(self:find("Tip"))
    SoundEngineAudioServiceExport.Play("Reward")
end

events.on("OnShowPopuItemLevelTips", function(gift) Tip:open(gift) end)
events.on("OnShowPopuItemLevelTipsHide", function() Tip:close() end)

return Fame
