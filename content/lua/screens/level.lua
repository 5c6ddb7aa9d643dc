-- The way into a level, and what scripts need to know of one. Levels are counted from 1, by their places on the road; a hidden one goes by its id.
local events = require "events"
local loading = require "loading"
local places = require "places"
local purses = require "purses"
local texts = require "texts"

local level = { NORMAL = 1, COINS = 2, HIDDEN = 3 }      -- the kinds of levels, as their LevelModel tells

local ALMOST_WON, ALMOST_WON_PART = 20, 0.3
local GIFTS = 10000     -- in tables/TableRewardGroup.txt, a level's gift has its id and so much
local CAPTION_OF_DIFFICULTY = { [0] = "Level_Goals", "Level_Hard", "Level_VeryHard" }

local PRECIOUS = { [6] = 1, [7] = 2, [8] = 3 }      -- how much players look forward to an item, by its type: chests, furniture, clothes

--- A place on the road has a level; nothing else has one there.
local function isOnRoad(number) return GameLevelExport.GetIDByIndex(number) ~= 0 end

--- A level's id, Name, Step, Diff and Target: see GameLevelExport.GetLevelInfo.
function level.info(number)
    return GameLevelExport.GetLevelInfo(isOnRoad(number) and GameLevelExport.GetIDByIndex(number) or number)
end

--- The number of the level that is played now, or next.
function level.current()
    local number = GameLevelExport.GetCurrentLevelIndex(0)
    return number ~= 0 and number or GameLevelExport.GetCurrentLevelIDInternal(0)
end

--- No level of the road comes next.
function level.areAllWon() return GameLevelExport.GetReachedIndex() > GameLevelExport.GetLastLevelIndex() end

--- The number of the first level on the road that is not won; of the last one when all are.
function level.next()
    return math.min(GameLevelExport.GetReachedIndex(), GameLevelExport.GetLastLevelIndex())
end

--- "Level 7", "Bonus", or what a hidden one is called.
function level.title(info)
    if info.LevelModel == level.HIDDEN then return texts.of("Hidden_" .. info.id) end
    return tonumber(info.Name) and texts.of("Level_Name", { level = info.Name }) or info.Name
end

--- The reward group that the level gives who wins it first. The last thing in it may be fans.
function level.gift(id) return GIFTS + id end

--- What is in it, as a list of { item_id, count }.
function level.gifts(id)
    local gifts = {}
    LuaRewardExport.GetRewardGroupInfo(level.gift(id), gifts)
    return gifts
end

--- There is more in it than fans.
function level.hasGift(id) return GameLevelExport.GetMapRewardByIDLua(id) ~= 0 end

--- The best of some gifts, as { item_id, count }, and the type of that item.
local function best(gifts)
    local best, type
    for _, gift in ipairs(gifts) do
        local item = {}
        LuaGamePlayExport.GetQmItemInfo(gift.item_id, item)
        if not best or (PRECIOUS[item.Type] or 0) > (PRECIOUS[type] or 0) then best, type = gift, item.Type end
    end
    return best, type
end

--- The best of what the level gives who wins it first.
function level.bestGift(id) return best(level.gifts(id)) end

--- The same for a hidden level, which leads to a present in the garden.
function level.hiddenGift(id)
    local eggs, gifts = {}, {}
    TaskExport.GetCurGardenEggs(eggs)
    for _, egg in ipairs(eggs) do
        local info = {}
        OuesideLevelGuideExport.LuaGetEasterEggsInfo(egg.id, info)
        if info.level_id == id and not egg.isFound then
            LuaRewardExport.GetRewardGroupInfo(info.reward_id, gifts)
        end
    end
    return best(gifts)
end

--- Shows the goals on a "level/Goals" of the panel: how much they ask for, or how much the function gives for a target, which may be nothing.
--- Where coins are the goal, whoever plays wins, and takes what he gets.
function level.showGoals(panel, path, info, countOf)
    panel:picture(path .. "/Board", "UI_LevelPanel_img_topbg_1_lv" .. info.Diff)
    local isForCoins = info.LevelModel == level.COINS
    local goals = {}
    for _, target in ipairs(info.Target) do
        local count = (countOf or function() return target.Count end)(target)
        if count then goals[#goals + 1] = { icon = target.Icon, count = isForCoins and "" or count } end
    end
    panel:text(path .. "/Caption", isForCoins and "Level_Coins" or info.Diff == 0 and #goals == 1 and "Level_Goal" or CAPTION_OF_DIFFICULTY[info.Diff])
    panel:each(path .. "/All/Goal", goals, function(view, goal)
        view:picture("Icon", goal.icon)
        view:text("Count", goal.count)
    end)
end

--- What a player hears with so much of the level's goals still missing: "Missing" while it can be saved, "Missed" when it is lost.
function level.encourage(key, info, left)
    local all = 0
    for _, target in ipairs(info.Target) do all = all + target.Count end
    return texts.of("Level_" .. key .. (left <= math.min(ALMOST_WON, all * ALMOST_WON_PART) and "" or "Many"), { left = left })
end

--- Starts a level, or the one that is played anew. Without a heart nobody plays.
--- Boosters are chosen as { plane = 1, bomb = 1, rainbow = 1 }. Tells whether it starts.
function level.play(number, boosters)
    if not level.info(number) then return false end     -- such as the one after the last
    local hearts = purses.hearts()
    if not hearts.isInfinity and hearts.heart < PlayerHeartExport.HeartConsumePerMatch() then
        events.raise("OpenHearts")
        return false
    end
    boosters = boosters or {}
    if isOnRoad(number) then GameLevelExport.ChooseLevel(number) else LuaGamePlayExport.EnterEggLevel(number) end
    GameLevelExport.SetGameMode(0)
    GameLevelExport.SetOutSideItem(boosters.plane or 0, boosters.bomb or 0, boosters.rainbow or 0)
    LuaGamePlayExport.SetGameUseItems({}, 0, 0)
    GameLevelExport.RequestStartGame()
    loading.go("Battle")
    return true
end

--- Whoever comes back from an old level or a hidden one goes on along the road, and has all that it has opened.
places.entered(function(place)
    if place == "Garden" then LuaGamePlayExport.ResetGamePlayLevel() end
end)

return level
