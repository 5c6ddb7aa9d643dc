using System.Numerics;
using Engine.Content;
using Engine.Drawing;
using tbl;

namespace Vxf;

/// <summary>Puts dressed characters together.</summary>
public sealed partial class MakeUpService
{
    const string Ending = ".prefab", CloseUp = "_makeup";

    /// <summary>What becomes one mesh with the body, in this order; the head comes first, for its material is that of the face.</summary>
    static readonly Func<ClothingDefault, int>[] Worn =
    [
        static outfit => outfit.head, static outfit => outfit.topBody, static outfit => outfit.bottomBody, static outfit => outfit.feet,
        static outfit => outfit.hair, static outfit => outfit.hand, static outfit => outfit.eye, static outfit => outfit.backpack, static outfit => outfit.eyebrow,
    ];

    readonly UCombineSkinnedMgr _combineSkinnedMgr = new();

    static ResourceLoader Characters => ResourceService.Instance.GetResourceLoader(ResourceType.Character)!;

    /// <summary>A dressed character, which belongs to the caller.</summary>
    /// <param name="id">A row of TableTaskPrefab.</param>
    /// <param name="isMakeup">For close views.</param>
    /// <param name="clothingConfig">Another outfit than the character's own.</param>
    /// <param name="clothingTextureIndex">Which look of each thing is shown.</param>
    /// <param name="isWhole">For still pictures: what hangs on it, as glasses do, is there, too, and doesn't follow in a later frame.</param>
    public Task<SceneObject> GetMakeUpCharacter(int id, bool isMakeup = false, ClothingDefault? clothingConfig = null, Dictionary<int, int>? clothingTextureIndex = null, bool isWhole = false) =>
        Build(id, isMakeup, clothingConfig, clothingTextureIndex, isWaited: false, isWhole);

    /// <summary>The same without waiting, whole.</summary>
    public SceneObject GetMakeUpCharacterSyn(int id, bool isMakeup = false, ClothingDefault? clothingConfig = null, Dictionary<int, int>? clothingTextureIndex = null)
    {
        if (TableTaskPrefabUtility.Instance.Get(id) is null) VXDebug.LogError($"taskConfig is null id:{id}");
        return Build(id, isMakeup, clothingConfig, clothingTextureIndex, isWaited: true, isWhole: true).GetAwaiter().GetResult();   // nothing in it waits then
    }

    /// <summary>Gets a character ready for a still picture, on another thread: near cameras want finer meshes at once, and these take longer than all the rest.</summary>
    public static Task Refine(SceneObject character)
    {
        var finer = character.GetAllBelow<SkinnedMeshRenderer>().ConvertAll(static part => part.Mesh?.Finer);
        return Task.Run(() => finer.ForEach(static mesh => _ = mesh?.Value));
    }

    /// <summary>Frees the meshes that were made for the objects right below this one; the tools there are everybody's.</summary>
    public static void DestoryOneLayerShareMesh(SceneObject parent)
    {
        foreach (var child in parent.Transform.Children)
            if (child.Object.Get<SkinnedMeshRenderer>()?.Mesh is { } mesh && !Assets.Owns(mesh)) mesh.Destroy();
    }

    /// <summary>Loads the things of a dressing task, so that they are at hand.</summary>
    public static void MeshCatch(int clothingTaskId)
    {
        foreach (var id in ClothingTaskUtility.Instance.Get(clothingTaskId)?.clothingIds ?? []) _ = MeshCatchForId(id);
    }

    public static async Task MeshCatchForId(int id)
    {
        if (ThingOf(id) is { prefab: not "" } thing) await Characters.LoadAsyncAddressable<SceneObject>(thing.prefab);
    }

    async Task<SceneObject> Build(int id, bool isMakeup, ClothingDefault? outfit, Dictionary<int, int>? looks, bool isWaited, bool isWhole)
    {
        var row = PrefabOf(id);
        var path = isMakeup ? row.prefab.Insert(row.prefab.LastIndexOf(Ending, StringComparison.Ordinal), CloseUp) : row.prefab;
        var template = await Load(path, isWaited) ?? throw new ArgumentException($"The character {id} has no template \"{path}\".");
        if (row.canSuit != 1) return Stand(template, row);

        var body = DefaultLook(row) ?? throw new ArgumentException($"The character {id} has no row in ClothingDefault.");
        outfit ??= GetMakeUpData(id);
        looks ??= GetClothingTextureIndex(id);
        var dressing = new Dressing(outfit.GetClothingIds(), looks);
        var equipments = new OrderedDictionary<string, int>();
        foreach (var slot in Worn) AddClothing(ThingOf(slot(outfit)), equipments, dressing, looks);
        ColorEyes(outfit, equipments);

        var worn = await LoadParts(equipments, isWaited);
        var hung = LoadHungParts(outfit, looks, dressing, isWaited);
        if (isWhole) await hung;

        var made = Stand(template, row);   // not before all parts are there: it would be seen without them, where it doesn't belong
        var skin = SkinOf(outfit, looks);
        var parts = worn.ConvertAll(static part => (Part: part.Template.Copy(), part.Look));
        var meshes = new List<SkinnedMeshRenderer>();
        foreach (var (part, look) in parts) CollectMeshes(part, look, skin, meshes);
        PartLook.ShareMaterials(meshes);

        made.Transform.LocalScale = body.scale is [var x, var y, var z] ? new(x, y, z) : Vector3.One;
        var face = made.Transform.Find(body.faceName)?.Object ?? new SceneObject(body.faceName, made.Transform) { Layer = made.Layer };
        _combineSkinnedMgr.CombineObject(made, face, meshes);
        foreach (var (part, _) in parts) part.DestroyNow();
        made.GetOrAdd<MakeUpLifeManager>();
        made.GetOrAdd<FakeIKController>();
        made.GetOrAdd<Expression>();
        InitFace(face, outfit, looks);

        _ = AddLoadObj(made, hung, skin, ThingOf(outfit.topBody)?.fullness ?? 0);
        return made;
    }

    static SceneObject Stand(SceneObject template, TableTaskPrefab row)
    {
        var made = template.Copy();
        made.Name = row.instName is { Length: > 0 } name ? name : template.Name;
        Idle(made);
        return made;
    }

    /// <summary>What one build knows besides the outfit.</summary>
    /// <param name="Ids">All that is worn.</param>
    sealed record Dressing(List<int> Ids, Dictionary<int, int> Looks)
    {
        /// <summary>Things that hang on the character because of others.</summary>
        public readonly List<int> Hung = [];
    }

    /// <summary>Notes the model of a thing with its look, and those of the things that come along with it.</summary>
    void AddClothing(ClothingConfig? config, OrderedDictionary<string, int> list, Dressing dressing, Dictionary<int, int>? looks)
    {
        if (config is null || string.IsNullOrEmpty(config.prefab)) return;
        var look = looks is null ? 0 : looks.GetValueOrDefault(config.id, config.currTextureIndex);
        list.TryAdd(ModelOf(config, dressing.Ids), config.textureId.Count == 0 ? 0 : config.textureId[Math.Clamp(look, 0, config.textureId.Count - 1)]);
        foreach (var id in config.addObj)
        {
            if (!CheckIsDressUpForCloths(dressing.Ids, config.openAddObj)) continue;
            if (ThingOf(id) is not { } added) VXDebug.LogError($"{config.clothingName} addObjitem  config is not exit addId {id}");
            else if (!HasItsLike(dressing.Ids, added)) AddClothing(added, list, dressing, null);   // one pair of wings is enough
        }
        dressing.Hung.AddRange(config.addHangObj);
    }

    static bool HasItsLike(List<int> worn, ClothingConfig thing) =>
        worn.Exists(id => ThingOf(id) is { } own && (own.type, own.animation) == (thing.type, thing.animation));

    /// <summary>A hat has hair of its own, and there is one of the same name for who has short hair below it.</summary>
    static string ModelOf(ClothingConfig thing, List<int> worn)
    {
        if (thing.type != ClothingRules.Hat || worn.Find(static id => ClothingRules.IsA(Hair, id)) is not (not 0 and var hair)) return thing.prefab;
        var isShort = ThingOf(hair)!.hasShortHair;
        var model = ClothingConfigUtility.Instance.Data.Values.FirstOrDefault(form =>
            form.type == thing.type && form.clothingName == thing.clothingName && form.hasShortHair == isShort);
        return model?.prefab ?? thing.prefab;
    }

    /// <summary>The colour of the eyes is a thing of its own: it takes the place of the look that they come in.</summary>
    static void ColorEyes(ClothingDefault outfit, OrderedDictionary<string, int> equipments)
    {
        if (ThingOf(outfit.eyeGlass) is { textureId: [var color, ..] } && ThingOf(outfit.eye) is { prefab: not "" } eyes) equipments[eyes.prefab] = color;
    }

    static bool CheckIsDressUpForCloths(List<int> ids, List<int> openIds) => ids.Exists(openIds.Contains);

    static async Task<List<(SceneObject Template, ClothingTexture? Look)>> LoadParts(OrderedDictionary<string, int> equipments, bool isWaited)
    {
        var parts = new List<(SceneObject, ClothingTexture?)>();
        foreach (var (path, look) in equipments)
            if (await Load(path, isWaited) is { } template) parts.Add((template, ClothingTextureUtility.Instance.Get(look)));
        return parts;
    }

    static void CollectMeshes(SceneObject part, ClothingTexture? look, Color skin, List<SkinnedMeshRenderer> into)
    {
        var own = part.GetAllBelow<SkinnedMeshRenderer>(inactiveToo: true);
        if (own.Count == 0) return;
        if (own[0].Materials.Count == 0)
        {
            VXDebug.LogError($"skinned[0].sharedMaterial is null {part.Name}");
            return;
        }
        foreach (var renderer in own) PartLook.Apply(renderer, look, skin);
        into.AddRange(own);
    }

    async Task<List<(SceneObject Template, ClothingTexture? Look, ClothingConfig Thing)>> LoadHungParts(ClothingDefault outfit, Dictionary<int, int> looks, Dressing dressing, bool isWaited)
    {
        var parts = new List<(SceneObject, ClothingTexture?, ClothingConfig)>();
        foreach (var id in (int[])[outfit.earRings, outfit.necklace, outfit.glass, .. dressing.Hung])
        {
            if (ThingOf(id) is not { } thing) continue;
            var equipments = new OrderedDictionary<string, int>();
            AddClothing(thing, equipments, dressing, looks);
            foreach (var (template, look) in await LoadParts(equipments, isWaited)) parts.Add((template, look, thing));
        }
        return parts;
    }

    /// <summary>Hangs on the character what doesn't bend with it.</summary>
    /// <param name="fullness">Of its top, in percent.</param>
    static async Task AddLoadObj(SceneObject instance, Task<List<(SceneObject Template, ClothingTexture? Look, ClothingConfig Thing)>> hung, Color skin, int fullness)
    {
        foreach (var (template, look, thing) in await hung)
        {
            if (!instance.Alive()) return;   // whoever was to wear it may be gone by now
            if (ClothingTypeUtility.Instance.Get(thing.type) is not { } kind) continue;
            var part = template.Copy();
            CollectMeshes(part, look, skin, []);
            AddSingleLoadPart(instance, part, kind.handlePoint, thing.hangPoint);
            if (thing.type == Necklace && fullness > 0) Widen(part, 1 + fullness / 100f);
        }
    }

    /// <summary>Lets a necklace lie on a thick top, not in it.</summary>
    static void Widen(SceneObject necklace, float by)
    {
        necklace.Transform.LocalScale = new Vector3(by, 1, by);
        foreach (var part in necklace.GetAllBelow<SkinnedMeshRenderer>()) part.Bones = [.. part.Bones.Select(_ => necklace.Transform)];   // it lies where its only bone is
    }

    /// <summary>Hangs a part on the bone of that name, so that its own point of the other name meets the bone. Without the bone it is destroyed.</summary>
    public static void AddSingleLoadPart(SceneObject instance, SceneObject obj, string? point, string? hangPoint)
    {
        var bone = string.IsNullOrEmpty(point) ? instance.Transform : ExtensionTransForm.FindTheChildNode(instance.Transform, point);
        if (bone is null)
        {
            obj.DestroyNow();
            return;
        }
        GameObjectUtility.SetLayerRecursively(obj, instance.Layer);
        var node = string.IsNullOrEmpty(hangPoint) ? null : ExtensionTransForm.FindTheChildNode(obj.Transform, hangPoint);
        var (position, rotation) = (node?.LocalPosition ?? default, node?.LocalRotation ?? Quaternion.Identity);
        obj.Transform.SetParent(bone, keepWorld: false);
        (obj.Transform.LocalPosition, obj.Transform.LocalRotation, obj.Transform.LocalScale) = (position, rotation, Vector3.One);
        for (var at = node; at is not null && at != obj.Transform; at = at.Parent) ExtensionTransForm.ResetLocalPRS(at);
    }

    static void InitFace(SceneObject obj, ClothingDefault clothing, Dictionary<int, int> looks) => obj.GetOrAdd<TextureToRT>().InitFace(clothing, looks: looks);

    public Color SkinOf(int id) => SkinOf(GetMakeUpData(id), GetClothingTextureIndex(id));

    /// <summary>The tone of the skin comes with the look of the head.</summary>
    static Color SkinOf(ClothingDefault outfit, Dictionary<int, int> looks)
    {
        if (ThingOf(outfit.head) is not { textureId.Count: > 0 } head) return Color.White;
        var look = Math.Clamp(looks.GetValueOrDefault(head.id, head.currTextureIndex), 0, head.textureId.Count - 1);
        return ClothingTextureUtility.Instance.Get(head.textureId[look]) is { addColor: [var r, var g, var b, _] } ? new Color(r, g, b) : Color.White;
    }

    static async ValueTask<SceneObject?> Load(string path, bool isWaited) =>
        isWaited ? Characters.Load<SceneObject>(path) : await Characters.LoadAsyncCharacter<SceneObject>(path);
}
