-- The way out of the places that have no panel of their own, such as a level: by their arrow, by Escape, and by the window's cross.
local activities = require "activities"
local events = require "events"
local level = require "level"
local loading = require "loading"
local panels = require "panels"
local places = require "places"
local popups = require "popups"
local purses = require "purses"
local stakes = require "stakes"
local texts = require "texts"

local leaving = {}

local plays = false     -- a level is begun and not decided
local question          -- whether he wants to lose it, while he is asked

--- The level that is played has cost its heart, and would be lost.
local function isAtStake() return plays and LuaGamePlayExport.IsLevelCounted() end

--- The player knows what he loses.
local function giveUp()
    if plays then LuaGamePlayExport.QuitGame() end     -- it counts among the tries
    plays, question = false, nil
    LuaGamePlayExport.EndLevel()
    LuaGamePlayExport.ResetGamePlayLevel()
end

--- Asks whether to lose the level, and waits until he has decided.
local function ask(yes)
    LuaGamePlayExport.EnablePlayInput(false)
    local lost = stakes.now(not purses.hearts().isInfinity and not GameLevelExport.CurrentLevelIsEgg())
    question = popups.ask("LeaveLevel_Title", lost and texts.of("LeaveLevel_Lost", { what = lost }) or "LeaveLevel_Message", function()
        giveUp()
        yes()
    end, function()
        question = nil
        LuaGamePlayExport.EnablePlayInput(true)
    end, true)
end

--- Takes the player to the garden.
local function leave()
    if isAtStake() then ask(function() loading.go("Garden") end) else loading.go("Garden") end
end

--- The player closes the window. Returns whether he is asked first. Who closes it again in place of an answer has given one.
function leaving.close()
    if isAtStake() and not question then
        ask(function() GameEventManagerExport.SendEvent("EventExitOnBackButtonConfirm") end)
        return true
    end
    if LuaGamePlayExport.IsLevelCounted() then giveUp() end
    return false
end

local leaveGame = panels.leave

--- Whoever holds an item puts it back first.
function panels.leave()
    if SceneManagerExport.GetProcedureName() == "Login" then leaveGame() elseif not LuaGamePlayExport.PutItemBack() then leave() end
end

events.on("OnOpenQuitPanel", leave)
events.on("OnRequestQuitGame", function() loading.go("Garden") end)
events.on("OnRequestRestartGame", function()
    if not level.play(level.current()) then GameLevelExport.FirePauseGame() end     -- the one that waits goes on
end)
events.on("OnNotifyGameStart", function() plays = true end)
events.on("OnNotifyGameResult", function() plays = false end)
events.on("LevelGoesOn", function() plays = true end)
events.on("OnQuitBattle", function()
    plays = false
    if not SceneManagerExport.IsSwitching() then loading.go("Garden") end     -- he wants to leave; else he has left
end)

--- Who was logged out meanwhile is not asked any more: his yes would lead into a garden that nobody keeps.
places.entered(function()
    if question then popups.withdraw(question) end
    question = nil
end)

--- The program, or the connection to the player's garden, ended in the middle of a level. Nobody could be asked then.
events.on("OnLevelCutShort", function(id, hearts, wins)
    local lost = stakes.name(hearts > 0, wins)
    activities.present(function()
        events.raise("ShowConfirm", {
            title = level.title(GameLevelExport.GetLevelInfo(id)),
            message = texts.of(GameLevelExport.IsEggLevel(id) and "LevelCutShort_Hidden" or lost and "LevelCutShort_Lost" or "LevelCutShort_Message", { what = lost }),
        })
    end)
end)

return leaving
