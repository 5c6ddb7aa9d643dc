-- The player, who keeps the levels' market stall. She looks over the sheet of every panel made of interface/HostDialog.
local host = {}

local BEFORE_HER = 3        -- orders from the panel to its sheet, which hides all of her below her shoulders
local NECK = 66             -- above the sheet's edge
local LOWEST = -110         -- of the sheet's middle
local HIGHEST, FLOOR = 452, -932        -- of the sheet's upper edge, so that the counters stay free above the highest hat, and of what is lowest

--- Brings her to the edge of the panel's sheet, which is as large as the window has room for.
--- @param hangs How far something hangs below the sheet; nil when nothing does.
function host.stand(panel, animation, hangs)
    local sheet = panel:find("Sheet")
    UIWindowExport.SetCanvasOrder(sheet, panel.order + BEFORE_HER)
    panel:inEveryWindow(function()
        local below, size = hangs or 0, panel:enlarge(HIGHEST - FLOOR, hangs)
        local half = UIWindowExport.GetHeight(sheet) * size / 2
        local middle = math.max(math.min(LOWEST, HIGHEST - half), FLOOR + below * size + half)
        UIWindowExport.SetAnchoredPosition(sheet, 0, middle)
        UIWindowExport.SetAnchoredPosition(panel:find("Host"), 0, middle + half + NECK)
    end)
    host.act(panel, animation)
end

function host.act(panel, animation)
    UISkeletonExport.PlayAnimationByName(panel:find("Host/Figure"), animation, true)
end

return host
