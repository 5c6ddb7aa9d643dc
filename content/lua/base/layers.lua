-- Which panel stands in front of which, and what is dimmed. Nobody picks a number: in each layer the last opened is in front.
local events = require "events"

local layers = {}

-- Screens lie above 0, where the places have pictures of their own: those would take the clicks.
local ORDERS = { screen = 1, dialog = 1000, notice = 2000, cover = 3000, urgent = 4000 }
local STEP = 12         -- leaves room for the effects on a panel and for the dimming behind it
local DIMMING = 2       -- orders from the dimming to its dialog

local seen = {}         -- the panels on the screen, from back to front; some may be leaving
local sheets = {}       -- the dimming: one behind each open dialog, from back to front

--- Brings the panel in front of all others of its layer. Those that are just leaving lie before its dimming, where they fade.
function layers.raise(panel)
    layers.drop(panel)
    local behind = #seen
    while behind > 0 and ORDERS[seen[behind].layer] > ORDERS[panel.layer] do behind = behind - 1 end
    panel.order = math.max(ORDERS[panel.layer], behind > 0 and seen[behind].order + STEP or 0)
    panel.dimming = panel.order - DIMMING
    for i = behind, 1, -1 do
        if seen[i].isOpen then break end
        panel.dimming = seen[i].dimming
    end
    table.insert(seen, behind + 1, panel)
    UIWindowExport.SetCanvasOrder(panel.id, panel.order)
end

--- Hides the open panels behind one that fills the window, or shows them again: nobody sees them, and they need not be drawn.
function layers.cover(panel, isCovered)
    for _, other in ipairs(seen) do
        if other == panel then break end
        if other.isOpen then UIWindowExport.SetGroupAlpha(other.id, isCovered and 0 or 1) end
    end
end

--- Forgets a panel that isn't seen any more.
function layers.drop(panel)
    for i = #seen, 1, -1 do
        if seen[i] == panel then table.remove(seen, i) end
    end
end

--- The frontmost open panel that has something, such as a function.
function layers.front(member)
    for i = #seen, 1, -1 do
        if seen[i].isOpen and seen[i][member] then return seen[i] end
    end
end

--- Closes the dialogs that belong to the place that the player leaves.
function layers.closeDialogs()
    for i = #seen, 1, -1 do
        if seen[i].layer == "dialog" and not seen[i].stays then seen[i]:close() end
    end
end

local function loadSheet(number)
    local sheet = { id = UIPanelServiceExport.LoadPanel("Dim " .. number, "Dim", 0) }
    UIWindowExport.SetVisible(sheet.id, true)
    return sheet
end

local function fade(sheet, isComing)
    UIWindowExport.SetGraphicRaycasterEnable(sheet.id, isComing)
    UITweenAlphaExport.Play(sheet.id, isComing, false)
end

local function blur(sheet)
    UIImageExport.SetBlurMaskSprite(sheet.id, 2, 1)
end

--- Dims and blurs what lies behind each open dialog, and keeps touches from it.
function layers.dim()
    local count, open = 0, 0
    for _, panel in ipairs(seen) do
        if panel.isOpen and panel.dims then
            count = count + 1
            sheets[count] = sheets[count] or loadSheet(count)
            local sheet, order = sheets[count], math.max(panel.dimming, open + 1)      -- a screen may have come since
            if sheet.order ~= order then
                sheet.order = order
                UIWindowExport.SetCanvasOrder(sheet.id, order)
                blur(sheet)
                fade(sheet, true)
            end
        end
        if panel.isOpen then open = panel.order end
    end
    for i = count + 1, #sheets do
        if sheets[i].order then fade(sheets[i], false) end
        sheets[i].order = nil
    end
    local front = layers.front("back")
    events.raise("PlaceCovered", front ~= nil and (front.layer ~= "screen" or front.covers == true))
end

--- The panel has come or gone. Brings the picture behind the frontmost dialog up to date, which does not change by itself, if the panel lies in
--- it or has covered the way to another place.
function layers.changed(panel)
    for i = #sheets, 1, -1 do
        if sheets[i].order then
            if panel.order < sheets[i].order or panel.layer == "cover" then blur(sheets[i]) end
            return
        end
    end
end

return layers
