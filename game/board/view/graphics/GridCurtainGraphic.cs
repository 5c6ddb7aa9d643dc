using Engine.Drawing;
using Engine.Motion;
using Engine.Ui;
using QmCore.Data;
using QmNativeCore;
using tbl;
using VX.Core.QmCore.Common;

/// <summary>What a curtain waits for: a picture and how many are still missing, in the middle of its cells. The cloth itself are objects of the board.</summary>
public sealed class GridCurtainGraphic : Component
{
    const int FirstCovering = 60008, Camera = 50091;

    readonly List<QmVector2> all_pos = [];
    IMapController? board;
    int cur_count, max_count, cur_fly_count;
    bool is_crash_callback;

    [Authored] public Image? TargetBG;
    [Authored] public Text? TargetCount;

    /// <summary>From 1 to 6.</summary>
    [Authored] public int curIndex { get; set; } = 1;

    /// <summary>What it waits for.</summary>
    public int piece_id { get; private set; }

    /// <summary>The first and the last of its cells.</summary>
    public QmVector2 Start_pos { get; private set; }
    public QmVector2 End_pos { get; private set; }

    /// <summary>The core has counted all that it waits for.</summary>
    public bool ISOver { get; private set; }

    public Transform? CollectTargetPos => TargetBG?.Transform;

    /// <summary>Closes the curtain if the level has it.</summary>
    public void Init(IMapController controller, QmMapInfo map)
    {
        board = controller;
        all_pos.Clear();
        var code = (FirstCovering + curIndex - 1).ToString();
        for (var i = 0; i < map.Coverings.Count; i++)
            if (map.Coverings[i].Contains(code)) all_pos.Add(new QmVector2(i % map.Column, i / map.Column));
        Object.ActiveSelf = all_pos.Count > 0;
        if (all_pos.Count == 0) return;
        if (curIndex > map.CurtainTargetList.Count)
        {
            VXDebug.LogError("index is error!!!!!!!!");
            return;
        }
        var target = map.CurtainTargetList[curIndex - 1];
        piece_id = target.TargetID;
        max_count = target.TargetCount;
        cur_fly_count = target.TargetCount;
        cur_count = 0;
        ISOver = is_crash_callback = false;
        (Start_pos, End_pos) = (all_pos[0], all_pos[^1]);
        TargetBG?.Sprite = CollectItemBaseUtility.Instance.Get(piece_id) is { } look ? ResourceService.Instance.GetResourceLoader(ResourceType.Sprite)?.Load<Sprite>(look.ui_skin) : null;
        ShowNumber();
        var middle = (controller.GetLayoutPosition(Start_pos) + controller.GetLayoutPosition(End_pos)) / 2;
        Transform.Position = middle with { Z = Transform.Position.Z };
    }

    void ShowNumber() => TargetCount?.Content = cur_fly_count.ToString();

    /// <summary>It waits for another number.</summary>
    public void AddTarget(int num)
    {
        cur_fly_count += num - max_count;
        max_count = num;
        ShowNumber();
    }

    /// <summary>The core has counted.</summary>
    public void SetCurCount(int piece, int num)
    {
        if (piece != piece_id || ISOver || num < 1) return;
        if (cur_count >= num)
        {
            VXDebug.LogError("窗帘目标错误！！！！！");
            return;
        }
        cur_count = Math.Min(max_count, num);
        ISOver = num >= max_count;
        if (ISOver && piece == Camera) (board as BoardController)?.WaitClosePhoto();
    }

    /// <summary>Something has arrived.</summary>
    public void SetText()
    {
        if (cur_fly_count > 0) cur_fly_count--;
        if (cur_fly_count == 0) QmRequest.PieceCollectComplete(board!.Context, piece_id);
        ShowNumber();
        Object.Get<ClipPlayer>()?.Play("target");
    }

    /// <summary>The curtain is open: what it hid shows itself.</summary>
    public void CrashEndCallBack()
    {
        if (is_crash_callback || board is null) return;
        is_crash_callback = true;
        Object.ActiveSelf = false;
        foreach (var pos in all_pos) board.GetMap().GetPiece(pos)?.Looks?.Uncover();
    }
}
