using coremsg;

namespace VX.Game.CoreMsgcalHandler;

/// <summary>Shows one kind of core event.</summary>
public interface ICoreMsgHandler
{
    /// <summary>The data and all within it are void afterwards; an init message must be given back once the board is built.</summary>
    void Handle(QmEnumProtocal protoId, CoreMsg data);
}
