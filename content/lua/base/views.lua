-- What panels and the rows of their lists have in common: elements that are found by their paths, such as "Sheet/Close".
local clock = require "clock"
local events = require "events"

local views = {}

views.NONE = 4294967295     -- the id of no window

local LATELY = 3            -- seconds for which somebody who has tapped to read on may do so again
local STARTLED = 0.9        -- seconds until they see that something is asked

local readAt = -LATELY      -- when the player has last tapped to read on
local settled = 0           -- when clicks count again
local handlers = {}     -- by window id, counted down, then by message: with ids that only grow, a table keeps a place for each number up to them

local EDGES = {         -- of the letters on buttons in these colours, as in art/palette.css
    green = { 35, 95, 30, 255 }, blue = { 18, 63, 140, 255 }, red = { 122, 16, 38, 255 },
}

local View = {}
View.__index = View
views.View = View

--- The element of that window id as a view.
function views.of(id)
    return setmetatable({ id = id }, View)
end

--- The window id of an element; none where it is missing.
function View:has(path)
    local window = path == "" and self.id or UIWindowExport.GetChildByName(self.id, path)
    return window ~= views.NONE and window or nil
end

--- The window id of an element, which must be there.
function View:find(path)
    self.found = self.found or {}
    self.found[path] = self.found[path] or self:has(path) or error("\"" .. UIWindowExport.GetName(self.id) .. "\" has no element \"" .. path .. "\".")
    return self.found[path]
end

function View:show(path, visible)
    UIWindowExport.SetVisible(self:find(path), visible)
end

--- Writes a text, or what the catalogue has under it.
function View:text(path, text)
    UITextExport.SetText(self:find(path), tostring(text))
end

--- Shows a picture by its name, such as "coin".
function View:picture(path, name)
    UIImageExport.SetImageName(self:find(path), name, false)
end

--- Gives a button one of the colours that are listed above.
function View:paint(path, color)
    self:picture(path, "button_" .. color)
    UITextExport.SetTextOutlineColor(self:find(path .. "/Label"), table.unpack(EDGES[color]))
end

--- Lets the player use a control, or shows that he can't.
function View:enable(path, isUsable)
    UISelectableExport.SetInteractable(self:find(path), isUsable)
end

--- Lets a light run over a button behind which something waits for the player.
function View:glint(path, waits)
    UIImageExport.SetGlint(self:find(path), waits)
end

--- Shows things by copies of the element at the path: calls the function with a copy and a thing, for each of them.
function View:each(path, things, fill)
    self.copies = self.copies or {}
    local copies = self.copies[path] or { views.of(self:find(path)) }
    self.copies[path] = copies
    for i = 1, math.max(#things, #copies) do
        copies[i] = copies[i] or views.of(UIWindowExport.Clone(copies[1].id))
        copies[i]:show("", things[i] ~= nil)
        if things[i] then fill(copies[i], things[i]) end
    end
end

--- Calls the function with the view and the message's values whenever the element sends the message.
function View:listen(path, message, action)
    views.listen(self:find(path), message, function(...) action(self, ...) end)
end

--- The same for a window id.
function views.listen(window, message, action)
    handlers[-window] = handlers[-window] or {}
    handlers[-window][message] = action
    UIWindowExport.BindEvent(window, message)
end

--- Forgets the windows that are gone. A table would keep the places of what was taken out of it, so what stays gets a new one.
function views.tidy()
    local left = {}
    for number, own in pairs(handlers) do
        if UIWindowExport.GetName(-number) ~= "" then left[number] = own end
    end
    handlers = left
end

--- The player taps to read on.
function views.readOn() readAt = clock.now end

--- The player is asked something, maybe while tapping to read on: then no click chooses anything for a moment.
--- @param isSudden Whether something comes by itself, so that any click may be meant for what was there before.
function views.settle(isSudden)
    if isSudden or clock.now - readAt < LATELY then settled = clock.now + STARTLED end
end

--- Whoever has come to another place means what is there.
events.on("OnNotifyLoadEnd", function() settled = 0 end)

events.on("OnPanelMessage", function(_, window, message, ...)
    if message == "OnClick" and clock.now < settled then return end
    local own = handlers[-window]
    local action = own and own[message]
    if action then action(...) end
end)

return views
