using System.Numerics;
using Engine.Content;
using Engine.Drawing;
using Engine.Motion;
using Engine.Ui;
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
    ICollection<int>? brought;      // hat and extras of the outfit that was put on last
    ICollection<int> waiting = [];  // what the player had chosen where that has its own
    (ClothingDefault Outfit, Dictionary<int, int> Looks, ICollection<int>? Brought, ICollection<int> Waiting) beforeTrial;
    Animator? _animator;
    Light? beforeLight;
    RenderTexture? cameraRenderTexture;
    OutfitPictures? pictures;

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
        pictures.OrNone()?.Object.DestroyNow();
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
        var (hat, with) = (Hat, MakeUpService.WornWith(Hat, GetClothingIds()));
        OnlyChangePartData(id);
        Forget(id);
        if (thing.type == MakeUpService.Suit && Hat != hat) TakeOff(with);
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
        Forget(id);
        ShowAgain();
    }

    void TakeOff(IEnumerable<int> things)
    {
        foreach (var thing in things.Intersect(GetClothingIds()).ToList()) ClothingRules.TakeOff(thing, clothingData!);
    }

    /// <summary>The player has chosen anew for the place of a thing: what waited for that place doesn't come back. A head has one, for hats and hair.</summary>
    void Forget(int id)
    {
        waiting = [.. waiting.Where(thing => PlaceOf(thing) != PlaceOf(id))];

        static int? PlaceOf(int thing) => ClothingRules.IsA(ClothingRules.Hat, thing) ? ClothingRules.Hair : ClothingConfigUtility.Instance.Get(thing)?.type;
    }

    /// <summary>Shows the character without what belongs to a look only, before another whole one comes.</summary>
    public void LeaveLook()
    {
        Clothes.LeaveLook(clothingData!, clothingTextureIndex, makeupId, brought);
        ShowAgain();
    }

    /// <summary>Puts an outfit on in place of the one before, with somebody's own clothes where it has none. Hats and extras that the player has chosen stay, a hat also in place of the outfit's own; extras for which it leaves no room come back with the next one that does.</summary>
    public void PutOnOutfit(IReadOnlyCollection<int> things)
    {
        Clothes.LeaveLook(clothingData!, clothingTextureIndex, makeupId, brought);
        clothingData!.topBody = clothingData.bottomBody = 0;
        foreach (var thing in waiting.Concat(Chosen()).ToList()) OnlyChangePartData(thing);   // what was chosen later takes the place of what has waited
        var chosen = Chosen();
        foreach (var thing in MakeUpService.BesideHat(Hat, things, makeupId)) OnlyChangePartData(thing);
        waiting = [.. chosen.Except(GetClothingIds())];
        brought = [.. things.Where(MakeUpService.IsBesideClothes).Except(chosen)];
        ShowAgain();

        List<int> Chosen() => GetClothingIds().FindAll(MakeUpService.IsBesideClothes);
    }

    /// <summary>The hat that is worn, also that of a suit; 0 for none.</summary>
    public int Hat => ClothingRules.IsA(ClothingRules.Hat, clothingData!.hair) ? clothingData.hair : 0;

    /// <summary>Shows on an image how the character would look in an outfit, with the hat that it would keep on, or only in a hat or in other hair, which has the colour that it has now.</summary>
    public void Picture(IEnumerable<int> things, RawImage image)
    {
        var now = (clothingData, clothingTextureIndex);
        (clothingData, clothingTextureIndex) = (MakeUpService.WithoutClothes(clothingData!, makeupId), new(clothingTextureIndex));
        MakeUpService.KeepHairColor(now.clothingData!.hair, clothingData.hair, clothingTextureIndex);
        var isHead = things.All(static thing => ClothingRules.IsA(ClothingRules.Hat, thing) || ClothingRules.IsA(ClothingRules.Hair, thing));
        if (!isHead && KeptHat(now.clothingData) is not 0 and var hat) OnlyChangePartData(hat);
        foreach (var thing in things) OnlyChangePartData(thing);
        pictures ??= Assets.Load<SceneObject>("people/OutfitPictures")!.Copy().Get<OutfitPictures>()!;
        pictures.Show(image, makeupId, clothingData, clothingTextureIndex, isHead);
        (clothingData, clothingTextureIndex) = now;
    }

    /// <summary>The hat that stays on with another outfit, unless that has its own; 0 for none.</summary>
    int KeptHat(ClothingDefault worn)
    {
        if (!ClothingRules.IsA(ClothingRules.Hat, worn.hair)) return 0;
        var left = worn.GetCopyData();
        Clothes.LeaveLook(left, new(clothingTextureIndex), makeupId, brought);
        return left.hair == worn.hair ? left.hair : 0;
    }

    /// <summary>What is put on from now on is only tried.</summary>
    public void BeginTrial() => beforeTrial = (clothingData!.GetCopyData(), new(clothingTextureIndex), brought, waiting);

    /// <summary>The character has on again what it wore before, in the same looks.</summary>
    public void EndTrial()
    {
        (clothingData, clothingTextureIndex, brought, waiting) = beforeTrial;
        ShowAgain();
    }

    /// <summary>Gives a thing another of its looks.</summary>
    public void ChangePartTexture(int id, int index)
    {
        var animation = ClothingConfigUtility.Instance.Get(id)?.animation ?? "";
        var time = PlayerAnimationTime(animation);
        clothingTextureIndex[id] = index;
        if (id == clothingData!.ornament) MakeUpService.KeepHairColor(id, clothingData.hair, clothingTextureIndex);   // a hat and the hair below it go by one colour
        else if (id == clothingData.hair) MakeUpService.KeepHairColor(id, clothingData.ornament, clothingTextureIndex);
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

    public List<int> GetClothingIds() => clothingData!.GetClothingIds();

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
