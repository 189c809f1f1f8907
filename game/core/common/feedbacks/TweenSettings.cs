namespace Vantor.Feedbacks;

/// <summary>Duration, delay and easing of a movement.</summary>
public class TweenSettings
{
    public Ease tweenType = Ease.QuadOut;
    public float movementTime;
    public DelayType delayType;
    public float enterDelay;
    public float minEnterDelay;
    public float maxEnterDelay;

    /// <summary>Returns the delay before the movement, in seconds. If the delay is random, each call returns a new one.</summary>
    public float GetDelay() => delayType == DelayType.Random ? MyRandom.Range(minEnterDelay, maxEnterDelay) : enterDelay;

    public enum DelayType
    {
        Simple = 0,
        Random = 1,
    }
}
