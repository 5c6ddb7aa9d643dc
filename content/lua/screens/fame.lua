-- How well known the player's home is: the panel, and what people bring for each new level.
local activities = require "activities"
local clock = require "clock"
local events = require "events"
local layers = require "layers"
local loading = require "loading"
local panels = require "panels"
local rewards = require "rewards"
local texts = require "texts"

local SOON = 0.4        -- seconds in which the player sees where he is
local SIZE = 1.6        -- of a present, as of other things that come alone
local FREE = { Hall = true, Home = true, Furnish = true }       -- panels of places in which a present may appear

local Fame = panels.dialog { name = "Fame" }
local Tip = panels.dialog { name = "FameTip", sound = "Whoosh", back = function(self) self:take() end }

function Fame:loaded()
    self.list = self:list("Sheet/List", function(row, level)
        row:text("Badge/Level", level.level)
        row:text("About/Name", level.name)
        row:text("About/Words", level.name2)
        row:show("Gift", #level.icon > 0)
        row:show("Gift/Check", level.state)
        if #level.icon > 0 then row:picture("Gift/Icon", level.icon[1].icon) end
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
    self:text("Sheet/Done/Text", texts.of("Fame_Fans", { fans = fame.nextValue:match("^%d+") or fame.nextValue }))   -- the bar begins anew after each present, so it fits no total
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

local won = 0           -- fans that have not flown yet
local presents = {}     -- that have not been shown yet

--- What levels have won flies to the fame's button in the garden, and the server tells what that brings. Both wait until nothing else lies before the player.
local function goOn()
    local front = layers.front("back") or {}
    if won > 0 and front.name == "Hall" then
        UILabelTipsExport.ShowPopuitemTips(won, 0, 0, 0)
        won = 0
    elseif #presents > 0 and FREE[front.name] then
        Tip.dims = true
        Tip:open(table.remove(presents, 1))
    end
end

events.on("HallUpAniFansCollect", function(fans)
    won = won + fans
    PopularityExport.OnFansChanged()
    loading.whenGone(function() clock.after(SOON, goOn) end)
end)
events.on("PanelLeaves", function()
    if won > 0 or #presents > 0 then clock.after(SOON, goOn) end
end)

-- New levels, one after the other

function Tip:opened(gift)
    for _, part in ipairs { "Heading", "Rays", "Items" } do UIWindowExport.SetLocalScale(self:find("Tip/" .. part), 1, 1, 1) end    -- the last present has left nothing
    self:show("Tip/Thanks", true)
    self:text("Tip/Heading/Title", texts.of("Home_Famous", { level = gift.level }))
    self.presents = {}
    self:each("Tip/Items/Item", gift.items, function(view, item)
        self.presents[#self.presents + 1] = view
        rewards.lay(view, rewards.of(item.itemid, item.num))
        PopularityExport.SetPopulevelItemData(view.id, item.itemid)
        UITweenScaleExport.SetTo(view.id, SIZE, SIZE, 1)
        rewards.appear(view)
    end)
    SoundEngineAudioServiceExport.Play("Reward")
end

--- The present flies to where it belongs, which is seen again.
function Tip:take()
    if not self.dims then return end
    self.dims = false
    layers.dim()
    self:show("Tip/Thanks", false)
    for _, view in ipairs(self.presents) do
        UIEffectExport.ClearLoopEffect(view.id)
        view:text("Name", "")       -- only the thing itself flies
        view:show("Furniture", false)
    end
    PopularityExport.PlayerAnimation(self:find("Tip"))
end

Tip.clicks = { ["Tip/Thanks"] = Tip.take }

--- Fans or a present have arrived where they belong. The next present comes like the first, when the panel has left.
local function follow()
    if not Tip.isOpen then return goOn() end
    if not Tip.dims then Tip:close() end        -- else the player still looks at it
end

events.on("OnShowPopuItemLevelTips", function(gift)
    table.insert(presents, gift)
    follow()
end)
events.on("OnShowPopuItemLevelTipsHide", follow)

return Fame
