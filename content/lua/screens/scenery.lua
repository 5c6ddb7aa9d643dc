-- What lies and stands along the road of levels: five grounds, parted by brooks, the gardens where the stars of the road open them, and woods on both sides.
local sights = require "sights"
local texts = require "texts"

local scenery = {}

scenery.STEP = 230          -- from one level up to the next
scenery.BEND = 6            -- levels after which the road starts over
local LENGTH = scenery.BEND * scenery.STEP
local ROAD_SWING = 270
local ROAD_TO_PLANTS = 205
local PLANT_HEIGHT = 170
local ROAD_TO_FLOWERS = 78
local BROOK = 150           -- what stands keeps so far away from brooks
local SHORE, COVES = 350, 0.55      -- and on the last ground left of this, where the beach begins; the coast winds along with the road by this share
local BAY = 300             -- from the middle to what lies in a bay of the road, such as a garden
local OUTSIDE = { side = { away = 740, wide = 330 }, far = { away = 920, wide = 520 } }     -- and to what wide windows see: small sights outside a bend of the road, large ones behind what lies in its bays
local BANK = { x = 290, before = -250, behind = 180 }       -- where small sights stand on both sides of a brook, opposite the bridge
local LEVELS_TO_END = 2
local WOODS = 1160          -- from the middle to the woods on both sides
local NEAR = 700            -- so far tall windows see, where more groves stand
local TREE_ROW, TREE_COLUMN = 98, 156
local GROUP = 62            -- how far trees draw together, so that they stand in groups
local FLOWER_STEP = 150
local SHARE_OF_DRIFTS, FLOWERS_OF_DRIFT = 0.22, { 44, 18, -40, 26, 8, 50, 66, 60, -78, 4 }
local KNOLL_COLUMN, KNOLL_ROW = 780, 460
local FIREFLIES_AT_BEND = 40

-- The colour of each ground and the one that the night lays over it, the trees of its woods, and what grows on its lawn: pictures of models/map/.
local GROUNDS = {
    { color = { 0.66, 0.95, 0.41 }, night = { 0.06, 0.3, 0.45 }, trees = "apple_tree apple_tree cherry_tree", low = "rose round_bush rose" },
    { color = { 0.78, 0.97, 0.45 }, night = { 0.06, 0.3, 0.45 }, trees = "cherry_tree round_tree cherry_tree", low = "rose rose round_bush" },
    { color = { 0.52, 0.87, 0.55 }, night = { 0.08, 0.26, 0.52 }, trees = "pine", low = "stump stones round_bush" },
    { color = { 1, 0.87, 0.5 }, night = { 0.12, 0.14, 0.54 }, trees = "autumn maple apple_tree", low = "hay pumpkins round_bush", knoll = "map/knoll_gold" },
    { color = { 0.80, 0.98, 0.64 }, night = { 0.08, 0.3, 0.54 }, trees = "pine", low = "stones round_bush stones" },
}
local FLOWERS = { "map/way_flower_white", "map/way_flower_pink", "map/way_flower_yellow", "map/way_flower_violet" }
local GLOW = "effects/glow"
local LIES = { dune = "lying", lake_water = "lying", pond = "lying", spring = "lying", fields = "lying", hill = "lying", glow = "glows" }      -- all else stands

local function names(list)
    local all = {}
    for name in list:gmatch("%S+") do all[#all + 1] = "map/" .. name end
    return all
end

--- The pictures of a sight: what lies, what stands, and what glows.
local function parts(list)
    local sight = { lying = {}, standing = {}, glows = {} }
    for name, x, y, size in list:gmatch("([%a_]+) (%S+) (%S+) ([%d.]+)") do
        local kind = sight[LIES[name] or "standing"]
        kind[#kind + 1] = { name = name == "glow" and GLOW or "map/" .. name, x = tonumber(x), y = tonumber(y), size = tonumber(size) }
    end
    return sight
end

for i, ground in ipairs(GROUNDS) do
    ground.trees, ground.low = names(ground.trees), names(ground.low)
    for _, place in ipairs { "near", "side", "far" } do
        ground[place] = {}
        for kind = 1, 3 do ground[place][kind] = parts(sights[i][place][kind]) end
    end
    if sights[i].shore then ground.shore = { parts(sights[i].shore[1]), parts(sights[i].shore[2]) } end
    ground.begins, ground.ends = parts(sights[i].begins or ""), parts(sights[i].ends or "")
end

--- Where the road is at a level, or between two: x seen from the middle, and the height.
function scenery.road(levels)
    return ROAD_SWING * math.sin(math.rad(360 / scenery.BEND * levels)), scenery.STEP * (levels + 0.5)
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

function scenery.night(ground) return table.unpack(GROUNDS[ground].night) end

--- Finds places beside the road for gardens, each after as many levels as it takes to open it: a list of x, y and the garden.
function scenery.gardens(points, brooks)
    local gardens, taken = {}, {}
    for _, brook in ipairs(brooks) do taken[math.floor(brook / scenery.STEP / 3)] = true end
    for _, point in ipairs(points) do
        local part = math.floor(TaskExport.GetStarsUntil(tonumber(point.taskId)) / 3)
        while taken[part] do part = part + 1 end
        taken[part] = true
        local x, y = scenery.road(part * 3 + 1.5)
        gardens[#gardens + 1] = { x = x > 0 and -BAY or BAY, y = y, point = point }
    end
    return gardens
end

--- The land of a road with so many levels: its brooks, its gardens, and the place where the road ends, which is like a garden, too.
--- @param points What the map says of each garden.
function scenery.land(last, points)
    local land = { last = last, brooks = scenery.brooks(last), ends = last + LEVELS_TO_END, spots = {} }
    local x, y = scenery.road(land.ends)
    land.rest = { x = x, y = y, point = { map_icon = "map/rest", name = texts.of("Road_End") } }
    land.gardens = scenery.gardens(points, land.brooks)
    land.gardens[#land.gardens + 1] = land.rest
    return land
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
    return height > brooks[#brooks] and x > SHORE + COVES * scenery.road(height / scenery.STEP - 0.5)
end

--- Whether the road is so near.
local function isOnRoad(land, x, height, room)
    if math.abs(x) > ROAD_SWING + room then return false end
    local levels = height / scenery.STEP - 0.5
    return levels < land.ends and math.abs(x - scenery.road(levels)) < room
end

--- What has a place of its own beside a bend, gardens and sights: its middle, and its room to the sides, down and up.
--- Sights are counted upwards through left and right, so that the next is never the same.
local function spotsAt(bend, land)
    if land.spots[bend] then return land.spots[bend] end
    local spots = {}
    land.spots[bend] = spots
    for part = bend * 2, bend * 2 + 1 do
        local road, y = scenery.road(part * 3 + 1.5)
        local x, ground, garden = road > 0 and -BAY or BAY, GROUNDS[groundAt(land.brooks, y)], nil
        for _, one in ipairs(land.gardens) do
            if math.abs(one.y - y) <= 1.5 * scenery.STEP then garden = one end
        end
        if garden then
            spots[#spots + 1] = { x = garden.x, y = garden.y, wide = 330, down = 200, up = 190 }
        elseif isWet(0, y, land.brooks, BROOK) then
            for place, number in pairs { before = 0, behind = 1 } do
                local bank = GROUNDS[groundAt(land.brooks, y - 1) + number]
                spots[#spots + 1] = { x = road > 0 and -BANK.x or BANK.x, y = y + BANK[place], wide = 230, down = 100, up = 90, sight = number == 0 and bank.ends or bank.begins }
            end
        elseif part >= 0 and y < land.rest.y then
            local isShore = isWet(x, y, land.brooks, 0)
            local sight = isShore and ground.shore[1 + math.floor(part / 2) % 2] or ground.near[1 + part % 3]
            spots[#spots + 1] = { x = isShore and BAY / 2 or x, y = y, wide = 250, down = 130, up = 110, sight = sight }
        end
        local side = part % 2 * 2 - 1
        for half = 0, 1 do
            local place = (half == 0) == (side < 0) and "far" or "side"         -- a large one opposite a small one
            x, y = side * (OUTSIDE[place].away + 100 * chance(bend + half / 2, side)), (bend + (side < 0 and 0.3 or 0.26) + half / 2) * LENGTH
            if not isWet(x, y, land.brooks, 420) then
                spots[#spots + 1] = { x = x, y = y, wide = OUTSIDE[place].wide, down = 210, up = 200, sight = GROUNDS[groundAt(land.brooks, y)][place][1 + (bend * 2 + half + 1) % 3] }
            end
        end
    end
    return spots
end

--- The same of a bend and its neighbours, which reach over.
local function spotsAround(bend, land)
    local spots = {}
    for near = bend - 1, bend + 1 do
        for _, spot in ipairs(spotsAt(near, land)) do spots[#spots + 1] = spot end
    end
    return spots
end

--- Whether something of that height would cover what has a place of its own.
local function isTaken(x, y, height, spots)
    for _, spot in ipairs(spots) do
        local away = (x - spot.x) / spot.wide
        if away > -1 and away < 1 then
            local share = math.sqrt(1 - away * away)
            if y > spot.y - spot.down * share - height and y < spot.y + spot.up * share then return true end
        end
    end
    return false
end

--- Adds pictures of the sights at a bend to a collage.
local function show(window, kind, bend, land)
    for _, spot in ipairs(spotsAt(bend, land)) do
        for _, part in ipairs(spot.sight and spot.sight[kind] or {}) do
            UICollageExport.Add(window, part.name, spot.x + part.x, spot.y + part.y - bend * LENGTH, part.size)
        end
    end
end

--- How thick trees stand: 1 in the woods, which leave a clearing for the road, up to 1 in its groves, and below 0 on the open lawn.
local function wooded(land, x, y)
    if y > land.rest.y + 260 or math.abs(x) > WOODS + 120 * math.sin(y / 430 + x / 900) + 50 * math.sin(y / 170) then return 1 end
    return 1.6 * math.sin(x / 190 + 2 * math.sin(y / 640)) * math.sin(y / 230 + 1.5 * math.sin(x / 480)) - (math.abs(x) < NEAR and 0.2 or 0.4)
end

--- What grows at a place, and its size: trees, young ones between them and at their edge, and on the lawn a bush now and then. Nothing in most places.
local function plantAt(land, x, y, luck)
    local ground, density = GROUNDS[groundAt(land.brooks, y)], wooded(land, x, y)
    if density > 0.15 and luck < 0.94 then
        local isYoung = luck < 0.16 or density < 0.3 and luck < 0.5
        return ground.trees[1 + math.floor(luck * 97 % #ground.trees)], isYoung and 0.5 + luck / 2 or 0.8 + 0.4 * (luck * 31 % 1)
    elseif luck < (density > 0 and 0.3 or 0.05) then
        return ground.low[1 + math.floor(luck * 997 % #ground.low)], 0.8 + 0.3 * (luck * 31 % 1)
    end
end

--- Lets trees grow on both sides of a bend, and brings what stands between them.
--- @param side How far from the middle anybody sees.
function scenery.plant(window, bend, land, side)
    UICollageExport.Clear(window)
    local bottom, spots = bend * LENGTH, spotsAround(bend, land)
    for line = math.ceil(bottom / TREE_ROW), math.ceil((bottom + LENGTH) / TREE_ROW) - 1 do
        for column = -math.ceil(side / TREE_COLUMN), math.ceil(side / TREE_COLUMN) do
            local luck = chance(line, column)
            local x, y = (column + line % 2 / 2 + 0.5 * (chance(column, line) - 0.5)) * TREE_COLUMN, (line + 0.5 * luck) * TREE_ROW
            x, y = x + GROUP * math.sin(x / 105 + y / 260), y + GROUP / 2 * math.sin(y / 64 + x / 190)
            local plant, size = plantAt(land, x, y, luck)
            if plant and not isOnRoad(land, x, y, ROAD_TO_PLANTS) and not isOnRoad(land, x, y + PLANT_HEIGHT, ROAD_TO_PLANTS)
                and not isWet(x, y, land.brooks, BROOK) and not isTaken(x, y, PLANT_HEIGHT * size * 0.6, spots) then
                UICollageExport.Add(window, plant, x, y - bottom, size)
            end
        end
    end
    show(window, "standing", bend, land)
    for _, brook in ipairs(land.brooks) do
        if brook > bottom and brook < bottom + LENGTH then
            UICollageExport.Add(window, "map/foot_bridge", scenery.road(brook / scenery.STEP - 0.5), brook - bottom - 60, 1.5)
        end
    end
end

--- Lets the lawn of a bend rise and fall.
function scenery.raise(window, bend, land, side)
    UICollageExport.Clear(window)
    for row = 0, LENGTH / KNOLL_ROW - 1 do
        for column = -math.ceil(side / KNOLL_COLUMN), math.ceil(side / KNOLL_COLUMN) do
            local luck = chance(column + 0.4, bend * 3 + row)
            local y = (row + chance(row, column + bend)) * KNOLL_ROW
            local knoll = GROUNDS[groundAt(land.brooks, bend * LENGTH + y)].knoll or "map/knoll"
            UICollageExport.Add(window, knoll, (column + row % 2 / 2 + 0.4 * (luck - 0.5)) * KNOLL_COLUMN, y, 0.9 + luck)
        end
    end
end

--- Brings what lies on the lawn: water, fields, and small things in the grass, here and there many flowers of a colour.
function scenery.lay(window, bend, land, side)
    UICollageExport.Clear(window)
    show(window, "lying", bend, land)
    local bottom, spots = bend * LENGTH, spotsAround(bend, land)
    for row = 0, scenery.BEND - 1 do
        for column = -math.floor(side / FLOWER_STEP), math.floor(side / FLOWER_STEP) do
            local luck = chance(row + bottom, column + 0.3)
            local x, y = (column + chance(column, bottom + row)) * FLOWER_STEP, (row + luck) * scenery.STEP
            if not isOnRoad(land, x, bottom + y, ROAD_TO_FLOWERS + 60) and not isWet(x, bottom + y, land.brooks, BROOK * 0.7) and not isTaken(x, bottom + y, 0, spots) then
                local flower = FLOWERS[1 + math.floor(luck * 53 % #FLOWERS)]
                UICollageExport.Add(window, luck < 0.45 and "map/tuft" or flower, x, y, 0.6 + 0.3 * luck)
                if luck > 1 - SHARE_OF_DRIFTS then
                    for i = 1, #FLOWERS_OF_DRIFT, 2 do UICollageExport.Add(window, flower, x + FLOWERS_OF_DRIFT[i], y + FLOWERS_OF_DRIFT[i + 1], 0.95 - 0.05 * i) end
                end
            end
        end
    end
end

--- Flowers beside the road up to a level, and grass on it behind that.
function scenery.edge(window, bend, land, now)
    UICollageExport.Clear(window)
    for i = 0, scenery.BEND * 5 - 1 do
        local levels = bend * scenery.BEND - 0.5 + i / 5
        local x, height = scenery.road(levels)
        for side = -1, 1, 2 do
            local luck = chance(levels, side)
            local isClean = levels < now
            if levels < land.ends and luck < (isClean and 0.85 or 0.5) then
                UICollageExport.Add(window, isClean and FLOWERS[1 + math.floor(luck * 97 % #FLOWERS)] or "map/tuft",
                    x + side * (ROAD_TO_FLOWERS + (isClean and 26 or -8) * luck), height - bend * LENGTH + 40 * (luck - 0.5), 0.7 + 0.4 * luck)
            end
        end
    end
end

--- Lights every level of a bend, lamps and fires beside it, the windows of a garden that is open there, and fireflies.
function scenery.light(window, bend, land, side, garden)
    UICollageExport.Clear(window)
    show(window, "glows", bend, land)
    for number = math.max(bend * scenery.BEND, 1), math.min((bend + 1) * scenery.BEND - 1, land.last) do
        local x, y = scenery.road(number)
        UICollageExport.Add(window, GLOW, x, y - bend * LENGTH, 2.6)
    end
    if garden then
        UICollageExport.Add(window, GLOW, garden.x + 40, garden.y - bend * LENGTH - 40, 1.9)
        UICollageExport.Add(window, GLOW, garden.x + 10, garden.y - bend * LENGTH - 60, 1.9)
    end
    for i = 1, FIREFLIES_AT_BEND do
        local luck = chance(bend, i)
        local x, y = (luck * 2 - 1) * side, chance(i, bend) * LENGTH
        if not isWet(x, bend * LENGTH + y, land.brooks, 0) then UICollageExport.Add(window, GLOW, x, y, 0.14 + 0.2 * (luck * 31 % 1)) end
    end
end

return scenery
