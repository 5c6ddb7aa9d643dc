-- The nights of the great dances, by the stage that brings them: the picture that grows, where it hangs then, and how large, and whether it becomes the party's
-- own thing there; the colour of the light; what flies about, one of the "effects" of sights.lua; what shines on the floor; what is heard, and how many
-- strokes of that; whether it isBlown up with these; and from where it "enters", with so many turns, if it doesn't grow in the middle. The "trick" is the step that only this dance has: the toys that fly for it, "from" where they come, where they "rest", and "to" where
-- they fly when they are set off, unless they burst on the spot; the "places" in which they wait, from the left to the right, where that isn't a bow over all heads; whether each "falls" until somebody catches it, or "isStill"; what is seen and heard then; and how many "breaths" they take before, the first time. The first words stand in the texts ("Party_Night_5"),
-- and what somebody says when all toys are gone ("Party_Trick_5"). The "rules" say what the player makes of the second row and of the third.
local FLOOR, ARMS, HEADS, BRANCHES, SKY, CLOUDS = -900, -200, -20, 330, 560, 900          -- heights on the way of toys
local TOWER = { { -224, 90 }, { -112, 220 }, { 0, 90 }, { 112, 220 }, { 224, 90 } }          -- on the table
local STAIRS = { { -424, -100 }, { -212, -20 }, { 0, 60 }, { 212, 140 }, { 424, 220 } }
local RAINBOW = { { -440, -90 }, { -220, 110 }, { 0, 180 }, { 220, 110 }, { 440, -90 } }
local ALL_OVER = { { -440, 200 }, { -220, -60 }, { 0, 230 }, { 220, 20 }, { 440, 130 } }
local FAN = { { -440, 250 }, { -220, 90 }, { 0, -40 }, { 220, 90 }, { 440, 250 } }
local HEART = { { -270, 110 }, { -135, 240 }, { 0, -70 }, { 135, 240 }, { 270, 110 } }

-- Where toys are while somebody "asks" for the dance, and how they are turned: on the table beside them, or else in the air
local STACK = { { 166, 148, 4 }, { 162, 222, -7 }, { 182, 294, -18 } }
local LINE = { { -196, 142, 0 }, { -128, 142, 0 }, { 128, 142, 0 }, { 196, 142, 0 } }
local AIR = { { -262, 366, 18 }, { -150, 458, -14 }, { 150, 450, 12 }, { 262, 372, -20 } }

-- Each "says" what the player has to know when their turn comes: the end of a text "Party_Rule_Backwards". What is "shown" is said before, in place of a twist.
local PLAIN = {}        -- they repeat it
local BACKWARDS = { says = "Backwards", isBackwards = true }
local QUICK = { says = "Quick", shown = "Party_Quick", isQuick = true }        -- shown twice as fast
local MOVED = { says = "Moved", isMoved = true }        -- the buttons change their places once all has been shown
local AGAIN = { says = "Again", isAgain = true }        -- the first step comes once more in the end
local WITHOUT = { says = "Without", isWithout = true }          -- the trick is left out
local QUICK_BACKWARDS = { says = "Quick_Backwards", isQuick = true, isBackwards = true }
local QUICK_MOVED = { says = "Quick_Moved", isQuick = true, isMoved = true }

return {
    air = AIR,
    [5] = { picture = "nights/clover", x = 0, y = 420, size = 1.1, light = { 1, 0.7, 0.2 }, flies = "Butterflies", floor = "yellow", sound = "LeafRustle", strokes = 3, rules = { PLAIN, QUICK }, enters = { x = 0, y = 1400, turns = 0.5 },
        trick = { name = "Catch", toys = { "green" }, from = CLOUDS, rest = FLOOR, to = ARMS, falls = true, effect = "Leaves", sound = "LeafRustle" } },
    [8] = { picture = "nights/strawberry", asks = STACK, x = 0, y = 420, size = 1.1, light = { 1, 0.25, 0.45 }, flies = "Petals", floor = "red", sound = "Bounce", strokes = 3, rules = { BACKWARDS, AGAIN }, enters = { x = -1700, y = 60, turns = 2 },
        trick = { name = "Toss", toys = { "red" }, from = SKY, rest = HEADS, to = SKY, places = TOWER, isStill = true, effect = "Petals", sound = "Whoosh" } },
    [12] = { picture = "nights/midnight", asks = LINE, x = 320, y = 450, size = 1, light = { 0.15, 0.05, 0.5 }, flies = "Rocket", floor = "star", sound = "Midnight", strokes = 12, rules = { QUICK, BACKWARDS },
        trick = { name = "Bang", toys = { "area" }, from = FLOOR, rest = HEADS, to = BRANCHES, places = STAIRS, effect = "Rocket", sound = "Firework" } },
    [15] = { picture = "party/part_15", x = 0, y = 355, size = 2.16, isThing = true, light = { 1, 0.75, 0.3 }, flies = "Butterflies", floor = "pieces/rainbow", sound = "Harp", strokes = 1, rules = { MOVED, QUICK },
        trick = { name = "Splash", toys = { "red", "yellow", "green", "blue", "pink" }, from = SKY, rest = HEADS, to = ARMS, places = RAINBOW, effect = "Splash", sound = "Splash" } },
    [18] = { picture = "nights/moon", x = 350, y = 460, size = 1.1, light = { 0.05, 0.15, 0.75 }, flies = "Stars", floor = "effects/starlet", sound = "MusicBox", strokes = 1, rules = { AGAIN, MOVED },
        trick = { name = "Wish", toys = { "star" }, from = SKY, rest = HEADS, to = ARMS, places = ALL_OVER, effect = "Stars", sound = "Chime" } },
    [20] = { picture = "nights/fireworks", asks = LINE, x = 0, y = 480, size = 1.2, light = { 0.8, 0.2, 0.9 }, flies = "Rocket", floor = "star", sound = "Firework", strokes = 4, rules = { AGAIN, QUICK_BACKWARDS },
        trick = { name = "Rocket", toys = { "line_v" }, from = FLOOR, rest = HEADS, to = SKY, places = FAN, isStill = true, effect = "Rocket", sound = "Firework" } },
    [23] = { picture = "nights/balloons", x = 0, y = 400, size = 1.1, light = { 1, 0.45, 0.75 }, flies = "Hearts", floor = "heart", sound = "Whoosh", strokes = 4, isBlown = true, rules = { WITHOUT, BACKWARDS },
        trick = { name = "Pop", toys = { "party/balloon_pink", "party/balloon_blue", "party/balloon_yellow" }, from = FLOOR, rest = HEADS, effect = "Hearts", sound = "Pop", breaths = 1 } },
    [25] = { picture = "nights/heart_rocket", x = 0, y = 480, size = 1.2, light = { 1, 0.2, 0.3 }, flies = "Rocket", floor = "heart", sound = "Firework", strokes = 4, rules = { QUICK_MOVED, WITHOUT },
        trick = { name = "Kiss", toys = { "pink" }, from = FLOOR, rest = HEADS, to = SKY, places = HEART, effect = "Hearts", sound = "Heart" } },
    -- What lights up, flies and shines in its place for whoever dances in such a night again: each day something else. The rules are those of any of these, each time.
    again = {
        { light = { 1, 0.45, 0.75 }, flies = "Hearts", floor = "heart", rules = { BACKWARDS, AGAIN } },
        { light = { 0.2, 0.5, 1 }, flies = "Stars", floor = "star", rules = { QUICK, MOVED } },
        { light = { 1, 0.75, 0.3 }, flies = "Butterflies", floor = "yellow", rules = { AGAIN, QUICK } },
        { light = { 0.6, 0.3, 0.9 }, flies = "Notes", floor = "blue", rules = { MOVED, BACKWARDS } },
        { light = { 1, 0.25, 0.3 }, flies = "Petals", floor = "pink", rules = { PLAIN, QUICK_BACKWARDS } },
    },
}
