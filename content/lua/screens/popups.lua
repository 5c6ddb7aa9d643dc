-- Questions, notices and short messages, asked for by the game ("ShowConfirm", "OnNetworkNoticesToast") or by other scripts.
local chats = require "chats"
local events = require "events"
local clock = require "clock"
local layers = require "layers"
local panels = require "panels"
local texts = require "texts"

local popups = {}

local LEAST_TOAST_SECONDS = 3
local LETTERS_A_SECOND = 20
local LETTERS_THAT_RISE = 40
local SHEET_HEIGHT, PICTURE_HEIGHT = 680, 240
local ASIDE, TOP = 258, -76             -- where the picture is of what two others become: on the right
local ALIGNED_TO_MIDDLE = 4
local NEEDLESS = { BindAccount_Success_Tip = true }     -- the player chooses already who goes on
local LOCAL = { Free_Enter_Tips = true, Back_Home_Tips = true }      -- has no sense at the next place
local JUST = 0.5        -- seconds in which a message belongs to the panel that opens with it
local SECONDS_FOR_CHATS = 8
local SECONDS_OF_QUIET = 1
local NEWS_SCREEN = "Hall"
local USUAL = { width = 780, x = 0, y = -150 }          -- where messages hang,
local BETWEEN = { width = 640, x = 70, y = -150 }       -- and over a garden in high windows, where buttons stand on both sides
local waiting = {}      -- questions that are still to be asked, the most important first

local Confirm = panels.dialog { name = "Confirm", stays = true }      -- whoever asks waits for the answer
local Toast = panels.notice { name = "Toast" }
local Tip = panels.notice { name = "Tip" }

local function answer(button)
    Confirm:close()
    if button.action then button.action() end
end

local function askNext()
    if #waiting == 0 or Confirm:isSeen() then return end
    local question = table.remove(waiting, 1)
    Confirm.layer = question.isUrgent and "urgent" or "dialog"
    Confirm:open(question)
end

Confirm.clicks = {
    ["Sheet/Buttons/Confirm"] = function(self) answer(self.question.confirm) end,
    ["Sheet/Buttons/Cancel"] = function(self) answer(self.question.cancel) end,
}

--- Escape says no. What has one button only is answered by that.
function Confirm:back()
    answer(self.question.cancel or self.question.confirm)
end

function Confirm:opened(question)
    self.question = question
    self:show("Sheet/Heading", question.title ~= "")
    self:text("Sheet/Heading/Title", question.title)
    self:text("Sheet/Message", question.message)
    self:show("Sheet/Picture", question.picture ~= nil)
    if question.picture then self:picture("Sheet/Picture", question.picture) end
    self:show("Sheet/Parts", question.part ~= nil)
    UIWindowExport.SetAnchoredPosition(self:find("Sheet/Picture"), question.part and ASIDE or 0, TOP)
    if question.part then
        self:picture("Sheet/Parts/One", question.part)
        self:picture("Sheet/Parts/Other", question.part)
    end
    UIWindowExport.SetHeight(self:find("Sheet"), SHEET_HEIGHT + (question.picture and PICTURE_HEIGHT or 0))
    UITextExport.SetAlignment(self:find("Sheet/Message"), question.alignment or ALIGNED_TO_MIDDLE)
    self:text("Sheet/Buttons/Confirm/Label", question.confirm.text)
    self:show("Sheet/Buttons/Cancel", question.cancel ~= nil)
    if question.cancel then self:text("Sheet/Buttons/Cancel/Label", question.cancel.text) end
    self:paint("Sheet/Buttons/Confirm", question.loses and "red" or "green")
    self:paint("Sheet/Buttons/Cancel", question.loses and "green" or "blue")
end

Confirm.gone = askNext

local function show(question)
    local place = 1
    while waiting[place] and (waiting[place].priority or 0) >= (question.priority or 0) do place = place + 1 end
    table.insert(waiting, place, question)
    if question.isUrgent and Confirm.isOpen then Confirm:raise("urgent") end      -- what is asked already has to be answered first
    askNext()
end

--- Asks yes or no, and calls the function for the answer; "no" may have none. Returns the question, which can be withdrawn.
--- @param loses Whether the player loses something by "yes": then that one is red, and the green one is "no".
function popups.ask(title, message, yes, no, loses)
    local question = {
        title = title,
        message = message,
        confirm = { text = "Yes", action = yes },
        cancel = { text = "No", action = no },
        loses = loses,
    }
    show(question)
    return question
end

--- Takes back a question that has lost its sense. Nobody gets an answer.
function popups.withdraw(question)
    for i = #waiting, 1, -1 do
        if waiting[i] == question then table.remove(waiting, i) end
    end
    if Confirm.question == question then Confirm:close() end
end

--- @param isRemark Whether it is about the garden, and goes with the first panel that covers it.
local function notice(text, sound, isRemark)
    clock.cancel(Toast.leaving)
    Toast.sound, Toast.isRemark = sound, isRemark
    Toast:open(text)
    Toast.leaving = clock.after(math.max(LEAST_TOAST_SECONDS, #texts.of(text) / LETTERS_A_SECOND), function() Toast:close() end)
end

--- Shows a short message for a moment: the answer to what the player has just done.
function popups.toast(text) notice(text, "Notice") end

local news = {}         -- what is still to be told, the oldest first
local telling, isQuiet
local patientUntil      -- when the next of them comes although neighbours chat

--- Tells the next news when the garden has rested for a moment: no scene plays, no panel is open, and nobody speaks.
local function tellNext()
    local wasQuiet = isQuiet
    isQuiet = (layers.front("back") or {}).name == NEWS_SCREEN and not chats.isHushed() and not Toast:isSeen()
        and (not chats.isChatting() or clock.now > patientUntil)
    if wasQuiet and isQuiet then
        local next = table.remove(news, 1)
        patientUntil = clock.now + SECONDS_FOR_CHATS
        if not next.isTrue or next.isTrue() then notice(next.text, "Notice", true) end
    end
    telling = #news > 0 and clock.after(SECONDS_OF_QUIET, tellNext) or nil
end

--- Shows a message that nobody has asked for. It waits while anything else is told or shown.
--- @param isTrue Tells, when its turn has come, whether it still holds; without it, it does.
function popups.tell(text, isTrue)
    for _, known in ipairs(news) do
        if known.text == text then return end
    end
    news[#news + 1] = { text = text, isTrue = isTrue }
    if telling then return end
    isQuiet, patientUntil = false, clock.now + SECONDS_FOR_CHATS
    tellNext()
end

--- Says why something that the player wants can't be done.
function popups.refuse(text) notice(text, "Error") end

--- No button is covered.
local function hang()
    local isOver = (layers.front("back") or {}).name == NEWS_SCREEN and not panels.areWide()
    local place, note = isOver and BETWEEN or USUAL, Toast:find("Note")
    UIWindowExport.SetWidth(note, place.width)
    UIWindowExport.SetAnchoredPosition(note, place.x, place.y)
end

function Toast:opened(text)
    self.since = clock.now
    hang()
    self:text("Note/Text", text)
end

--- Takes away all that was to be told of the garden: the player sees it now.
function popups.hush()
    news = {}
    clock.cancel(telling)
    telling = nil
    Toast:close()
end

--- What was said in the garden would lie over the headline of the panel that opens there.
local wasCovered = false
events.on("PlaceCovered", function(isCovered)
    if isCovered and not wasCovered and Toast:isSeen() and (Toast.isRemark or clock.now > Toast.since + JUST) then Toast:close() end
    wasCovered = isCovered
end)

--- It would lie over somebody's face.
events.on("OnMainCinematicStart", function() Toast:close() end)

--- Explains an element in a bubble that points at it, until the player touches anything.
function popups.tip(window, text)
    Tip:open(window, text)
end

Tip.messages = { ["Tip"] = { OnPointerDown = Tip.close } }

--- What it points at may be gone.
events.on("PanelLeaves", function(panel)
    if panel.layer ~= "notice" then Tip:close() end
end)

function Tip:opened(window, text)
    self:show("Tip", false)     -- so that it waits for a touch again
    self:show("Tip", true)
    UIWindowExport.SetUITips(self:find("Tip"), window, text, false)
end

--- What the game gives as it is, or by its key in the catalogue.
local function given(literal, key, values)
    return literal or (key and texts.of(key, values)) or ""
end

--- A question that the game gives no title gets that of its message, where the catalogue has one.
local function titleOf(asked)
    local title, key = given(asked.title, asked.titleEnum, asked.replacementMap), (asked.messageEnum or "") .. "_Title"
    return title == "" and texts.of(key) ~= key and texts.of(key, asked.replacementMap) or title
end

--- What a button of the game's own questions does: it sends its event back with its data. Scripts can hear it too.
local function sender(button, usual)
    local text = given(button.buttonText, button.buttonEnum)
    return {
        text = text ~= "" and text or usual,
        action = function()
            if not button.sendEvent then return end
            GameEventManagerExport.SendEvent(button.sendEvent, button.sendEventData)
            events.raise(button.sendEvent)
        end,
    }
end

--- Whether there is anything to choose. Much that the game asks is only to be told.
local function isQuestion(asked)
    return asked.confirm ~= nil and (asked.confirm.sendEvent ~= "" or asked.cancel.sendEvent ~= "")
end

--- Some of the server's error codes have a text of their own.
local function textOfCode(code)
    local key = "ErrorCode_" .. code
    local text = texts.of(key)
    return text ~= key and text or texts.of("ErrorCode_Message", { code = code })
end

--- Who leaves a place says no to what was about to be asked there.
events.on("OnNotifyLoadProgress", function()
    local past = {}
    for _, question in ipairs(waiting) do
        if question.isLocal then past[#past + 1] = question end
    end
    if Confirm.isOpen and Confirm.question.isLocal then past[#past + 1] = Confirm.question end
    for _, question in ipairs(past) do
        popups.withdraw(question)
        question.cancel.action()
    end
end)

events.on("ShowConfirm", function(asked)
    if NEEDLESS[asked.messageEnum] then return end
    local isQuestion = isQuestion(asked)
    local message = given(asked.message, asked.messageEnum, asked.replacementMap)
    if message == "" and asked.messageErrorCode then message = textOfCode(asked.messageErrorCode) end
    show {
        title = titleOf(asked),
        message = message,
        picture = asked.picture ~= "" and asked.picture or nil,
        part = asked.part,
        alignment = asked.alignment,
        priority = asked.priority,
        isUrgent = asked.forceShowInLoading,
        isLocal = LOCAL[asked.messageEnum],
        confirm = sender(asked.confirm or asked, isQuestion and "Yes" or "OK"),
        cancel = isQuestion and sender(asked.cancel, "No") or nil,
    }
end)

events.on("OnOpenUILabelTips", function(text)
    if #texts.of(text) > LETTERS_THAT_RISE then popups.toast(text) else UILabelTipsExport.ShowTips(text) end
end)
events.on("OnNetworkNoticesToast", function(notice) popups.toast(given(notice.text, notice.enum, notice.replacementMap)) end)

return popups
