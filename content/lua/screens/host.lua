-- The player, who keeps the levels' market stall. She looks over the sheet of every panel made of interface/HostDialog.
local panels = require "panels"

local host = {}

local BEFORE_HER = 3        -- orders from the panel to its sheet, which hides all of her below her shoulders
local NECK_ABOVE_SHEET = 66
local LOWEST_MIDDLE = -110
local HIGHEST, FLOOR = 436, -932        -- of the sheet's upper edge, so that the counters stay free above the highest hat, and of what is lowest
local LYING, RISES = 1.7, 44            -- how large a sheet gets that can lie on its side, and how much higher she stands above it: its ribbon is large, too
local SHEET_WIDTH, COLUMN_STEP = 860, 800

--- Brings her to the edge of the panel's sheet, which is as large as the window has room for.
--- A panel that lays its sheet out by itself has a function "fit".
--- @param free What stays free below the sheet, in high and in wide windows; nil when nothing stands there.
--- @param beside How far from the middle she stands, and how much higher, in both; nil for there.
function host.stand(panel, animation, free, beside)
    local sheet = panel:find("Sheet")
    UIWindowExport.SetCanvasOrder(sheet, panel.order + BEFORE_HER)
    panel:inEveryWindow(function()
        if panel.fit then panel:fit() end
        local rises = panel.fit and panels.areWide() and RISES or 0
        local floor = FLOOR + (free and free[panels.areWide() and 2 or 1] or 0)
        local size = panel:enlarge(HIGHEST - rises - floor, panel.fit and LYING)
        local half = UIWindowExport.GetHeight(sheet) * size / 2
        local middle = math.max(math.min(LOWEST_MIDDLE, HIGHEST - rises - half), floor + half)
        UIWindowExport.SetAnchoredPosition(sheet, 0, middle)
        local place = beside and beside[panels.areWide() and 2 or 1] or { x = 0, y = 0 }
        UIWindowExport.SetAnchoredPosition(panel:find("Host"), place.x, middle + half + NECK_ABOVE_SHEET + rises + place.y)
    end)
    host.act(panel, animation)
end

function host.act(panel, animation)
    UISkeletonExport.PlayAnimationByName(panel:find("Host/Figure"), animation, true)
end

--- Lays the parts of the panel's sheet that are seen out below each other. In wide windows some of them stand beside the others.
--- @param form Heights: top and bottom, what stays free there, and gap, between two parts; and beside, the names of what may stand there.
function host.lay(panel, parts, form)
    local columns = { { height = -form.gap }, { height = -form.gap } }
    for _, name in ipairs(parts) do
        local part = panel:find("Sheet/" .. name)
        if UIWindowExport.GetVisible(part) then
            local column = columns[panels.areWide() and form.beside[name] and 2 or 1]
            column[#column + 1] = part
            column.height = column.height + UIWindowExport.GetHeight(part) + form.gap
        end
    end
    local sheet, room, apart = panel:find("Sheet"), math.max(columns[1].height, columns[2].height), #columns[2] > 0 and COLUMN_STEP or 0
    UIWindowExport.SetWidth(sheet, SHEET_WIDTH + apart)
    UIWindowExport.SetHeight(sheet, form.top + room + form.bottom)
    for i, column in ipairs(columns) do
        local y = -form.top - (room - column.height) / 2
        for _, part in ipairs(column) do
            UIWindowExport.SetAnchoredPosition(part, (i - 1.5) * apart, y)
            y = y - UIWindowExport.GetHeight(part) - form.gap
        end
    end
end

return host
