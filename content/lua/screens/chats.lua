-- What people in the world say, in bubbles beside them. The game asks for a bubble's number and tells where its speaker is.
local events = require "events"
local views = require "views"

local ORDER = -5        -- behind all panels: the world speaks

local bubbles = {}

function GetPopChatId()
    local id = #bubbles + 1
    local bubble = views.of(UIPanelServiceExport.LoadPanel("Chat " .. id, "Chat", ORDER))
    bubble.text = bubble:find("PopChatText/All/Text")
    UIWindowExport.SetName(bubble:find("PopChatText"), "PopChatText" .. id)
    bubbles[id] = bubble
    return id
end

local function show(id, isShown)
    local bubble = bubbles[id]
    UIWindowExport.SetVisible(bubble.id, isShown)
    UIWindowExport.SetVisible(bubble.found["PopChatText"], isShown)
end

events.on("PopChatScript", function(id, _, _, _, _, text)
    UITextExport.SetText(bubbles[id].text, text)
    show(id, text ~= "")
end)
events.on("HidePopScript", function(id) show(id, false) end)
