/// <summary>Finds out from what frames really take which quality a machine keeps up with.</summary>
public sealed class QualityPace
{
    const float Span = 1.2f;              // seconds that are judged together
    const float Settling = 1;             // seconds after an arrival, in which much is drawn for the first time
    const int Fewest = 8;                 // frames: a single long one is a hitch, which no quality would avoid
    const float Smooth = 1 / 30f, Late = 1 / 27f;

    int patience = 5;                     // easy spans until a better quality is tried; each failure makes it tenfold
    int frames, lateFrames, easySpans;
    float seconds, worked;

    /// <summary>Takes a frame into account, and gives the quality from now on.</summary>
    /// <param name="length">The seconds from the frame before to this one.</param>
    /// <param name="work">How many of them the machine worked; 0 for frames that tell nothing.</param>
    public int Follow(int quality, float length, float work)
    {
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

        var (isLate, isEasy) = (lateFrames * 2 > frames, worked / frames < Smooth / 2);
        (frames, lateFrames, seconds, worked) = (0, 0, 0, 0);
        easySpans = isEasy ? easySpans + 1 : 0;
        if (isLate && quality > 0)
        {
            patience *= 10;
            return quality - 1;
        }
        if (easySpans < patience || quality >= (int)GameQualityLevel.QMQualityLevel.High) return quality;
        easySpans = 0;
        return quality + 1;
    }
}
