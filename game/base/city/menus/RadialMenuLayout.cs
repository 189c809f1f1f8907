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

    /// <summary>The height that a button's name needs below the button, in interface units.</summary>
    const float ButtonNameHeight = 26;

    /// <summary>The smallest width of the background, in interface units.</summary>
    const float MinBackgroundWidth = 166;

    /// <summary>The size of the background behind two buttons.</summary>
    public static readonly Vector2 TwoButtonsBackgroundSize = new(250, 134);

    /// <summary>In a menu with only two buttons, the offset of their background from the centre of the menu, in interface units.</summary>
    public static readonly Vector2 TwoButtonsBackgroundOffsetFromCentre = new(0, -2);

    /// <summary>
    /// How much wider and higher the background is than the distances between the centres of its buttons, in interface units. The same as with two buttons.
    /// </summary>
    static readonly Vector2 backgroundMargins = TwoButtonsBackgroundSize - new Vector2(TwoButtonsDistance, 0);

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
        // points on a circle with the radius 1
        const float lowestPointDegrees = 270;
        var lowestPoint = new Vector2(0, -1);

        var middleIndex = (visibleSlots.Length - 1) / 2f;
        for (var index = 0; index < visibleSlots.Length; index++)
        {
            var radians = (lowestPointDegrees + (index - middleIndex) * ButtonAngle) * MathF.PI / 180;
            var pointOnCircle = new Vector2(MathF.Cos(radians), MathF.Sin(radians));
            visibleSlots[index].Rect!.AnchoredPosition = (pointOnCircle - lowestPoint) * ArcRadius;
        }
    }

    /// <summary>Places the background behind the buttons and their names, and makes it large enough for them.</summary>
    void PlaceBackground(SceneObject[] visibleSlots)
    {
        var (buttonsWidth, top, bottom) = MeasureArc(visibleSlots);
        var width = MathF.Max(MinBackgroundWidth, backgroundMargins.X + buttonsWidth);
        var height = backgroundMargins.Y + top - bottom;

        var middleOfButtons = (top + bottom) / 2;
        var middleOfButtonsWithNames = middleOfButtons - ButtonNameHeight / 2;
        buttonBackground.Rect!.PlaceAtAnchor(Anchor.Centre, size: new(width, height), offset: new(0, middleOfButtonsWithNames));
    }

    /// <summary>Returns the distance between the first and the last button, and the heights of the highest and the lowest button.</summary>
    static (float Width, float Top, float Bottom) MeasureArc(SceneObject[] visibleSlots)
    {
        if (visibleSlots.Length == 0)
            return (0, 0, 0);

        // the first and the last button are the highest ones, and equally far from the middle
        var firstPosition = visibleSlots[0].Rect!.AnchoredPosition;
        var bottom = visibleSlots.Min(static slot => slot.Rect!.AnchoredPosition.Y);
        return (Width: -2 * firstPosition.X, Top: firstPosition.Y, bottom);
    }

    /// <summary>Moves the menu to the building's place on the screen. Runs in each frame.</summary>
    void UpdatePositions()
    {
        var model = building.NullIfDestroyed()?.modelComponent.NullIfDestroyed();
        if (model?.mainCollider is not { } box)
            return;

        // the building has no position on the screen while it is behind the camera
        if (World.Cameras.WorldToScreen(box.WorldBounds) is not { } buildingArea)
            return;

        var roof = World.Cameras.WorldToScreen(model.buildingModel.Position + new Vector3(0, model.height, 0));
        PlaceMenu(buildingBottom: buildingArea.Min.Y, roof);
    }

    /// <summary>Places the buttons below the building and the card above its roof. All positions are in pixels, from the lower left corner.</summary>
    void PlaceMenu(float buildingBottom, Vector3 roof)
    {
        var screen = World.Ui.ScreenSizeInPixels;
        var pixelsPerUnit = Object.Parent!.WorldScale.X;
        var minX = MinSpaceBeside * pixelsPerUnit;
        var x = Math.Clamp(roof.X, minX, screen.X - minX);

        // the buttons always stay in the lower half of the screen
        var buttonsY = buildingBottom - SpaceAboveButtons * pixelsPerUnit;
        var minButtonsY = MinSpaceBelow * pixelsPerUnit;
        buttonParent.Position = new(x, Math.Clamp(buttonsY, minButtonsY, screen.Y / 2), 0);

        // the card always stays in the upper half of the screen
        var cardY = roof.Y + Theme.SpacingS * pixelsPerUnit;
        var maxCardY = screen.Y - (ScreenTopBarHeight + buildingCard.Rect!.Size.Y) * pixelsPerUnit;
        buildingCard.Position = new(x, Math.Clamp(cardY, screen.Y / 2, maxCardY), 0);
    }
}
