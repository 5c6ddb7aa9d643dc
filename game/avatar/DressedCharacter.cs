using QmCore.Data;

namespace Vxf;

/// <summary>Brings a dressed character into a scene or template, as a child of its object.</summary>
public sealed class DressedCharacter : Component
{
    [Authored(Required = true), RowOf(typeof(tbl.TableTaskPrefab))] public int Character { get; set; }

    /// <summary>Things that it has put on over its own outfit.</summary>
    [Authored, RowOf(typeof(tbl.ClothingConfig))] public List<int> Wears { get; set; } = [];

    /// <summary>Dressed as it came, whatever the player has put on it since: for scenes of long ago.</summary>
    [Authored] public bool InOwnClothes { get; set; }

    /// <summary>A state of its animator to begin with.</summary>
    [Authored] public string Does { get; set; } = "";

    /// <summary>Seen from close by, as in a dialogue.</summary>
    [Authored] public bool IsClose { get; set; }

    public SceneObject? Shown { get; private set; }

    protected override void OnCreate()
    {
        var outfit = InOwnClothes ? MakeUpService.Instance.GetOwnClothes(Character) : Wears.Count == 0 ? null : MakeUpService.Instance.GetMakeUpDataCopy(Character);
        if (outfit is not null) ClothingRules.PutOn(Wears, outfit);
        Shown = MakeUpService.Instance.GetMakeUpCharacterSyn(Character, IsClose, outfit);
        Shown.Transform.SetParent(Transform, keepWorld: false);
        GameObjectUtility.SetLayerRecursively(Shown, Object.Layer);
        if (Does != "") Shown.GetBelow<Engine.Motion.Animator>()?.Play(Does);
    }
}
