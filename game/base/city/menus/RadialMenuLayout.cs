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
        PlaceButtonsOnArc(visibleSlots);
        PlaceBackground(visibleSlots);
        UpdatePositions();
    }

    /// <summary>Places the buttons on the lower part of a circle, symmetrically around its lowest point.</summary>
    static void PlaceButtonsOnArc(SceneObject[] visibleSlots)
    {
        const float lowestPointAngle = 270;
        var middleIndex = (visibleSlots.Length - 1) / 2f;
        for (var index = 0; index < visibleSlots.Length; index++)
        {
            var angle = (lowestPointAngle + (index - middleIndex) * ButtonAngle) * MathF.PI / 180;

            // the position is relative to the lowest point, and not to the centre of the circle
            visibleSlots[index].Rect!.AnchoredPosition = new Vector2(MathF.Cos(angle), MathF.Sin(angle) + 1) * ArcRadius;
        }
    }

    /// <summary>Makes the background as large as the buttons need it.</summary>
    void PlaceBackground(SceneObject[] visibleSlots)
    {
        var (left, top, bottom) = (0f, 0f, 0f);
        if (visibleSlots.Length > 0)
        {
            // the first button is the leftmost one, and no other button is higher
            var firstPosition = visibleSlots[0].Rect!.AnchoredPosition;
            (left, top) = (firstPosition.X, firstPosition.Y);
            bottom = visibleSlots.Min(static slot => slot.Rect!.AnchoredPosition.Y);
        }

        // the margins around the buttons are the same as in a menu with two buttons
        var sideMargins = TwoButtonsBackgroundSize.X - TwoButtonsDistance;

        // the buttons are symmetrical around x = 0, so that the leftmost one has a negative x
        var width = sideMargins - 2 * left;
        var height = TwoButtonsBackgroundSize.Y + top - bottom;
        var middleY = (top + bottom) / 2;
        buttonBackground.Rect!.PlaceAtAnchor(new(0.5f), new(MathF.Max(MinBackgroundWidth, width), height), new(0, middleY - BackgroundDrop));
    }

    /// <summary>Moves the buttons in front of the building and the card above its roof, but keeps both on the screen. Runs in each frame.</summary>
    void UpdatePositions()
    {
        var model = building.NullIfDestroyed()?.modelComponent.NullIfDestroyed();
        if (model?.mainCollider is not { } box)
            return;

        // the building has no position on the screen while it is behind the camera
        if (World.Cameras.WorldToScreen(box.WorldBounds) is not { } buildingArea)
            return;

        var screen = World.Ui.ScreenSizeInPixels;
        var pixelsPerUnit = Object.Parent!.WorldScale.X;
        var roof = World.Cameras.WorldToScreen(model.buildingModel.Position + new Vector3(0, model.height, 0));
        var x = Math.Clamp(roof.X, MinSpaceBeside * pixelsPerUnit, screen.X - MinSpaceBeside * pixelsPerUnit);

        // the buttons stay in the lower half of the screen, and the card in the upper half
        var buttonsY = buildingArea.Min.Y - SpaceAboveButtons * pixelsPerUnit;
        buttonParent.Position = new(x, Math.Clamp(buttonsY, MinSpaceBelow * pixelsPerUnit, screen.Y / 2), 0);

        var cardY = roof.Y + Theme.SpacingS * pixelsPerUnit;
        var maxCardY = screen.Y - (ScreenTopBarHeight + buildingCard.Rect!.Size.Y) * pixelsPerUnit;
        buildingCard.Position = new(x, Math.Clamp(cardY, screen.Y / 2, maxCardY), 0);
    }
}
