namespace Vantor.UI;

/// <summary>Small clouds that rise, grow and vanish. Only their position and size change, so that they aren't rendered again.</summary>
public sealed class SteamAnimation : Component
{
    const int Puffs = 4;
    const float Seconds = 2.6f, Height = 70, Size = 30, Sway = 7;

    static readonly BoxStyle puff = new() { Fill = Colour.White.WithAlpha(0.4f), Radius = Size };

    readonly SceneObject[] clouds = new SceneObject[Puffs];

    /// <param name="spout">Where the steam comes out, from the top centre of the parent.</param>
    public static void Build(SceneObject parent, Vector2 spout) => parent.Child("steam").PinAt(new(0.5f, 1), new(10), spout).Add<SteamAnimation>();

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
            var share = (float)(World.Time.UnscaledNow / Seconds + (double)index / Puffs) % 1;
            clouds[index].Rect!.AnchoredPosition = new(Sway * MathF.Sin((share * 2 + index) * MathF.PI), share * Height);
            clouds[index].LocalScale = new(MathF.Sin(share * MathF.PI) * (0.5f + 0.5f * share));
        }
    }
}
