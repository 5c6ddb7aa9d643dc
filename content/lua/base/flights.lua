-- Lets copies of an element fly to another one, one after the other. The element needs a <TweenBezier> as its first tween.
local views = require "views"

local flights = {}

local GAP = 0.07            -- seconds from one copy to the next
local BEND, SPREAD = 0.3, 0.25      -- how far ways go to the side, as a part of their length

local pools = {}            -- the copies of each element

--- One that isn't on its way.
local function freeCopy(element)
    local pool = pools[element] or {}
    pools[element] = pool
    for _, copy in ipairs(pool) do
        if not copy.flies then return copy end
    end
    local copy = { id = UIWindowExport.Clone(element) }
    pool[#pool + 1] = copy
    views.listen(copy.id, "OnTweenerFinish", function()
        copy.flies = false
        UIWindowExport.SetVisible(copy.id, false)
        copy.landed()
    end)
    return copy
end

--- Sends so many copies from one window to another, and calls the function with the number of each that has landed.
--- @param picture What they look like now; none if the element always looks the same.
--- @param name What its "Name" says; none if it has none.
function flights.send(element, from, to, count, landed, picture, name)
    for i = 1, count do
        local copy = freeCopy(element)
        copy.flies, copy.landed = true, function() landed(i) end
        if picture then views.of(copy.id):picture("", picture) end
        if name then views.of(copy.id):text("Name", name) end
        UIWindowExport.SetVisible(copy.id, true)
        UITweenBezierExport.SetStart(copy.id, UIWindowExport.GetWorldPosX(from), UIWindowExport.GetWorldPosY(from), UIWindowExport.GetWorldPosZ(from))
        UITweenBezierExport.SetEnd(copy.id, UIWindowExport.GetWorldPosX(to), UIWindowExport.GetWorldPosY(to), UIWindowExport.GetWorldPosZ(to))
        UITweenBezierExport.CreateMiddle(copy.id, BEND + SPREAD * (2 * math.random() - 1), 0)
        UITweenBezierExport.SetDelay(copy.id, (i - 1) * GAP)
        UITweenBezierExport.Play(copy.id, true, true)
    end
end

--- Ends all flights of the element. None of them lands.
function flights.stop(element)
    for _, copy in ipairs(pools[element] or {}) do
        copy.flies = false
        UIWindowExport.SetVisible(copy.id, false)
    end
end

return flights
