namespace Vantor;

/// <summary>Plays an animation repeatedly, after a random delay at the start.</summary>
public class RandomDelayAnimation : Component
{
    public float delayAnimationTimeRangeMin = 1, delayAnimationTimeRangeMax = 10, animationLoopTime = 5;
    public CallbackList OnPlayAnimation = new();

    protected override void OnEnabled() => StartAnimation();

    public void StartAnimation() => StartRoutine(Loop());

    IEnumerator Loop()
    {
        yield return new WaitSeconds(Maths.Lerp(delayAnimationTimeRangeMin, delayAnimationTimeRangeMax, World.Random.NextSingle()));
        while (true)
        {
            OnPlayAnimation.Invoke();
            yield return new WaitSeconds(animationLoopTime);
        }
    }
}
