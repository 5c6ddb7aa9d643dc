using Engine.Drawing;
using Engine.Ui;

/// <summary>Shows pictures in turn on the raw image of its object: "bee_1", "bee_2" and so on for the frame name "bee".</summary>
public sealed class ImageAnimation : Component
{
    /// <summary>What happens after the last picture.</summary>
    public enum State1 { once, loop }

    public enum State { idle, playing, pause }

    const string texPre = "Texture/FrameAnim/";
    const float Tolerance = 1e-4f;   // sums of frame times fall short of round numbers

    Sprite?[] texture_arr = [];
    RawImage? manimg;
    int index;
    float tim;
    bool isplay, isLoad;

    [Authored] public string frameName = "";

    /// <summary>How many pictures there are.</summary>
    [Authored] public int textureNumber;

    /// <summary>Pictures each second.</summary>
    [Authored] public float frame_number = 30;
    [Authored] public State1 condition;

    public Action? onStartEvent, onCompleteEvent;

    public State play_state { get; private set; }

    /// <summary>Loads the pictures; a play does it too, when it hasn't been done.</summary>
    public void LoadTexture()
    {
        if (!isLoad && frameName != "") Load();
    }

    /// <summary>Takes other pictures.</summary>
    public void RefreshImage(string mName, int mNumber, float mFrame, State1 mState)
    {
        (frameName, textureNumber, frame_number, condition) = (mName, mNumber, mFrame, mState);
        Load();
    }

    void Load()
    {
        isLoad = true;
        texture_arr = new Sprite?[textureNumber];
        for (var i = 0; i < textureNumber; i++) _ = Load(texture_arr, i, $"{texPre}{frameName}_{i + 1}");
    }

    static async Task Load(Sprite?[] into, int place, string path) =>
        into[place] = Pictures.Kept(await ResourceService.Instance.GetResourceLoader(ResourceType.Texture)!.LoadAsync<Sprite>(path));

    /// <summary>Plays from the first picture.</summary>
    public void Play()
    {
        LoadTexture();
        (isplay, index) = (true, 0);
    }

    public void Pause() => (isplay, play_state) = (false, State.pause);

    public void Replay() => (isplay, play_state, index, tim) = (true, State.playing, 0, 0);

    /// <summary>Ends with the first picture.</summary>
    public void Stop()
    {
        (isplay, play_state, index, tim) = (false, State.idle, 0, 0);
        Show(0);
    }

    protected override void OnCreate()
    {
        manimg = Get<RawImage>();
        if (manimg is null) Log.Warning("Image为空，请添加Image组件！！！");
    }

    protected override void OnUpdate()
    {
        if (isplay && play_state != State.playing) (play_state, tim) = (State.playing, 0);
        if (play_state != State.playing) return;
        tim += Time.Delta;
        if (tim < 1 / frame_number - Tolerance) return;
        tim = 0;
        if (condition == State1.loop)
        {
            index = (index + 1) % Math.Max(textureNumber, 1);
            Show(index);
        }
        else if (index >= textureNumber)
        {
            Stop();
            onCompleteEvent.Tell(this);
        }
        else
        {
            if (index == 0) onStartEvent.Tell(this);
            Show(index++);
        }
    }

    /// <summary>A picture that is still on its way leaves the last one where it is.</summary>
    void Show(int frame)
    {
        if (frame < texture_arr.Length && texture_arr[frame] is { } sprite) manimg?.Show(sprite, inItsSize: false);
    }
}
