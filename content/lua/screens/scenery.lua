-- What lies and stands along the road of levels: five grounds, parted by brooks, and the gardens where the stars of the road open them.
local scenery = {}

scenery.STEP = 230          -- from one level up to the next
scenery.BEND = 6            -- levels after which the road starts over
local SWING = 270           -- how far it winds to either side
local AWAY = 210            -- from the middle of the road to what stands beside it
local TALL = 170            -- how high that is
local EDGE = 78             -- and to the flowers at its edge
local SIDE = 2250           -- how far wide windows see
local BROOK = 150           -- what stands keeps so far away from brooks
local SHORE = 350           -- and on the last ground left of this, where the beach begins
local ROW, COLUMN = 138, 230        -- between things
local GROVE, RARE = 3, 5    -- places of that grid from one grove to the next, and between things that are seen now and then
local SOWN = 150            -- between flowers in the grass
local DRIFTS, DRIFT = 0.22, { 44, 18, -40, 26, 8, 50, 66, 60, -78, 4 }      -- how many have others around them, and where those are
local GARDEN = 300          -- from the middle of the road to a garden

-- The colour of each ground, the trees of its groves, what stands between them, and what is seen now and then: pictures of models/map/.
local GROUNDS = {
    { color = { 0.66, 0.95, 0.41 }, trees = "apple_tree apple_tree cherry_tree", low = "rose round_bush rose", rare = "hives swing barrow wishing_well" },
    { color = { 0.78, 0.97, 0.45 }, trees = "cherry_tree round_tree cherry_tree", low = "rose rose beds", rare = "fountain rose_arch pavilion barrow glasshouse" },
    { color = { 0.52, 0.87, 0.55 }, trees = "pine", low = "stump stones round_bush", rare = "campfire crates" },
    { color = { 0.95, 0.93, 0.48 }, trees = "autumn autumn apple_tree", low = "hay pumpkins beds", rare = "scarecrow barrow" },
    { color = { 0.80, 0.98, 0.64 }, trees = "pine", low = "stones round_bush", rare = "beacon nets row_boat crates campfire" },
}
local FLOWERS = { "way_flower_white", "way_flower_pink", "way_flower_yellow", "way_flower_violet" }

-- What wide windows see far from the road, two kinds on each ground: what lies there, and what stands in or beside it.
local FIELDS, POND, HILL = { "map/fields", 1.4 }, { "map/lake_water", 0.7 }, { "map/hill", 1.5 }     -- and their sizes
local SIGHTS = {
    { { lies = FIELDS, stands = "map/scarecrow", x = -20, y = -40, size = 1.2 }, { lies = POND, stands = "map/row_boat", x = 60, y = -20, size = 0.8 } },
    { { lies = POND, stands = "map/pavilion", x = 400, y = 10, size = 1.5 }, { lies = FIELDS, stands = "map/glasshouse", x = -420, y = -50, size = 1.6 } },
    { { lies = POND, stands = "map/campfire", x = -400, y = -70, size = 1 }, { lies = POND, stands = "map/row_boat", x = -90, y = 10, size = 0.8 } },
    { { lies = FIELDS, stands = "map/hay", x = 380, y = -60, size = 1.3 }, { lies = FIELDS, stands = "map/scarecrow", x = -30, y = -40, size = 1.2 } },
    { { lies = HILL, stands = "map/campfire", x = -340, y = -10, size = 1 }, { lies = POND, stands = "map/nets", x = 390, y = -60, size = 1.1 } },
}
local FAR, WIDE, DEEP = 1130, 560, 210      -- from the road to them, and the room that they have

for _, ground in ipairs(GROUNDS) do
    for _, kind in ipairs { "trees", "low", "rare" } do
        local names = {}
        for name in ground[kind]:gmatch("%S+") do names[#names + 1] = "map/" .. name end
        ground[kind] = names
    end
end

--- Where the road is at a level, or between two: x seen from the middle, and the height.
function scenery.road(levels)
    return SWING * math.sin(math.rad(360 / scenery.BEND * levels)), scenery.STEP * (levels + 0.5)
end

--- The same number from 0 to 1 for the same values, so that everything stands where it stood.
local function chance(a, b)
    local noise = math.sin(a * 12.9898 + b * 78.233) * 43758.5453
    return noise - math.floor(noise)
end

--- Parts the road of so many levels into its grounds: the height of the brook at the end of each. Bridges lie where the road leads straight up.
function scenery.brooks(last)
    local brooks = {}
    for i = 1, #GROUNDS - 1 do
        local before = math.floor(last * i / #GROUNDS / 3 + 0.5) * 3 + 1
        local _, height = scenery.road(before + 0.5)
        brooks[i] = height
    end
    return brooks
end

--- Red, green and blue from 0 to 1.
function scenery.color(ground) return table.unpack(GROUNDS[ground].color) end

--- Finds places beside the road for gardens, each after as many levels as it takes to open it: a list of x, y and the garden.
function scenery.gardens(points, brooks)
    local gardens, taken = {}, {}
    for _, brook in ipairs(brooks) do taken[math.floor(brook / scenery.STEP / 3)] = true end
    for _, point in ipairs(points) do
        local part = math.floor(TaskExport.GetStarsUntil(tonumber(point.taskId)) / 3)
        while taken[part] do part = part + 1 end
        taken[part] = true
        local x, y = scenery.road(part * 3 + 1.5)
        gardens[#gardens + 1] = { x = x > 0 and -GARDEN or GARDEN, y = y, point = point }
    end
    return gardens
end

local function groundAt(brooks, height)
    local ground = 1
    while brooks[ground] and brooks[ground] < height do ground = ground + 1 end
    return ground
end

--- Whether a brook or the sea is there, or so near.
local function isWet(x, height, brooks, room)
    for _, brook in ipairs(brooks) do
        if height > brook - room and height < brook + room * 0.6 then return true end
    end
    return height > brooks[#brooks] and x > SHORE
end

--- What is seen beside a bend, on the left (-1) or on the right (1): where it is, and which. None where a brook or the sea is.
local function sightAt(bend, side, brooks)
    local number = bend + (side + 1) / 2
    local x, y = side * (FAR + 260 * chance(bend, side)), (bend + (side < 0 and 0.3 or 0.76)) * scenery.BEND * scenery.STEP
    if isWet(x, y, brooks, 2 * DEEP) then return end
    return x, y, SIGHTS[groundAt(brooks, y)][1 + number % 2]
end

--- @param room How much of its surroundings belongs to it: 1 for what stands, less for what may grow at its edge.
local function isInSight(x, height, brooks, room)
    local bend = math.floor(height / scenery.BEND / scenery.STEP)
    for near = bend - 1, bend + 1 do
        local there, y = sightAt(near, x < 0 and -1 or 1, brooks)
        if there and math.abs(x - there) < WIDE * room and height > y - (DEEP + TALL) * room and height < y + DEEP * room then return true end
    end
end

local function isFree(x, height, brooks, gardens)
    for _, part in ipairs { height, height + TALL } do
        if math.abs(x - scenery.road(part / scenery.STEP - 0.5)) < AWAY then return false end
    end
    if isWet(x, height, brooks, BROOK) or isInSight(x, height, brooks, 1) then return false end
    for _, garden in ipairs(gardens) do
        if math.abs(x - garden.x) < 330 and height > garden.y - 200 - TALL and height < garden.y + 190 then return false end
    end
    return true
end

--- What stands at a place of the grid: trees in groves, and few things between them. None in some places.
local function thingAt(ground, line, column)
    if line % RARE == 2 and (column + math.floor(line / RARE)) % RARE == 0 then     -- far from the next of its kind
        return ground.rare[1 + (math.floor(line / RARE) + 2 * math.floor(column / RARE)) % #ground.rare]
    end
    local isGrove = chance(math.floor(line / GROVE), math.floor((column + 1) / GROVE) + 0.7) < 0.62
    local things = isGrove and ground.trees or ground.low
    if chance(line + 0.5, column) < (isGrove and 0.86 or 0.52) then return things[1 + math.floor(chance(column + 7, line) * #things)] end
end

--- Lets things grow on both sides of a bend, which begins at a height.
function scenery.plant(window, bottom, brooks, gardens)
    UICollageExport.Clear(window)
    for row = 0, math.floor(scenery.BEND * scenery.STEP / ROW) - 1 do
        local line = math.floor(bottom / ROW) + row
        for column = -math.floor(SIDE / COLUMN), math.floor(SIDE / COLUMN) do
            local luck = chance(line, column)
            local x = (column + (line % 2) / 2) * COLUMN + 170 * (luck - 0.5)
            local height = bottom + (row + 0.2 + 0.6 * chance(column, line)) * ROW
            local thing = isFree(x, height, brooks, gardens) and thingAt(GROUNDS[groundAt(brooks, height)], line, column)
            if thing then UICollageExport.Add(window, thing, x, height - bottom, 0.95 + 0.2 * luck) end
        end
    end
    for side = -1, 1, 2 do
        local x, y, sight = sightAt(bottom / scenery.BEND / scenery.STEP, side, brooks)
        if x then UICollageExport.Add(window, sight.stands, x + sight.x, y + sight.y - bottom, sight.size) end
    end
    for _, brook in ipairs(brooks) do
        if brook > bottom and brook < bottom + scenery.BEND * scenery.STEP then
            UICollageExport.Add(window, "map/foot_bridge", scenery.road(brook / scenery.STEP - 0.5), brook - bottom - 60, 1.5)
        end
    end
end

--- Small things that grow in the grass, here and there many flowers of a colour.
local function sow(window, bottom, brooks)
    for row = 0, scenery.BEND - 1 do
        for column = -math.floor(SIDE / SOWN), math.floor(SIDE / SOWN) do
            local luck = chance(row + bottom, column + 0.3)
            local x, height = (column + chance(column, bottom + row)) * SOWN, (row + luck) * scenery.STEP
            local isOnWay = math.abs(x - scenery.road((bottom + height) / scenery.STEP - 0.5)) < EDGE + 60
            if not isOnWay and not isWet(x, bottom + height, brooks, BROOK * 0.7) and not isInSight(x, bottom + height, brooks, 0.62) then
                local flower = "map/" .. FLOWERS[1 + math.floor(luck * 53 % #FLOWERS)]
                UICollageExport.Add(window, luck < 0.45 and "map/tuft" or flower, x, height, 0.6 + 0.3 * luck)
                if luck > 1 - DRIFTS then
                    for i = 1, #DRIFT, 2 do UICollageExport.Add(window, flower, x + DRIFT[i], height + DRIFT[i + 1], 0.95 - 0.05 * i) end
                end
            end
        end
    end
end

--- Flowers beside the road up to a level, and grass on it behind that.
function scenery.edge(window, bend, now, brooks)
    UICollageExport.Clear(window)
    for side = -1, 1, 2 do
        local x, y, sight = sightAt(bend, side, brooks)
        if x then UICollageExport.Add(window, sight.lies[1], x, y - bend * scenery.BEND * scenery.STEP, sight.lies[2]) end
    end
    sow(window, bend * scenery.BEND * scenery.STEP, brooks)
    for i = 0, scenery.BEND * 5 - 1 do
        local levels = bend * scenery.BEND - 0.5 + i / 5
        local x, height = scenery.road(levels)
        for side = -1, 1, 2 do
            local luck = chance(levels, side)
            local isClean = levels < now
            if luck < (isClean and 0.85 or 0.5) then
                UICollageExport.Add(window, isClean and "map/" .. FLOWERS[1 + math.floor(luck * 97 % #FLOWERS)] or "map/tuft",
                    x + side * (EDGE + (isClean and 26 or -8) * luck), height - bend * scenery.BEND * scenery.STEP + 40 * (luck - 0.5), 0.7 + 0.4 * luck)
            end
        end
    end
end

return scenery
