-- Between two scenes of the story a neighbour comes to the player with a word about what happens there.
--
-- "News_10004_1 = Basil: That tulip won't stop glowing. / Have you asked it to? / I told it there must be a mistake." is told in the garden once the
-- player has a star for the task 10004, until it begins; what stands in the middle is asked by the player's character. When there is
-- nothing left to do it is "News_End_1", and each day another one.
-- Each comes once; who left before its end hears it once more on the same day, and another one later. Words about what the player has put on,
-- such as "News_Worn_Hats_1", come again on another day, the oldest first; nobody asks about them.
--
-- Whom a panel has promised speaks as in a scene of the story, since the player has come for that; others speak in passing.
local activities = require "activities"
local admirers = require "admirers"
local clock = require "clock"
local chats = require "chats"
local events = require "events"
local finery = require "finery"
local guides = require "guides"
local homecoming = require "homecoming"
local level = require "level"
local mending = require "mending"
local places = require "places"
local popups = require "popups"
local purses = require "purses"
local rewards = require "rewards"
local story = require "story"
local tasks = require "tasks"
local texts = require "texts"

local NEWS, REMARK, PROMISED = 420, 421, 422        -- what they do: rows of tables/AIGroup.txt
local PLAYER = "Tansy"
local WATCHED = 600     -- seconds for which the camera stays with who speaks as in a scene, at the most
local SOON = 1.2        -- seconds: the player wants to see where he is, and the camera comes back from the dressing room
local LATER = 5         -- seconds until somebody tries again who hasn't met the player
local CURIOUS = 2       -- how many come near for new clothes: some of them may live in another garden
local LINGERS = 5       -- seconds for which the player still thinks about what was said, here or in a scene
local BEGUN = "begun "  -- before the day, in the note on what the player hasn't heard to its end
local OWED = "promised"         -- the note on what a panel has promised and the player hasn't heard
local DRESSED = "Dressed"       -- a note with the names of what the player has put on, until somebody has had a word about it
local BROUGHT = "Brought"       -- a note with who has brought something for it that the player hasn't seen yet, each with its reward group

local news = { isAwaited = false }      -- whether the player comes to the garden for them
local TOLD = "{Told}"   -- in place of bubbles
local LINES = { ["{First}"] = true, ["{Asks}"] = true, ["{Then}"] = true, [TOLD] = true }

local coming            -- what is being told, with its "line": nil until the first, then one of LINES
local said = -LINGERS   -- when the last talk ended
local isPromised = false        -- the player has come for it, and what else is new in the garden waits
local waiting
local latest            -- the key of what a panel has promised last,
local wanted            -- and of that for which the player has come
local seeks = 0         -- until when the player looks at something hidden that they have asked for
local gift = ""         -- names of what a neighbour has just given: they have a word about that first

--- Whose name, words and key it is, the day on which it was told, or "", and whether it isBegun today or isOwed to the player; nil when the catalogue has none.
local function find(name)
    local key = "News_" .. name
    local who, words = story.said(key)
    local first, rest = words:match("^(.-) / (.*)$")
    local asks, last = (rest or ""):match("^(.-) / (.*)$")
    local told = PlayerNotesExport.Get(key, "")
    local isBegun, isOwed = told == BEGUN .. clock.today(), told == OWED
    if first then return { key = key, who = who, Told = "", First = first, Asks = asks, Then = last or rest, told = (isBegun or isOwed) and "" or told, isBegun = isBegun, isOwed = isOwed } end
end

--- After the end somebody has a word each day, as long as the catalogue has any.
local function ofToday()
    local one, before = find("End_1")
    for count = 2, math.huge do
        if not one or one.told == "" then break end
        one, before = find("End_" .. count), one
    end
    if not before or before.told ~= clock.today() then return one end
end

--- All that somebody has to tell just now, the oldest first.
local function all()
    local task, isReady, isWorking = tasks.next()
    if not task then return { homecoming.isOver() and level.areAllWon() and ofToday() or nil } end
    local untold, count, most = {}, 0, math.min(purses.owned().Stars, task.consume_star - 1)
    if isReady or isWorking then return untold end
    while count < most do
        count = count + 1
        local one = find(task.id .. "_" .. count)
        if one and one.told == "" then untold[#untold + 1] = one end
        if one and one.told:find(BEGUN, 1, true) then most = most + 1 end       -- the next one takes its place
    end
    return untold
end

--- What the player hears next: what they have come for, then one after the other; nil when nobody has anything to tell.
function news.next()
    local untold = all()
    for _, one in ipairs(untold) do
        if one.key == wanted then return one end
    end
    return untold[1]
end

--- What a panel can promise: what the last star has brought, or else what was promised before and not heard, in turns. What the player has heard the beginning of comes again, but is nothing new to look forward to.
function news.unheard()
    local first, following, new, isPast
    for _, one in ipairs(all()) do
        if not one.isBegun then
            if not one.isOwed then new = one end
            first, following = first or one, following or isPast and one or nil
            isPast = isPast or one.key == latest
        end
    end
    return new or following or first
end

--- A panel has promised it: the player hears it if they come before the garden has changed.
function news.promise(one)
    latest = one.key
    PlayerNotesExport.Set(one.key, OWED)
end

--- Whether somebody still has to tell what was promised.
local function isOwing()
    for _, one in ipairs(all()) do
        if one.isOwed then return true end
    end
    return false
end

local function dressed() return PlayerNotesExport.Get(DRESSED, "") end
local function brought() return (PlayerNotesExport.Get(BROUGHT, ""):match("^%s*(.-)%s*$")) end

--- The words about what the player has put on: those about what a neighbour has just given, those of who wanted to see it, those that were never told, then those that were told on another day.
local function praises()
    local words = {}
    for name in dressed():gmatch("%S+") do
        for count = 1, math.huge do
            local one = find("Worn_" .. name .. "_" .. count)
            if not one then break end
            one.admires, one.place = name, #words
            one.isGift = (" " .. gift .. " "):find(" " .. name .. " ", 1, true) ~= nil
            one.isWanted = count == 1 and admirers.of(name) ~= nil
            if one.told ~= clock.today() then words[#words + 1] = one end
        end
    end
    table.sort(words, function(a, b)
        if a.isGift ~= b.isGift then return a.isGift end
        if a.isWanted ~= b.isWanted then return a.isWanted end
        if a.told ~= b.told then return a.told < b.told end
        return a.place < b.place
    end)
    return words
end

--- Whoever has a present for what the player wears is seen to have one.
local function markPresents()
    local givers = {}
    for who in pairs(admirers.pleased()) do givers[#givers + 1] = who end
    AgentExport.SetGivers(givers)
end

--- Sends somebody who has a word about what the player has put on; nil when nobody here has any.
local function admire()
    for _, one in ipairs(praises()) do
        if AgentExport.Send(one.who, REMARK) then return one end
    end
end

--- Whether somebody here waits to see what the player wears.
local function isAdmired()
    for _, one in ipairs(praises()) do
        if one.isWanted and AgentExport.IsHere(one.who) then return true end
    end
    return false
end

--- Brings those near who would have such a word, while the player can't see the garden.
local function gather()
    for place, one in ipairs(praises()) do
        if place <= CURIOUS then AgentExport.BringNear(one.who) end
    end
end

--- Who is on the way to see something that the player has taken off again is left to wonder.
local function miss(worn)
    if not coming or coming.line or not coming.admires or worn[coming.admires] then return end
    coming = { who = coming.who, First = texts.of("Taken_off_First"), Then = texts.of("Taken_off_Then") }
    chats.gaps = coming
end

--- The dressing room, or what somebody has given, is still before the garden. What nobody has had a word about yet is still to be seen, unless it was taken off.
--- @param new The names of what the player has just put on.
--- @param worn All that they wear now, as a set.
--- @param isGift Whether somebody has just given it to them.
events.on("Dressed", function(new, worn, isGift)
    gift = isGift and new or ""
    local names, known = {}, {}
    for name in (new .. " " .. dressed()):gmatch("%S+") do
        if worn[name] and not known[name] then names[#names + 1], known[name] = name, true end
    end
    PlayerNotesExport.Set(DRESSED, table.concat(names, " "))
    markPresents()
    miss(worn)
    gather()
end)

--- From the dressing room nobody could tell where the player will see them.
events.on("OnMakeUpFreeLeft", gather)

local function begin(one) coming, chats.gaps = one, one end

--- Whoever has seen what they wanted to see has brought something. It waits until the player has seen it, also on another day. Returns whether there is anything.
local function showBrought()
    local who, group, others = brought():match("(%a+) (%d+)(.*)")
    if not who then return false end
    local items = {}
    local function taken()
        PlayerNotesExport.Set(BROUGHT, others)
        activities.update()
        if brought() ~= "" or dressed() ~= "" then news.come() end
    end
    LuaRewardExport.GetRewardGroupInfo(tonumber(group), items)
    if not finery.show(who, items, taken) then rewards.showItems(items, taken, texts.of("News_Worn_Present", { who = who })) end
    return true
end

--- The present is the player's at once. They see it after those that others have brought, or first.
local function bring(who, thing, isFirst)
    local present = who .. " " .. admirers.thank(thing)
    PlayerNotesExport.Set(BROUGHT, isFirst and present .. " " .. brought() or brought() .. " " .. present)
    markPresents()
end

--- The player asks for it: nobody has to come first.
events.on("PresentTapped", function(who)
    local thing = admirers.pleased()[who]
    if not thing then return markPresents() end
    bring(who, thing, true)
    showBrought()
end)

--- New clothes come first, as he has just put them on, unless the player has come for the news.
local function send()
    if coming then return end
    local next = news.next()
    if homecoming.isOver() and not homecoming.isThere() or not next and dressed() == "" and brought() == "" or SceneManagerExport.GetProcedureName() ~= "Garden" or GameCinematicExport.IsPlaying() then
        isPromised = false
        return
    end
    if chats.areWaiting() or guides.isShown() or not mending.isSeen() or popups.isRead() or clock.now < seeks then
        waiting = clock.after(SOON, send)
        return
    end
    if not isPromised and mending.delays(send) then return end
    isPromised = isPromised and next ~= nil
    if not isPromised and showBrought() then return end
    local praise = not isPromised and admire()
    if not praise and not (next and AgentExport.Send(next.who, isPromised and PROMISED or NEWS)) then
        isPromised = false
        return
    end
    begin(praise or next)
end

--- The wish that it is about; 0 for none.
local function taskOf(one) return tonumber((one.key or ""):match("^News_(%d+)")) or 0 end

--- The player has come for it.
local function tell(told)
    local lines = {}
    for _, line in ipairs { { who = told.who, words = told.First }, { who = PLAYER, words = told.Asks or "" }, { who = told.who, words = told.Then or "" } } do
        if line.words ~= "" then lines[#lines + 1] = line end
    end
    AgentExport.Watch(told.who, WATCHED)
    story.tell(lines, function()
        told.line = "{Then}"
        AgentExport.Watch(told.who, 0)
    end)
end

--- Somebody is on the way to the player, or speaks, or has only just spoken: nothing may cover it.
function news.isUnderWay() return coming ~= nil or isPromised or clock.now < said + LINGERS end
popups.listenFor(news.isUnderWay)

--- Lets whoever has something to tell come to the player, who may go on with whatever he likes. What has opened by itself comes first.
--- @param delay In seconds; nil for the usual one.
function news.come(delay)
    markPresents()
    clock.cancel(waiting)
    waiting = clock.after(delay or SOON, send)
end

--- Whoever the player comes for is near already when the garden is seen, and has the first word.
function news.expect()
    wanted = news.isAwaited and latest or nil
    local next = news.isAwaited and news.next()
    isPromised = next and true or false
    markPresents()
    if not next then return gather() end
    mending.waitFor(function() return isPromised end)
    AgentExport.Meet(next.who, taskOf(next))        -- before the level the player may have left their character behind a house
end

events.on("EggWanted", function(seconds) seeks = clock.now + seconds end)

--- What the player has put on for others who want to see it: they come another time.
local function stillWanted()
    local names = {}
    for name in dressed():gmatch("%S+") do
        if admirers.of(name) then names[#names + 1] = name end
    end
    return table.concat(names, " ")
end

--- It won't come again. What somebody has brought is the player's at once.
local function note(told)
    if told.key then PlayerNotesExport.Set(told.key, clock.today()) end
    local isAwaited = told.isWanted and admirers.of(told.admires)       -- the player may have asked for it meanwhile
    local thing = isAwaited and told.admires or admirers.pleased()[told.who]        -- nobody comes about something else and leaves again with their present
    if thing then bring(told.who, thing) end
    if told.admires then PlayerNotesExport.Set(DRESSED, stillWanted()) end
end

--- The others listen. A word about clothes is soon told.
events.on("PopChatScript", function(bubble, _, _, _, _, text)
    if not coming or not LINES[text] then return end
    chats.listen(bubble)
    if coming.admires and not coming.line then note(coming) end
    if coming.key and not coming.admires then PlayerNotesExport.Set(coming.key, coming.isBegun and clock.today() or BEGUN .. clock.today()) end
    coming.line = text
    if text == TOLD then tell(coming) end
end)

--- Who leaves during the last line has read it. Else the same comes another time.
events.on("ErrandOver", function(isTold)
    local told = coming
    coming, isPromised = nil, false
    chats.listen()
    if not told then return end
    if told.line then said = clock.now end
    if not told.line then news.come(LATER) end
    if not told.admires and (isTold or told.line == "{Then}") then note(told) end
    if told.line and (brought() ~= "" or isAdmired()) then news.come(0) end
    if isTold and not told.admires and isOwing() then news.come(LATER) end
end)

for _, ending in ipairs { "OnMainCinematicFinish", "OnMainCinematicStop" } do events.on(ending, function() said = clock.now end) end
places.entered(function(place)
    said = -LINGERS
    if place ~= "Garden" then AgentExport.SetGivers {} end
end)

return news
