/// <summary>A part of an object with looks to choose from: a long press opens the choice.</summary>
public sealed class LogicObjectPrefabSkin : LogicObject
{
    public override void OnClick()
    {
        if (!Tasks.taskPrefabSkins.IsFirstTaskOfSkinCompleted(prefabId)) return;
        Answer();
        PlayAnimationBrowse();
    }

    public override void OnLongPress() { }
}
