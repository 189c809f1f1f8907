namespace Vantor;

/// <summary>A cloth that covers a statue square while its statue is exchanged.</summary>
public sealed class StatueCloth : Component
{
    const float SinkSeconds = 0.36f, DrapeSeconds = 0.28f, SlipSeconds = 0.6f, PullSeconds = 0.4f;

    /// <summary>The height of the cloth's model in metres.</summary>
    const float ModelHeight = 5.5f;

    /// <summary>The height of the cloth's upper end while it covers a statue, and while it is still above the screen.</summary>
    const float CoveringHeight = 6.4f, StartHeight = 15;

    /// <summary>The height from the lower to the upper end of the cloth while it is spread out.</summary>
    const float SpreadThickness = 0.8f;

    /// <summary>The lower end of a cloth that touches the ground.</summary>
    const float GroundHeight = 0.25f;

    const float SwayDegrees = 7, SwaysPerSecond = 1.4f;

    /// <summary>The heights of the cloth's lower and upper end above the ground.</summary>
    float bottom = StartHeight - SpreadThickness, top = StartHeight;

    /// <summary>How much the cloth sways in the air, from 0 to 1.</summary>
    float swayStrength = 1;

    public static StatueCloth AddTo(SceneObject statuePosition) => new SceneObject("cloth", statuePosition).Add<StatueCloth>(static cloth =>
        cloth.Object.Add<ModelView>(static view =>
        {
            view.ModelName = "statue_cloth";
            view.MovesConstantly = true;
        }));

    protected override void OnCreated() => UpdateShape();

    protected override void OnStep()
    {
        var (sin, cos) = MathF.SinCos((float)(World.Time.ScaledSeconds * SwaysPerSecond % 1) * MathF.Tau);
        Object.LocalEulerAngles = new Vector3(sin, 0, cos) * SwayDegrees * swayStrength;
    }

    /// <summary>Lets the cloth sink onto the statue, and then fall down around it.</summary>
    public IEnumerator CoverStatue()
    {
        yield return this.TweenValue(() => top, CoveringHeight, MoveSpreadCloth, SinkSeconds, Ease.QuadOut);
        this.TweenValue(() => swayStrength, 0, value => swayStrength = value, DrapeSeconds);
        yield return this.TweenValue(() => bottom, GroundHeight, MoveBottom, DrapeSeconds, Ease.QuadIn);
    }

    /// <summary>Lets the cloth slip down to the ground, and pulls it away there.</summary>
    public IEnumerator UncoverStatue()
    {
        yield return this.TweenValue(() => top, GroundHeight + SpreadThickness, MoveTop, SlipSeconds, Ease.QuadIn);

        // the cloth disappears behind the pedestal
        Object.TweenLocalPosition(new(0, 0, -1.5f), PullSeconds, Ease.QuadIn);
        yield return Object.TweenScale(new(0.3f, 0.02f, 0.3f), PullSeconds, Ease.QuadIn);
    }

    void MoveSpreadCloth(float newTop)
    {
        bottom = newTop - SpreadThickness;
        MoveTop(newTop);
    }

    void MoveBottom(float newBottom)
    {
        bottom = newBottom;
        UpdateShape();
    }

    void MoveTop(float newTop)
    {
        top = newTop;
        UpdateShape();
    }

    /// <summary>Stretches the cloth between its two ends. The lower it is, the wider it gets.</summary>
    void UpdateShape()
    {
        const float widthWhenSpread = 1.5f, widthWhenHanging = 1.15f;
        var spread = 1 - (top - bottom - SpreadThickness) / (CoveringHeight - GroundHeight - SpreadThickness);
        var width = Maths.Lerp(widthWhenHanging, widthWhenSpread, spread);
        Object.LocalPosition = new(0, bottom, 0);
        Object.LocalScale = new(width, (top - bottom) / ModelHeight, width);
    }
}
