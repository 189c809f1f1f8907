namespace Vantor.UI;

/// <summary>Animates steam: small clouds that rise, grow and vanish.</summary>
public sealed class SteamAnimation : Component
{
    const int Puffs = 4;
    const float Seconds = 2.6f, Height = 70, Size = 30, Sway = 7;

    static readonly BoxStyle puff = new() { Fill = Colour.White.WithAlpha(0.4f), Radius = Size };

    readonly SceneObject[] clouds = new SceneObject[Puffs];

    /// <param name="steamPosition">The position at which the steam comes out, relative to the top centre of the parent.</param>
    public static void Build(SceneObject parent, Vector2 steamPosition) =>
        parent.Child("steam").PinAt(new(0.5f, 1), new(10), steamPosition).Add<SteamAnimation>();

    protected override void OnCreated()
    {
        for (var index = 0; index < Puffs; index++)
        {
            var cloud = Object.Child("cloud").PinAt(new(0.5f), new(Size));
            cloud.Add<TextureLayer>();
            cloud.AddBackground(puff);
            clouds[index] = cloud;
        }
    }

    protected override void OnStep()
    {
        for (var index = 0; index < Puffs; index++)
        {
            var progress = (float)(World.Time.UnscaledNow / Seconds + (double)index / Puffs) % 1;
            clouds[index].Rect!.AnchoredPosition = new(Sway * MathF.Sin((progress * 2 + index) * MathF.PI), progress * Height);
            clouds[index].LocalScale = new(MathF.Sin(progress * MathF.PI) * (0.5f + 0.5f * progress));
        }
    }
}
