-- Scenes of the story ask the player: how to go on, what to play, or all that bees want to know.
local clock = require "clock"
local interludes = require "interludes"
local panels = require "panels"

local SECONDS_SEEN = 0.8

local TITLE_ABOVE_TEXT, TITLE_ALONE = -22, -62

local TUNES = {
    { title = "Tune_1", text = "Tune_1_Text", texture = "world/note", sound = "OldTune" },
    { title = "Tune_2", text = "Tune_2_Text", texture = "lantern_moons", sound = "Hum" },
    { title = "Tune_3", text = "Tune_3_Text", texture = "fountain_duck", sound = "Quack" },
}

local BEES = {          -- a picture for each answer to each of their questions
    { "kettle", "world/duck", "letter" },
    { "hive_baskets", "raft_soup", "coin" },
    { "seeds", "heart", "lantern_tulips" },
}

--- A question has a title and answers with title, text and texture; those for the answer that was chosen begin with "select".
local Question = panels.dialog { name = "Questions", stays = true }

function Question:opened(questions)
    self.questions, self.number = questions, 0
    self:ask()
end

function Question:ask()
    self.number = self.number + 1
    local question = self.questions[self.number]
    if not question then return self:back() end
    self.isAnswered = false
    self:text("Sheet/Heading/Title", question.title)
    self:each("Sheet/Answers/Answer", question.answers, function(card, answer)
        self:fill(card, answer, "")
        card:listen("", "OnClick", function() self:answer(card, answer) end)
    end)
end

function Question:fill(card, answer, chosen)
    card:picture("", chosen == "" and "card" or "chosen")
    card:picture("Picture", answer[chosen .. "texture"] or answer.texture)
    card:text("Title", answer[chosen .. "title"] or answer.title)
    card:text("Text", answer.text or "")
    UIWindowExport.SetAnchoredPosition(card:find("Title"), 86, answer.text and TITLE_ABOVE_TEXT or TITLE_ALONE)
end

function Question:answer(card, answer)
    if self.isAnswered then return end
    self.isAnswered = true
    self:fill(card, answer, "select")
    if answer.sound then SoundEngineAudioServiceExport.Play(answer.sound) end
    self.looking = clock.after(SECONDS_SEEN, function() self:ask() end)
end

--- Whoever doesn't answer hears the story all the same.
function Question:back()
    self:close()
    interludes.goOn()
end

function Question:closed() clock.cancel(self.looking) end

interludes.whenOver(function() Question:close() end)

interludes.on("OpenChooseChapterPanel", function(id)
    local chapters = {}
    LuaGamePlayExport.GetChapterChooseInfo(chapters, id)
    if #chapters == 0 then return interludes.goOn() end
    Question:open { { title = "Chapters_" .. id, answers = chapters } }
end)

interludes.on("OpenPieceTypeSelectPanel", function() Question:open { { title = "Tunes", answers = TUNES } } end)

interludes.on("OpenQuestionnairePanel", function()
    local questions = {}
    for number, pictures in ipairs(BEES) do
        local key = "Bees_" .. number
        questions[number] = { title = key, answers = {} }
        for i, picture in ipairs(pictures) do questions[number].answers[i] = { title = key .. "_" .. i, texture = picture } end
    end
    Question:open(questions)
end)
