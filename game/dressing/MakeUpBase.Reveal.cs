using Engine.Content;
using Engine.Drawing;
using Engine.Motion;
using tbl;

// How the story shows a new face: something happens before the character, and the make-up appears bit by bit.
public sealed partial class MakeUpBase
{
    const int Head = 1;   // among the large kinds of clothes

    SceneObject? otherThing;

    /// <summary>Can show two faces, each where a mask says.</summary>
    [Authored] public Material? SkinMaskShader { get; set; }

    /// <summary>Shows a thing of the story with the character as it was, and some seconds later the character as it is dressed by now.</summary>
    /// <param name="otherThings">A template.</param>
    /// <param name="taskId">A row of <see cref="ClothingTask"/>.</param>
    /// <param name="selectIndex">Which of the things on offer the player has taken, from 1.</param>
    public void LoadOtherThings(string otherThings, float otherThingTime, int taskId, int selectIndex)
    {
        if (string.IsNullOrEmpty(otherThings)) return;
        if (Assets.Load<SceneObject>(otherThings) is not { } template)
        {
            VXDebug.LogError("LoadOtherThings is null :" + otherThings);
            return;
        }
        if (otherThing.Alive()) otherThing.DestroyNow();
        otherThing = template.Copy();
        GameObjectUtility.SetLayerRecursively(otherThing, LayerUtil.MakeUp);
        otherThing.Get<MakeupSelectAfterObjectBase>()?.ApplySelectIndex(selectIndex);
        otherThing.Transform.SetParent(charactorPos, keepWorld: false);
        ExtensionTransForm.ResetLocalPRS(otherThing.Transform);

        InitCharacter(makeupId, Clothes.GetMakeUpDataCopy(makeupId), Clothes.GetClothingTextureIndexCopy(makeupId));
        CloseLookAt();
        InitChangeQmMask(taskId);
        if (otherThingTime > 0) Tween.Sequence().Wait(otherThingTime).Of(this).WhenDone(() => Reveal(taskId));
        else Reveal(taskId);
    }

    void Reveal(int taskId)
    {
        ShowAgain();
        PlayerChangeAnimation(taskId);
    }

    /// <summary>Only make-up comes bit by bit: where a kind has no transition, the new look is there at once.</summary>
    static bool HasTransition(ClothingType kind) => kind.bigType == Head && !string.IsNullOrEmpty(kind.ChangeAnimation);

    /// <summary>Keeps the face as it is now, for the transition to begin with.</summary>
    void InitChangeQmMask(int taskId)
    {
        if (preson is null)
        {
            VXDebug.LogError("PlayerQmMask preson is null");
            return;
        }
        if (!TryKind(taskId, out _, out var kind) || !HasTransition(kind) || !TryFace(out var face)) return;
        face.InitFace(Clothes.GetMakeUpDataCopy(makeupId), forChangeMask: true, Clothes.GetClothingTextureIndex(makeupId));
    }

    /// <summary>Lets the new face come through where the mask of its make-up says.</summary>
    void PlayerChangeAnimation(int taskId)
    {
        if (!TryKind(taskId, out var task, out var kind) || !HasTransition(kind) || !TryFace(out var face)) return;
        var id = task.clothingIds.FirstOrDefault();
        if (ClothingConfigUtility.Instance.Get(id) is not { } thing)
        {
            VXDebug.LogError("PlayerQmMask clothingConfig is null id:" + id);
            return;
        }
        if (thing.type == MakeUpService.Suit) return;
        if (thing.textureId is not [var look, ..])
        {
            VXDebug.LogError("PlayerQmMask clothingConfig.textureId is null id:" + id);
            return;
        }
        var path = ClothingTextureUtility.Instance.Get(look)?.maskPath;
        var mask = string.IsNullOrEmpty(path) ? null : Assets.Load<Sprite>(path)?.Texture;
        if (mask is null) VXDebug.LogError("PlayerQmMask maskTex is null path:" + path);
        if (SkinMaskShader is null || face.Unveil(SkinMaskShader, mask) is not { } shown) return;

        var effect = face.Object.GetOrAdd<QmSetVector4Effect>();
        (effect.propertyName, effect.qm, effect.vectorValue) = ("_factor", shown, default);
        if (!Play(face.Object.GetOrAdd<ClipPlayer>(), kind.ChangeAnimation)) VXDebug.LogError("LoadOtherThings is null :" + kind.ChangeAnimation);
    }

    static bool TryKind(int taskId, out ClothingTask task, out ClothingType kind)
    {
        (task, kind) = (ClothingTaskUtility.Instance.Get(taskId)!, null!);
        if (task is null)
        {
            VXDebug.LogError("PlayerQmMask ClothingTaskUtility is null:" + taskId);
            return false;
        }
        kind = ClothingTypeUtility.Instance.Get(task.type)!;
        if (kind is null) VXDebug.LogError("PlayerQmMask typeConfig is null type:" + task.type);
        return kind is not null;
    }

    bool TryFace(out TextureToRT face)
    {
        face = Face!;
        if (face is null) VXDebug.LogError("PlayerQmMask TextureToRT is null");
        return face is not null;
    }
}
