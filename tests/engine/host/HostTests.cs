/*
 * Runs whole programs through Host and checks how frames, system events and quitting fit together.
 * Each test fills the Steps of a Player, which does one of them a frame, and Host.Run goes on
 * until a step or an accepted close request quits. The helpers push SDL events as the system
 * would; Player notes the input that arrives, and tests of closing and resizing record the frame
 * in which they are told. Handlers on the static App outlive a host, so the tests take them off
 * again.
 */
using System.Numerics;
using Engine.Drawing;
using Engine.Ui;
using SDL;
using Tests.Engine.Drawing;
using Xunit;

namespace Tests.Engine.Hosting;

public class HostTests : WorldTest
{
    /// <summary>
    /// Touch takes this from an unsigned clock, which would wrap round if the clock were still
    /// below it. It also makes each touch at least 0.01 seconds old.
    /// </summary>
    const ulong Earlier = 10_000_000;   // nanoseconds, less than the program has run by then

    [Fact]
    public void A_program_without_pictures_runs_until_it_quits_and_tells_every_object()
    {
        using var host = new Host(new HostOptions(HostMode.None));
        var camera = new SceneObject("Camera").Add<Camera>();
        var player = new SceneObject("Player").Add<Player>();
        // Even without graphics, writing to a texture must leave no error.
        player.Steps.Add(static () => Texture.White.Write(0, 0, 1, 1, [1, 2, 3, 4]));
        player.Steps.Add(App.Quit);
        host.Run();
        Assert.True(player.HeardQuit);
        Assert.True(camera.IsDestroyed);
        Assert.Empty(Errors);
    }

    /// <summary>
    /// The constructor calls Begin and has already run three frames when it returns. The third step
    /// ends the hurry, hence the expected frame number 3.
    /// </summary>
    [PictureFact]
    public void The_world_begins_while_the_window_opens_and_its_first_picture_is_whole()
    {
        using var host = new Host(new HostOptions(HostMode.Offscreen, Width: 100, Height: 100, Begin: static () =>
        {
            Time.IsHurried = true;
            var camera = new SceneObject("Camera").Add<Camera>();
            (camera.Transform.Position, camera.Background) = (new Vector3(0, 0, -10), new Color(1, 0, 0));
            var dialog = new SceneObject("Dialog", rectangle: true).Add<Canvas>();
            dialog.SortingOrder = 1;
            var behind = new SceneObject("Behind", dialog.Transform, rectangle: true).Add<Backdrop>();
            behind.Rect.Stretch();
            new SceneObject("Player").Add<Player>().Steps.AddRange(
                [static () => Assert.NotEqual("", Device.GraphicsName), () => behind.Take(2, 1), static () => Time.IsHurried = false]);
        }));
        Assert.Equal(3, Time.Frame);
        Step();
        // Red is the camera's background, which has to show although a stretched Backdrop lies
        // over it.
        Assert.Equal(new Color(1, 0, 0), Screen.Read()[50, 50]);
        Assert.Empty(Errors);
    }

    [PictureFact]
    public void Each_finger_keeps_its_number_until_it_is_lifted_and_each_touch_its_time()
    {
        using var host = new Host(new HostOptions(HostMode.Offscreen, Width: 200, Height: 100));
        var player = new SceneObject("Player").Add<Player>();
        player.Steps.Add(() =>
        {
            // SDL gives places as fractions counted from the top left, while the engine counts
            // pixels from the bottom left. So 0.5, 0.25 becomes 100, 75 in a window of 200 x 100.
            // Finger 71 gets number 0 and 72 gets 1; once 71 is lifted, 0 is free and goes to 73.
            Touch(SDL_EventType.SDL_EVENT_FINGER_DOWN, finger: 71, 0.5f, 0.25f);
            Touch(SDL_EventType.SDL_EVENT_FINGER_DOWN, finger: 72, 0, 1);
            Touch(SDL_EventType.SDL_EVENT_FINGER_UP, finger: 71, 1, 0);
            Touch(SDL_EventType.SDL_EVENT_FINGER_MOTION, finger: 72, 1, 1);
            Touch(SDL_EventType.SDL_EVENT_FINGER_DOWN, finger: 73, 0, 0);
        });
        // Events pushed in the first frame are read in the second, and Player notes them before it
        // does this step.
        player.Steps.Add(App.Quit);
        host.Run();
        Assert.Equal(
            [
                new InputEvent(InputKind.PointerDown, new Vector2(100, 75), 0),
                new InputEvent(InputKind.PointerDown, new Vector2(0, 0), 1),
                new InputEvent(InputKind.PointerUp, new Vector2(200, 100), 0),
                new InputEvent(InputKind.PointerMove, new Vector2(200, 0), 1),
                new InputEvent(InputKind.PointerDown, new Vector2(0, 100), 0),
            ],
            player.Happened.Select(static happened => happened with { Age = 0 }));
        // Ages depend on the real clock, so the comparison above sets them to 0 and only their
        // range is checked here.
        Assert.All(player.Happened, static happened => Assert.InRange(happened.Age, 0.01f, 60));
    }

    [PictureFact]
    public void A_click_that_the_system_hands_on_twice_counts_once_and_quick_second_ones_count()
    {
        const ulong thousandth = 1_000_000;   // nanoseconds
        using var host = new Host(new HostOptions(HostMode.Offscreen, Width: 200, Height: 100));
        var player = new SceneObject("Player").Add<Player>();
        player.Steps.AddRange(Enumerable.Repeat(static () => { }, 10));   // first frames take long
        player.Steps.Add(static () =>
        {
            // The click 1 ms after the first is the same one handed on again, the one 50 ms after
            // it is a new one: two count.
            Click(1000 * thousandth);
            Click(1001 * thousandth);
            Click(1050 * thousandth);
        });
        player.Steps.Add(static () =>
        {
            Click(2000 * thousandth);
            Click(2001 * thousandth);
            // The long frame makes both clicks of this pair count although they are 1 ms apart,
            // which brings the sum to four.
            Thread.Sleep(110);   // after so long a frame they were two
        });
        player.Steps.Add(App.Quit);
        host.Run();
        Assert.Equal(4, player.Happened.Count(static happened => happened.Kind == InputKind.PointerDown));
        Assert.Equal(4, player.Happened.Count(static happened => happened.Kind == InputKind.PointerUp));
    }

    [PictureFact]
    public void A_closed_window_stays_for_a_question_and_a_double_click_is_no_answer_to_it()
    {
        const ulong thousandth = 1_000_000;   // nanoseconds
        using var host = new Host(new HostOptions(HostMode.Offscreen, Width: 200, Height: 100));
        var player = new SceneObject("Player").Add<Player>();
        var frames = new List<int>();
        void Ask(System.ComponentModel.CancelEventArgs closing)
        {
            // The first two questions are answered with no and the third with yes, which ends the
            // run.
            frames.Add(Time.Frame);
            closing.Cancel = frames.Count < 3;
        }
        App.Closing += Ask;
        // The request at 1300 ms comes 300 ms after a question and is passed over. The one at 1600
        // follows it just as closely but is 600 ms from that question, so it asks again. This
        // leaves frames 1, 3 and 4.
        player.Steps.AddRange([static () => Close(1000 * thousandth), static () => Close(1300 * thousandth), static () => Close(1600 * thousandth), static () => Close(5000 * thousandth), App.Quit, App.Quit]);
        host.Run();
        App.Closing -= Ask;
        Assert.Equal([1, 3, 4], frames);

        static void Close(ulong moment) => Push(new SDL_Event { quit = new SDL_QuitEvent { type = SDL_EventType.SDL_EVENT_QUIT, timestamp = moment } });
    }

    [PictureFact]
    public void Frames_go_on_while_the_system_lets_a_person_resize_the_window()
    {
        using var host = new Host(new HostOptions(HostMode.Offscreen, Width: 200, Height: 100));
        var frames = new List<int>();
        var player = new SceneObject("Player").Add<Player>();
        player.Steps.Add(static () => Push(new SDL_Event { window = new SDL_WindowEvent { type = SDL_EventType.SDL_EVENT_WINDOW_FOCUS_LOST } }));
        // This step runs inside the frame that Resize sets off, so its own event must not start
        // another one, and it notes frame 2.
        player.Steps.Add(ResizeALittle);   // no frame within a frame
        player.Steps.Add(App.Quit);
        App.FocusChanged += Resize;   // told while events are taken
        host.Run();
        App.FocusChanged -= Resize;
        // Focus is shared state, and this test has taken it away.
        App.SetFocus(true);
        Assert.Equal([1, 2, 2], frames);

        void Resize(bool _)
        {
            // No frame may run on the other thread, so it notes 1. The call on this thread then
            // runs frame 2, whose step notes 2, and notes 2 itself after it: 1, 2, 2.
            Task.Run(ResizeALittle).Wait();   // another thread can't run the world
            ResizeALittle();
        }

        void ResizeALittle()
        {
            Push(new SDL_Event { window = new SDL_WindowEvent { type = SDL_EventType.SDL_EVENT_WINDOW_EXPOSED, data1 = 1 } });
            // SDL calls event watchers from within the push, so a frame that the event sets off is
            // over before this line reads the number.
            frames.Add(Time.Frame);
        }
    }

    /// <summary>
    /// SDL copies the event into its queue, so a pointer to the parameter is enough.
    /// </summary>
    static unsafe void Push(SDL_Event happened) => SDL3.SDL_PushEvent(&happened);

    static void Click(ulong moment)
    {
        foreach (var kind in (SDL_EventType[])[SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN, SDL_EventType.SDL_EVENT_MOUSE_BUTTON_UP])
            Push(new SDL_Event { button = new SDL_MouseButtonEvent { type = kind, timestamp = moment, button = (byte)SDLButton.SDL_BUTTON_LEFT } });
    }

    static void Touch(SDL_EventType kind, ulong finger, float x, float y) =>
        Push(new SDL_Event { tfinger = new SDL_TouchFingerEvent { type = kind, timestamp = SDL3.SDL_GetTicksNS() - Earlier, fingerID = (SDL_FingerID)finger, x = x, y = y } });

    /// <summary>Does one step a frame and notes what happens to the pointers.</summary>
    sealed class Player : Component
    {
        public readonly List<Action> Steps = [];
        public readonly List<InputEvent> Happened = [];
        public bool HeardQuit;

        protected override void OnUpdate()
        {
            // Events are noted before the step, so a step that quits loses none of its frame.
            foreach (var happened in Input.Events) Happened.Add(happened);
            // Frames count from 1 and the list from 0; after the last step nothing more is done.
            if (Time.Frame <= Steps.Count) Steps[Time.Frame - 1]();
        }

        protected override void OnQuit() => HeardQuit = true;
    }
}
