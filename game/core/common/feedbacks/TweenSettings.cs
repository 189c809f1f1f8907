namespace Vantor.Feedbacks;

/// <summary>The time of a movement.</summary>
public class TweenSettings
{
    public enum DelayType
    {
        Simple = 0,
        Random = 1,
    }

    public Ease tweenType = Ease.QuadOut;
    public float movementTime;
    public DelayType delayType;
    public float enterDelay;
    public float minEnterDelay;
    public float maxEnterDelay;

    /// <summary>Drawn anew each time, where it is a matter of chance.</summary>
    public float GetDelay() => delayType == DelayType.Random ? MyRandom.Range(minEnterDelay, maxEnterDelay) : enterDelay;
}
