namespace Vantor;

public static class GameObjectExtensions
{
    /// <summary>Fades an interface object together with all its children.</summary>
    public static void CrossFadeAlpha(this SceneObject gameObject, float alpha, float duration, bool ignoreTimeScale)
    {
        var group = gameObject.Get<CanvasGroup>() ?? gameObject.Add<CanvasGroup>();
        gameObject.World.Tweens.Kill(group);
        var fade = group.TweenAlpha(alpha, duration, Ease.Linear, unscaled: ignoreTimeScale);
        if (duration <= 0)
            fade.SkipToEnd();
    }
}
