namespace Vantor;

/// <summary>Round button at the edge of the screen. It shows the picture of a badge that is outside the screen, and its arrow points to this badge.</summary>
public class NotificationIndicator : Component
{
    const float IndicatorSize = 60, DiscSize = IndicatorSize - 8, PictureSize = 36;

    /// <summary>Distance between the centre of an indicator and the edge of the area for indicators, in UI units. It leaves room for the arrow.</summary>
    const float EdgeDistance = IndicatorSize / 2 + 12;

    /// <summary>Distance between the centres of two neighbouring indicators, in UI units.</summary>
    const float IndicatorDistance = IndicatorSize + 8;

    /// <summary>Space that the top bar and the buttons along the edges cover, in UI units.</summary>
    static readonly Insets barMargins = new(Left: 100, Top: 80, Right: 108, Bottom: 108);

    /// <summary>Space that the offers cover in the lower left corner, in UI units.</summary>
    static readonly Vector2 offerArea = new(164, 240);

    SceneObject arrow = null!;
    Image picture = null!;
    Text text = null!;
    SceneObject? badge;
    Vector2 badgePosition;

    /// <summary>Height of the badge above the object to which the indicator points, in metres.</summary>
    float badgeHeight;
    Action? onClick;

    public Button PictureButton { get; private set; } = null!;

    public SceneObject Target { get; private set; } = null!;

    public NotificationIndicatorType Type { get; private set; }

    public static NotificationIndicator Build(SceneObject parent)
    {
        var root = parent.AddChild("badge indicator").PinAt(Anchor.Centre, size: new(IndicatorSize));

        // the indicator has textures of its own, so that it can follow the camera without being painted again
        root.Add<CachedUiLayer>();
        var indicator = root.Add<NotificationIndicator>(static indicator =>
        {
            indicator.BuildArrow();
            indicator.BuildDisc();
        });

        // PlaceOnScreen shows the indicator when its badge is outside the screen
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

            // more than half of the size, so that the box becomes a disc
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

    /// <summary>Lets this indicator point to the badge of a request.</summary>
    public void Fill(TriggerNotificationIndicator request)
    {
        Target = request.target;
        Type = request.notificationType;

        // the badge is one of the signs above the building
        badge = request.sign;
        badgePosition = request.signPosition;
        badgeHeight = request.signHeight;

        picture.Picture = request.picture.Length > 0 ? Icons.GetModelPicture(request.picture) : null;
        text.Content = request.iconText;
        onClick = request.onClickCallback;
    }

    /// <summary>Hides the indicator, and shows the badge at its building.</summary>
    public void Hide()
    {
        PlaceBadge(isBelowOtherSigns: false);
        ShowIndicatorOrBadge(isIndicatorShown: false);
    }

    void ShowIndicatorOrBadge(bool isIndicatorShown)
    {
        Object.SetActive(isIndicatorShown);
        badge.NullIfDestroyed()?.SetActive(!isIndicatorShown);
    }

    /// <summary>
    /// Shows the badge at its building if it is on the screen. Otherwise places the indicator at the edge of the screen, in the direction of the building.
    /// </summary>
    /// <param name="indicators">All indicators. Those before the given index are already placed, and this one must not cover them.</param>
    public void PlaceOnScreen(List<NotificationIndicator> indicators, int index)
    {
        var canvas = Object.Parent!.Rect!;
        var pixelsPerUnit = canvas.WorldBounds.Height / canvas.Size.Y;
        var visibleArea = GetAreaBetweenBars(pixelsPerUnit);
        var indicatorArea = visibleArea.Grow(-EdgeDistance * pixelsPerUnit);

        // the point above the building at which its badge hangs. Z is the distance in front of the camera
        var targetPoint = FloatingSignCanvas.GetScreenPosition(Target, badgeHeight);
        var targetPosition = new Vector2(targetPoint.X, targetPoint.Y);
        var isBehindCamera = targetPoint.Z <= 0;

        var isBadgeVisible = PlaceBadgeAtBuilding(targetPosition, isBehindCamera, visibleArea, indicatorArea);
        ShowIndicatorOrBadge(isIndicatorShown: !isBadgeVisible);
        if (!isBadgeVisible)
            PlaceAtEdge(targetPosition, indicatorArea, pixelsPerUnit, indicators, index);
    }

    /// <summary>Places the indicator as near to the badge as possible, where it covers neither the offers nor another indicator.</summary>
    void PlaceAtEdge(Vector2 targetPosition, Box2 indicatorArea, float pixelsPerUnit, List<NotificationIndicator> indicators, int index)
    {
        var position = Vector2.Clamp(targetPosition, indicatorArea.Min, indicatorArea.Max);
        position = MoveOutOfOfferArea(position, pixelsPerUnit);
        position = MoveBesideOtherIndicators(position, indicatorArea, pixelsPerUnit, indicators, index);
        Object.Position = new(position, 0);
        PointArrow(direction: targetPosition - position);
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
        // the offers lie between the lower left corner of the screen and this point
        var upperRightCorner = (offerArea + new Vector2(EdgeDistance)) * pixelsPerUnit;
        var distanceToRightEdge = upperRightCorner.X - position.X;
        var distanceToUpperEdge = upperRightCorner.Y - position.Y;
        var isInsideOffers = distanceToRightEdge > 0 && distanceToUpperEdge > 0;
        if (!isInsideOffers)
            return position;

        return distanceToRightEdge < distanceToUpperEdge
            ? position with { X = upperRightCorner.X }
            : position with { Y = upperRightCorner.Y };
    }

    /// <summary>Moves a position along the edge of the screen, towards the middle of this edge, until the indicator covers no other one.</summary>
    Vector2 MoveBesideOtherIndicators(Vector2 position, Box2 indicatorArea, float pixelsPerUnit, List<NotificationIndicator> indicators, int index)
    {
        var step = GetDirectionToMiddleOfEdge(position, indicatorArea) * IndicatorDistance * pixelsPerUnit;
        while (CoversOtherIndicator(position, pixelsPerUnit, indicators, index))
            position += step;
        return position;
    }

    /// <summary>Returns the direction from a position at an edge of the screen to the middle of this edge.</summary>
    Vector2 GetDirectionToMiddleOfEdge(Vector2 position, Box2 indicatorArea)
    {
        var middle = World.Ui.ScreenSizeInPixels / 2;
        var isAtLeftOrRightEdge = position.X <= indicatorArea.Min.X || position.X >= indicatorArea.Max.X;
        if (isAtLeftOrRightEdge)
            return position.Y < middle.Y ? Vector2.UnitY : -Vector2.UnitY;

        return position.X < middle.X ? Vector2.UnitX : -Vector2.UnitX;
    }

    /// <summary>Returns whether an indicator at this position would cover one of those before the given index.</summary>
    static bool CoversOtherIndicator(Vector2 position, float pixelsPerUnit, List<NotificationIndicator> indicators, int index)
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

    /// <summary>Moves the badge to its place above the building. Returns whether the whole badge is visible there.</summary>
    /// <param name="innerArea">The part of the visible area that isn't near its edges.</param>
    bool PlaceBadgeAtBuilding(Vector2 targetPosition, bool isBehindCamera, Box2 visibleArea, Box2 innerArea)
    {
        var isFarFromEdges = !isBehindCamera && innerArea.Contains(targetPosition);

        // the top bar can cover the badge's normal position
        PlaceBadge(isBelowOtherSigns: isFarFromEdges && WouldTopBarCoverBadge(topBarEdge: visibleArea.Max.Y));
        if (isBehindCamera || IsBadgeHiddenByTopBar)
            return false;

        // near the edges, a part of the badge can be outside the visible area
        return isFarFromEdges || IsBadgeInside(visibleArea, targetPosition);
    }

    /// <summary>True if the badge's sign is hidden because the top bar would cover it. Its scale is then 0.</summary>
    bool IsBadgeHiddenByTopBar => badge.NullIfDestroyed() is { WorldScale.X: 0 };

    /// <summary>Returns whether the top bar would cover a part of the badge if it hung at its normal position.</summary>
    /// <param name="topBarEdge">Height of the top bar's lower edge on the screen, in pixels.</param>
    bool WouldTopBarCoverBadge(float topBarEdge)
    {
        if (badge.NullIfDestroyed() is not { } sign)
            return false;

        var top = sign.Parent!.Position.Y + (badgePosition.Y + sign.Rect!.Size.Y) * sign.WorldScale.Y;
        return top > topBarEdge;
    }

    /// <summary>Returns whether the whole badge lies inside an area. For an object without a badge, checks its own position.</summary>
    bool IsBadgeInside(Box2 area, Vector2 targetPosition)
    {
        var bounds = badge.NullIfDestroyed()?.Rect!.WorldBounds ?? new(targetPosition, targetPosition);
        return bounds.Intersect(area) == bounds;
    }

    /// <summary>Moves the badge to its normal position, or below the other signs of its building.</summary>
    void PlaceBadge(bool isBelowOtherSigns)
    {
        if (badge.NullIfDestroyed()?.Rect is { } sign)
            sign.AnchoredPosition = isBelowOtherSigns ? badgePosition with { Y = -sign.Size.Y } : badgePosition;
    }
}
