/// <summary>What happens to the mark of a way into the board, or out of it.</summary>
public enum DropMarkType { None, Change, Rolling, Crash }

/// <summary>Something has come past the mark, or it goes for good.</summary>
public sealed class QmEntityDropMarkChangeState : QmEntityState
{
    public override void Update()
    {
        switch (controller.dropMarkType)
        {
            case DropMarkType.Crash:
                controller.Remove();
                break;
            case DropMarkType.Rolling:
                (controller.isDropping, controller.dropMarkId) = (false, 0);
                controller.ChangeState(EEntityState.Idle);
                break;
        }
    }
}
