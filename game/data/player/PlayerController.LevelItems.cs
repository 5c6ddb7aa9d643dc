using coremsg;
using Pb;
using Protocol;
using QmCore.Data;
using QmNativeCore;
using tbl;
using VX.Core.QmCore.Data;
using static PlayerDataOpType;
using static VX.Core.QmCore.Data.TableHelper.ItemTableHelper;
using Value = PlayerDataService.DataType;

// What the player pays for and uses while a level is played.
public partial class PlayerController
{
    const int FirstFreeItem = 6;   // in a level's list of free items: the number of the first item for use within levels

    /// <summary>What boosters, items and more moves have been worth in this level, in coins.</summary>
    public virtual int CurrentGoldCost { get => Get(Value.LevelCost); set => Set(Value.LevelCost, value); }

    static QmConfigGameConstConfig Prices => QmConfig.Instance.GameConstConfig;

    /// <summary>The first move is made: the chosen boosters are paid, but for those that the player has for a day.</summary>
    public virtual void ProcessUseItem(GameLevelStartReq msg)
    {
        (msg.UsePlane, msg.UseBoom, msg.UseRainbow) = (Paid(_use_avion, AvionItemID), Paid(_use_bomb, BombItemID), Paid(_use_rainbow, RainbowItemID));
        if (msg.UsePlane > 0) AddAvion(-1, UseItem);
        if (msg.UseBoom > 0) AddBomb(-1, UseItem);
        if (msg.UseRainbow > 0) AddRainbow(-1, UseItem);
        CurrentGoldCost += msg.UsePlane * Prices.AvionCost + msg.UseBoom * Prices.BombCost + msg.UseRainbow * Prices.RainbowCost;
    }

    int Paid(bool isUsed, int booster) => isUsed && !IsFreeToday(booster) ? 1 : 0;

    /// <summary>The player has one that costs nothing until it ends.</summary>
    public bool IsFreeToday(int booster) => TimeItemMapBaseUtility.Instance.Get(booster)?.map_ids.Exists(BagData.HasValidBagItemWithId) == true;

    /// <summary>How many the player has.</summary>
    /// <param name="id">1 removes a piece, 2 a row and a column, 3 exchanges two pieces.</param>
    public virtual int GetInsideNumByid(int id) => id is >= 1 and <= 3 ? GetItemCountByUUID(InsideItem(id)) : 0;

    /// <summary>The item is free in the level that comes next, so that it can be tried.</summary>
    /// <inheritdoc cref="GetInsideNumByid"/>
    public virtual bool InsideItemIsInfinite(int id) =>
        GameHelper.GetMapSequence(CurrentLevel)?.buff_list.Contains(FirstFreeItem - 1 + id) == true;

    /// <returns>False when the player has none.</returns>
    /// <inheritdoc cref="GetInsideNumByid"/>
    public virtual bool UseInsideItemByid(int id)
    {
        var needed = InsideItemIsInfinite(id) ? 0 : 1;
        if (id is < 1 or > 3 || GetInsideNumByid(id) < needed) return false;
        AddItemWithResult(InsideItem(id), -needed, UseInGameItem);
        CurrentGoldCost += needed * (id switch { 1 => Prices.SpotCost, 2 => Prices.CrossCost, _ => Prices.SwapCost });
        NetworkTalker.Instance.SendOffline((int)MSGID.CsGameUseInsidePropReq, new GameUseInsidePropReq { PropID = InsideItem(id), Num = 1 });
        return true;
    }

    static int InsideItem(int id) => SpotRemoveItem - 1 + id;

    /// <summary>Whether the player can pay the next offer of more moves.</summary>
    public virtual bool CheckCanBuyStep()
    {
        const int coins = 1, diamonds = 4;
        if (GameStaticManager.Instance.LastGameStatics.GetRetryInfo() is not { } offer) return false;
        var price = offer.discountCost is [>= 1 and var discount, ..] ? discount : offer.cost;
        return offer.currencyType switch { coins => Money >= price, diamonds => Diamond >= price, _ => true };
    }

    public virtual bool CheckCanFreeBuy() => IsMainMode && (FreeStepsLevel == 0 || FreeStepsLevel == StartGameLevel);

    /// <summary>How the energy of more moves counts: 1, or -1 where there is none.</summary>
    public virtual int CheckAndAddCurClientEnergy() => IsMainMode ? 1 : -1;

    /// <summary>Buys more moves. Whoever offers them has looked whether the player can pay.</summary>
    public virtual bool ContinueStepReq(int cost)
    {
        QmInputManager.CachedEnableInput = true;
        QmInputManager.Instance?.ChangeImputMode(QmInputManager.InputMode.Idle);
        AddMoney(-cost, BuyStep);
        CurrentGoldCost += cost;

        var more = NativeCoreImport.CreateCoreMsg();
        more.body!.add_step_req = new MsgAddStepsReq();
        NativeCoreImport.Context.SendCmd(more);

        var level = GameStaticManager.Instance.LastGameStatics;
        NetworkTalker.Instance.SendOffline((int)MSGID.CsGameContinueReq, new GameContinueReq { Cnt = level.BuyStepTimes++ });
        ReportExport.ReportAFGoogle("Purchase_Steps");
        ReportExport.Report("Purchase_Steps_Level", $"{CurrentLevel}_{LevelProgress.GetLevelTargetProgress()}");
        return true;
    }
}
