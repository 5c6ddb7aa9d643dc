-- Winning in a row: each win brings one more gift into the next level, up to three. A defeat ends the row. Every fifth win has a prize; the finest
-- ones come once, in the longest row so far.
local events = require "events"
local popups = require "popups"
local rewards = require "rewards"
local texts = require "texts"

local streak = {}

local MOST_GIFTS = 3        -- wins in a row that count for the next level
local WORDS = 54            -- up to so many wins each has words of its own in the catalogue; then they begin anew
local NEAR = 2              -- so many wins before a prize the player hears of it
local GIVEN = "Streak_Prize"        -- notes of the player's: for how long a row the last of the finest prizes was,
local LENGTH = "Streak_Length"      -- and how long the row was when prizes were last looked for
local ROUND, ROUNDS = 5, { 37001, 37002, 37015 }        -- every so many wins bring the next of these, and then the last one again: rows of tables/TableRewardGroup.txt
local FINEST = {            -- what comes once, in place of those
    { wins = 5, group = 37005 }, { wins = 10, group = 37010 }, { wins = 15, group = 37015 }, { wins = 20, group = 37020 }, { wins = 30, group = 37030 },
    { wins = 40, group = 37040 }, { wins = 50, group = 37050 }, { wins = 75, group = 37075 }, { wins = 100, group = 37100 },
}

local FLAGS = { { 1, 0.42, 0.5, 1 }, { 1, 0.74, 0.25, 1 }, { 0.72, 0.5, 1, 1 }, { 0.4, 0.76, 1, 1 }, { 0.85, 0.55, 1, 1 } }      -- their colours
local PALE = { 1, 0.95, 0.86, 1 }

local counts, isWon = false, false      -- the level that is played counts; it is won
local before = 0        -- how long the row was until prizes were last looked for

events.on("OnNotifyGameStart", function()
    counts, isWon = LuaGamePlayExport.IsRepeatWinOpen() and LuaGamePlayExport.IsCurLevelRepeatWin(), false
end)
events.on("OnNotifyGameResult", function(result) isWon = result.Result end)
events.on("OnBattleEnd", function()
    if counts and not isWon and LuaGamePlayExport.IsLevelCounted() then
        LuaGamePlayExport.ClearRepeatWinNum()
        PlayerNotesExport.Set(LENGTH, "0")
    end
    counts = false
end)

local function nextFinest()
    local given = tonumber(PlayerNotesExport.Get(GIVEN, "0"))
    for _, prize in ipairs(FINEST) do
        if prize.wins > given then return prize end
    end
end

local function rounds(wins) return math.floor(wins / ROUND) end

--- The prize for so many full rounds.
local function prizeOf(full)
    local finest = nextFinest()
    return finest and finest.wins <= full * ROUND and finest.group or ROUNDS[math.min(full, #ROUNDS)]
end

--- The prize that the row has just brought, as a row of tables/TableRewardGroup.txt; nil when there is none. It counts as given.
function streak.takePrize()
    local wins, finest = LuaGamePlayExport.GetRepeatWinNum(), nextFinest()
    before = tonumber(PlayerNotesExport.Get(LENGTH, tostring(math.max(wins - 1, 0))))
    if before > wins then before = 0 end        -- that was another row
    PlayerNotesExport.Set(LENGTH, tostring(wins))
    if finest and wins >= finest.wins then
        PlayerNotesExport.Set(GIVEN, tostring(finest.wins))
        return finest.group
    end
    return rounds(wins) > rounds(before) and prizeOf(rounds(wins)) or nil
end

--- How many wins the next prize takes in all, and the best that it brings.
local function nextPrize(wins)
    local next, gifts = rounds(wins) + 1, {}
    LuaRewardExport.GetRewardGroupInfo(prizeOf(next), gifts)
    return next * ROUND, gifts[1]
end

--- The next prize, as an aim (see aims.lua); nil when no row has begun.
function streak.aim()
    local wins = LuaGamePlayExport.GetRepeatWinNum()
    if wins == 0 or not LuaGamePlayExport.IsRepeatWinOpen() then return end
    local needs, best = nextPrize(wins)
    return { piece = "cup", picture = LuaGamePlayExport.GetItemPicture(best.item_id), amount = rewards.amount(best.item_id, best.count), before = before, now = wins, needs = needs }
end

--- Hangs a row of flags up, with one in colour for each win on the way to the next prize, which is at its end. After a prize a new one begins with the next win.
--- @return Whether there is one.
function streak.hang(panel, path)
    local prize, flags = streak.aim(), {}
    local won = prize and prize.now % ROUND or 0
    panel:show(path, won > 0)
    if won == 0 then return false end
    for i = 1, ROUND do flags[i] = i <= won and FLAGS[i] or PALE end
    panel:each(path .. "/Flags/Flag", flags, function(view, color) UIImageExport.SetImageColor(view.id, table.unpack(color)) end)
    panel:picture(path .. "/Prize", prize.picture)
    return true
end

--- Says how long the row is, as soon as it is one.
function streak.praise()
    local wins = LuaGamePlayExport.GetRepeatWinNum()
    return LuaGamePlayExport.IsRepeatWinOpen() and wins > 1 and texts.of("Streak_Prize", { wins = wins }) or nil
end

--- How many wins are left to the next prize, and that in words: "One more: a golden chest!"
--- @param key Of the words; they have others for the last win.
local function promise(wins, key)
    local needs, best = nextPrize(wins)
    local left = needs - wins
    return left, texts.of(left == 1 and key .. "_Next" or key, { wins = wins, left = left, gift = rewards.phrase(best.item_id, best.count) })
end

--- Says what the flags are for.
function streak.explain(panel, path)
    local _, words = promise(LuaGamePlayExport.GetRepeatWinNum(), "Streak_Flags")
    popups.tip(panel:find(path), words)
end

--- What to say to somebody who has won so often in a row: what is near, or what the neighbours say.
function streak.words(wins)
    local left, words = promise(wins, "Streak_Near")
    if left <= NEAR then return words end
    if wins <= MOST_GIFTS then return texts.of("item_Reward_" .. wins, { wins = wins }) end
    return texts.of("Streak_" .. MOST_GIFTS + 1 + (wins - MOST_GIFTS - 1) % (WORDS - MOST_GIFTS), { wins = wins })
end

return streak
