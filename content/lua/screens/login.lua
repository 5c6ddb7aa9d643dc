-- The way from the title into the garden. "Play" logs the player in without asking for anything. Without a server he plays with
-- what this computer knows, and the server hears of it later.
--
--     start -> GetServerList -> SDKLogin -> Login -> enter
--                   |              |          |
--                no server       failed     failed: the game has told why, and the title offers to play without a server
--                   v              v          v
--              playOffline       fail       fail
local events = require "events"
local loading = require "loading"

local login = {}

local TELLING = 7               -- the state of a login in which the server hears what was played without it
local BEGUN, LOADED = 10, 35    -- the parts of the bar, in percent; the garden takes the rest

local isUnderWay = false

--- Whether the last try has failed.
login.hasFailed = false

function login.start()
    if isUnderWay then return end
    isUnderWay = true
    loading.cover()
    loading.progress(BEGUN)
    LoginModuleExport.Initialize()
    LoginModuleExport.GetServerList()
end

function login.playOffline()
    isUnderWay = true
    loading.cover()
    DataSyncExport.DoBeforeLogin()
    LoginModuleExport.BeforeEnterHallFromLogin(true, false)
end

local function enter()
    isUnderWay, login.hasFailed = false, false
    loading.go("Garden")
end

local function fail()
    if not isUnderWay then return end
    isUnderWay, login.hasFailed = false, true
    loading.uncover()
    events.raise("LoginFailed")
end

--- Ends the play of this player and shows the title.
function login.leave()
    loading.cover(function() LoginModuleExport.Logout(true, true) end)
end

--- Shows the title.
function login.show()
    loading.go("Login")
end

--- Does something only while a login waits for it: answers may come late.
local function onStep(name, action)
    events.on(name, function(...)
        if isUnderWay then action(...) end
    end)
end

onStep("GetServerListResult", function(servers)
    if servers then LoginModuleExport.SDKLogin() else login.playOffline() end
end)
onStep("SDKLoginStatus", function(hasSucceeded)
    if hasSucceeded then LoginModuleExport.Login() else fail() end
end)
onStep("OnLoginLoadinState", function(state, percent)
    loading.progress(state == TELLING and BEGUN + (LOADED - BEGUN) * percent / 100 or LOADED)
end)
onStep("OnLoginAndPullAllData", enter)
onStep("LoginOffline", enter)
events.on("OnHideLoginLoading", fail)
events.on("Error_On_Login_Server", login.start)     -- the player wants to try again

return login
