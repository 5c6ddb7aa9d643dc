/*
 * Checks how the game asks scripts to show alerts, the exit question and toasts, and how the
 * answers come back. A Lua FireEvent keeps the last dialog in the global "asked", and Told turns
 * it into one line of text that can be compared. An answer travels the other way: the test sends
 * the event named in the dialog, with the data the dialog carried, through GameEventManagerExport.
 */
using Tests.Framework;
using Xunit;

namespace Tests.Ui;

public class PopupTests : ScriptTest
{
    /// <summary>Keeps the last dialog that was asked for, and tells what it holds.</summary>
    const string Dialogs = Recorder + """

        function FireEvent(name, dialog)
            if name == "ShowConfirm" or name == "OnNetworkNoticesToast" then asked = dialog else Note(name, dialog) end
        end
        function Told(from)
            local all = {}
            for key, value in pairs(from or asked) do all[#all + 1] = key .. "=" .. (type(value) == "table" and "{" .. Told(value) .. "}" or tostring(value)) end
            table.sort(all)
            return table.concat(all, " ")
        end
        """;

    [Fact]
    public void An_alert_is_answered_once()
    {
        Start(Dialogs);
        var answers = new List<int>();
        void Note(GameEventArgs? args) => answers.Add(((GameEventDefine.AlertEvent)args!).alertId);
        Assert.Equal(1, CommonPopupText.Alert(new AlertSystemInfo { titleEnum = "Lost", messageErrorCode = 7, callback = Note }));
        // The next alert replaces "asked", so the first is put aside to be answered later.
        Run("first = asked");
        // The id in sendEventData is the number Alert returned; it leads an answer back to its own
        // callback.
        Assert.Equal("alignment=4 forceShowInLoading=false messageErrorCode=7 priority=0 sendEvent=CommonPopup_Alert sendEventData={id=1} titleEnum=Lost",
            Run<string>("return Told()"));
        Assert.Equal(2, CommonPopupText.Alert(new AlertSystemInfo { replacementMap = new() { ["who"] = "Ann" }, callback = Note }));
        Assert.Contains("replacementMap={who=Ann}", Run<string>("return Told()"));

        // The second alert is answered first, which shows that answers are matched by id and not
        // by order.
        Run("GameEventManagerExport.SendEvent(asked.sendEvent, asked.sendEventData)");
        Run("GameEventManagerExport.SendEvent(first.sendEvent, first.sendEventData)");
        Assert.Equal([2, 1], answers);
        Assert.Empty(Errors);
        // An answered alert is forgotten: a second answer calls nothing back and logs an error
        // with the id.
        Run("GameEventManagerExport.SendEvent(first.sendEvent, first.sendEventData)");
        Assert.Equal([2, 1], answers);
        Assert.Equal(["[CommonPopupText][OnAlert]can't find 1"], Errors);
    }

    [Fact]
    public void Scripts_hear_of_the_back_key_and_may_ask_whether_to_leave()
    {
        Start(Dialogs);
        new SceneObject("Exit").Add<ExitOnBackButton>();
        // Drops what was noted during the start, so that the next reading holds the back key
        // alone.
        Heard();
        Input.Post(new InputEvent(InputKind.KeyDown, Key: Key.Escape));
        Step();
        Assert.Equal("OnBackButton", Heard());

        const string ask = "GameEventManagerExport.SendEvent('EventExitOnBackButton')";
        Run(ask);
        Assert.Equal("alignment=4 cancel={buttonText= sendEvent=EventExitOnBackButtonCancel} confirm={buttonText= sendEvent=EventExitOnBackButtonConfirm} "
            + "messageEnum=ExitGame_Message titleEnum=ExitGame_Title", Run<string>("return Told()"));
        // "asked" is emptied before asking again, so that it stays nil if no second dialog is
        // sent.
        Run("answer = asked.cancel asked = nil " + ask);
        Assert.True(Run<bool>("return asked == nil"));   // it is on the screen already
        // The cancel answer closes the question, after which it may be asked anew.
        Run("GameEventManagerExport.SendEvent(answer.sendEvent, answer.sendEventData) " + ask);
        Assert.True(Run<bool>("return asked ~= nil"));
    }

    [Fact]
    public void Toasts_tell_their_text_and_how_far_they_are()
    {
        Start(Dialogs);
        CommonPopupText.Init();
        CommonPopupText.ToastEnumText("Gold_NotEnough", new() { ["count"] = "5" });
        Assert.Equal("enum=Gold_NotEnough replacementMap={count=5}", Run<string>("return Told()"));
        // Without replacements the key is left out of the table altogether.
        CommonPopupText.ToastEnumText("Saved");
        Assert.Equal("enum=Saved", Run<string>("return Told()"));
        Heard();
        // The animation's event reaches scripts under another name, with its own name as the
        // argument.
        GameEventManager.Instance.RaiseEvent("UI_Toast_Content_Idle");
        Assert.Equal("OnAnimationEventToastSystem UI_Toast_Content_Idle", Heard());
    }
}
