-- Things side by side, in as many lines as let them be largest.
local grids = {}

--- @param across How many have room side by side in their usual size, and "down" how many lines.
--- @param largest How large they get at most.
--- @return How large they are, and how many stand in a line.
function grids.fit(count, across, down, largest)
    local size, inLine = 0, 1
    for most = count, 1, -1 do
        local fits = math.min(largest, across / most, down / math.ceil(count / most))
        if fits > size then size, inLine = fits, most end
    end
    local lines = math.ceil(count / inLine)
    return size, math.ceil(count / lines)        -- lines are about equally long
end

--- Shows things by copies of the element "All/Thing" at the path, which they fill: calls the function with a copy and a thing, for each of them.
--- @param step From one to the next to the right, and down: the size and the spacing of the GridGroup on "All".
function grids.fill(panel, path, things, step, largest, show)
    panel:each(path .. "/All/Thing", things, show)
    local place, all = panel:find(path), panel:find(path .. "/All")
    local size, inLine = grids.fit(#things, UIWindowExport.GetWidth(place) / step[1], UIWindowExport.GetHeight(place) / step[2], largest)
    UIWindowExport.SetLocalScale(all, size, size, 1)
    UIWindowExport.SetWidth(all, inLine * step[1])
end

return grids
