namespace Vantor;

/// <summary>
/// Arranges a building's menu on the screen: the buttons in an arc in front of the building, and a card above its roof. Follows the building when the camera
/// moves.
/// </summary>
public sealed class RadialMenuLayout : Component
{
    /// <summary>The radius of the arc on which the buttons lie, in interface units.</summary>
    const float ArcRadius = 168;

    /// <summary>The angle between two neighbouring buttons in degrees.</summary>
    const float ButtonAngle = 42;

    /// <summary>The distance from the centre of the lowest button up to the lower edge of the building, in interface units.</summary>
    const float SpaceAboveButtons = 34;

    /// <summary>The smallest distance from the centre of the lowest button to the bottom of the screen, in interface units.</summary>
    const float MinSpaceBelow = 90;

    /// <summary>The smallest distance from the middle of the menu to the sides of the screen, in interface units.</summary>
    const float MinSpaceBeside = 190;

    public const float ScreenTopBarHeight = 84;

    /// <summary>The distance between the buttons of a menu that has only two, in interface units.</summary>
    const float TwoButtonsDistance = 120;

    /// <summary>How far the middle of the background is below the middle of the buttons, in interface units.</summary>
    const float BackgroundDrop = 13;

    /// <summary>The smallest width of the background, in interface units.</summary>
    const float MinBackgroundWidth = 166;

    /// <summary>The size of the background behind two buttons.</summary>
    public static readonly Vector2 TwoButtonsBackgroundSize = new(250, 134);

    /// <summary>In a menu with only two buttons, the offset of their background from the centre of the menu, in interface units.</summary>
    public static readonly Vector2 TwoButtonsBackgroundOffsetFromCentre = new(0, -2);

    public SceneObject buttonParent = null!, buildingCard = null!;

    /// <summary>
    /// The background behind the buttons. Hidden if the menu only has buttons for entering and upgrading the building, which have another background.
    /// </summary>
    public SceneObject buttonBackground = null!;
    public SceneObject[] buttonSlots = [];

    BuildingView? building;

    protected override void OnEnabled() => World.StepEnds += UpdatePositions;

    protected override void OnDisabled() => World.StepEnds -= UpdatePositions;

    /// <summary>Arranges the visible buttons of the menu in front of this building.</summary>
    public void ArrangeAroundBuilding(BuildingView building)
    {
        this.building = building;
        var visibleSlots = buttonSlots.Where(static slot => slot.IsActiveSelf).ToArray();
        for (var index = 0; index < visibleSlots.Length; index++)
        {
            var angle = (270 + (index - (visibleSlots.Length - 1) / 2f) * ButtonAngle) * MathF.PI / 180;
            visibleSlots[index].Rect!.AnchoredPosition = new Vector2(MathF.Cos(angle), MathF.Sin(angle) + 1) * ArcRadius;
        }

        var (left, top) = visibleSlots.Length == 0 ? default : (visibleSlots[0].Rect!.AnchoredPosition.X, visibleSlots[0].Rect!.AnchoredPosition.Y);
        var lowest = visibleSlots.Length == 0 ? 0 : visibleSlots.Min(static slot => slot.Rect!.AnchoredPosition.Y);
        buttonBackground.Rect!.PlaceAtAnchor(new(0.5f),
            new(MathF.Max(MinBackgroundWidth, TwoButtonsBackgroundSize.X - TwoButtonsDistance - 2 * left), TwoButtonsBackgroundSize.Y + top - lowest),
            new(0, (top + lowest) / 2 - BackgroundDrop));
        UpdatePositions();
    }

    void UpdatePositions()
    {
        if (building.NullIfDestroyed()?.modelComponent.NullIfDestroyed() is not { mainCollider: { } box } model
            || World.Cameras.WorldToScreen(box.WorldBounds) is not { } buildingArea)
            return;

        var screen = World.Ui.ScreenSizeInPixels;
        var scale = Object.Parent!.WorldScale.X;
        var roof = World.Cameras.WorldToScreen(model.buildingModel.Position + new Vector3(0, model.height, 0));
        var x = Math.Clamp(roof.X, MinSpaceBeside * scale, screen.X - MinSpaceBeside * scale);
        buttonParent.Position = new(x, Math.Clamp(buildingArea.Min.Y - SpaceAboveButtons * scale, MinSpaceBelow * scale, screen.Y / 2), 0);
        buildingCard.Position = new(x,
            Math.Clamp(roof.Y + Theme.SpacingS * scale, screen.Y / 2, screen.Y - (ScreenTopBarHeight + buildingCard.Rect!.Size.Y) * scale), 0);
    }
}
