-- How well known the player's home is: the panel, and what people bring for each new level.
local activities = require "activities"
local aims = require "aims"
local clock = require "clock"
local events = require "events"
local layers = require "layers"
local loading = require "loading"
local news = require "news"
local panels = require "panels"
local rewards = require "rewards"
local texts = require "texts"
local views = require "views"

local SOON = 0.4        -- seconds in which the player sees where he is
local FREE = { Hall = true, Home = true, Furnish = true }       -- panels of places in which a present may appear

local Fame = panels.dialog { name = "Fame" }
local Tip = panels.dialog { name = "FameTip", sound = "Whoosh", back = function(self) self:take() end }

function Fame:loaded()
    self.list = self:list("Sheet/List", function(row, level)
        row:picture("Badge", level.level == PopularityExport.GetCurLevel() and "disc_green" or "disc")
        row:text("Badge/Level", level.level)
        row:text("About/Name", level.name)
        row:text("About/Words", level.name2)
        row:show("Gift", #level.icon > 0)
        row:show("Gift/Check", level.state)
        if #level.icon > 0 then row:picture("Gift/Icon", level.icon[1].icon) end
    end)
end

--- What people bring for the next level of fame, as an aim (see aims.lua); nil when nobody is more famous, or it is on its way.
--- Fans are counted from the last present on.
function Fame.aim()
    local fame = {}
    PopularityExport.GetPopularityPanelData(fame)
    if fame.nextLV <= 0 then return end
    local needs = fame.progress < 0 and fame.nextLV or math.floor(fame.nextLV / (1 - fame.progress) + 0.5)       -- below 0 when furniture has gone since
    for _, level in ipairs(fame.popularityItem) do
        if level.level == fame.levelText + 1 then
            return { piece = "fans", picture = level.icon[1] and level.icon[1].icon, amount = "", before = needs - fame.nextLV, now = needs - fame.nextLV, needs = needs }
        end
    end
end

--- The levels go on downwards, from the one that the player has reached.
function Fame:opened()
    local fame, levels = {}, {}
    PopularityExport.GetPopularityPanelData(fame)
    self:text("Sheet/Frame/Name", fame.userName)
    self:text("Sheet/Frame/Badge/Level", fame.levelText)
    local next = Fame.aim()
    self:show("Sheet/Next", next ~= nil)
    if next then aims.show(views.of(self:find("Sheet/Next")), next) end
    self:text("Sheet/Words", fame.levelText < #fame.popularityItem and "Fame_Next" or "Fame_Last")
    for i, level in ipairs(fame.popularityItem) do levels[#fame.popularityItem + 1 - i] = level end
    self.list:show(levels)
    EasyListViewExport.ScrollToIndex(self.list.id, #levels - 1)      -- from below, as a list only goes so far that the row is in view
    EasyListViewExport.ScrollToIndex(self.list.id, fame.levelText - 1)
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
local waiting

--- What levels have won flies to the fame's button in the garden, and the server tells what that brings. Both wait until nothing else lies before the player.
local function goOn()
    local front = layers.front("back") or {}
    if won > 0 and front.name == "Hall" then
        UILabelTipsExport.ShowPopuitemTips(won, 0, 0, 0)
        won = 0
    elseif #presents > 0 and FREE[front.name] then
        clock.cancel(waiting)
        if news.isUnderWay() then
            waiting = clock.after(SOON, goOn)
            return
        end
        Tip.dims = true
        local together = { table.unpack(presents, 1, rewards.MOST) }
        presents = { table.unpack(presents, rewards.MOST + 1) }
        Tip:open(together)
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

-- New levels: all that wait, if there is room

function Tip:opened(gifts)
    for _, part in ipairs { "Heading", "Rays", "Items" } do UIWindowExport.SetLocalScale(self:find("Tip/" .. part), 1, 1, 1) end    -- the last present has left nothing
    self:show("Tip/Thanks", true)
    self:text("Tip/Heading/Title", texts.of(#gifts > 1 and "Home_Famous_Several" or "Home_Famous", { level = gifts[#gifts].level }))
    self.presents = {}
    local items = {}
    for _, gift in ipairs(gifts) do
        for _, item in ipairs(gift.items) do items[#items + 1] = item end
    end
    self:each("Tip/Items/Item", items, function(view, item)
        self.presents[#self.presents + 1] = view
        rewards.lay(view, rewards.of(item.itemid, item.num), #self.presents, #items)
        PopularityExport.SetPopulevelItemData(view.id, item.itemid)
        rewards.appear(view)
    end)
    SoundEngineAudioServiceExport.Play("Reward")
end

--- The presents fly to where they belong, which is seen again.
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

--- Fans or presents have arrived where they belong. Others come like the first, when the panel has left.
local function follow()
    if not Tip.isOpen then return goOn() end
    if not Tip.dims then Tip:close() end        -- else the player still looks at it
end

events.on("OnShowPopuItemLevelTips", function(gift)
    table.insert(presents, gift)
    if #presents >= rewards.MOST then return follow() end       -- the rest waits where it is safe
    PopularityExport.ShowLevelTips()        -- the next one that waits; after the last, the event below
end)
events.on("OnShowPopuItemLevelTipsHide", follow)

return Fame
