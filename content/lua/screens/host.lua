-- The player, who keeps the levels' market stall. She looks over the sheet of every panel made of interface/HostDialog.
local host = {}

local BEFORE_HER = 3        -- orders from the panel to its sheet, which hides all of her below her shoulders
local NECK = 66             -- above the sheet's edge
local LOWEST, ROOM = -110, 480       -- of the sheet's middle, and of its edge, so that the counters stay free above her hat

--- Brings her to the edge of the panel's sheet.
function host.stand(panel, animation)
    local sheet = panel:find("Sheet")
    UIWindowExport.SetCanvasOrder(sheet, panel.order + BEFORE_HER)
    UIWindowExport.ForceRebuildLayoutImmediate(sheet)
    local half = UIWindowExport.GetHeight(sheet) / 2
    local middle = math.min(LOWEST, ROOM - half)
    UIWindowExport.SetAnchoredPosition(sheet, 0, middle)
    UIWindowExport.SetAnchoredPosition(panel:find("Host"), 0, middle + half + NECK)
    host.act(panel, animation)
end

function host.act(panel, animation)
    UISkeletonExport.PlayAnimationByName(panel:find("Host/Figure"), animation, true)
end

return host
