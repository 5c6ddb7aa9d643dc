-- The map of all gardens: the player goes back to those left behind, and on to the newest.
local clock = require "clock"
local interludes = require "interludes"
local landmarkOf = require "landmarks"
local loading = require "loading"
local panels = require "panels"
local places = require "places"
local views = require "views"

local SEEN = "Gardens_Seen"                                     -- how many gardens were open when the player last looked at the map
local ARRIVAL_SCENES = { [101] = "cinematics/CoffeeHouse" }     -- other gardens begin with a task
local SECONDS_TO_GLIDE = 0.7
local SECONDS_TO_PART = 1.2                                     -- who still taps to read on would miss what has opened
local PIN_ABOVE = 150

local Gardens = panels.screen {
    name = "Gardens",
    covers = true,
    back = function(self)
        if self.news then interludes.goOn(LuaGamePlayExport.MapPointOpen) end
        self:close()
    end,
    clicks = {
        ["Back"] = function(self) self:back() end,
        ["Sheet/Go"] = function(self) self:go() end,
        ["Back ground"] = function(self) self:readOn() end,
    },
}

--- The places of the gardens that the player can be in, in the order in which the story opens them.
local function open()
    local points, open = {}, {}
    LuaGamePlayExport.GetMapPointInfo(points)
    for _, point in ipairs(points) do
        if TaskExport.LuaIsGardenUnlocked(tonumber(point.scene)) then open[#open + 1] = point end
    end
    table.sort(open, function(a, b) return TaskExport.GetStarsUntil(tonumber(a.taskId)) < TaskExport.GetStarsUntil(tonumber(b.taskId)) end)
    return open
end

--- The places that have opened since the player last looked at the map. Where he is, nothing has to point.
local function unseen()
    local new = {}
    for i, point in ipairs(open()) do
        if i > tonumber(PlayerNotesExport.Get(SEEN, "1")) and tonumber(point.scene) ~= GardenExport.LuaGetCurrGardenId() then new[#new + 1] = point.id end
    end
    return new
end

function Gardens.isNeeded() return #open() > 1 end

function Gardens.hasNews() return #unseen() > 0 end

function Gardens:loaded()
    self.points = {}
    LuaGamePlayExport.GetMapPointInfo(self.points)
    local first = self:find("Move/Land/Place")
    for number, point in ipairs(self.points) do
        local place = views.of(number == 1 and first or UIWindowExport.Clone(first))
        UIWindowExport.SetAnchoredPosition(place.id, point.pos_x, point.pos_y)
        place:listen("", "OnClick", function()
            if self.news then self:readOn() else self:choose(number) end
        end)
        point.place, point.garden = place, tonumber(point.scene)
    end
end

--- @param news The place that a scene of the story has just opened, and the one before, where the map begins.
function Gardens:opened(news, before)
    self.news, self.hasParted = news, false
    local new, isNew = news and {} or unseen(), {}
    for _, id in ipairs(new) do isNew[id] = true end
    local newest = new[#new]
    PlayerNotesExport.Set(SEEN, tostring(#open()))
    LuaGamePlayExport.EnableMapHandle()
    LuaGamePlayExport.ResetMap()
    local now = GardenExport.LuaGetCurrGardenId()
    for number, point in ipairs(self.points) do
        point.isOpen = point.id == news or TaskExport.LuaIsGardenUnlocked(point.garden)
        if point.garden == now then UIWindowExport.SetAnchoredPosition(self:find("Move/Land/Here"), point.pos_x, point.pos_y + PIN_ABOVE) end
        UICollageExport.Clear(point.place:find("Look"))
        UICollageExport.Add(point.place:find("Look"), landmarkOf(point), 0, 0, 1)
        self:cover(point, not point.isOpen or point.id == news)
        point.place:show("Plate/New", isNew[point.id] or false)
        if point.id == (before or news) or not news and point.garden == now then LuaGamePlayExport.FocusMapPoint(point.id) end
        if point.id == (news or newest) or not news and not newest and point.garden == now then self:choose(number) end
        if point.id == news then self.later = clock.after(SECONDS_TO_GLIDE, function() self:uncover(point) end) end
    end
end

--- Clouds lie over a place whose name nobody knows yet.
function Gardens:cover(point, isHidden)
    point.place:show("Clouds", isHidden)
    point.place:text("Plate/Name", isHidden and "?" or point.name)
    for _, tween in ipairs { UITweenAlphaExport, UITweenScaleExport } do tween.ResetToBeginning(point.place:find("Clouds")) end
end

--- The clouds part.
function Gardens:uncover(point)
    point.place:text("Plate/Name", point.name)
    for _, tween in ipairs { UITweenAlphaExport, UITweenScaleExport } do tween.Play(point.place:find("Clouds"), true, false) end
    SoundEngineAudioServiceExport.Play("Unlock")
    self.later = clock.after(SECONDS_TO_PART, function() self.hasParted = true end)
end

--- In a scene of the story a tap anywhere goes on.
function Gardens:readOn()
    if self.news and self.hasParted then self:back() end
end

--- The map hides the garden, which needs no pictures meanwhile.
function Gardens:arrived()
    if not self.news then GameCinematicExport.WorldCameraActive(false) end
end

function Gardens:closed()
    clock.cancel(self.later)
    GameCinematicExport.WorldCameraActive(true)
    LuaGamePlayExport.DisableMapHandle()
end

--- Tells about a place, and offers to go there.
function Gardens:choose(number)
    local point = self.points[number]
    self.chosen = point.garden
    self:text("Sheet/Name", point.isOpen and point.name or "?")
    local text = point.isOpen and "popUp_unlockText" or "popUp_lockText"
    self:text("Sheet/Text", point[text] .. (point[text .. "2"] ~= "" and "\n" .. point[text .. "2"] or ""))
    local isHere = point.garden == GardenExport.LuaGetCurrGardenId()
    self:text("Sheet/Go/Label", self.news and "OK" or isHere and "Gardens_Here" or "Gardens_Go")
    self:enable("Sheet/Go", self.news ~= nil or point.isOpen)
    LuaGamePlayExport.FocusMoveToMapPoint(point.id)
end

function Gardens:go()
    if self.news then return self:back() end
    if self.chosen == GardenExport.LuaGetCurrGardenId() then return self:close() end
    LuaGamePlayExport.SetMapPointGarden(tostring(self.chosen))
    LuaGamePlayExport.EnterMapPointGarden()
end

places.entered(function(place)
    Gardens:close()
    local arrival = place == "Garden" and ARRIVAL_SCENES[GardenExport.LuaGetCurrGardenId()]
    if not arrival or PlayerNotesExport.Get(arrival, "") ~= "" then return end
    loading.whenUncovered(function()
        if GameCinematicExport.PlayMainCinematic(0, arrival, 0, false) >= 0 then PlayerNotesExport.Set(arrival, "seen") end
    end)
end)

interludes.on("CinematicOpenCityMap", function(news, before) Gardens:open(news, before) end)
interludes.whenOver(function()
    if Gardens.news then Gardens:close() end
end)

return Gardens
