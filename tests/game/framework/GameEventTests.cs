/*
 * Checks how the event bus orders, removes and interrupts its handlers. Two named handlers write a
 * word into a shared list, so that the joined text shows who was called and in which order. The
 * tests set RaiseEvent, which goes by the handlers present at its start, against RaiseEventList,
 * which feels changes made on the way. They also cover the fallback for events that nobody
 * handles, and an exception thrown inside a handler.
 */
using Tests.Engine;
using Xunit;

namespace Tests.Framework;

public class GameEventTests : WorldTest
{
    readonly GameEventManager bus;
    readonly List<string> heard = [];

    public GameEventTests() => bus = GameEventManager.Instance;

    void First(GameEventArgs? args) => heard.Add("first");
    void Second(GameEventArgs? args) => heard.Add("second");

    /// <summary>
    /// Empties the list as it reads it, so each assertion sees just the calls made since the one
    /// before.
    /// </summary>
    string Heard()
    {
        var told = string.Join(' ', heard);
        heard.Clear();
        return told;
    }

    [Fact]
    public void Handlers_are_told_apart_by_method_and_object()
    {
        bus.RegisterEvent("X", First);
        bus.RegisterEvent("X", Second);
        bus.RegisterEvent("X", First);
        bus.RaiseEvent("X");
        Assert.Equal("first second first", Heard());
        // Takes away one registration, the latest equal one: "first second first" becomes "first
        // second", not "second".
        bus.UnregisterEvent("X", First);
        bus.RaiseEvent("X");
        Assert.Equal("first second", Heard());
    }

    [Fact]
    public void A_raise_calls_those_who_were_there_when_it_began()
    {
        GameEventHandler? change = null;
        // Declared as null beforehand because the lambda has to name itself in order to
        // unregister.
        change = _ =>
        {
            bus.UnregisterEvent("X", First);
            bus.RegisterEvent("X", Second);
            bus.UnregisterEvent("X", change);
        };
        bus.RegisterEvent("X", change);
        bus.RegisterEvent("X", First);
        bus.RaiseEvent("X");
        // First was unregistered during this raise and is still called, while Second, added during
        // it, has to wait for the next one.
        Assert.Equal("first", Heard());
        bus.RaiseEvent("X");
        Assert.Equal("second", Heard());
    }

    [Fact]
    public void A_list_is_read_as_it_is_walked()
    {
        GameEventHandler? leave = null;
        leave = _ => bus.UnregisterEventList("X", leave);
        bus.RegisterEventList("X", leave);
        bus.RegisterEventList("X", First);
        bus.RegisterEventList("X", Second);
        bus.RaiseEventList("X");
        // The leaver stood at 0; once it is gone, First moves from 1 to 0 and the walk goes on at
        // 1, which is now Second.
        Assert.Equal("second", Heard());   // the one behind the leaver is passed over

        bus.RegisterEventList("Y", _ => bus.RegisterEventList("Y", First));
        bus.RaiseEventList("Y");
        Assert.Equal("", Heard());
    }

    [Fact]
    public void The_three_registries_never_meet()
    {
        HandlerUnHandleArg? missed = null;
        bus.RegisterUnHandleEvent("Fallback", args => missed = (HandlerUnHandleArg)args!);
        bus.RegisterEventList("X", First);
        var carried = new GameEventDefine.IntArg { value = 3 };
        // X has a list handler but none from RegisterEvent, so the fallback gets the event name
        // and the same argument object.
        bus.RaiseEvent("X", carried, "Fallback");
        Assert.Equal(("X", carried), (missed!.Event, missed.arg));
        Assert.Equal("", Heard());

        missed = null;
        bus.RegisterEvent("X", Second);
        bus.RaiseEvent("X", carried, "Fallback");
        Assert.Equal("second", Heard());
        Assert.Null(missed);

        bus.Dispose();
        bus.RaiseEvent("X", carried, "Fallback");
        bus.RaiseEventList("X");
        // Dispose drops Second, yet the list handler and the fallback go on working.
        Assert.Equal("first", Heard());
        Assert.NotNull(missed);
    }

    [Fact]
    public void A_failing_handler_ends_the_raise_at_the_raiser()
    {
        bus.RegisterEvent("X", First);
        bus.RegisterEvent("X", _ => throw new InvalidOperationException("no"));
        bus.RegisterEvent("X", Second);
        Assert.Throws<InvalidOperationException>(() => bus.RaiseEvent("X"));
        Assert.Equal("first", Heard());
    }
}
