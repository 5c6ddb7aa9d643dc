-- Somebody writes to the player's phone while a scene of the story waits. Who writes what stands in tables/MobileFromDialogue.txt.
local clock = require "clock"
local interludes = require "interludes"
local panels = require "panels"

local MESSAGES_SEEN = 4
local WRITERS = { 2003 }        -- who is seen above the phone in each chat: rows of tables/TableTaskPrefab.txt
local PLACE, FEET = 5, 2.2     -- where they stand on the stage beside texts, and how high

local Phone = panels.dialog { name = "Phone", stays = true }
Phone.dims = false      -- they stand behind the phone, and before the garden

--- @param x, y How far from its usual place the phone lies.
function Phone:opened(chat, x, y)
    self.chat, self.messages = chat, {}
    UIWindowExport.SetAnchoredPosition(self:find("Sheet"), chat.mid_end_pos.x + x, chat.mid_end_pos.y + y)
    self:show("Sheet/Ok", false)
    self:show("Sheet/Answers", false)
    self:update()
    self:act("Guide_Idle")
    self:receive(chat.dialogue_list[1].start_id)
end

--- Whoever writes does something.
function Phone:act(animation)
    local writer = WRITERS[self.chat.id]
    if writer then Dialog3DModelExport.LevelGuideShowModelAndPlayerAnimation(writer, 0, FEET, 0, false, animation) end
end

--- A message comes after its time, and then the next one, until the player is asked or nobody writes any more.
function Phone:receive(id)
    local message = {}
    if LuaGamePlayExport.CheckMobileFromId(id) then LuaGamePlayExport.GetMobileFromDialogue(message, id) end
    if not message.dialogueId then return self:ended() end
    self.writing = clock.after(message.delay_time, function()
        self:add(message)
        if message.option1 ~= "" then return self:ask(message) end
        for _, run in ipairs(self.chat.dialogue_list) do
            if run.start_id <= id and id < run.end_id then return self:receive(id + 1) end
        end
        self:ended()
    end)
end

function Phone:add(message)
    table.insert(self.messages, message)
    if #self.messages > MESSAGES_SEEN then table.remove(self.messages, 1) end
    SoundEngineAudioServiceExport.Play("Pop")
    self:update()
    self:act(message.is_left and "Talk" or "Guide_Idle")
end

function Phone:update()
    self:each("Sheet/Messages/Message", self.messages, function(line, message)
        for _, side in ipairs { "Left", "Right" } do
            local isThere = message.is_left == (side == "Left")
            line:show(side, isThere)
            if isThere then line:text(side .. "/Words", message.dialogue) end
        end
        line:show("Icon", message.is_left and message.icon_path ~= "")
        if message.icon_path ~= "" then line:picture("Icon", message.icon_path) end
    end)
end

function Phone:ask(message)
    local answers = { { text = message.option1, next = message.next_index_1 } }
    if message.option2 ~= "" then answers[2] = { text = message.option2, next = message.next_index_2 } end
    self:show("Sheet/Answers", true)
    self:each("Sheet/Answers/Answer", answers, function(button, answer)
        button:text("Label", answer.text)
        button:listen("", "OnClick", function()
            self:show("Sheet/Answers", false)
            self:add { dialogue = answer.text, is_left = false, icon_path = "" }
            self:receive(answer.next)
        end)
    end)
end

function Phone:ended() self:show("Sheet/Ok", true) end

function Phone:closed()
    clock.cancel(self.writing)
    if WRITERS[self.chat.id] then Dialog3DModelExport.SetVisible(PLACE, false) end
end

function Phone:back()
    self:close()
    interludes.goOn()
end
Phone.clicks = { ["Sheet/Ok"] = Phone.back }

interludes.whenOver(function() Phone:close() end)

interludes.on("OnOpenMobileFrom", function(id, x, y)
    local chat = { id = id }
    LuaGamePlayExport.GetMobileFrom(chat, id)
    if chat.mid_end_pos and #chat.dialogue_list > 0 then Phone:open(chat, x, y) else interludes.goOn() end
end)
