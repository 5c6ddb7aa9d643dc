/// <summary>The hearts as they were before the collecting event gave its reward; their clock goes on, so that nobody sees a jump.</summary>
public sealed class LastHeartData
{
    const int CallsPerSecond = 3;

    Hearts hearts;
    uint endlessUntil;
    int calls;

    /// <summary>From now on it shows the hearts of this moment.</summary>
    public void Take()
    {
        hearts = PlayerHeartService.Instance.UpdateHeart();
        endlessUntil = PlayerController.Instance.GetBuffByType(BuffCDItem.EndlessHearts)?.buffEndTime ?? 0;
    }

    /// <summary>Called three times a second while it is shown. The heart that the level gives back is among them.</summary>
    public Hearts Update()
    {
        if (hearts.Count + 1 < hearts.Most && ++calls % CallsPerSecond == 0) CountDown();
        var left = Math.Max((int)(endlessUntil - TimeService.Instance.GetCurrentTimestamp()), 0);
        hearts = hearts with { AreEndless = hearts.AreEndless && left > 0, EndlessSeconds = left };
        return hearts with { Count = Math.Min(hearts.Count + 1, hearts.Most) };
    }

    void CountDown() => hearts = hearts.SecondsToNext > 1
        ? hearts with { SecondsToNext = hearts.SecondsToNext - 1 }
        : hearts with { Count = hearts.Count + 1, SecondsToNext = PlayerHeartService.Instance.HeartRecoverDurationInSecondsPerUnit };
}
