namespace Vantor.UI.Kit;

/// <summary>Fills the screen behind a page, below the top bar. The world isn't drawn while the backdrop hides it completely.</summary>
public sealed class Backdrop : Component
{
    CanvasGroupTransition fade = null!;

    /// <returns>The transition that shows and hides the backdrop together with its page.</returns>
    public static BaseTransition Build(SceneObject canvas, BoxStyle style)
    {
        var home = canvas.Child("backdrop").FillParent();
        home.SetAsFirstSibling();
        home.Add<BoxGraphic>(shape => shape.Style = style);
        return home.Add<Backdrop>(one => one.fade = home.Fade()).fade;
    }

    protected override void OnStep() => World.Cameras.SetCovered(this, fade.TargetCanvas.Alpha >= 1);

    protected override void OnDisabled() => World.Cameras.SetCovered(this, false);
}
