using coremsg;
using static EEntityState;

namespace VX.Game.CoreMsgcalHandler;

/// <summary>An object has other points than before, or begins with them.</summary>
public static class CoreMsgHpHandler
{
    const int SerialObstacle = 50061;

    public static void Hp(QmEnumProtocal protoId, MsgHp data, IMapController controller)
    {
        if (controller.GetEntity((int)data.id) is not { } piece) return;
        var isNews = protoId == QmEnumProtocal.ProtoHpSync;
        if (isNews && (data.is_hit_fail && piece.ShowFailedHit() || piece.Looks?.TakePoints(data) == true)) return;
        piece.Hp = data.hp;
        ChangeIcon(piece, data.hp);
        if (isNews)
        {
            piece.ChangeState(EEntityState.Hp);
            return;
        }
        var wasHidden = piece.CurrentState == Hide;
        piece.ChangeState(Idle);
        if (wasHidden) piece.ChangeState(Hide);
    }

    /// <summary>Gives the object the icon that its kind has for these points.</summary>
    public static void ChangeIcon(QMEntityController view, int hp)
    {
        if (view.IsBowknot && hp > 0) view.ChangeIcon("Bowknot_Item" + hp);
        else if (view.EntityID == SerialObstacle && hp is > 0 and <= 5) view.ChangeIcon("Serial_Obstacles_" + (hp - 1));
    }
}
