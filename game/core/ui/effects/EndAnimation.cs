namespace Vantor;

/// <summary>Plays an animation once, then destroys the object.</summary>
public class EndAnimationDestroy : Component
{
    public Animator? animation;
    public bool played;

    protected override void OnStarted()
    {
        animation?.Reset();
        played = true;
    }

    protected override void OnStep()
    {
        if (played && animation is { IsPlaying: false })
            Object.Destroy();
    }
}

/// <summary>Plays an animation each time its object is activated, then deactivates the object.</summary>
public class EndAnimationHide : Component
{
    public Animator? animation;
    public bool played;

    protected override void OnEnabled()
    {
        animation?.Reset();
        played = true;
    }

    protected override void OnStep() => EndAnimation();

    protected override void OnDisabled() => EndAnimation();

    /// <summary>Deactivates the object if the animation has ended.</summary>
    public void EndAnimation()
    {
        var hasEnded = played && animation is { IsPlaying: false };
        if (!hasEnded)
            return;

        played = false;
        Object.SetActive(false);
    }
}
