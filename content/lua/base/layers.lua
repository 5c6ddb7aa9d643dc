-- Which panel stands in front of which, and what is dimmed. Nobody picks a number: in each layer the last opened is in front.
local layers = {}

local ORDERS = { screen = 0, dialog = 1000, notice = 2000, cover = 3000, urgent = 4000 }
local STEP = 10         -- leaves room for the effects on a panel and for the dimming behind it

local seen = {}         -- the panels on the screen, from back to front; some may be leaving
local dimmed            -- the order of the dimming
local sheets            -- two of them take turns, so that the dimming goes over softly from one dialog to the next

--- Brings the panel in front of all others of its layer.
function layers.raise(panel)
    layers.drop(panel)
    local behind = #seen
    while behind > 0 and ORDERS[seen[behind].layer] > ORDERS[panel.layer] do behind = behind - 1 end
    panel.order = math.max(ORDERS[panel.layer], behind > 0 and seen[behind].order + STEP or 0)
    table.insert(seen, behind + 1, panel)
    UIWindowExport.SetCanvasOrder(panel.id, panel.order)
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

local function loadSheet(name)
    local sheet = UIPanelServiceExport.LoadPanel(name, "Dim", 0)
    UIWindowExport.SetVisible(sheet, true)
    return sheet
end

local function fade(sheet, isComing)
    UIWindowExport.SetGraphicRaycasterEnable(sheet, isComing)
    UITweenAlphaExport.Play(sheet, isComing, false)
end

--- Dims what lies behind the frontmost dialog, and keeps touches from it.
function layers.dim()
    local dialog = layers.front("dims")
    local order = dialog and dialog.order - 1
    if order == dimmed then return end
    sheets = sheets or { loadSheet("Dim 1"), loadSheet("Dim 2") }
    fade(sheets[1], false)
    dimmed = order
    if not order then return end
    sheets[1], sheets[2] = sheets[2], sheets[1]
    UIWindowExport.SetCanvasOrder(sheets[1], order)
    fade(sheets[1], true)
end

return layers
