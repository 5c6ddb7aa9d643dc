-- Panels: what the player sees and touches. Each is a template and a short script:
--
--     local Shop = panels.dialog {
--         name = "Shop",                               -- content/templates/panels/Shop.xml
--         clicks = { ["Sheet/Buy"] = function(self) self:close() end },
--         messages = { ["Sheet/Amount"] = { OnSliderValueChanged = function(self, value) end } },
--     }
--     function Shop:opened(what) self:text("Sheet/Heading/Title", what) end
--     Shop:open("Seeds")
--
-- A panel may also have the functions "loaded", called before it first opens, "arrived", called when it has come to rest, "closed" and,
-- when nothing of it is seen any more, "gone", and "back", for Escape. What it can do with its elements stands in views.lua.
--
-- Who hasn't opened it for long finds it as on the first time: "loaded" is called again, and what was noted in "self" is gone. What has
-- to last stands in variables of the script.
local clock = require "clock"
local events = require "events"
local layers = require "layers"
local lists = require "lists"
local views = require "views"

local panels = {}

local ACROSS, HIGH = 1080, 1920                     -- what every window shows at least
local LARGEST, ASIDE, HIGHEST = 1.35, 44, 1690      -- of a sheet: its size where there is room, what stays free on each side, and its height with what stands over it
local WIDE = 1.25       -- how much wider than high such windows are: see WhenWide.cs
local LARGER = 1.3      -- the scale that buttons at the edges have there
local LONG = 60         -- seconds after which a panel that was closed, and not opened again, leaves the memory
local all = {}

local Panel = setmetatable({}, views.View)
Panel.__index = Panel

local function make(panel, layer)
    panel.layer = layer
    all[#all + 1] = panel
    return setmetatable(panel, Panel)
end

--- Fills the window behind all others. While no dialog is open, Escape calls its function "back". With "covers" nothing of other screens is seen behind it.
function panels.screen(panel)
    return make(panel, "screen")
end

--- Stands in front of what was there before, and dims it. Escape and the button "Sheet/Close" call its function "back", which
--- closes it unless the panel has another. A change of place closes it, too, unless the panel has "stays".
function panels.dialog(panel)
    panel.dims = true
    panel.sound = panel.sound or "Open"
    panel.back = panel.back or Panel.close
    return make(panel, "dialog")
end

--- Passes by in front of the dialogs.
function panels.notice(panel)
    return make(panel, "notice")
end

--- Hides everything while the player goes from one place to the next.
function panels.cover(panel)
    panel.back = function() end
    return make(panel, "cover")
end

--- Whether sheets lie on their side.
function panels.areWide() return UIPanelServiceExport.GetScreenWidth() >= WIDE * UIPanelServiceExport.GetScreenHeight() end

--- How many interface units the window is wide.
function panels.across() return math.max(ACROSS, HIGH * UIPanelServiceExport.GetScreenWidth() / UIPanelServiceExport.GetScreenHeight()) end

--- How much larger buttons over the garden and the road are in this window.
function panels.buttonSize() return panels.areWide() and LARGER or 1 end

--- Shows the panel and hands the values to its function "opened".
function Panel:open(...)
    if not self.id then self:load() end
    self.isOpen = true
    self:raise(self.layer)
    if self.dims then UIWindowExport.SetSelected(self.id, true) end     -- typing ends in what lies behind
    UIWindowExport.SetVisible(self.id, true)
    self:rewind()
    if self.opened then self:opened(...) end
    if self.dims and self:has("Sheet/Close") and not self:has("Host") then self:inEveryWindow(function() self:enlarge(HIGHEST) end) end
    for _, list in ipairs(self.lists or {}) do list:arrive() end
    if self.sound then SoundEngineAudioServiceExport.Play(self.sound) end
    self:move(true)
end

--- Lists begin anew whenever the panel opens. (A loop in "open" itself, before it hands its values on, would leave its own among them.)
function Panel:rewind()
    for _, list in ipairs(self.lists or {}) do list:begin() end
end

--- Does what opens the panel. One that has to be loaded first is loaded now and opened in a later frame, so that none hangs.
function Panel:loadThen(open)
    if self.id then return open() end
    self:load()
    clock.later(open)
end

--- Does what suits the window's shape, now and whenever the window gets another one.
function Panel:inEveryWindow(action)
    self.arrange = action
    action()
end

events.on("OnWindowResized", function()
    for _, panel in ipairs(all) do
        if panel.isOpen and panel.arrange then panel.arrange() end
    end
end)

--- Makes the sheet as large as the window has room for: letters are read more easily.
--- @param room How high it may become.
--- @param most The size that it doesn't pass; none for what suits all.
function Panel:enlarge(room, most)
    local sheet = self:find("Sheet")
    UIWindowExport.ForceRebuildLayoutImmediate(sheet)
    local size = math.min(most or LARGEST, (panels.across() - 2 * ASIDE) / UIWindowExport.GetWidth(sheet), room / UIWindowExport.GetHeight(sheet))
    UITweenScaleExport.SetTo(sheet, size, size, 1)      -- on its way there,
    UIWindowExport.SetLocalScale(sheet, size, size, 1)  -- and when it has arrived
    return size
end

--- Lets the panel leave the way it came. From now on touches go to what lies behind it.
function Panel:close()
    if not self.isOpen then return end
    if self.dims and layers.front("back").layer ~= "cover" then SoundEngineAudioServiceExport.Play("Close") end
    self.isOpen, self.isAtRest = false, false
    if self.covers then layers.cover(self, false) end
    if self.closed then self:closed() end
    layers.dim()
    self:move(false)
end

--- Lets another dialog take the place of this one and hands it the values. What lies behind them stays as it is.
function Panel:giveWay(other, ...)
    self.isOpen = false
    if self.closed then self:closed() end
    other:open(...)
    self:move(false)
end

--- Brings the panel in front of the others of a layer: "screen", "dialog", "notice", "cover", or "urgent" in front of all.
function Panel:raise(layer)
    self.layer = layer
    layers.raise(self)
    layers.dim()
end

--- The template has the motion: see interface/Panel.xml.
function Panel:move(isComing)
    UIWindowExport.SetGraphicRaycasterEnable(self.id, isComing)
    UIPlayTweenExport.Play(self.id, isComing)
    if not isComing then events.raise("PanelLeaves", self) end
end

--- The motion of coming or going is over.
function Panel:rest()
    self.used = clock.now
    if self.isOpen then
        if self.layer == "cover" then
            layers.closeDialogs()
            panels.tidy()
        end
        if self.covers then layers.cover(self, true) end
        self.isAtRest = true
        if self.arrived then self:arrived() end
    else
        UIWindowExport.SetVisible(self.id, false)
        layers.drop(self)
        if self.gone then self:gone() end
    end
    layers.changed(self)
end

--- Whether there is anything of the panel on the screen: it may still be leaving.
function Panel:isSeen()
    return self.id ~= nil and UIWindowExport.GetVisible(self.id)
end

--- Lets the panel be read in the background, before it is asked for. What is worth that is opened again and again, and stays.
function Panel:readAhead()
    self.isUsual = true
    if not self.id then UIWindowExport.PreloadPanels { self.name } end
end

local asWritten = {}        -- what each loaded panel was before; no field of its own may be lost for that

function Panel:load()
    local before = {}
    for key, value in pairs(self) do before[key] = value end
    asWritten[self], self.used = before, clock.now
    self.id = UIPanelServiceExport.LoadPanel(self.name, self.name, 0)
    if self.id == views.NONE then error("There is no panel \"" .. self.name .. "\" in content/templates/panels.") end
    views.listen(self.id, "OnPlayTweenFinish", function() self:rest() end)
    if self.back and self:has("Sheet/Close") then self:listen("Sheet/Close", "OnClick", self.back) end
    for path, action in pairs(self.clicks or {}) do self:listen(path, "OnClick", action) end
    for path, messages in pairs(self.messages or {}) do
        for message, action in pairs(messages) do self:listen(path, message, action) end
    end
    if self.loaded then self:loaded() end
end

--- Removes the panel, which is as if it had never been loaded.
function Panel:unload()
    UIPanelServiceExport.UnloadPanel(self.name)
    local before = asWritten[self]
    for key in pairs(self) do self[key] = before[key] end
end

--- Unloads what was closed long ago, while the screen is covered.
function panels.tidy()
    views.tidy()
    for _, panel in ipairs(all) do
        if panel.id and not panel.isUsual and not panel:isSeen() and clock.now - panel.used > LONG then panel:unload() end
    end
end

--- Makes the "interface/List" at the path show things: see lists.lua.
function Panel:list(path, fill, click)
    local list = lists.of(self:find(path), fill, click)
    self.lists = self.lists or {}
    table.insert(self.lists, list)
    return list
end

--- What Escape does while no open panel has a function "back". Others may take its place.
function panels.leave()
    GameEventManagerExport.SendEvent("EventExitOnBackButton")
end

events.on("OnBackButton", function()
    local panel = layers.front("back")
    if panel then panel:back() else panels.leave() end
end)

return panels
