/// <summary>Finds out from what frames really take which quality a machine keeps up with.</summary>
public sealed class QualityPace
{
    const float Span = 1.2f;              // seconds that are judged together
    const float Settling = 1;             // seconds after an arrival, in which much is drawn for the first time
    const int Fewest = 8;                 // frames: a single long one is a hitch, which no quality would avoid
    const float Smooth = 1 / 30f, Late = 1 / 27f, Jerky = 1 / 13f;

    int patience = 5;                     // easy spans until a better quality is tried; each failure makes it tenfold
    int frames, lateFrames, easySpans;
    float seconds, worked;
    int due;                              // 1 for a better quality, -1 for a lower one, which waits until nobody sees the change

    /// <summary>Takes a frame into account, and gives the quality from now on.</summary>
    /// <remarks>A change waits for a moment in which nobody sees it, but not longer than a further span, and not at all where pictures jerk.</remarks>
    /// <param name="length">The seconds from the frame before to this one.</param>
    /// <param name="work">How many of them the machine worked; 0 for frames that tell nothing.</param>
    /// <param name="isUnseen">The player sees another place than before, or none.</param>
    public int Follow(int quality, float length, float work, bool isUnseen = false)
    {
        if (due != 0 && (isUnseen || work <= 0)) return Change(quality);
        if (work <= 0)
        {
            (frames, lateFrames, seconds, worked) = (0, 0, -Settling, 0);
            return quality;
        }
        seconds += length;
        if (seconds < 0) return quality;
        frames++;
        worked += work;
        if (length > Late) lateFrames++;
        if (seconds < Span || frames < Fewest) return quality;

        var (isLate, isEasy, isJerky) = (lateFrames * 2 > frames, worked / frames < Smooth / 2, seconds / frames > Jerky);
        (frames, lateFrames, seconds, worked) = (0, 0, 0, 0);
        easySpans = isEasy ? easySpans + 1 : 0;
        var before = due;
        due = isLate && quality > 0 ? -1 : easySpans >= patience && quality < (int)GameQualityLevel.QMQualityLevel.High ? 1 : 0;
        return due != 0 && (due == before || isUnseen || isJerky) ? Change(quality) : quality;
    }

    int Change(int quality)
    {
        if (due < 0) patience *= 10;
        quality += due;
        (due, easySpans) = (0, 0);
        return quality;
    }
}
