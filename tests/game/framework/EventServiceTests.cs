/*
 * Checks how named events reach listeners when these subscribe twice, leave, fire again or fail
 * during a call. Listener makes one that notes its word in the shared list and may then do
 * something more. Fire empties that list, raises "A" and returns the words in the order of the
 * calls.
 */
using Tests.Engine;
using Xunit;
using EventArgs = Vxf.EventArgs;

namespace Tests.Framework;

public class EventServiceTests : WorldTest
{
    readonly List<string> heard = [];

    EventListener Listener(string says, Action? also = null)
    {
        var listener = new EventListener();
        listener.ListenEvent("A", _ =>
        {
            heard.Add(says);
            also?.Invoke();
        });
        return listener;
    }

    string Fire()
    {
        heard.Clear();
        EventService.FireEvent("A", "news");
        return string.Join(' ', heard);
    }

    [Fact]
    public void A_listener_subscribes_once_and_calls_all_it_has()
    {
        var listener = Listener("one");
        // The second subscription is logged as an error but still takes effect. Its handler adds
        // "A", "news" and nothing for the object of the wrong type, which gives "Anews". One
        // UnlistenEvent removes both handlers.
        listener.ListenEvent("A", (name, args) => heard.Add(name + args.GetObject<string>() + args.GetObject<EventArgs>()));
        Assert.Equal(["在事件Event(A)重复添加Listener"], Errors);
        Assert.Equal("one Anews", Fire());
        listener.UnlistenEvent("A");
        Assert.Equal("", Fire());
    }

    [Fact]
    public void A_listener_may_leave_while_it_is_called()
    {
        // Declared first because the handler needs the listener that is still being made. It is
        // set by the time the event is fired.
        EventListener? leaving = null;
        leaving = Listener("leaving", () => leaving!.UnlistenAllEvents());
        // This one must still be called in the same round, although the listener before it has
        // just left.
        Listener("staying");
        Assert.Equal("leaving staying", Fire());
        Assert.Equal("staying", Fire());
    }

    [Fact]
    public void A_name_fired_from_within_itself_is_dropped()
    {
        // Without the refusal the handler would call itself without end.
        Listener("one", () => EventService.FireEvent("A", null));
        Assert.Equal("one", Fire());
    }

    [Fact]
    public void A_failing_listener_leaves_the_name_alive()
    {
        var fails = true;
        Listener("one", () => { if (fails) throw new InvalidOperationException("no"); });
        Listener("two");
        Assert.Throws<InvalidOperationException>(Fire);
        // The exception passes through FireEvent, which must still clear its mark that "A" is
        // being fired. Otherwise this second call would be dropped like a nested one and nothing
        // would be heard.
        fails = false;
        Assert.Equal("one two", Fire());
    }
}
