namespace Vantor;

/// <summary>Keeps the buttons of a building's menu on an arc in front of the building, and a card above its roof, while the camera moves.</summary>
public sealed class RadialMenuLayout : Component
{
    /// <summary>Radius of the arc in interface units, and degrees between two buttons.</summary>
    const float Radius = 168, Step = 42;

    /// <summary>Distances in interface units: from the building down to the lowest button, and from there to the bottom and the sides of the screen.</summary>
    const float SpaceAboveButtons = 34, SpaceBelow = 90, SpaceBeside = 190;

    public const float TopBarHeight = 84;

    /// <summary>
    /// Sizes in interface units: the distance between two buttons, how far the centre of the background is below theirs, and the smallest width of the
    /// background.
    /// </summary>
    const float PairDistance = 120, BackgroundDrop = 13, MinBackgroundWidth = 166;

    /// <summary>Size and position of the background for two buttons.</summary>
    public static readonly Vector2 TwoButtonsSize = new(250, 134), TwoButtonsOffset = new(0, -2);

    public SceneObject buttons = null!, card = null!;

    /// <summary>The background of the buttons. The usual two buttons have a background of their own.</summary>
    public SceneObject background = null!;
    public SceneObject[] buttonSlots = [];

    BuildingView? building;

    protected override void OnEnabled() => World.StepEnds += Place;

    protected override void OnDisabled() => World.StepEnds -= Place;

    /// <summary>Arranges the active buttons around a building.</summary>
    public void ArrangeAround(BuildingView building)
    {
        this.building = building;
        var offered = buttonSlots.Where(static slot => slot.ActiveSelf).ToArray();
        for (var index = 0; index < offered.Length; index++)
        {
            var angle = (270 + (index - (offered.Length - 1) / 2f) * Step) * MathF.PI / 180;
            offered[index].Rect!.AnchoredPosition = new Vector2(MathF.Cos(angle), MathF.Sin(angle) + 1) * Radius;
        }
        var (left, top) = offered.Length == 0 ? default : (offered[0].Rect!.AnchoredPosition.X, offered[0].Rect!.AnchoredPosition.Y);
        var lowest = offered.Length == 0 ? 0 : offered.Min(static slot => slot.Rect!.AnchoredPosition.Y);
        background.Rect!.PlaceAt(new(0.5f), new(MathF.Max(MinBackgroundWidth, TwoButtonsSize.X - PairDistance - 2 * left), TwoButtonsSize.Y + top - lowest),
            new(0, (top + lowest) / 2 - BackgroundDrop));
        Place();
    }

    void Place()
    {
        if (building.OrNull()?.modelComponent.OrNull() is not { mainCollider: { } box } model || World.Cameras.ToScreen(box.Bounds) is not { } seen)
            return;
        var (screen, unit) = (World.Ui.ScreenSize, Object.Parent!.WorldScale.X);
        var roof = World.Cameras.ToScreen(model.buildingModel.Position + new Vector3(0, model.height, 0));
        var x = Math.Clamp(roof.X, SpaceBeside * unit, screen.X - SpaceBeside * unit);
        buttons.Position = new(x, Math.Clamp(seen.Min.Y - SpaceAboveButtons * unit, SpaceBelow * unit, screen.Y / 2), 0);
        card.Position = new(x, Math.Clamp(roof.Y + Theme.SpacingS * unit, screen.Y / 2, screen.Y - (TopBarHeight + card.Rect!.Size.Y) * unit), 0);
    }
}
