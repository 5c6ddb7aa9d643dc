-- Winning in a row: each win brings one more gift into the next level, up to three. A defeat ends the row. Every fifth win has a prize, and on the way there coins fall from a flag. Prizes are
-- furniture, most of which comes from nowhere else. The one that a row has missed waits for the next.
local aims = require "aims"
local clock = require "clock"
local events = require "events"
local popups = require "popups"
local rewards = require "rewards"
local texts = require "texts"

local streak = {}

local MOST_GIFTS = 3        -- wins in a row that count for the next level
local LONGEST = "Streak_Prize"      -- notes of the player's: how long the longest row was that has brought a prize,
local LENGTH = "Streak_Length"      -- and how long the row was when prizes were last looked for
local ROUND = 5             -- so many wins bring a prize each: rows of tables/TableRewardGroup.txt
local PRIZES = { 37011, 37012, 37013, 37014, 37015, 37016, 37021, 37022, 37023, 37024, 37017, 37018, 37019, 37020, 37025, 37026, 37027, 37028 }      -- furniture: the next of these that is new to the player,
local LATER = 37001         -- and what comes when nothing is new any more
local MIDDLE, SURPRISE = 3, 37031       -- the flag from which coins fall on the way there, and their row

local COLORS = {        -- of the flags on the way to the first prize of a row, to the second, and so on; then they begin anew
    { { 1, 0.42, 0.5, 1 }, { 1, 0.74, 0.25, 1 }, { 0.72, 0.5, 1, 1 }, { 0.4, 0.76, 1, 1 }, { 0.85, 0.55, 1, 1 } },
    { { 0.25, 0.62, 1, 1 }, { 0.35, 0.88, 0.86, 1 }, { 0.25, 0.62, 1, 1 }, { 0.35, 0.88, 0.86, 1 }, { 0.25, 0.62, 1, 1 } },
    { { 1, 0.4, 0.66, 1 }, { 1, 0.72, 0.84, 1 }, { 1, 0.4, 0.66, 1 }, { 1, 0.72, 0.84, 1 }, { 1, 0.4, 0.66, 1 } },
    { { 1, 0.36, 0.3, 1 }, { 1, 0.6, 0.2, 1 }, { 1, 0.85, 0.25, 1 }, { 0.5, 0.85, 0.35, 1 }, { 0.3, 0.7, 1, 1 } },
}
local FALLS, NEXT = 0.7, 0.14        -- seconds until the first of them falls, and from one to the next

local counts, isWon = false, false      -- the level that is played counts; it is won
local before = 0        -- how long the row was until prizes were last looked for
local falling           -- the next flag, of a row that has ended

local function longest() return tonumber(PlayerNotesExport.Get(LONGEST, "0")) end
local function rounds(wins) return math.floor(wins / ROUND) end

--- The colours of the flags that so many wins in a row have hung up since the last prize, with those that are still to come.
function streak.flags(wins) return COLORS[rounds(wins - 1) % #COLORS + 1] end

--- The next furniture that the player hasn't had; then a second piece of what two of become something new.
local function nextPrize()
    local second
    for _, prize in ipairs(PRIZES) do
        local piece = rewards.best(prize).item_id
        local finer = MergeExport.GetFiner(piece)
        if not LuaGamePlayExport.HasHadFurniture(piece) then return prize end
        if finer ~= 0 and not LuaGamePlayExport.HasHadFurniture(finer) and LuaGamePlayExport.GetItemsCountWithID(piece) == 1 then second = second or prize end
    end
    return second or LATER
end

events.on("OnNotifyGameStart", function()
    counts, isWon = LuaGamePlayExport.IsRepeatWinOpen() and LuaGamePlayExport.IsCurLevelRepeatWin(), false
end)
events.on("OnNotifyGameResult", function(result) isWon = result.Result end)
events.on("OnBattleEnd", function()
    if counts and not isWon and LuaGamePlayExport.IsLevelCounted() then
        PlayerNotesExport.Set(LENGTH, "0")
        LuaGamePlayExport.ClearRepeatWinNum()
    end
    counts = false
end)
events.on("OnLevelCutShort", function()
    if LuaGamePlayExport.GetBrokenWinNum() > 0 then PlayerNotesExport.Set(LENGTH, "0") end      -- a level beside the road leaves the row as it is
end)

--- The prize that the row has just brought, as a row of tables/TableRewardGroup.txt, and whether no row was longer; nil when there is none. It counts as given.
function streak.takePrize()
    local wins = LuaGamePlayExport.GetRepeatWinNum()
    before = tonumber(PlayerNotesExport.Get(LENGTH, tostring(math.max(wins - 1, 0))))
    if before > wins then before = 0 end        -- that was another row
    PlayerNotesExport.Set(LENGTH, tostring(wins))
    local full = rounds(wins)
    if full <= rounds(before) then return end
    local beaten = longest()
    PlayerNotesExport.Set(LONGEST, tostring(math.max(beaten, full * ROUND)))
    return nextPrize(), beaten > 0 and full * ROUND > beaten
end

--- What falls out of the flag that the row has just brought, as such a row; nil for most flags. The prize has been taken before.
function streak.surprise()
    local wins = LuaGamePlayExport.GetRepeatWinNum()
    return wins > before and wins % ROUND == MIDDLE and SURPRISE or nil
end

--- The next prize, as an aim (see aims.lua) that counts wins as the flags do, from the last prize on, and whether it comes from nowhere else; nil when no row has begun.
function streak.aim()
    local wins = LuaGamePlayExport.GetRepeatWinNum()
    if wins == 0 or not LuaGamePlayExport.IsRepeatWinOpen() then return end
    local gift = rewards.best(nextPrize())
    local last = rounds(wins) * ROUND
    local isUnique = LuaGamePlayExport.IsFurniture(gift.item_id) and not LuaGamePlayExport.CanMerge(gift.item_id)
    return aims.of(gift, "flags", math.max(math.min(before, wins) - last, 0), wins - last, ROUND), isUnique
end

--- Hangs up so many flags in colour, and stops those that still fall. Returns the cloths of all.
local function raise(panel, path, count)
    local cloths = {}
    clock.cancel(falling)
    panel:each(path .. "/Flags/Flag", streak.flags(LuaGamePlayExport.GetRepeatWinNum()), function(flag, color)
        local cloth = flag:find("Cloth")
        cloths[#cloths + 1] = cloth
        flag:show("Cloth", #cloths <= count)
        UITweenPositionExport.ResetToBeginning(cloth)
        UIImageExport.SetImageColor(cloth, table.unpack(color))
    end)
    return cloths
end

--- Hangs a row of flags up, with one in colour for each win on the way to the next prize, which is at its end.
--- @return Whether there is one, and the cloths of the flags.
function streak.hang(panel, path)
    local prize, isUnique = streak.aim()
    panel:show(path, prize ~= nil)
    if not prize then return false end
    panel:picture(path .. "/Prize/Icon", prize.picture)
    local wins = LuaGamePlayExport.GetRepeatWinNum()
    panel:show(path .. "/Wins", wins >= ROUND)       -- before that the flags tell it
    panel:text(path .. "/Wins/Count", wins)
    if panel:has(path .. "/Only") then panel:show(path .. "/Only", isUnique) end
    return true, raise(panel, path, prize.now)
end

--- Lets the flag with that number fall, and then those before it.
local function fall(cloths, number)
    if number == 0 then return end
    UITweenPositionExport.Play(cloths[number], true, true)
    UITweenAlphaExport.Play(cloths[number], true, true)
    falling = clock.after(NEXT, function() fall(cloths, number - 1) end)
end

--- The same for somebody who has just lost: the flags fall, and the prize stays. The number of wins is cleared only when the level is left.
function streak.drop(panel, path)
    local hangs, cloths = streak.hang(panel, path)
    local count = LuaGamePlayExport.GetRepeatWinNum() % ROUND
    panel:show(path .. "/Wins", false)
    if hangs then falling = clock.after(FALLS, function() fall(cloths, count) end) end
    return hangs
end

--- How many wins are left to the next prize, and that in words: "One more: a golden chest!"
--- @param key Of the words; they have others for the last win.
local function promise(wins, key)
    local gift, left = rewards.best(nextPrize()), ROUND - wins % ROUND
    return left, rewards.promise(texts.of(left == 1 and key .. "_Next" or key, { wins = wins, left = left, gift = rewards.phrase(gift.item_id, gift.count) }), gift.item_id)
end

--- Says beside the row of flags what they are for.
function streak.explain(panel, path)
    local _, words = promise(LuaGamePlayExport.GetRepeatWinNum(), "Streak_Flags")
    popups.tip(panel:find(path), words)
end

--- What to say to somebody who has lost, and with the level a row of wins.
function streak.comfort()
    local wins = LuaGamePlayExport.GetRepeatWinNum()
    return texts.of(wins > 1 and "Streak_Lost" or "Streak_Again_0", { wins = wins })
end

--- What to say to somebody who has won so often in a row: which gifts the next level gets, and later which prize is next. Who has lost a row hears that it goes on.
function streak.words(wins)
    if wins == 1 and longest() > 0 then return texts.of("Streak_Again_1") end
    if wins < MOST_GIFTS then return texts.of("item_Reward_" .. wins, { wins = wins }) end
    local _, words = promise(wins, wins % ROUND == 0 and "Streak_Anew" or "Streak_Near")
    return words
end

return streak
