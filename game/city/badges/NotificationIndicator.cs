namespace Vantor;

/// <summary>Arrow at the edge of the screen. It points to a badge outside the screen and shows the badge's picture.</summary>
public class NotificationIndicator : Component
{
    const float IndicatorSize = 60;

    /// <summary>Space that the top bar and the buttons along the edges cover, in UI units.</summary>
    static readonly Insets barMargins = new(Left: 100, Top: 80, Right: 108, Bottom: 108);

    /// <summary>Space that the offers cover in the lower left corner, in UI units.</summary>
    static readonly Vector2 offerArea = new(164, 240);

    SceneObject arrow = null!;
    Image picture = null!;
    Text text = null!;
    SceneObject? badgeSign;
    Vector2 signPosition;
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
        var turning = root.AddChild("arrow").PinAt(Anchor.Centre, size: new(IndicatorSize));
        var tip = turning.AddChild("tip").PinAt(Anchor.Right, size: new(18), offset: new(4, 0));
        tip.LocalEulerAngles = new(0, 0, 45);
        tip.AddBackground(new BoxStyle { FillColour = Theme.Green, CornerRadius = 3 });
        var disc = root.AddChild("disc").PinAt(Anchor.Centre, size: new(IndicatorSize - 8));
        disc.Add<BoxGraphic>(static shape => shape.Style =
            new() { FillColour = Colour.White, CornerRadius = IndicatorSize / 2, BorderWidth = 4, BorderColour = Theme.Green, ShadowWidth = 7 });
        var indicator = root.Add<NotificationIndicator>(one =>
        {
            one.arrow = turning;
            one.picture = disc.AddEmptyPicture(36);
            one.picture.PinAt(Anchor.Centre, size: new(36));
            one.text = disc.AddEmptyText(Theme.Label with { FontSize = 20, Align = TextAlign.Centre });
            one.text.FillParent();
        });
        indicator.PictureButton = disc.Add<Button>(button => button.Clicked.Add(() => indicator.onClick?.Invoke())).ScaleWhenTouched();
        root.SetActive(false);
        return indicator;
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

    public void Hide()
    {
        PlaceBadgeSign(isLow: false);
        Show(false);
    }

    /// <summary>Shows the arrow if the badge is outside the screen. Otherwise shows the badge at its building.</summary>
    void Show(bool isOutside)
    {
        Object.SetActive(isOutside);
        badgeSign.NullIfDestroyed()?.SetActive(!isOutside);
    }

    /// <summary>
    /// Places the arrow at the edge of the screen in the direction of the object to which it points, beside the arrows that are already placed.
    /// </summary>
    public void PlaceOnScreen(List<NotificationIndicator> indicators, int index)
    {
        var point = FloatingSignCanvas.GetScreenPosition(Target, height);
        var screen = World.Ui.ScreenSizeInPixels;
        var scale = Object.Parent!.Rect!.WorldBounds.Height / Object.Parent.Rect.Size.Y;
        var visibleArea = new Box2(new(barMargins.Left * scale, barMargins.Bottom * scale), screen - new Vector2(barMargins.Right, barMargins.Top) * scale);

        // leaves room for the tip of the arrow
        var allowedArea = visibleArea.Grow(-(IndicatorSize / 2 + 12) * scale);
        var isInView = point.Z > 0 && allowedArea.Contains(new(point.X, point.Y));

        // if the top bar leaves no room above a building, its badge hangs below the other signs of the building
        PlaceBadgeSign(isInView && badgeSign.NullIfDestroyed() is { } own
            && own.Parent!.Position.Y + (signPosition.Y + own.Rect!.Size.Y) * own.WorldScale.Y > visibleArea.Max.Y);
        var signBounds = badgeSign.NullIfDestroyed()?.Rect!.WorldBounds ?? new(new(point.X, point.Y), new(point.X, point.Y));

        // shows the arrow if the badge's sign is off the screen, or hidden because the top bar would cover it (its scale is then 0)
        Show(badgeSign.NullIfDestroyed() is { WorldScale.X: 0 } || !isInView && (point.Z <= 0 || signBounds.Intersect(visibleArea) != signBounds));
        if (!Object.IsActiveSelf)
            return;

        var position = Vector2.Clamp(new(point.X, point.Y), allowedArea.Min, allowedArea.Max);
        var corner = (offerArea + new Vector2(IndicatorSize / 2 + 12)) * scale;
        if (position.X < corner.X && position.Y < corner.Y)
            position = corner.X - position.X < corner.Y - position.Y ? position with { X = corner.X } : position with { Y = corner.Y };

        // an arrow that would cover another one is moved towards the middle of the edge
        var isAtSide = position.X <= allowedArea.Min.X || position.X >= allowedArea.Max.X;
        var shift = (isAtSide ? Vector2.UnitY * (position.Y < screen.Y / 2 ? 1 : -1) : Vector2.UnitX * (position.X < screen.X / 2 ? 1 : -1))
            * (IndicatorSize + 8) * scale;
        for (var previous = 0; previous < index; previous++)
            if (indicators[previous].Object is { IsActiveSelf: true, Position: var other }
                && Vector2.Distance(new(other.X, other.Y), position) < IndicatorSize * scale)
                // starts again with the first arrow, because the new position may overlap one that was already checked
            {
                position = position + shift;
                previous = -1;
            }

        Object.Position = new(position, 0);
        var direction = new Vector2(point.X, point.Y) - position;
        arrow.LocalEulerAngles = new(0, 0, MathF.Atan2(direction.Y, direction.X) * 180 / MathF.PI);
    }

    void PlaceBadgeSign(bool isLow)
    {
        if (badgeSign.NullIfDestroyed()?.Rect is { } own)
            own.AnchoredPosition = isLow ? signPosition with { Y = -own.Size.Y } : signPosition;
    }
}
