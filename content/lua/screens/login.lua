-- Logs the player in while he looks at the title, without asking him for anything, so that "Play" finds all that he owns. Without a
-- server he plays with what this computer knows, and the server hears of it later.
--
--     begin -> GetServerList -> SDKLogin -> Login -> in
--                    |             |          |
--                no server      failed     failed: the game has told why, and the title offers to play without a server
--                    v             v          v
--                  alone          out        out
local clock = require "clock"
local consent = require "consent"
local events = require "events"
local first = require "first"
local loading = require "loading"

local login = {}

local TELLING = 7                               -- the state of a login in which the server hears what was played without it
local SECONDS_TO_FADE = 0.05                    -- both show the same picture
local SECONDS_UNTIL_RETRY = 10
local PERCENT_BEGUN, PERCENT_LOADED = 10, 35    -- the garden takes the rest

local state = "out"             -- or "trying", "in", "alone"
local waits = false             -- the player has pressed "Play"
local retry                     -- the next try, while the player stays at the title
local isElsewhere = false       -- the player went on in another game, which would end if this one logged in unasked

--- Whether the last try has failed.
login.hasFailed = false

--- Whether the server that a setting names is away. The game's own is nobody's concern: the game runs it.
login.isCutOff = false

local function enter()
    if state == "alone" then
        LoginModuleExport.Initialize()      -- ends what is under way
        DataSyncExport.DoBeforeLogin()
        LoginModuleExport.BeforeEnterHallFromLogin(true, false)
    end
    waits = false
    if first.isDue() then first.play() else loading.go("Garden") end
end

--- A login has come to its end: "LoginEnded" tells the title.
local function become(new)
    state = new
    login.hasFailed = new == "out"
    login.isCutOff = new == "alone" and GameConfigExport.GetString("ServerList_Outside") ~= nil
    events.raise("LoginEnded")
    if not waits then
        if login.isCutOff then retry = clock.after(SECONDS_UNTIL_RETRY, login.begin) end
        return
    end
    SceneManagerExport.Hurry(false)
    if new ~= "out" then return enter() end
    waits = false
    loading.uncover()
end

--- Begins to log in, unless somebody is in already. Nothing is told to anybody before the player has agreed to it.
function login.begin()
    if state == "in" or state == "trying" or isElsewhere or consent.isNeeded() then return end
    clock.cancel(retry)
    state = "trying"
    LoginModuleExport.Initialize()
    LoginModuleExport.GetServerList()
end

--- Takes the player into the garden as soon as he is logged in.
function login.play()
    if waits then return end
    waits, isElsewhere = true, false
    loading.cover(nil, SECONDS_TO_FADE)
    loading.progress(PERCENT_BEGUN)
    if state == "in" then return enter() end
    SceneManagerExport.Hurry(true)      -- each of its steps takes a frame
    login.begin()                       -- a server that was away may be back
end

--- Takes the player into the garden without a server.
function login.playAlone()
    loading.cover()
    state = "alone"
    enter()
end

--- The player's account has gone.
function login.leave()
    clock.cancel(retry)
    state, waits = "out", false
    loading.go("Login", true)
end

--- Does something if a login waits for it: answers may come late.
local function onStep(name, action)
    events.on(name, function(first, second)
        if state == "trying" then action(first, second) end
    end)
end

onStep("GetServerListResult", function(servers)
    if servers then LoginModuleExport.SDKLogin() else become("alone") end
end)
onStep("SDKLoginStatus", function(hasSucceeded)
    if hasSucceeded then LoginModuleExport.Login() else become("out") end
end)
onStep("OnLoginLoadinState", function(now, percent)
    if waits then loading.progress(now == TELLING and PERCENT_BEGUN + (PERCENT_LOADED - PERCENT_BEGUN) * percent / 100 or PERCENT_LOADED) end
end)
onStep("OnHideLoginLoading", function() become("out") end)
events.on("OnLoginAndPullAllData", function() become("in") end)     -- some players are told off first, and may go on
events.on("OnPlayedElsewhere", function() isElsewhere = true end)
events.on("Error_On_Login_Server", function()       -- the player wants to try again
    isElsewhere = false
    login.begin()
end)

return login
