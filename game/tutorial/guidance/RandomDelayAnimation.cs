namespace Vantor;

/// <summary>Plays an animation repeatedly, after a random delay at the start.</summary>
public class RandomDelayAnimation : Component
{
    /// <summary>The limits for the random delay, in seconds.</summary>
    public float delayAnimationTimeRangeMin = 1, delayAnimationTimeRangeMax = 10;

    /// <summary>The seconds from the start of the animation to its repetition.</summary>
    public float animationLoopTime = 5;

    /// <summary>Called to play the animation once.</summary>
    public CallbackList OnPlayAnimation = new();

    protected override void OnEnabled() => StartAnimation();

    public void StartAnimation() => StartRoutine(Loop());

    /// <summary>Waits for a random time, and then plays the animation again and again.</summary>
    IEnumerator Loop()
    {
        var delay = Maths.Lerp(delayAnimationTimeRangeMin, delayAnimationTimeRangeMax, World.Random.NextSingle());
        yield return new WaitSeconds(delay);

        // until the component is disabled
        while (true)
        {
            OnPlayAnimation.Invoke();
            yield return new WaitSeconds(animationLoopTime);
        }
    }
}
