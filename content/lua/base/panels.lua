-- Panels: what the player sees and touches.
--
--     local Shop = panels.define {
--         name = "Shop", order = 20,                   -- content/templates/panels/Shop.xml; higher stands in front
--         sound = "Open",                              -- heard when it comes
--         clicks = { ["Sheet/Close"] = function(self) self:close() end },
--         messages = { ["Sheet/Amount"] = { OnSliderValueChanged = function(self, value) end } },
--     }
--     function Shop:opened(what) self:text("Sheet/Title", what) end
--     Shop:open("Seeds")
--
-- A panel may also have the functions "loaded", called once, "arrived", called when it has come to rest, and "gone".
local events = require "events"

local panels = {}

local NONE = 4294967295
local handlers = {}     -- by window id, then by message

local Panel = {}
Panel.__index = Panel

--- Makes a panel known. It is loaded when it is first opened.
function panels.define(panel)
    return setmetatable(panel, Panel)
end

--- Shows the panel and hands the values to its function "opened". The template has the motion: see interface/Panel.xml.
function Panel:open(...)
    if not self.id then self:load() end
    self.isOpen = true
    UIWindowExport.SetVisible(self.id, true)
    UIWindowExport.SetGraphicRaycasterEnable(self.id, true)
    if self.opened then self:opened(...) end
    if self.sound then SoundEngineAudioServiceExport.Play(self.sound) end
    UIPlayTweenExport.Play(self.id, true)
end

--- Lets the panel leave the way it came. From now on touches go to what lies behind it.
function Panel:close()
    if not self.isOpen then return end
    self.isOpen = false
    UIWindowExport.SetGraphicRaycasterEnable(self.id, false)
    UIPlayTweenExport.Play(self.id, false)
end

--- The motion of coming or going is over.
function Panel:rest()
    if not self.isOpen then UIWindowExport.SetVisible(self.id, false) end
    local listener = self.isOpen and self.arrived or not self.isOpen and self.gone
    if listener then listener(self) end
end

--- Whether there is anything of the panel on the screen: it may still be leaving.
function Panel:isSeen()
    return self.id ~= nil and UIWindowExport.GetVisible(self.id)
end

function Panel:load()
    self.id = UIPanelServiceExport.LoadPanel(self.name, self.name, self.order)
    if self.id == NONE then error("There is no panel \"" .. self.name .. "\" in content/templates/panels.") end
    self.windows = {}
    panels.listen(self.id, "OnPlayTweenFinish", function() self:rest() end)
    for path, action in pairs(self.clicks or {}) do self:listen(path, "OnClick", action) end
    for path, messages in pairs(self.messages or {}) do
        for message, action in pairs(messages) do self:listen(path, message, action) end
    end
    if self.loaded then self:loaded() end
end

--- The id of an element by its path below the panel, such as "Sheet/Close".
function Panel:find(path)
    local window = self.windows[path]
    if not window then
        window = UIWindowExport.GetChildByName(self.id, path)
        if window == NONE then error("The panel \"" .. self.name .. "\" has no element \"" .. path .. "\".") end
        self.windows[path] = window
    end
    return window
end

--- Calls the function with the panel and the message's values whenever the element sends the message.
function Panel:listen(path, message, action)
    panels.listen(self:find(path), message, function(...) action(self, ...) end)
end

--- The same for an element whose id is known, such as a copy.
function panels.listen(window, message, action)
    handlers[window] = handlers[window] or {}
    handlers[window][message] = action
    UIWindowExport.BindEvent(window, message)
end

function Panel:show(path, visible)
    UIWindowExport.SetVisible(self:find(path), visible)
end

--- Writes a text, or what the catalogue has under it.
function Panel:text(path, text)
    UITextExport.SetText(self:find(path), tostring(text))
end

events.on("OnPanelMessage", function(_, window, message, ...)
    local own = handlers[window]
    local action = own and own[message]
    if action then action(...) end
end)

return panels
