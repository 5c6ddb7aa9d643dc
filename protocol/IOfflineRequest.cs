/*
 * Gives separate request messages one common type, so that code can fill in their BaseInfo and
 * serialize them through IMessage without knowing which request it holds; each empty partial
 * declaration only adds the interface to a message class, whose other part must supply the
 * members.
 */
using Google.Protobuf;

namespace Pb;

/// <summary>Something the player has done already, told to the server when it can be reached.</summary>
public interface IOfflineRequest : IMessage
{
    /// <summary>
    /// A class listed below must have a public property of exactly this name and type, or it no
    /// longer compiles. Null means that the field is unset, and protocol buffers then leave it out
    /// of the written bytes.
    /// </summary>
    GameOfflineBaseInfo? BaseInfo { get; set; }
}

public partial class GameQuestFinishOfflineReq : IOfflineRequest;
public partial class GameQuestChangeItemReq : IOfflineRequest;
public partial class GameLevelStartReq : IOfflineRequest;
public partial class GameLevelEndReq : IOfflineRequest;
public partial class GameTaskGroupRewardReq : IOfflineRequest;
public partial class GameNewGuideFinReq : IOfflineRequest;
public partial class GameContinueReq : IOfflineRequest;
public partial class GameStartRecoverReq : IOfflineRequest;
public partial class GameFinishRecoverReq : IOfflineRequest;
public partial class GameClothDataUploadReq : IOfflineRequest;
public partial class GameEasterEggFinReq : IOfflineRequest;
public partial class GameFetchRewardReq : IOfflineRequest;
public partial class GameCollectRateUploadReq : IOfflineRequest;
public partial class GameCollectReceiveAwardReq : IOfflineRequest;
public partial class GameBuyInsidePropReq : IOfflineRequest;
public partial class GameUseInsidePropReq : IOfflineRequest;
public partial class GameSystemUnlockRewardReq : IOfflineRequest;
public partial class GameFetchWinNumRewardReq : IOfflineRequest;
public partial class GameFetchGardenEggReq : IOfflineRequest;
public partial class GameSelectAngleAndNameReq : IOfflineRequest;
public partial class GamePlayerUploadReq : IOfflineRequest;
public partial class GameParcelTakenReq : IOfflineRequest;
