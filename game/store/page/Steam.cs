namespace Vantor.UI;

/// <summary>Little clouds that rise, grow and fade.</summary>
public sealed class Steam : Component
{
    const int Puffs = 4;
    const float Seconds = 2.6f, Height = 70, Size = 30, Sway = 7;

    static readonly BoxStyle puff = new() { Fill = Colour.White.WithAlpha(0.55f), Radius = Size };

    readonly (SceneObject Cloud, CanvasGroup Look)[] clouds = new (SceneObject, CanvasGroup)[Puffs];

    /// <param name="spout">From the upper middle of the parent.</param>
    public static void Build(SceneObject parent, Vector2 spout) => parent.Child("steam").Pinned(new(0.5f, 1), new(10), spout).Add<Steam>();

    protected override void OnCreated()
    {
        for (var index = 0; index < Puffs; index++)
        {
            var cloud = Object.Child("cloud").Pinned(new(0.5f), new(Size));
            cloud.Add<Layer>();
            cloud.Painted(puff);
            clouds[index] = (cloud, cloud.Add<CanvasGroup>(static look => look.BlocksRays = false));
        }
    }

    protected override void OnStep()
    {
        for (var index = 0; index < Puffs; index++)
        {
            var share = (float)(World.Time.UnscaledNow / Seconds + (double)index / Puffs) % 1;
            var (cloud, look) = clouds[index];
            cloud.Rect!.AnchoredPosition = new(Sway * MathF.Sin((share * 2 + index) * MathF.PI), share * Height);
            cloud.LocalScale = new(0.4f + 0.8f * share);
            look.Alpha = MathF.Sin(share * MathF.PI);
        }
    }
}
