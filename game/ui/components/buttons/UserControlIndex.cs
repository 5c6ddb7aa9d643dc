/// <summary>Notes on a button which of the game's styles it has.</summary>
public sealed class UserControlIndex : Component
{
    public enum UserControlType
    {
        ButtonBlue, ButtonBluewithIcon, ButtonGreen, ButtonGreenwithIcon, ButtonOrange, ButtonOrangewithIcon, ButtonGrey, ButtonGreywithIcon,
    }

    [Authored] public UserControlType Type;
}
