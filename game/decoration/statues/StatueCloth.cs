namespace Vantor;

/// <summary>A cloth that covers a statue square while its statue is exchanged.</summary>
public sealed class StatueCloth : Component
{
    const float SinkSeconds = 0.75f, LiftSeconds = 0.65f;

    /// <summary>The height of the cloth's lower end above the ground while it covers a statue, and while it is above the screen.</summary>
    const float CoveringHeight = 0.25f, HiddenHeight = 15;

    const float SwayDegrees = 7, SwaysPerSecond = 1.4f;

    public static StatueCloth AddTo(SceneObject statuePosition)
    {
        var clothObject = new SceneObject("cloth", statuePosition) { LocalPosition = new(0, HiddenHeight, 0), LocalScale = new(1.35f, 1.15f, 1.35f) };
        clothObject.Add<ModelView>(static view =>
        {
            view.ModelName = "statue_cloth";
            view.MovesConstantly = true;

            // otherwise its shadow would move over the houses behind the square before the cloth is in view
            view.CastsShadow = false;
        });
        return clothObject.Add<StatueCloth>();
    }

    /// <summary>Lets the cloth sway in the air. The lower it is, the less it sways.</summary>
    protected override void OnStep()
    {
        var (sin, cos) = MathF.SinCos((float)(World.Time.ScaledSeconds * SwaysPerSecond % 1) * MathF.Tau);
        var swayStrength = (Object.LocalPosition.Y - CoveringHeight) / HiddenHeight;
        Object.LocalEulerAngles = new Vector3(sin, 0, cos) * SwayDegrees * swayStrength;
    }

    /// <summary>Lets the cloth sink over the statue.</summary>
    public IEnumerator CoverStatue()
    {
        yield return Object.TweenLocalPosition(new(0, CoveringHeight, 0), SinkSeconds, Ease.QuadInOut);
    }

    /// <summary>Lifts the cloth off the statue, until it is above the screen.</summary>
    public IEnumerator UncoverStatue()
    {
        yield return Object.TweenLocalPosition(new(0, HiddenHeight, 0), LiftSeconds, Ease.QuadIn);
    }
}
