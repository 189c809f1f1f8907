namespace Vantor;

/// <summary>Arrow at the edge of the screen. It points to a badge outside the screen and shows the badge's picture.</summary>
public class NotificationIndicator : Component
{
    const float IndicatorSize = 60, DiscSize = IndicatorSize - 8, PictureSize = 36;

    /// <summary>Distance between the centre of an arrow and the edge of the area for arrows, in UI units. It leaves room for the arrow's tip.</summary>
    const float EdgeDistance = IndicatorSize / 2 + 12;

    /// <summary>Distance between the centres of two neighbouring arrows, in UI units.</summary>
    const float ArrowDistance = IndicatorSize + 8;

    /// <summary>Space that the top bar and the buttons along the edges cover, in UI units.</summary>
    static readonly Insets barMargins = new(Left: 100, Top: 80, Right: 108, Bottom: 108);

    /// <summary>Space that the offers cover in the lower left corner, in UI units.</summary>
    static readonly Vector2 offerArea = new(164, 240);

    SceneObject arrow = null!;
    Image picture = null!;
    Text text = null!;
    SceneObject? badgeSign;
    Vector2 signPosition;

    /// <summary>Height of the badge above the object to which the arrow points, in metres.</summary>
    float height;
    Action? onClick;

    public Button PictureButton { get; private set; } = null!;

    public SceneObject Target { get; private set; } = null!;

    public NotificationIndicatorType Type { get; private set; }

    public static NotificationIndicator Build(SceneObject parent)
    {
        var root = parent.AddChild("arrow to a call").PinAt(Anchor.Centre, size: new(IndicatorSize));
        // the arrow has textures of its own, so that it can follow the camera without being painted again
        root.Add<CachedUiLayer>();
        var indicator = root.Add<NotificationIndicator>(static indicator =>
        {
            indicator.BuildArrow();
            indicator.BuildDisc();
        });
        root.SetActive(false);
        return indicator;
    }

    /// <summary>Builds the part that turns around the disc. Only its tip is visible beside the disc.</summary>
    void BuildArrow()
    {
        arrow = Object.AddChild("arrow").PinAt(Anchor.Centre, size: new(IndicatorSize));
        var tip = arrow.AddChild("tip").PinAt(Anchor.Right, size: new(18), offset: new(4, 0));
        tip.LocalEulerAngles = new(0, 0, 45);
        tip.AddBackground(new BoxStyle { FillColour = Theme.Green, CornerRadius = 3 });
    }

    /// <summary>Builds the disc with the badge's picture or text. It is also the button.</summary>
    void BuildDisc()
    {
        var disc = Object.AddChild("disc").PinAt(Anchor.Centre, size: new(DiscSize));
        disc.Add<BoxGraphic>(static shape => shape.Style = new()
        {
            FillColour = Colour.White,
            CornerRadius = IndicatorSize / 2,
            BorderWidth = 4,
            BorderColour = Theme.Green,
            ShadowWidth = 7,
        });

        picture = disc.AddEmptyPicture(PictureSize);
        picture.PinAt(Anchor.Centre, size: new(PictureSize));
        text = disc.AddEmptyText(Theme.Label with { FontSize = 20, Align = TextAlign.Centre });
        text.FillParent();
        PictureButton = disc.Add<Button>(button => button.Clicked.Add(() => onClick?.Invoke())).ScaleWhenTouched();
    }

    public void Fill(TriggerNotificationIndicator request)
    {
        Target = request.target;
        Type = request.notificationType;
        badgeSign = request.sign;
        signPosition = request.signPosition;
        height = request.signHeight;
        picture.Picture = request.picture.Length > 0 ? Icons.GetPortrait(request.picture) : null;
        text.Content = request.iconText;
        onClick = request.onClickCallback;
    }

    /// <summary>Hides the arrow, and shows the badge at its building.</summary>
    public void Hide()
    {
        PlaceBadgeSign(isLow: false);
        ShowArrowOrBadge(isArrowShown: false);
    }

    void ShowArrowOrBadge(bool isArrowShown)
    {
        Object.SetActive(isArrowShown);
        badgeSign.NullIfDestroyed()?.SetActive(!isArrowShown);
    }

    /// <summary>
    /// Shows the badge at its building if it is on the screen. Otherwise places the arrow at the edge of the screen, in the direction of the building.
    /// </summary>
    /// <param name="indicators">All arrows. Those before the given index are already placed, and this arrow must not cover them.</param>
    public void PlaceOnScreen(List<NotificationIndicator> indicators, int index)
    {
        var canvas = Object.Parent!.Rect!;
        var pixelsPerUnit = canvas.WorldBounds.Height / canvas.Size.Y;
        var visibleArea = GetAreaBetweenBars(pixelsPerUnit);
        var arrowArea = visibleArea.Grow(-EdgeDistance * pixelsPerUnit);

        var targetPoint = FloatingSignCanvas.GetScreenPosition(Target, height);
        var targetPosition = new Vector2(targetPoint.X, targetPoint.Y);
        // Z is the distance in front of the camera
        var isBehindCamera = targetPoint.Z <= 0;
        var isTargetVisible = !isBehindCamera && arrowArea.Contains(targetPosition);

        // if the top bar leaves no room above a building, its badge hangs below the other signs of the building
        PlaceBadgeSign(isLow: isTargetVisible && IsBadgeAbove(visibleArea.Max.Y));
        var isBadgeVisible = isTargetVisible || !isBehindCamera && IsBadgeInside(visibleArea, targetPosition);
        ShowArrowOrBadge(isArrowShown: !isBadgeVisible || IsBadgeHiddenByTopBar);
        if (!Object.IsActiveSelf)
            return;

        var arrowPosition = Vector2.Clamp(targetPosition, arrowArea.Min, arrowArea.Max);
        arrowPosition = MoveOutOfOfferArea(arrowPosition, pixelsPerUnit);
        arrowPosition = MoveBesideOtherArrows(arrowPosition, arrowArea, pixelsPerUnit, indicators, index);
        Object.Position = new(arrowPosition, 0);
        PointArrow(direction: targetPosition - arrowPosition);
    }

    void PointArrow(Vector2 direction)
    {
        var degrees = MathF.Atan2(direction.Y, direction.X) * 180 / MathF.PI;
        arrow.LocalEulerAngles = new(0, 0, degrees);
    }

    /// <summary>Returns the part of the screen that the top bar and the buttons along the edges leave free, in pixels.</summary>
    Box2 GetAreaBetweenBars(float pixelsPerUnit)
    {
        var lowerLeft = new Vector2(barMargins.Left * pixelsPerUnit, barMargins.Bottom * pixelsPerUnit);
        var upperRight = World.Ui.ScreenSizeInPixels - new Vector2(barMargins.Right, barMargins.Top) * pixelsPerUnit;
        return new(lowerLeft, upperRight);
    }

    /// <summary>Moves a position to the nearest edge of the offers in the lower left corner, if it lies inside them.</summary>
    static Vector2 MoveOutOfOfferArea(Vector2 position, float pixelsPerUnit)
    {
        var corner = (offerArea + new Vector2(EdgeDistance)) * pixelsPerUnit;
        if (position.X >= corner.X || position.Y >= corner.Y)
            return position;

        var isNearerToRightEdge = corner.X - position.X < corner.Y - position.Y;
        return isNearerToRightEdge ? position with { X = corner.X } : position with { Y = corner.Y };
    }

    /// <summary>Moves a position along the edge of the screen, towards the middle of this edge, until the arrow covers no other one.</summary>
    Vector2 MoveBesideOtherArrows(Vector2 position, Box2 arrowArea, float pixelsPerUnit, List<NotificationIndicator> indicators, int index)
    {
        var screen = World.Ui.ScreenSizeInPixels;
        var isAtSide = position.X <= arrowArea.Min.X || position.X >= arrowArea.Max.X;
        Vector2 towardsMiddle;
        if (isAtSide)
            towardsMiddle = Vector2.UnitY * (position.Y < screen.Y / 2 ? 1 : -1);
        else
            towardsMiddle = Vector2.UnitX * (position.X < screen.X / 2 ? 1 : -1);

        var step = towardsMiddle * ArrowDistance * pixelsPerUnit;
        while (CoversOtherArrow(position, pixelsPerUnit, indicators, index))
            position += step;
        return position;
    }

    /// <summary>Returns whether an arrow at this position would cover one of those before the given index.</summary>
    static bool CoversOtherArrow(Vector2 position, float pixelsPerUnit, List<NotificationIndicator> indicators, int index)
    {
        for (var previous = 0; previous < index; previous++)
        {
            var other = indicators[previous].Object;
            if (!other.IsActiveSelf)
                continue;

            var otherPosition = new Vector2(other.Position.X, other.Position.Y);
            if (Vector2.Distance(otherPosition, position) < IndicatorSize * pixelsPerUnit)
                return true;
        }

        return false;
    }

    // --- the badge at the building

    /// <summary>True if the badge's sign is hidden because the top bar would cover it. Its scale is then 0.</summary>
    bool IsBadgeHiddenByTopBar => badgeSign.NullIfDestroyed() is { WorldScale.X: 0 };

    /// <summary>Returns whether the badge would extend above a height on the screen if it hung at its normal position.</summary>
    bool IsBadgeAbove(float screenHeight)
    {
        if (badgeSign.NullIfDestroyed() is not { } sign)
            return false;

        var top = sign.Parent!.Position.Y + (signPosition.Y + sign.Rect!.Size.Y) * sign.WorldScale.Y;
        return top > screenHeight;
    }

    /// <summary>Returns whether the whole badge lies inside an area. For an object without a badge, checks its own position.</summary>
    bool IsBadgeInside(Box2 area, Vector2 targetPosition)
    {
        var bounds = badgeSign.NullIfDestroyed()?.Rect!.WorldBounds ?? new(targetPosition, targetPosition);
        return bounds.Intersect(area) == bounds;
    }

    void PlaceBadgeSign(bool isLow)
    {
        if (badgeSign.NullIfDestroyed()?.Rect is { } sign)
            sign.AnchoredPosition = isLow ? signPosition with { Y = -sign.Size.Y } : signPosition;
    }
}
