using System.Numerics;
using Engine.Drawing;
using Engine.Motion;
using tbl;

/// <summary>The dressing room: one character, whom the player turns around and dresses piece by piece. What they wear is theirs only after <see cref="Save"/>.</summary>
/// <remarks>It has its own camera and sun, which replace those of the world while it is open.</remarks>
public sealed partial class MakeUpBase : Component
{
    [Authored(Required = true)] public Transform charactorPos = null!;
    [Authored(Required = true)] public Camera camera = null!;
    [Authored] public Light? mainLight;

    ClothingDefault? clothingData;
    Dictionary<int, int> clothingTextureIndex = [];
    Animator? _animator;
    Light? beforeLight;
    RenderTexture? cameraRenderTexture;

    static MakeUpService Clothes => MakeUpService.Instance;

    /// <summary>The character as it is seen now.</summary>
    public SceneObject? preson { get; private set; }

    /// <summary>Whose outfit is changed: a row of <see cref="TableTaskPrefab"/>.</summary>
    public int makeupId { get; private set; }

    protected override void OnCreate() => Sole<MakeUpBase>.Instance = this;

    protected override void OnEnable()
    {
        beforeLight = Light.Sun;
        if (mainLight is not null) Light.Sun = mainLight;
        GameEventManager.Instance.RaiseEvent(GameEventDefine.DisableCSCamera);
        camera.Object.ActiveSelf = true;
    }

    protected override void OnDisable()
    {
        if (beforeLight.Alive()) Light.Sun = beforeLight;
    }

    protected override void OnDestroy()
    {
        cameraRenderTexture?.Destroy();
        TextureToRT.ForgetOrigins();
        if (otherThing.Alive()) otherThing.DestroyNow();
    }

    /// <summary>Shows the character anew, in the same place.</summary>
    /// <param name="data">Null for the stored outfit, which is then the one that is changed.</param>
    public void InitCharacter(int id, ClothingDefault? data = null, Dictionary<int, int>? TextureIndex = null)
    {
        makeupId = id;
        var (place, turn, size) = (Vector3.Zero, Quaternion.Identity, Vector3.One);   // all are as large here, for the same views
        if (preson.Alive())
        {
            var old = preson.Transform;
            (place, turn, size) = (old.LocalPosition, old.LocalRotation, old.LocalScale);
            preson.DestroyNow();
        }
        if (data is null)
        {
            InitCharacterData(id);
            (data, TextureIndex) = (clothingData, clothingTextureIndex);
        }
        preson = Clothes.GetMakeUpCharacterSyn(id, true, data, TextureIndex);
        preson.Transform.SetParent(charactorPos, keepWorld: false);
        (preson.Transform.LocalPosition, preson.Transform.LocalRotation, preson.Transform.LocalScale) = (place, turn, size);
        GameObjectUtility.SetLayerRecursively(preson, LayerUtil.MakeUp);
        _animator = preson.GetBelow<Animator>();
        SetBaseMainCamera();
    }

    public void InitCharacterData(int id)
    {
        makeupId = id;
        (clothingData, clothingTextureIndex) = (Clothes.GetMakeUpDataCopy(id), Clothes.GetClothingTextureIndexCopy(id));
    }

    /// <summary>Puts a thing on. The character goes on with what it does, and keeps looking where it looked.</summary>
    /// <param name="characterImage">The camera comes to what has changed.</param>
    public void ChangePart(int id, bool characterImage)
    {
        if (ClothingConfigUtility.Instance.Get(id) is not { } thing) return;
        var time = PlayerAnimationTime(thing.animation);
        var looks = preson.OrNone()?.Get<FakeIKController>()?.GetBoneRotations();
        OnlyChangePartData(id);
        InitCharacter(makeupId, clothingData, clothingTextureIndex);
        PlayerAnimation(thing.animation, time);
        if (looks is not null) preson!.Get<FakeIKController>()?.SetBoneRotations(looks);
        if (characterImage) PlayerClothingWithAnimation(id);
    }

    /// <summary>Puts a thing on, which is seen when the character is built the next time.</summary>
    public void OnlyChangePartData(int id) => Clothes.PutOn(id, clothingData!, clothingTextureIndex, makeupId);

    /// <summary>Shows the character without a thing.</summary>
    public void TakeOff(int id)
    {
        ClothingRules.TakeOff(id, clothingData!);
        ShowAgain();
    }

    /// <summary>Gives a thing another of its looks.</summary>
    public void ChangePartTexture(int id, int index)
    {
        var animation = ClothingConfigUtility.Instance.Get(id)?.animation ?? "";
        var time = PlayerAnimationTime(animation);
        clothingTextureIndex[id] = index;
        InitCharacter(makeupId, clothingData, clothingTextureIndex);
        PlayerAnimation(animation, time);
    }

    /// <summary>Puts make-up on, for which the face is painted anew and nothing else is built.</summary>
    public void ChangeFace(int id)
    {
        OnlyChangePartData(id);
        Face?.InitFace(clothingData, looks: clothingTextureIndex);
    }

    TextureToRT? Face => preson.OrNone()?.GetBelow<TextureToRT>();

    /// <param name="sendServ">The server hears of it at once, else when the task under way is done.</param>
    /// <param name="saveId">The character whose change was made outside a task.</param>
    public void Save(bool sendServ, int saveId)
    {
        Clothes.SaveMakeUp(makeupId, clothingData!, clothingTextureIndex, saveId, sendServ);
        if (!sendServ) Clothes.SaveMakeUpForTaskComp();
    }

    public void reloadTaskObj() => _ = TaskObjectService.RealodTaskObj(makeupId);

    /// <summary>The scene of the story goes on, with the character as it is now.</summary>
    public static void ContinueTask()
    {
        GameCinematicExport.ReAwake();
        GameCinematicExport.ResumeMain();
    }

    /// <summary>Whether the player has changed anything that is not saved.</summary>
    public bool CheckClothingIsChange() =>
        clothingData is not null && !clothingData.GetClothListIDs().SequenceEqual(Clothes.GetMakeUpData(makeupId).GetClothListIDs());

    public bool Isprohibit(int id) => MakeUpService.Isprohibit(clothingData!.GetClothListIDs(), id);

    public void IsprohibitText(int id, Lua.LuaTable table) => MakeUpService.IsprohibitText(clothingData!.GetClothListIDs(), id, table);

    /// <summary>All that is seen on the character, with 0 for empty places: hair below a hat isn't.</summary>
    public List<int> GetClothingIds()
    {
        var seen = clothingData!.GetCopyData();
        seen.ornament = 0;
        return seen.GetClothingIds();
    }

    public int ClothingTextureIndexForId(int id) => clothingTextureIndex.GetValueOrDefault(id);

    // What the character does.

    /// <summary>Begins a state of the character's animator at a second of it; tells how long it still lasts.</summary>
    public float PlayerAnimation(string? anima, float time)
    {
        VXDebug.Log("PlayerAnimation:" + anima + " time:" + time);
        if (_animator is null) return 0;
        return !string.IsNullOrEmpty(anima) && _animator.Play(anima, Share(anima, time)) ? _animator.Layers[0].Length - time : -time;
    }

    /// <summary>How many seconds of the state are over, if it plays.</summary>
    public float PlayerAnimationTime(string? anima) => _animator?.Layers[0] is { } layer && layer.State.Name == anima ? layer.Time : 0;

    void getCurAnimationInfo(out string state, out float time) =>
        (state, time) = _animator?.Layers[0] is { } layer ? (layer.State.Name, layer.Time) : ("", 0);

    float Share(string state, float time) =>
        Array.Find(_animator!.Layers[0].States, one => one.Name == state) is { Clip.Length: > 0 and var length } ? time / length : 0;

    /// <summary>Builds the character as it is dressed by now, in the middle of what it does.</summary>
    public void ShowAgain()
    {
        getCurAnimationInfo(out var state, out var time);
        InitCharacter(makeupId, clothingData, clothingTextureIndex);
        if (state != "") _animator?.Play(state, Share(state, time));
        CloseLookAt();
    }

    public void CloseLookAt() => preson.OrNone()?.Get<FakeIKController>()?.Enabled = false;

    /// <param name="direction">1 or -1.</param>
    /// <param name="speed">Degrees, at once.</param>
    public void Rotate(int direction, float speed) => preson.OrNone()?.Transform.Turn(new Vector3(0, direction * speed, 0));

    public void ResetRotate()
    {
        preson.OrNone()?.Transform.LocalRotation = Quaternion.Identity;
        CloseLookAt();
    }

    /// <summary>Gives the world its quality back before the room closes.</summary>
    public void ChangeEv() => Object.GetOrAdd<MakeUpEnvironment>().ReBack();

    public RenderTexture gerRendertexture() => cameraRenderTexture ??= new RenderTexture(540, 960, "Dressing room");
}
