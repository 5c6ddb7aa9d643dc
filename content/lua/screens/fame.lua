-- How well known the player's home is: the panel, and the presents that people bring for each new level.
local activities = require "activities"
local clock = require "clock"
local events = require "events"
local guests = require "guests"
local guides = require "guides"
local layers = require "layers"
local loading = require "loading"
local panels = require "panels"
local places = require "places"
local rewards = require "rewards"
local tasks = require "tasks"
local texts = require "texts"

-- Who brings the present of each level. The first eight and Mona stand before the home from then on; with the other levels comes something else there: see panels/Fame.xml.
local BRINGS = {
    "Pip", "Willow", "Basil", "Bruno", "Hazel", "Otto", "Olive", "Iris", "Rowan", "Clover",
    "Finn", "Pip", "Mona", "Finn", "Pip", "Otto", "Iris", "Willow", "Willow", "Otto",
    "Mona", "Olive", "Pip", "Iris", "Basil", "Bruno", "Otto", "Hazel", "Willow", "Bruno",
}
local PRESENTS_AHEAD = 4
local SECONDS_TO_ARRIVE = 0.4
local SECONDS_SEEN = 0.8        -- whatever the player was about to tap
local SIZE_ALONE = 1.9
local SHOWS_PRESENTS = { Hall = true, Home = true }

local Fame = panels.dialog { name = "Fame" }
local Tip = panels.dialog { name = "FameTip", sound = "Win", back = function(self) self:take() end }

--- What is told of a level, out of PopularityExport.GetPopularityPanelData, which has the last one first.
local function levelOf(fame, level) return fame.popularityItem[#fame.popularityItem + 1 - level] end

function Fame:opened()
    local fame = {}
    PopularityExport.GetPopularityPanelData(fame)
    local level, last = fame.levelText, #fame.popularityItem
    self:text("Sheet/Rank/Badge/Level", level)
    self:text("Sheet/Rank/Known", levelOf(fame, level).name)
    for number = 1, last do
        local place = "Sheet/Yard/Came/Level" .. number
        self:show(place, number <= level)
        if number <= level then guests.pose(self:find(place), BRINGS[number], "Idle") end       -- things keep the picture that they have
    end
    PopularityExport.InitMakeUpBase(self:find("Sheet/Yard/Came/Player"))
    self:showNext(fame, math.min(level + 1, last))
    self:showLater(fame, math.min(level + 1, last))
end

--- The next present, and how many fans it takes from the one before it on. Whoever has them all sees the last.
function Fame:showNext(fame, number)
    local isLast, present, left = number == fame.levelText, levelOf(fame, number).icon[1], math.max(fame.nextLV, 0)
    self:picture("Sheet/Next/Gift", present.icon)
    self:text("Sheet/Next/Name", rewards.phrase(present.itemid, present.num))
    self:text("Sheet/Next/Badge/Level", number)
    self:show("Sheet/Next/Check", isLast)
    self:show("Sheet/Next/From", not isLast)
    local needs = left > 0 and math.floor(left / (1 - fame.progress) + 0.5)
    self:text("Sheet/Next/Done/Text", needs and needs - left .. "/" .. needs or "")
    UISliderExport.SetValue(self:find("Sheet/Next/Done"), fame.progress)
    self:text("Sheet/Next/Words", isLast and "Fame_Last" or texts.of("Fame_Next", { left = left }))
end

--- The presents after that. Near the end of them those before it are shown, too.
function Fame:showLater(fame, next)
    local later = {}
    for number = math.min(next + 1, #fame.popularityItem - PRESENTS_AHEAD), #fame.popularityItem do
        if number ~= next and #later < PRESENTS_AHEAD then later[#later + 1] = levelOf(fame, number) end
    end
    self:each("Sheet/Later/Gift", later, function(view, level)
        view:picture("Slot/Icon", level.icon[1].icon)
        view:text("Badge/Level", level.level)
        view:text("Name", rewards.phrase(level.icon[1].itemid, level.icon[1].num))
        view:show("Check", level.state)
    end)
end

function Fame:closed() guests.leave() end

function Fame:gone() PopularityExport.RelasePopularityMakeupBase() end

events.on("OnOpenPopularity", function() Fame:loadThen(function() Fame:open() end) end)

activities.add(activities.FAME, { open = PopularityExport.OpenPopularityPanel, progress = function() return tostring(PopularityExport.GetCurLevel()) end })

-- What fans bring

local won = 0           -- fans that have not flown yet
local presents = {}     -- that have not been shown yet: they are the player's already

--- Fans fly to the fame's button in the garden, and then come the presents for new levels, one after the other. All of them wait until fame has
--- begun and nothing else lies before the player, nor is about to: a wish that stars fly to begins first. The server may have told of a new level only after the fans had arrived.
local function goOn()
    local front = layers.front("back") or {}
    if Tip.isOpen or tasks.paid or guides.isShown() or not activities.isThere(activities.FAME) then return end
    if front.name == "Home" and not front.isAtRest then return clock.after(SECONDS_TO_ARRIVE, goOn) end      -- it may have something to explain
    if won > 0 and front.name == "Hall" then
        UILabelTipsExport.ShowPopuitemTips(won, 0, 0, 0)
        won = 0
    elseif #presents > 0 and SHOWS_PRESENTS[front.name] then
        Tip.dims = true
        Tip:open(table.remove(presents, 1))
    elseif front.name == "Hall" then
        PopularityExport.ShowLevelTips()
    end
end

events.on("HallUpAniFansCollect", function(fans)
    won = won + fans
    PopularityExport.OnFansChanged()
    loading.whenGone(function() clock.after(SECONDS_TO_ARRIVE, goOn) end)
end)
events.on("PanelLeaves", function() clock.after(SECONDS_TO_ARRIVE, goOn) end)
places.entered(function(place)
    if place == "Login" then won, presents = 0, {} end
end)

function Tip:opened(gift)
    local fame = {}
    PopularityExport.GetPopularityPanelData(fame)
    local level = levelOf(fame, gift.level)
    self.since = clock.now
    for _, part in ipairs { "Heading", "Rays", "Items" } do UIWindowExport.SetLocalScale(self:find("Tip/" .. part), 1, 1, 1) end    -- the last present has left nothing
    for _, part in ipairs { "Thanks", "Guest" } do self:show("Tip/" .. part, true) end
    self:text("Tip/Heading/Title", texts.of("Home_Famous", { level = gift.level, name = level.name }))
    self.presents = {}
    self:each("Tip/Items/Item", gift.items, function(view, item)
        self.presents[#self.presents + 1] = view
        rewards.lay(view, rewards.of(item.itemid, item.num))
        PopularityExport.SetPopulevelItemData(view.id, item.itemid)
        UITweenScaleExport.SetTo(view.id, SIZE_ALONE, SIZE_ALONE, 1)
        rewards.appear(view)
    end)
    guests.bring(self, "Tip/Guest", BRINGS[gift.level], level.name2, true)
    guests.speak(self, "Tip/Guest", BRINGS[gift.level])
end

--- The present flies to where it belongs, which is seen again.
function Tip:take()
    if not self.dims or clock.now < self.since + SECONDS_SEEN then return end
    self.dims = false
    layers.dim()
    for _, part in ipairs { "Thanks", "Guest" } do self:show("Tip/" .. part, false) end
    for _, view in ipairs(self.presents) do
        UIEffectExport.ClearLoopEffect(view.id)
        view:text("Name", "")       -- only the thing itself flies
        view:show("Furniture", false)
    end
    PopularityExport.PlayerAnimation(self:find("Tip"))
end

Tip.clicks = { ["Tip/Thanks"] = Tip.take }

function Tip:closed()
    guests.leave()
    if #presents == 0 then activities.goOn() end
end

--- Fans or a present have arrived where they belong. The next present comes like the first, when the panel has left.
local function follow()
    if Tip.isOpen then
        if not Tip.dims then Tip:close() end        -- else the player still looks at it
    elseif #presents > 0 then
        goOn()
    end
end

events.on("OnShowPopuItemLevelTips", function(gift)
    table.insert(presents, gift)
    follow()
end)
events.on("OnShowPopuItemLevelTipsHide", follow)

return Fame
