/// <summary>The camera of the scene sees again, after a dressing room that was open in it.</summary>
public sealed class RecoverCSCameraEvent : FEvent
{
    protected override void OnTrigger(float time) => MakeUpExport.RecoverCSCamera();
}
