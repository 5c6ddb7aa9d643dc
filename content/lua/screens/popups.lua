-- Notices, questions and short messages, asked for by the game ("ShowConfirm", "OnNetworkNoticesToast") or by other scripts.
local events = require "events"
local clock = require "clock"
local panels = require "panels"

local popups = {}

local TOAST_SECONDS = 2.2
local queue = {}        -- questions that wait for the one on the screen

local Confirm = panels.define { name = "Confirm", order = 700, sheet = "Sheet" }
local Toast = panels.define { name = "Toast", order = 800, sheet = "Note" }

--- A text given as it is, or by its key in the catalogue, with its gaps filled.
local function textOf(literal, key, replacements)
    local text = literal or (key and TextsExport.Of(key)) or ""
    for gap, value in pairs(replacements or {}) do text = text:gsub("{" .. gap .. "}", function() return value end) end
    return text
end

local function answer(action)
    Confirm:close()
    if action then action() end
    if #queue > 0 then Confirm:open(table.remove(queue, 1)) end
end

Confirm.clicks = {
    ["Sheet/Buttons/Confirm"] = function(self) answer(self.question.confirm.action) end,
    ["Sheet/Buttons/Cancel"] = function(self) answer(self.question.cancel and self.question.cancel.action) end,
}

function Confirm:opened(question)
    self.question = question
    self:text("Sheet/Heading/Title", question.title)
    self:text("Sheet/Message", question.message)
    self:text("Sheet/Buttons/Confirm/Label", question.confirm.text)
    self:show("Sheet/Buttons/Cancel", question.cancel ~= nil)
    if question.cancel then self:text("Sheet/Buttons/Cancel/Label", question.cancel.text) end
end

local function show(question)
    if Confirm.isOpen then queue[#queue + 1] = question else Confirm:open(question) end
end

--- Asks yes or no; "yes" calls the function.
function popups.ask(title, message, yes)
    show {
        title = title,
        message = message,
        confirm = { text = "Yes", action = yes },
        cancel = { text = "No" },
    }
end

--- Shows a short message for a moment.
function popups.toast(text)
    clock.cancel(Toast.leaving)
    Toast:open(text)
    Toast.leaving = clock.after(TOAST_SECONDS, function() Toast:close() end)
end

function Toast:opened(text)
    self:text("Note/Text", text)
end

--- What a button of the game's own questions does: it sends its event back with its data.
local function sender(button, usual)
    local text = textOf(button.buttonText, button.buttonEnum)
    return {
        text = text ~= "" and text or usual,
        action = function()
            if button.sendEvent then GameEventManagerExport.SendEvent(button.sendEvent, button.sendEventData) end
        end,
    }
end

events.on("ShowConfirm", function(asked)
    local isQuestion = asked.confirm ~= nil
    show {
        title = textOf(asked.title, asked.titleEnum, asked.replacementMap),
        message = textOf(asked.message, asked.messageEnum, asked.replacementMap),
        confirm = sender(isQuestion and asked.confirm or asked, isQuestion and "Yes" or "OK"),
        cancel = isQuestion and sender(asked.cancel, "No") or nil,
    }
end)

events.on("OnNetworkNoticesToast", function(notice) popups.toast(textOf(notice.text, notice.enum, notice.replacementMap)) end)

return popups
