namespace Vantor;

/// <summary>The dark that several effects share: it goes with the last of them.</summary>
public class FocusHighlightController : Component
{
    int count;

    public BaseTransition groupTransition = null!;
    public SceneObject content = null!;

    /// <summary>Dark everywhere, for as long as no spot shines.</summary>
    public SceneObject fullVeil = null!;

    public SceneObject GetContent() => content;

    public void Show()
    {
        if (++count >= 1)
            groupTransition.DoTween(true);
        ShowVeil();
    }

    public void Hide()
    {
        if (--count <= 0)
            groupTransition.DoTween(false);
        ShowVeil();
    }

    void ShowVeil() => fullVeil.SetActive(content.Children.Count == 0);

    public static FocusHighlightController Build(SceneObject canvas) => canvas.Add<FocusHighlightController>(one =>
    {
        var home = canvas.Child("dark").Filling();
        // what reaches beyond the screen wherever the spot stands would be painted there, too
        home.Add<Mask>();
        one.fullVeil = home.Child("veil").Filling();
        one.fullVeil.Painted(Theme.SpotVeil);
        one.content = home.Child("spots").Filling();
        one.groupTransition = canvas.Add<CanvasGroupTransition>(fade =>
        {
            fade.objectToTween = home;
            fade.disableGOWhenDone = true;
            fade.movementTime = 0.35f;
        });
        one.groupTransition.SetState(false);
    });
}
