namespace Oskel.Transition;

/// <summary>Softens a change of everything in an area, such as another tab. The area fades out as it looked before the change, and then fades in with its new
/// content. The old and the new content are never visible together.</summary>
public class ContentChangeTransition : Component
{
    const float FadeOutSeconds = 0.1f, FadeInSeconds = 0.2f;

    CanvasGroup group = null!;
    CachedUiLayer layer = null!;

    protected override void OnCreated()
    {
        group = Object.Get<CanvasGroup>() ?? Object.Add<CanvasGroup>();
        layer = Object.Get<CachedUiLayer>() ?? Object.Add<CachedUiLayer>();
    }

    /// <summary>Starts the animation. Call this in the same frame in which the content changes.</summary>
    public void Play()
    {
        World.Tweens.Kill(this);
        layer.KeepsLastPicture = true;
        FadeTo(0, FadeOutSeconds).OnEnd = ShowNewContent;
    }

    void ShowNewContent()
    {
        layer.KeepsLastPicture = false;
        FadeTo(1, FadeInSeconds);
    }

    Tween FadeTo(float alpha, float seconds) =>
        this.TweenValue(() => group.Alpha, to: alpha, value => group.Alpha = value, seconds, unscaled: true);

    /// <summary>Shows the current content completely, because the animation can't continue while the area is inactive.</summary>
    protected override void OnDisabled()
    {
        World.Tweens.Kill(this);
        layer.KeepsLastPicture = false;
        group.Alpha = 1;
    }
}
