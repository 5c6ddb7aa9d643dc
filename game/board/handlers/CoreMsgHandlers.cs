using coremsg;

namespace VX.Game.CoreMsgcalHandler;

/// <summary>The presenter of each core event. A presenter is a class and a line here.</summary>
public static class CoreMsgHandlers
{
    public static (QmEnumProtocal Id, ICoreMsgHandler Handler)[] For(IMapController board) => [];
}
