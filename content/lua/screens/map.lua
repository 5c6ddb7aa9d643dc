-- The road of levels.
local clock = require "clock"
local events = require "events"
local panels = require "panels"
local places = require "places"
local texts = require "texts"
local views = require "views"
local start = require "start"
local guides = require "guides"
local landmarkOf = require "landmarks"
local level = require "level"
local loading = require "loading"
local popups = require "popups"
local purses = require "purses"
local rewards = require "rewards"
local scenery = require "scenery"
local settings = require "settings"

local STEP, BEND = scenery.STEP, scenery.BEND
local OVER = 1.5 * STEP     -- so far what stands on a bend reaches over its ends
local STEPS_BEYOND = 6
local ASIDE = 300           -- what is seen beside the road is laid out by so much at once, where a window becomes wider
local APPEARS = 10001       -- in tables/CommonEffectConfig.txt
local SECONDS_OF_FLIGHT = 1.4
local POINTS = 14           -- from the beginning of a bend's line to its end, two for each level; the first and the last lie beyond the bend
local SOON = 0.2            -- seconds, since loading the panel is enough for one frame
local BEFORE_BEE = 3        -- orders from the panel to what the bee passes behind when the road scrolls
local PLATE_BELOW = 175
local PRECIOUS = { [6] = true, [7] = true, [8] = true }     -- the types of items that wait beside a level: chests, furniture and clothes

local Map = panels.screen {
    name = "Map",
    covers = true,
    back = function(self)
        GameCinematicExport.WorldCameraActive(true)
        self:close()
    end,
    clicks = {
        ["Back"] = function(self) self:back() end,
        ["Settings"] = function() settings:open() end,
    },
    messages = { ["Road"] = { OnScrolling = function(self)
        if not self.isOpen then return end        -- see fillAhead
        self:fill()
        if not self:sees(level.next()) then guides.stop(self) end
    end } },
}

function Map:loaded()
    self.purse = purses.of(self)
    self.last = GameLevelExport.GetLastLevelIndex()
    UIWindowExport.SetHeight(self:find("Road/Land"), STEP * (self.last + STEPS_BEYOND))
    local points = {}
    LuaGamePlayExport.GetMapPointInfo(points)
    self.land = scenery.land(self.last, points)
    self:lay()
    self.bends, self.side = {}, 0
    self:makeBends()
    self.now = GameLevelExport.GetReachedIndex()
    clock.after(SOON, function()
        if self.isOpen then return end
        self:center(level.next())
        self:fillAhead()
    end)
end

--- So that all is there when the player comes: a bend in each frame.
function Map:fillAhead()
    if not self.isOpen and self:fillNext() then clock.after(0, function() self:fillAhead() end) end
end

--- The grounds, from the first garden to the sea, and the brooks between them.
function Map:lay()
    local grounds, from, brooks = {}, 0, self.land.brooks
    for i = 1, #brooks + 1 do
        grounds[i] = { number = i, from = from, to = brooks[i] or STEP * (self.last + STEPS_BEYOND) }
        from = grounds[i].to
    end
    for layer, color in pairs { Grounds = scenery.color, Dark = scenery.night } do
        self:each("Road/Land/" .. layer .. "/Ground", grounds, function(view, ground)
            UIWindowExport.SetAnchoredPosition(view.id, 0, ground.from)
            UIWindowExport.SetHeight(view.id, ground.to - ground.from)
            UIWindowExport.SetColor(view.id, color(ground.number))
        end)
    end
    self:each("Road/Land/Brooks/Brook", brooks, function(view, height) UIWindowExport.SetAnchoredPosition(view.id, 0, height) end)
    for _, sea in ipairs { "Sea", "SeaLights" } do UIWindowExport.SetAnchoredPosition(self:find("Road/Land/" .. sea), 0, brooks[#brooks]) end
end

--- As many as fill the view. It may have grown; in a wider one all of them show more.
function Map:makeBends()
    local view, side = UIWindowExport.GetHeight(self:find("Road")), UIWindowExport.GetWidth(self:find("Road")) / 2
    if side > self.side then
        self.side = math.ceil(side / ASIDE) * ASIDE
        for _, bend in ipairs(self.bends) do bend.number = nil end
    end
    while #self.bends < (view + 2 * OVER) / STEP / BEND + 1 do self.bends[#self.bends + 1] = self:makeBend() end
end

--- A bend of the road with the lawn below it, what shines at night, and its levels.
function Map:makeBend()
    local function copy(path) return views.of(UIWindowExport.Clone(self:find("Road/Land/" .. path))) end
    local bend = copy("Bends/Bend")
    bend.knolls, bend.lawn, bend.lights, bend.levels = copy("Knolls/Knoll"), copy("Lawns/Lawn"), copy("Lights/Light"), {}
    for _, part in ipairs { bend, bend.knolls, bend.lawn, bend.lights } do part:show("", true) end
    for i = 1, BEND do
        local view = copy("Levels/Level")
        bend.levels[i] = view
        view:listen("", "OnClick", function() self:chosen(view.number) end)
        view:listen("Gift", "OnClick", function() popups.tip(view:find("Gift"), rewards.phrase(view.gift.item_id, view.gift.count)) end)
    end
    return bend
end

function Map:opened()
    self.purse:open()
    for _, sign in ipairs { "Purse", "Back", "Settings" } do UIWindowExport.SetCanvasOrder(self:find(sign), self.order + BEFORE_BEE) end
    local before, now = self.now, GameLevelExport.GetReachedIndex()
    self.now = now
    for _, bend in ipairs(self.bends) do
        local first = (bend.number or -BEND) * BEND
        -- Only between the two levels does the road look different now.
        if now ~= before and first <= math.max(before, now) and first + BEND >= math.min(before, now) then bend.number = nil end
        if bend.number then self:showGarden(bend) end
    end
    self:center(level.next())
    self:fill()
    self:sendBee(level.next())
end

--- From where to where the land is in view.
function Map:reach()
    local land, view = UIWindowExport.GetHeight(self:find("Road/Land")), UIWindowExport.GetHeight(self:find("Road"))
    local bottom = math.max(0, UIScrollViewExport.GetPositionY(self:find("Road"))) * (land - view)
    return bottom, bottom + view
end

function Map:sees(number)
    local _, height = scenery.road(number)
    local bottom, top = self:reach()
    return height > bottom and height < top
end

--- Scrolls a level to the middle of the screen.
function Map:center(number)
    local _, height = scenery.road(number)
    local land, view = UIWindowExport.GetHeight(self:find("Road/Land")), UIWindowExport.GetHeight(self:find("Road"))
    UIScrollViewExport.SetPosition(self:find("Road"), 0, math.min(1, math.max(0, (height - view / 2) / (land - view))))
end

--- Lets the bends that are in view show what belongs there. Those that have left the view are used again.
function Map:fill()
    self:makeBends()
    while self:fillNext() do end
end

--- Does that with the next bend that shows something else; false when there is none.
function Map:fillNext()
    local first = math.max(0, math.floor((self:reach() - OVER) / STEP / BEND))
    for number = first, first + #self.bends - 1 do
        local bend = self.bends[number % #self.bends + 1]
        if bend.number ~= number then
            bend.number = number
            self:fillBend(bend)
            for below = first + #self.bends - 1, first, -1 do       -- what is nearer stands in front
                UIWindowExport.ReaddChild(self:find("Road/Land/Bends"), self.bends[below % #self.bends + 1].id)
            end
            return true
        end
    end
    return false
end

--- The road is clean as far as the player has come, with flowers beside it.
function Map:fillBend(bend)
    local number, land, side = bend.number, self.land, self.side
    local clean = level.areAllWon() and land.ends or self.now
    for _, part in ipairs { bend, bend.knolls, bend.lawn, bend.lights } do UIWindowExport.SetAnchoredPosition(part.id, 0, number * BEND * STEP) end
    for way, to in pairs { Wild = land.ends, Way = clean } do UIImageExport.SetFillAmount(bend:find("Land/" .. way), ((to - number * BEND) * 2 + 2) / POINTS) end
    scenery.edge(bend:find("Land/Edges"), number, land, clean)
    scenery.raise(bend.knolls.id, number, land, side)
    scenery.lay(bend.lawn:find("Things"), number, land, side)
    scenery.plant(bend:find("Land/Things"), number, land, side)
    self:showGarden(bend)
    for i, view in ipairs(bend.levels) do self:showLevel(view, number * BEND + i - 1) end
end

--- The garden beside a bend or the end of the road, if there is one, and what shines there at night.
function Map:showGarden(bend)
    local bottom, garden, isOpen = bend.number * BEND * STEP, nil, false
    for _, one in ipairs(self.land.gardens) do
        if one.y >= bottom and one.y < bottom + BEND * STEP then garden = one end
    end
    local isEnd = garden == self.land.rest
    if isEnd then isOpen = level.areAllWon() elseif garden then isOpen = TaskExport.LuaIsGardenUnlocked(tonumber(garden.point.scene)) end
    scenery.light(bend.lights:find("Glows"), bend.number, self.land, self.side, isOpen and garden)
    bend:show("Place", garden ~= nil)
    bend.lights:show("Plate", garden ~= nil)
    if not garden then return end
    UIWindowExport.SetAnchoredPosition(bend:find("Place"), garden.x, garden.y - bottom)
    UICollageExport.Clear(bend:find("Place/Look"))
    UICollageExport.Add(bend:find("Place/Look"), landmarkOf(garden.point), 0, 0, 0.88)
    bend:show("Place/Lake", garden.point.map_icon == "map/boat_house")
    bend:show("Place/Round", isEnd)
    bend:show("Place/Clouds", not isOpen)
    UIWindowExport.SetAnchoredPosition(bend.lights:find("Plate"), garden.x, garden.y - bottom - PLATE_BELOW)
    bend.lights:text("Plate/Name", isOpen and garden.point.name or "?")
end

function Map:showLevel(view, number)
    view.number = number
    UIWindowExport.SetName(view.id, "Level" .. number)
    local isThere = number >= 1 and number <= self.last
    view:show("", isThere)
    if not isThere then return end
    local x, height = scenery.road(number)
    UIWindowExport.SetAnchoredPosition(view.id, x, height)
    local id, now = GameLevelExport.GetIDByIndex(number), self.now
    view:text("Look/Number", GameLevelExport.GetMapNameByID(id))
    view:picture("Look", number < now and "node_done" or number == now and "node_now" or "node_locked")
    view:show("Look/Lock", number > now)
    UITweenScaleExport.PlayEx(view:find("Look"), true, true)           -- from its own size on
    UITweenScaleExport.SetEnabled(view:find("Look"), number == now)    -- only the level that comes next pulses
    local difficulty = level.info(number).Diff
    view:show("Thorns", difficulty > 0)
    if difficulty > 0 then view:picture("Thorns", "map/thorns_" .. difficulty) end
    local gift, type = level.bestGift(id)
    local isPrecious = number >= now and PRECIOUS[type] == true
    view.gift = gift
    view:show("Gift", isPrecious)
    if not isPrecious then return end
    view:picture("Gift/Icon", LuaGamePlayExport.GetItemPicture(gift.item_id))
    UIWindowExport.SetAnchoredPosition(view:find("Gift"), x > 0 and -144 or 144, 44)      -- the bee waits on the other side
end

--- The view of a level; nil while it is out of view.
function Map:levelView(number)
    for _, bend in ipairs(self.bends) do
        for _, view in ipairs(bend.levels) do
            if view.number == number then return view end
        end
    end
end

--- Where the bee waits at a level.
local function besides(number)
    local x, height = scenery.road(number)
    return x + (x > 0 and 140 or -140), height + 20
end

--- The bee waits at a level. It flies there from the one that it has waited at before.
function Map:sendBee(number)
    local bee, from = self:find("Road/Land/Bee"), math.min(self.waitedAt or number, number)      -- another player may not be as far
    self.waitedAt = number
    UIWindowExport.SetAnchoredPosition(bee, besides(from))
    if from == number then return end
    local x, height = besides(number)
    UITweenPositionExport.SetTo(bee, x, height, 0)
    loading.whenUncovered(function()
        UITweenPositionExport.PlayFromCurrentValue(bee, true, true)
        clock.after(SECONDS_OF_FLIGHT, function() self:greet(number) end)
    end)
end

--- The bee is at the level that the player has just reached.
function Map:greet(number)
    local view = self.isOpen and self:levelView(number)
    if not view then return end
    UIEffectExport.PlayByID(view.id, APPEARS, 0, false, "")
    SoundEngineAudioServiceExport.Play("Unlock")
end

--- The road hides the garden, which needs no pictures meanwhile.
function Map:arrived()
    GameCinematicExport.WorldCameraActive(false)
    if not level.areAllWon() and self:sees(level.next()) then guides.offer(self) end
end

function Map:closed() guides.stop(self) end

--- Brings the player here from any place.
function Map:come()
    loading.toGarden()
    loading.whenUncovered(function() self:open() end)
end

--- Guides point at the level that comes next.
function Map:pointed() return self:levelView(level.next()).id end

function Map:chosen(number)
    local now = GameLevelExport.GetReachedIndex()
    if number > now then return popups.refuse(texts.of("Level_Locked", { level = now })) end
    guides.done(self)
    start:come(number)
end

events.on("RoadWanted", function() Map:come() end)

places.entered(function(place)
    if place ~= "Garden" then Map:close() end
end)

return Map
