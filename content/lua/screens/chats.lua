-- What people in the world say, in bubbles beside them. The game asks for a bubble's number and tells where its speaker is.
--
-- Whoever they are and whatever they say: while a panel lies over the place, or somebody explains something, all of them wait. Who was
-- interrupted says the line again, and goes on.
local events = require "events"
local story = require "story"
local views = require "views"
local voices = require "voices"

local ORDER = -5                        -- behind all panels: the world speaks
local FIRST_LOUD_SHAPE = 200
local SHOWS_LINE, SHOWS_ICON = 0, 1     -- anything else is a text

local chats = { gaps = {} }     -- what a bubble says in place of "{First}" and such: one scene serves for many words
local bubbles = {}
local free = {}         -- numbers that nobody needs any more
local isCovered, isHushed = false, false

local function show(id, isShown)
    local bubble = bubbles[id]
    local isSeen = isShown and not chats.areWaiting()
    bubble.isShown = isShown
    UIWindowExport.SetVisible(bubble.id, isSeen)
    UIWindowExport.SetVisible(bubble.found["PopChatText"], isSeen)
end

--- Whether nobody speaks just now, as the player wouldn't read it.
function chats.areWaiting() return isCovered or isHushed end

local function update()
    AgentExport.SetQuiet(chats.areWaiting())
    for id, bubble in ipairs(bubbles) do show(id, bubble.isShown) end
end

events.on("PlaceCovered", function(isNow)
    if isNow == isCovered then return end
    isCovered = isNow
    update()
end)

--- The world falls silent while somebody explains something to the player.
function chats.hush(isNow)
    isHushed = isNow
    update()
end

--- Whether somebody explains something to the player.
function chats.isHushed() return isHushed end

--- Whether a bubble is seen, whatever it says.
function chats.isChatting()
    for _, bubble in ipairs(bubbles) do
        if bubble.isShown then return true end
    end
    return false
end

--- Whoever the player turns to answers all the same.
events.on("PersonTapped", function(who)
    chats.hush(false)
    voices.greet(who)
end)

function GetPopChatId()
    if #free > 0 then return table.remove(free) end
    local id = #bubbles + 1
    local bubble = views.of(UIPanelServiceExport.LoadPanel("Chat " .. id, "Chat", ORDER))
    bubble.text, bubble.icon = bubble:find("PopChatText/All/Text"), bubble:find("PopChatText/All/Icon")
    UIWindowExport.SetName(bubble:find("PopChatText"), "PopChatText" .. id)
    bubbles[id] = bubble
    return id
end

events.on("PopChatScript", function(id, shape, kind, line, icon, text)
    local bubble = bubbles[id]
    if not bubble then return end
    if kind == SHOWS_LINE and line > 0 then
        local _, words = story.line(line)
        text = words:gsub("<.->", "")
    end
    text = text:gsub("{(%a+)}", chats.gaps)
    local isIcon = kind == SHOWS_ICON and icon ~= ""
    UIWindowExport.SetVisible(bubble.icon, isIcon)
    if isIcon then UIImageExport.SetImageName(bubble.icon, icon, false) end
    UITextExport.SetText(bubble.text, isIcon and "" or text)
    UITextExport.SetFontSize(bubble.text, shape >= FIRST_LOUD_SHAPE and 52 or shape >= 100 and 32 or 40)
    UIWindowExport.SetWidth(bubble.text, shape >= FIRST_LOUD_SHAPE and 600 or 460)
    show(id, isIcon or text ~= "")
end)

--- @param isOver Whether nobody needs the bubble any more.
events.on("HidePopScript", function(id, isOver)
    if not bubbles[id] then return end
    show(id, false)
    if isOver then free[#free + 1] = id end
end)

return chats
