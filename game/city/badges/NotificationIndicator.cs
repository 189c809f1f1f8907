namespace Vantor;

/// <summary>Arrow at the edge of the screen that points to a badge outside it and shows the badge's picture.</summary>
public class NotificationIndicator : Component
{
    const float Size = 60;

    /// <summary>Space that the top bar and the buttons along the edges cover, in UI units.</summary>
    static readonly Insets barMargins = new(Left: 100, Top: 80, Right: 108, Bottom: 108);

    /// <summary>Space that the offers cover in the lower left corner, in UI units.</summary>
    static readonly Vector2 offerArea = new(164, 240);

    SceneObject arrow = null!;
    Image picture = null!;
    Text text = null!;
    SceneObject? sign;
    Vector2 signPosition;
    float height;
    Action? onClick;

    public Button PictureButton { get; private set; } = null!;

    public SceneObject Target { get; private set; } = null!;

    public NotificationIndicatorType Type { get; private set; }

    public static NotificationIndicator Build(SceneObject parent)
    {
        var home = parent.Child("arrow to a call").PinAt(new(0.5f), new(Size));
        // a layer of its own, because the arrow moves whenever the camera does
        home.Add<TextureLayer>();
        var turning = home.Child("arrow").PinAt(new(0.5f), new(Size));
        var tip = turning.Child("tip").PinAt(new(1, 0.5f), new(18), new(4, 0));
        tip.LocalAngles = new(0, 0, 45);
        tip.AddBackground(new BoxStyle { Fill = Theme.Green, Radius = 3 });
        var disc = home.Child("disc").PinAt(new(0.5f), new(Size - 8));
        disc.Add<BoxGraphic>(static shape => shape.Style =
            new() { Fill = Colour.White, Radius = Size / 2, Border = 4, BorderColour = Theme.Green, Shadow = 7 });
        var indicator = home.Add<NotificationIndicator>(one =>
        {
            one.arrow = turning;
            one.picture = disc.Picture(null, 36);
            one.picture.Object.PinAt(new(0.5f), new(36));
            one.text = disc.Text("", Theme.Label with { Size = 20, Align = TextAlign.Centre });
            one.text.Object.FillParent();
        });
        indicator.PictureButton = disc.Add<Button>(button => button.Clicked.Add(() => indicator.onClick?.Invoke())).ScaleWhenTouched();
        home.SetActive(false);
        return indicator;
    }

    public void Fill(TriggerNotificationIndicator call)
    {
        (Target, Type, sign, signPosition, height) = (call.target, call.notificationType, call.sign, call.signPlace, call.height);
        picture.Picture = call.picture.Length > 0 ? Icons.Portrait(call.picture) : null;
        text.Content = call.text;
        onClick = call.onClickCallback;
    }

    public void Hide()
    {
        PositionSign(isLow: false);
        Show(false);
    }

    /// <summary>Shows either the badge at its building or the arrow to it.</summary>
    void Show(bool isOutside)
    {
        Object.SetActive(isOutside);
        sign.OrNull()?.SetActive(!isOutside);
    }

    /// <summary>Places the arrow at the edge of the screen in the direction of its target, beside the arrows that are already placed.</summary>
    public void Place(List<NotificationIndicator> all, int index)
    {
        var (point, screen) = (FloatingSigns.GetScreenPosition(Target, height), World.Ui.ScreenSize);
        var scale = Object.Parent!.Rect!.WorldBounds.Height / Object.Parent.Rect.Size.Y;
        var free = new Box2(new(barMargins.Left * scale, barMargins.Bottom * scale), screen - new Vector2(barMargins.Right, barMargins.Top) * scale);
        // leaves room for the tip of the arrow
        var room = free.Grow(-(Size / 2 + 12) * scale);
        var isInView = point.Z > 0 && room.Contains(new(point.X, point.Y));
        // if the top bar leaves no room above a building, its badge hangs below the other signs of the building
        PositionSign(isInView && sign.OrNull() is { } own && own.Parent!.Position.Y + (signPosition.Y + own.Rect!.Size.Y) * own.WorldScale.Y > free.Max.Y);
        var seen = sign.OrNull()?.Rect!.WorldBounds ?? new(new(point.X, point.Y), new(point.X, point.Y));
        // signs under the top bar are hidden by a scale of 0
        Show(sign.OrNull() is { WorldScale.X: 0 } || !isInView && (point.Z <= 0 || seen.Intersect(free) != seen));
        if (!Object.ActiveSelf)
            return;
        var place = Vector2.Clamp(new(point.X, point.Y), room.Min, room.Max);
        var corner = (offerArea + new Vector2(Size / 2 + 12)) * scale;
        if (place.X < corner.X && place.Y < corner.Y)
            place = corner.X - place.X < corner.Y - place.Y ? place with { X = corner.X } : place with { Y = corner.Y };
        // an arrow that would cover another one is moved towards the middle of the edge
        var isAtSide = place.X <= room.Min.X || place.X >= room.Max.X;
        var step = (isAtSide ? Vector2.UnitY * (place.Y < screen.Y / 2 ? 1 : -1) : Vector2.UnitX * (place.X < screen.X / 2 ? 1 : -1)) * (Size + 8) * scale;
        for (var before = 0; before < index; before++)
            if (all[before].Object is { ActiveSelf: true, Position: var other } && Vector2.Distance(new(other.X, other.Y), place) < Size * scale)
                // the new place may overlap an arrow that was already checked
                (place, before) = (place + step, -1);
        Object.Position = new(place, 0);
        var way = new Vector2(point.X, point.Y) - place;
        arrow.LocalAngles = new(0, 0, MathF.Atan2(way.Y, way.X) * 180 / MathF.PI);
    }

    void PositionSign(bool isLow)
    {
        if (sign.OrNull()?.Rect is { } own)
            own.AnchoredPosition = isLow ? signPosition with { Y = -own.Size.Y } : signPosition;
    }
}
