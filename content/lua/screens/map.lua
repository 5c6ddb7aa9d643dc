-- The road of levels.
local activities = require "activities"
local clock = require "clock"
local events = require "events"
local layers = require "layers"
local panels = require "panels"
local places = require "places"
local texts = require "texts"
local views = require "views"
local start = require "start"
local finds = require "finds"
local level = require "level"
local loading = require "loading"
local popups = require "popups"
local purses = require "purses"
local rewards = require "rewards"
local roadside = require "roadside"
local scenery = require "scenery"
local settings = require "settings"
local tasks = require "tasks"
local guides = require "guides"
local landmarkOf = require "landmarks"

local STEP, BEND = scenery.STEP, scenery.BEND
local OVER = 1.5 * STEP     -- so far what stands on a bend reaches over its ends
local BEYOND = 6            -- steps that the land goes on behind the last level
local ASIDE = 300           -- what is seen beside the road is laid out by so much at once, where a window becomes wider
local APPEARS, PETALS = 10001, 10004      -- in tables/CommonEffectConfig.txt
local FLIGHT = 1.4          -- seconds that the bee takes from one level to the next
local POINTS = 14           -- from the beginning of a bend's line to its end, two for each level; the first and the last lie beyond the bend
local SOON = 0.2            -- seconds, since loading the panel is enough for one frame
local GLIDE = 0.9           -- seconds from where the player is to what lies ahead, and back
local NEARLY = 0.001        -- of the whole road: nobody sees such a distance
local STIRS = 4.5           -- seconds until something beside the road moves by itself again
local ABOVE = 130           -- from where something is tapped up to what it says
local SPEAKS = 0.9          -- seconds until it says so, as it hops first
local REMINDS = 1.2         -- seconds until the player hears of a find that waits
local FREE = { tall = 300, wide = 570, top = 190, side = 140 }     -- so far from the window's edges nothing covers the land: below in tall and wide windows, above, and at the sides
local COVERED = { above = 225, below = 285 }      -- levels so near the window's edges fade: the purse is there, and in tall windows what lies ahead
local GROUND = "Road_Ground"        -- a note of the player's: the last ground that they have come to
local BEE, BEE_KNOWS = 75, 3        -- how large the bee is, and how much it has to say
local BEFORE_BEE = 3        -- orders from the panel to signs that hide the bee and what glitters
local PLATE = 175           -- from the middle of a garden down to its name
local CLOUDS = 230          -- from the middle of what hides a garden to its sides
local PROMISED = 10         -- levels ahead that show which pieces are new on their boards
local NEXT, LATER = { 1.6, 158 }, { 1.3, 144 }       -- how large the next present is and how far from its level, and those after it
local HALF = { level = 76, gift = 46, piece = 55 }      -- from the middle of what stands at a level to its sides
local PLAIN = 50006         -- up to this row of tables/CollectItemBase.txt pieces are on every board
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
        ["Trail"] = function(self) self:lead(self.goal) end,
    },
    messages = {
        ["Road"] = { OnScrolling = function(self)
            if not self.seen then return end        -- see fillAhead
            clock.cancel(self.speaking)
            self:fill()
            if not self:sees(level.next()) then guides.stop(self) end
        end },
        ["Road/Land"] = { OnPointerClick = function(self, _, at) self:tapped(at) end },
    },
}

for name, does in pairs(roadside) do Map[name] = does end

function Map:loaded()
    self.purse = purses.of(self)
    self.last = GameLevelExport.GetLastLevelIndex()
    UIWindowExport.SetHeight(self:find("Road/Land"), STEP * (self.last + BEYOND))
    local points = {}
    LuaGamePlayExport.GetMapPointInfo(points)
    self.land = scenery.land(self.last, points)
    self:lay()
    self.bends, self.side = {}, 0
    self:makeBends()
    self.pieces = self:newPieces()
    self.now = GameLevelExport.GetReachedIndex()
    self.present = self:nextPresent()
    clock.after(SOON, function()
        if self.seen then return end
        self:center(self:next())
        self:fillAhead()
    end)
end

--- Pictures of what comes onto the board for the first time, by the number of the level that asks for it.
function Map:newPieces()
    local pieces, known = {}, {}
    for number = 1, self.last do
        for _, target in ipairs(level.info(number).Target) do
            if not known[target.ID] and tonumber(target.ID) > PLAIN then pieces[number] = target.Icon end
            known[target.ID] = true
        end
    end
    return pieces
end

--- So that all is there when the player comes: a bend in each frame.
function Map:fillAhead()
    if not self.seen and self:fillNext() then clock.after(0, function() self:fillAhead() end) end
end

--- Where the player goes on: at the next level, or at the end of the road.
function Map:next() return level.areAllWon() and self.land.ends or level.next() end

--- As many as fill the view. It may have grown; in a wider one all of them show more.
function Map:makeBends()
    local view, side = UIWindowExport.GetHeight(self:find("Road")), UIWindowExport.GetWidth(self:find("Road")) / 2
    if side > self.side then
        self.side = math.ceil(side / ASIDE) * ASIDE
        for _, bend in ipairs(self.bends) do bend.number = nil end
    end
    while #self.bends < (view + 2 * OVER) / STEP / BEND + 1 do self.bends[#self.bends + 1] = self:makeBend() end
end

--- The grounds, from the first garden to the sea, and the brooks between them.
function Map:lay()
    local grounds, from, brooks = {}, 0, self.land.brooks
    for i = 1, #brooks + 1 do
        grounds[i] = { number = i, from = from, to = brooks[i] or STEP * (self.last + BEYOND) }
        from = grounds[i].to
    end
    for layer, color in pairs { Grounds = scenery.color, Dark = scenery.night } do
        self:each("Road/Land/" .. layer .. "/Ground", grounds, function(view, ground)
            UIWindowExport.SetAnchoredPosition(view.id, 0, ground.from)
            UIWindowExport.SetHeight(view.id, ground.to - ground.from)
            UIWindowExport.SetColor(view.id, color(ground.number))
        end)
    end
    self.afloat = { self:find("Road/Land/Sea/Shore/Ships"), self:find("Road/Land/Sea/Shore/Islands") }
    self:each("Road/Land/Brooks/Brook", brooks, function(view, height)
        UIWindowExport.SetAnchoredPosition(view.id, 0, height)
        self.afloat[#self.afloat + 1] = view:find("Boats")
    end)
    for _, sea in ipairs { "Sea", "SeaLights" } do UIWindowExport.SetAnchoredPosition(self:find("Road/Land/" .. sea), 0, brooks[#brooks]) end
end

--- A bend of the road with the lawn below it, what shines at night, and its levels.
function Map:makeBend()
    local function copy(path) return views.of(UIWindowExport.Clone(self:find("Road/Land/" .. path))) end
    local bend = copy("Bends/Bend")
    bend.knolls, bend.lawn, bend.lights, bend.levels = copy("Knolls/Knoll"), copy("Lawns/Lawn"), copy("Lights/Light"), {}
    for _, part in ipairs { bend, bend.knolls, bend.lawn, bend.lights } do part:show("", true) end
    for i = 1, BEND do
        bend.levels[i] = copy("Levels/Level")
        local view = bend.levels[i]
        view:listen("", "OnClick", function() self:chosen(view.number) end)
        view:listen("Gift", "OnClick", function() popups.tip(view:find("Gift"), rewards.phrase(view.gift.item_id, view.gift.count)) end)
        view:listen("Piece", "OnClick", function() popups.tip(view:find("Piece"), "Road_Piece") end)
    end
    return bend
end

function Map:opened()
    self.purse:open()
    UIWindowExport.SetCanvasOrder(self:find("Road/Land/Guest"), self.order + BEFORE_BEE)
    for _, sign in ipairs { "Ahead", "Purse", "Trail" } do UIWindowExport.SetCanvasOrder(self:find(sign), self.order + BEFORE_BEE + 1) end      -- the road may scroll while somebody still speaks
    local before, now = self.now, GameLevelExport.GetReachedIndex()
    self.now = now
    local present = self:nextPresent()
    local changed = math.max(math.max(before, now) + PROMISED, self.present or 0, present or 0)
    self.present = present
    for _, bend in ipairs(self.bends) do
        local first = (bend.number or -BEND) * BEND
        -- Only from one of the two levels to the last one that shows more does the road look different now.
        if now ~= before and first <= changed and first + BEND >= math.min(before, now) then bend.number = nil end
        if bend.number then self:showGarden(bend) end
    end
    if not self.keepsPlace or self.seen ~= now or self:arrival() then self:lookAt(self:next()) end
    self.seen, self.keepsPlace = now, false
    self:fill()
    self:showAhead()
    self:bringFind()
    self:showFind()
    self:keepStill()
    self.reminding = clock.after(REMINDS, function()
        if layers.front("back") ~= self or guides.isShown() or self:arrival() then return end
        if not self.isTrailSeen then finds.announce(function(words) self:tell(words) end) end
    end)
end

--- The next level that brings more than a little.
function Map:nextPresent()
    for number = self.now, self.last do
        local _, type = level.bestGift(GameLevelExport.GetIDByIndex(number))
        if PRECIOUS[type] then return number end
    end
end

--- How far it is to what opens after so many more wins, or what there is to do in the garden for it when the player has the stars.
local function away(wins)
    local task = wins < 1 and tasks.next()
    return task and texts.of("Ahead_Task", { task = task.name }) or texts.of(wins <= 1 and "Ahead_Win" or "Ahead_Wins", { wins = wins })
end

--- What the player can look forward to, and how far it is: the next present, and the next place on the road.
function Map:showAhead()
    local ahead = {}
    if self.present then
        local gift = level.bestGift(GameLevelExport.GetIDByIndex(self.present))
        local name = rewards.phrase(gift.item_id, gift.count)
        ahead[1] = { item = gift.item_id, picture = LuaGamePlayExport.GetItemPicture(gift.item_id), name = name, at = self.present }
    end
    if not level.areAllWon() then ahead[#ahead + 1] = scenery.ahead(self.land, self.now) end
    for _, thing in ipairs(ahead) do thing.wins = thing.wins or math.max(1, math.floor(thing.at) - self.now + 1) end
    table.sort(ahead, function(a, b) return a.wins < b.wins end)
    self:each("Ahead/Thing", ahead, function(view, thing)
        local isTask = thing.wins < 1 and tasks.next() ~= nil
        view:picture("Picture", thing.picture)
        view:text("Name", isTask and away(thing.wins) or thing.name)
        view:text("Way", isTask and "Ahead_Stars" or away(thing.wins))
        view:glint("", isTask)
        view:listen("", "OnClick", function()
            if not isTask then return self:glide(thing) end
            self:back()
            tasks:open()
        end)
    end)
end

--- Whether the road has led the player to a level, or to what is between two.
function Map:isAt(number) return math.abs(self:positionOf(number) - UIScrollViewExport.GetPositionY(self:find("Road"))) < NEARLY end

--- The road leads the player to what lies ahead, and from there back.
function Map:glide(thing)
    local to = thing.shows or thing.at
    if self:isAt(to) and not self:isAt(self:next()) then return self:lead(self:next()) end
    self:lead(to, function()
        local _, _, side = self:free()
        local seen = thing.ground and scenery.sign(self.land, thing.ground, side) or thing.garden
        if seen then
            self.gliding = clock.after(SOON, function() self:tapped(seen) end)      -- while the road scrolls nobody speaks
            return
        end
        local view = self:levelView(to)
        if view then UIEffectExport.PlayByID(view:find("Gift"), APPEARS, 0, false, "") end
        SoundEngineAudioServiceExport.Play("Chime")
    end)
end

--- @param there Called when the player sees it, even if that is after a dialog; none for nothing.
function Map:lead(to, there)
    clock.cancel(self.gliding)
    local road, began = self:find("Road"), clock.now
    local from, goal, seconds = UIScrollViewExport.GetPositionY(road), self:positionOf(to), self:isAt(to) and SOON or GLIDE
    self.gliding = clock.every(0, function()
        local share = math.min(1, (clock.now - began) / seconds)
        UIScrollViewExport.SetPosition(road, 0, from + (goal - from) * share * share * (3 - 2 * share))
        self:fill()
        if share < 1 or there and layers.front("back") ~= self then return end
        clock.cancel(self.gliding)
        if there then there() end
    end)
end

--- Lets nothing stir for a while.
function Map:keepStill()
    clock.cancel(self.stirring)
    self.stirring = clock.every(STIRS, function() self:stir() end)
end

--- Something in view moves by itself, and who lives in it looks out: so players learn that all of it answers taps.
function Map:stir()
    local at = scenery.anything(self.land, self:free())
    if not at or self.handing then return end
    local name = self:hop(at)
    local who, says = scenery.guest(name, self.now, true)
    if who and not self.trail then return self:peep(at, who, says) end         -- nothing covers a find
    local _, effect = scenery.answer(self.land, at, name)
    self:emit(effect, at)
end

--- From where to where the land is in view.
function Map:reach()
    local land, view = UIWindowExport.GetHeight(self:find("Road/Land")), UIWindowExport.GetHeight(self:find("Road"))
    local bottom = math.max(0, UIScrollViewExport.GetPositionY(self:find("Road"))) * (land - view)
    return bottom, bottom + view
end

--- The part of it that nothing covers: from where to where, and how far to both sides.
function Map:free()
    local bottom, top = self:reach()
    return bottom + (panels.areWide() and FREE.wide or FREE.tall), top - FREE.top, UIWindowExport.GetWidth(self:find("Road")) / 2 - FREE.side
end

function Map:sees(number)
    local _, height = scenery.road(number)
    local bottom, top = self:reach()
    return height > bottom and height < top
end

--- Lets the bends that are in view show what belongs there. Those that have left the view are used again.
function Map:fill()
    self:makeBends()
    while self:fillNext() do end
    self:fadeLevels()
    self:showTrail()
    self:makeRoom()
end

--- No number is seen behind what covers the land.
function Map:fadeLevels()
    local bottom, top = self:reach()
    bottom, top = bottom + (panels.areWide() and 0 or COVERED.below), top - COVERED.above
    for _, bend in ipairs(self.bends) do
        for i, view in ipairs(bend.levels) do
            local height = (bend.number * BEND + i - 0.5) * STEP
            local isFree = height > bottom and height < top
            if isFree ~= view.isFree then
                view.isFree = isFree
                UITweenAlphaExport.Play(view.id, isFree, false)
            end
        end
    end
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

function Map:fillBend(bend)
    local number, land, side = bend.number, self.land, self.side
    for _, part in ipairs { bend, bend.knolls, bend.lawn, bend.lights } do UIWindowExport.SetAnchoredPosition(part.id, 0, number * BEND * STEP) end
    UIImageExport.SetFillAmount(bend:find("Land/Wild"), ((land.ends - number * BEND) * 2 + 2) / POINTS)
    self:showWay(bend)
    scenery.raise(bend.knolls.id, number, land, side)
    scenery.lay(bend.lawn:find("Things"), number, land, side)
    scenery.plant(bend:find("Land/Things"), number, land, side)
    self:showGarden(bend)
    for i, view in ipairs(bend.levels) do self:showLevel(view, number * BEND + i - 1) end
end

--- The road is clean as far as the player has come, with flowers beside it.
function Map:showWay(bend)
    local clean = self.clean or level.areAllWon() and self.land.ends or self.now
    UIImageExport.SetFillAmount(bend:find("Land/Way"), ((clean - bend.number * BEND) * 2 + 2) / POINTS)
    local open = math.ceil((clean + 0.1) * 5)       -- another number with each flower that opens: see scenery.edge
    if open == bend.open and bend.number == bend.edged then return end
    bend.open, bend.edged = open, bend.number
    scenery.edge(bend:find("Land/Edges"), bend.number, self.land, clean)
end

--- What is seen there answers, with its sound, and places say something of themselves.
function Map:tapped(at)
    local home = finds.at(at)
    local name, words = self:hop(home or at)
    local sound, effect = scenery.answer(self.land, at, name)
    words = words or scenery.words(self.land, at, name)
    SoundEngineAudioServiceExport.Play(sound)
    self:keepStill()
    clock.cancel(self.speaking)
    if self.handing then return self:hand() end       -- for who doesn't wait
    if home then return self:ask(home) end
    local who, says = scenery.guest(name, self.now)
    if who and not words then return self:peep(at, who, says) end
    self:emit(effect, at)
    if not words then return end
    UIWindowExport.SetAnchoredPosition(self:find("Road/Land/Touch"), at.x, at.y + ABOVE)
    self.speaking = clock.after(SPEAKS, function()
        if layers.front("back") == self then popups.tip(self:find("Road/Land/Touch"), words) end
    end)
end

--- Something comes out of what is seen at a point of the land.
function Map:emit(effect, at) UIEffectExport.PlayEffectAndPos(self:find("Road/Land"), effect, at.x, at.y, 0) end

--- Lets a picture hop, and tells its name, which is empty where there is none, and what a garden says. What stands comes before what lies; of several things beside one bend it is the one whose middle is nearest.
function Map:hop(at)
    local land, bends = self:find("Road/Land"), { table.unpack(self.bends) }
    table.sort(bends, function(a, b) return a.number < b.number end)
    local bee, name = self:find("Road/Land/Bee"), nil
    if (at.x - UIWindowExport.GetLocalPosX(bee)) ^ 2 + (at.y - UIWindowExport.GetLocalPosY(bee)) ^ 2 < BEE ^ 2 then
        UITweenScaleExport.Play(bee, true, true)
        self.hummed = (self.hummed or self.now) + 1
        return "bee", "Road_Bee_" .. 1 + self.hummed % BEE_KNOWS
    end
    local function hops(window)
        name = UICollageExport.Hop(window, land, at.x, at.y)
        return name ~= ""
    end
    for _, bend in ipairs(bends) do
        local garden = bend.garden
        if garden and bend.isCovered then
            if ((at.x - garden.x) / CLOUDS) ^ 2 + ((at.y - garden.y) / CLOUDS * 1.5) ^ 2 < 1 then
                UITweenScaleExport.ResetToBeginning(bend:find("Place/Clouds"))
                UITweenScaleExport.Play(bend:find("Place/Clouds"), true, false)
                return "cloud", garden.point.popUp_lockText
            end
        elseif garden and hops(bend:find("Place/Look")) then
            return name, garden.point.popUp_unlockText
        end
        if hops(bend:find("Land/Things")) then return name end
    end
    for _, bend in ipairs(bends) do
        if hops(bend:find("Land/Edges")) or hops(bend.lawn:find("Things")) then return name end
    end
    for _, window in ipairs(self.afloat) do
        if hops(window) then return name end
    end
    return ""
end

--- The garden beside a bend or the end of the road, if there is one, and what shines there at night.
function Map:showGarden(bend)
    local bottom, garden = bend.number * BEND * STEP, nil
    for _, one in ipairs(self.land.gardens) do
        if one.y >= bottom and one.y < bottom + BEND * STEP then garden = one end
    end
    local isEnd, isOpen = garden == self.land.rest, false
    if isEnd then isOpen = level.areAllWon() elseif garden then isOpen = TaskExport.LuaIsGardenUnlocked(tonumber(garden.point.scene)) end
    scenery.light(bend.lights:find("Glows"), bend.number, self.land, self.side, isOpen and garden)
    bend:show("Place", garden ~= nil)
    bend.lights:show("Plate", garden ~= nil)
    UICollageExport.Clear(bend:find("Place/Look"))
    bend.garden = garden
    if not garden then return end
    UIWindowExport.SetAnchoredPosition(bend:find("Place"), garden.x, garden.y - bottom)
    UICollageExport.Add(bend:find("Place/Look"), landmarkOf(garden.point), 0, 0, 0.88)
    bend:show("Place/Lake", garden.point.map_icon == "map/boat_house")
    bend:show("Place/Round", isEnd)
    bend:show("Place/Clouds", not isOpen)
    bend.isCovered = not isOpen
    UIWindowExport.SetAnchoredPosition(bend.lights:find("Plate"), garden.x, garden.y - bottom - PLATE)
    bend.lights:text("Plate/Name", isOpen and garden.point.name or isEnd and "?" or away(TaskExport.GetStarsMissing(tonumber(garden.point.taskId))))
    bend.lights:show("Plate/Rest", isEnd and isOpen)
    bend.lights:text("Plate/Rest/Words", "Road_Party")
end

function Map:showLevel(view, number)
    view.number = number
    UIWindowExport.SetName(view.id, "Level" .. number)
    local isThere = number >= 1 and number <= self.last
    view:show("", isThere)
    view.signs = {}         -- what nobody's words should cover
    if not isThere then return end
    local x, height = scenery.road(number)
    UIWindowExport.SetAnchoredPosition(view.id, x, height)
    local id, now = GameLevelExport.GetIDByIndex(number), self.now
    local isNext = number == now and not self.clean         -- else the bee is still on its way there
    view:text("Look/Number", GameLevelExport.GetMapNameByID(id))
    view:picture("Look", number < now and "node_done" or isNext and "node_now" or "node_locked")
    view:show("Look/Lock", number >= now and not isNext)
    UITweenScaleExport.PlayEx(view:find("Look"), true, true)           -- from its own size on
    UITweenScaleExport.SetEnabled(view:find("Look"), isNext)           -- only the level that comes next pulses
    local difficulty = level.info(number).Diff
    view:show("Thorns", difficulty > 0)
    if difficulty > 0 then view:picture("Thorns", "map/thorns_" .. difficulty) end
    view.gift, view.giftType = level.bestGift(id)
    local isPrecious = number >= now and PRECIOUS[view.giftType] == true
    view:show("Gift", isPrecious)
    local outwards = x > 0 and 1 or -1         -- the bee waits there
    table.insert(view.signs, { x = x, y = height, half = HALF.level })
    if isPrecious then
        view:picture("Gift/Icon", LuaGamePlayExport.GetItemPicture(view.gift.item_id))
        local size, away = table.unpack(number == self.present and NEXT or LATER)
        UIWindowExport.SetLocalScale(view:find("Gift"), size, size, 1)
        UIWindowExport.SetAnchoredPosition(view:find("Gift"), -outwards * away, 44)
        table.insert(view.signs, { x = x - outwards * away, y = height + 44, half = HALF.gift * size })
    end
    local piece = number > now and number < now + PROMISED and self.pieces[number]
    view:show("Piece", piece and true or false)
    if piece then
        view:picture("Piece/Icon", piece)
        UIWindowExport.SetAnchoredPosition(view:find("Piece"), outwards * LATER[2], 20)
        table.insert(view.signs, { x = x + outwards * LATER[2], y = height + 20, half = HALF.piece })
    end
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

--- The road's position with a level, or what is between two, in the middle of the screen, or so far aside that nothing covers the name of a garden.
function Map:positionOf(number)
    local _, height = scenery.road(number)
    local land, view = UIWindowExport.GetHeight(self:find("Road/Land")), UIWindowExport.GetHeight(self:find("Road"))
    for _, garden in ipairs(self.land.gardens) do
        local above = garden.y - PLATE - height - view / 2
        if above > -FREE.top and above < 0 then height = height + above + FREE.top end
        local below = above + view
        if below > 0 and below < FREE.tall then height = height + below - (below > FREE.tall / 2 and FREE.tall or 0) end
    end
    return math.min(1, math.max(0, (height - view / 2) / (land - view)))
end

function Map:center(number) UIScrollViewExport.SetPosition(self:find("Road"), 0, self:positionOf(number)) end

--- Does that, and the bee waits there, or flies on from the level that it waited at before.
function Map:lookAt(number)
    local bee = self:find("Road/Land/Bee")
    local from = scenery.groundOf(self.land, number) > self:knownGround() and number - 1 or math.min(self.waitedAt or number, number)      -- another player may not be as far
    UIWindowExport.SetAnchoredPosition(bee, besides(from))
    if from < number then
        local x, height = besides(number)
        UITweenPositionExport.SetTo(bee, x, height, 0)
        self:awaitBee(from, number)
        loading.whenUncovered(function()
            UITweenPositionExport.PlayFromCurrentValue(bee, true, true)
            self:clear(from, number)
        end)
    end
    self.waitedAt = number
    self:center(number)
end

--- Shows again how far the way between two levels is clean.
function Map:showWays(from, to)
    for _, bend in ipairs(self.bends) do
        if bend.number and bend.number * BEND <= to and (bend.number + 1) * BEND >= from then self:showWay(bend) end
    end
end

--- A level is still closed, and the way to it overgrown, as long as the bee is at another one; nil when it has come.
function Map:awaitBee(from, number)
    self.clean = from
    self:showWays(from or 0, number)
    local view = self:levelView(number)
    if view then self:showLevel(view, number) end
end

--- Behind the bee the overgrown way becomes a road, and flowers open beside it.
function Map:clear(from, to)
    if not self.isOpen then return end
    local began = clock.now
    clock.cancel(self.clearing)
    self.clearing = clock.every(0, function()
        local share = math.min(1, (clock.now - began) / FLIGHT)
        self.clean = from + (to - from) * share * share * (3 - 2 * share)
        self:showWays(from, to)
        if share < 1 then return end
        clock.cancel(self.clearing)
        self:awaitBee(nil, to)
        self:greet(to)
    end)
end

--- The last ground where somebody has welcomed the player.
function Map:knownGround() return tonumber(PlayerNotesExport.Get(GROUND, "1")) end

--- Whether somebody waits with a present on the ground where the next level lies: the player was never welcomed there.
function Map:arrival()
    local ground = scenery.groundOf({ brooks = scenery.brooks(GameLevelExport.GetLastLevelIndex()) }, GameLevelExport.GetReachedIndex())
    return ground > self:knownGround()
end

--- The bee is at the level that the player has just reached. What the road has promised behind a brook is there now.
function Map:greet(number)
    local view = self.isOpen and self:levelView(number)
    if not view then return end
    UIEffectExport.PlayByID(view.id, APPEARS, 0, false, "")
    SoundEngineAudioServiceExport.Play("Unlock")
    local ground = scenery.groundOf(self.land, number)
    if ground <= self:knownGround() then return end
    UIEffectExport.PlayByID(view.id, PETALS, 0, false, "")
    self:welcome(ground, function() PlayerNotesExport.Set(GROUND, tostring(ground)) end)
end

--- The road hides the garden, which needs no pictures meanwhile.
function Map:arrived()
    GameCinematicExport.WorldCameraActive(false)
    if not level.areAllWon() and self:sees(level.next()) then guides.offer(self) end
end

function Map:closed()
    clock.cancel(self.gliding)
    clock.cancel(self.stirring)
    clock.cancel(self.speaking)
    clock.cancel(self.reminding)
    clock.cancel(self.leaving)
    clock.cancel(self.clearing)
    if self.clean then self:awaitBee(nil, self:next()) end
    self:show("Road/Land/Guest", false)
    self:show("Ahead", true)
    if self.handing and SceneManagerExport.GetProcedureName() == "Garden" then
        self:showGift()
    elseif self.handing then        -- who is in a level sees it afterwards
        local show = self.gift.show
        activities.present(function() show(activities.update) end)
    end
    self.handing, self.said = nil, nil
    guides.stop(self)
end

--- Brings the player here from any place.
function Map:come()
    loading.toGarden()
    loading.whenUncovered(function() self:open() end)
end

--- Guides point at the level that comes next.
function Map:pointed()
    return self:levelView(level.next()).id
end

function Map:chosen(number)
    local now = GameLevelExport.GetReachedIndex()
    if number > now then return popups.refuse(texts.of("Level_Locked", { level = now })) end
    guides.done(self)
    start:come(number)
end

events.on("RoadWanted", function() Map:come() end)

--- After an old level the player finds the road as he left it.
events.on("OnNotifyGameStart", function() Map.keepsPlace = level.current() < GameLevelExport.GetReachedIndex() end)

places.entered(function(place)
    if place ~= "Garden" then Map:close() end
end)

return Map
