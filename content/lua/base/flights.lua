-- Lets copies of an element fly to another one, one after the other. The element needs a <TweenBezier> as its first tween.
local views = require "views"

local flights = {}

local GAP = 0.07            -- seconds from one copy to the next
local BEND, SPREAD = 0.3, 0.25      -- how far ways go to the side, as a part of their length

local pools = {}            -- the copies of each element

local function copyOf(element, number)
    local pool = pools[element] or {}
    pools[element] = pool
    if not pool[number] then
        local copy = { id = UIWindowExport.Clone(element) }
        pool[number] = copy
        views.listen(copy.id, "OnTweenerFinish", function()
            UIWindowExport.SetVisible(copy.id, false)
            copy.landed(number)
        end)
    end
    return pool[number]
end

--- Sends so many copies from one window to another, and calls the function with the number of each that has landed.
--- @param picture What they look like now; none if the element always looks the same.
function flights.send(element, from, to, count, landed, picture)
    for i = 1, count do
        local copy = copyOf(element, i)
        copy.landed = landed
        if picture then views.of(copy.id):picture("", picture) end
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
    for _, copy in ipairs(pools[element] or {}) do UIWindowExport.SetVisible(copy.id, false) end
end

return flights
