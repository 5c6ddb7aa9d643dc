using Engine.Ui;
using QmCore.Data;
using tbl;

/// <summary>Fills a test scene with dressed characters, to see how many a device can show.</summary>
public sealed class TestManger : Singleton<TestManger>
{
    [RowOf(typeof(ClothingConfig))] const int Shorts = 23002, Trousers = 23003, Hair = 11005;
    const float Radius = 10;

    static readonly int[] ids = [2004, 2005];   // rows of TableTaskPrefab

    int wanted;
    bool isAdding;

    /// <summary>How many are asked for: a number, and the control that changes it.</summary>
    [Authored] public Text? text;
    [Authored] public Slider? count;
    [Authored] public Toggle? shorts;

    /// <summary>Picks what all who come wear below.</summary>
    public bool redDresss { get; private set; }
    public List<SceneObject> charcterList { get; } = [];

    protected override void OnInit()
    {
        count?.Changed += ChangeValue;
        shorts?.Changed += RedDress;
    }

    /// <summary>Characters come one after the other, until there are as many.</summary>
    public async Task setCharacterCount(int num)
    {
        wanted = num;
        while (charcterList.Count > wanted)
        {
            charcterList[^1].DestroyNow();
            charcterList.RemoveAt(charcterList.Count - 1);
        }
        if (isAdding) return;
        isAdding = true;
        for (var n = 0; charcterList.Count < wanted; n++) await Add(ids[n % ids.Length]);
        isAdding = false;
    }

    async Task Add(int id)
    {
        var outfit = MakeUpService.Instance.GetMakeUpDataCopy(id);
        (outfit.bottomBody, outfit.hair) = (redDresss ? Shorts : Trousers, Hair);
        var made = await MakeUpService.Instance.GetMakeUpCharacter(id, false, outfit);
        var (sin, cos) = MathF.SinCos(Random.Shared.NextSingle() * MathF.Tau);
        var away = MathF.Sqrt(Random.Shared.NextSingle()) * Radius;
        made.Transform.LocalPosition = new(cos * away, 0, sin * away);
        GameObjectUtility.SetLayerRecursively(made, LayerUtil.NPC);
        made.Get<Agent>()?.Enabled = false;   // they are there to be seen
        charcterList.Add(made);
    }

    public void ChangeValue(float value)
    {
        _ = setCharacterCount((int)value);
        text?.Content = value.ToString(System.Globalization.CultureInfo.InvariantCulture);
    }

    /// <summary>Nothing on our characters swings by itself.</summary>
    public void ChangeValueDynamic(bool value) { }

    public void RedDress(bool value) => redDresss = value;
}
