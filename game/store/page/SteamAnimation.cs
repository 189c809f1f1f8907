namespace Vantor.UI;

/// <summary>Animates steam: small clouds that rise, grow and vanish.</summary>
public sealed class SteamAnimation : Component
{
    const int CloudCount = 4;
    const float RiseSeconds = 2.6f, RiseHeight = 70, CloudSize = 30, SwayDistance = 7;

    static readonly BoxStyle cloudStyle = new() { FillColour = Colour.White.WithAlpha(0.4f), CornerRadius = CloudSize };

    readonly SceneObject[] clouds = new SceneObject[CloudCount];

    /// <param name="offsetFromTopCentre">The position at which the steam comes out, relative to the top centre of the parent.</param>
    public static void AddSteam(SceneObject parent, Vector2 offsetFromTopCentre) =>
        parent.AddChild("steam").PinAt(Anchor.Top, size: new(10), offset: offsetFromTopCentre).Add<SteamAnimation>();

    protected override void OnCreated()
    {
        for (var index = 0; index < CloudCount; index++)
        {
            var cloud = Object.AddChild("cloud").PinAt(Anchor.Centre, size: new(CloudSize));
            cloud.Add<CachedUiLayer>();
            cloud.AddBackground(cloudStyle);
            clouds[index] = cloud;
        }
    }

    protected override void OnStep()
    {
        for (var index = 0; index < CloudCount; index++)
        {
            // from 0, where the cloud appears, to 1, where it vanishes and starts again. The clouds follow each other at equal distances
            var progress = (float)((World.Time.UnscaledSeconds / RiseSeconds + (double)index / CloudCount) % 1);

            // while a cloud rises, it moves once to the left and once to the right
            var sway = SwayDistance * MathF.Sin((progress * 2 + index) * MathF.PI);
            clouds[index].Rect!.AnchoredPosition = new(sway, progress * RiseHeight);

            // a cloud grows while it rises, but has no size at the start and at the end
            var visibleShare = MathF.Sin(progress * MathF.PI);
            clouds[index].LocalScale = new(visibleShare * (0.5f + 0.5f * progress));
        }
    }
}
