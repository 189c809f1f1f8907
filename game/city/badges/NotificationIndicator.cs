namespace Vantor;

/// <summary>An arrow at the edge of the picture, with the portrait of what waits where it leads.</summary>
public class NotificationIndicator : Component
{
    /// <summary>What hangs under the top bar or the buttons at the sides is as good as outside.</summary>
    const float Bars = 90;

    const float Size = 60, TOLERANCE_THRESHOLD = 10;

    /// <summary>What the top bar and the buttons along the edges take, in units of the layout.</summary>
    static readonly Vector2 fromLowerLeft = new(150, 150), fromUpperRight = new(150, 140);

    SceneObject arrow = null!;
    Image picture = null!;
    Action? onClick;

    public SceneObject Target { get; private set; } = null!;

    public NotificationIndicatorType Type { get; private set; }

    public static NotificationIndicator Build(SceneObject parent)
    {
        var home = parent.Child("arrow to a call").Pinned(new(0.5f), new(Size));
        var turning = home.Child("arrow").Pinned(new(0.5f), new(Size));
        var tip = turning.Child("tip").Pinned(new(1, 0.5f), new(18), new(4, 0));
        tip.LocalAngles = new(0, 0, 45);
        tip.Painted(new BoxStyle { Fill = Theme.Green, Radius = 3 });
        var disc = home.Child("disc").Pinned(new(0.5f), new(Size - 8));
        disc.Add<Shape>(static shape => shape.Style = new() { Fill = Colour.White, Radius = Size / 2, Border = 4, BorderColour = Theme.Green, Shadow = 7 });
        var image = disc.Picture(null, 36);
        image.Object.Pinned(new(0.5f), new(36));
        var indicator = home.Add<NotificationIndicator>(one => (one.arrow, one.picture) = (turning, image));
        disc.Add<Button>(button => button.Clicked.Add(() => indicator.onClick?.Invoke())).Springy();
        home.SetActive(false);
        return indicator;
    }

    public void Fill(TriggerNotificationIndicator call)
    {
        (Target, Type) = (call.target, call.notificationType);
        picture.Picture = Icons.Portrait(call.picture);
        onClick = () => Send(new TriggerCameraFocusPosition(Target));
    }

    public void Hide() => Object.SetActive(false);

    /// <summary>Stands at the edge towards its target, beside those that are placed already.</summary>
    public void Place(List<NotificationIndicator> all, int index)
    {
        var (point, screen) = (World.Cameras.ToScreen(Target.Position), World.Ui.ScreenSize);
        var scale = Object.Parent!.Rect!.World.Height / Object.Parent.Rect.Size.Y;
        var bars = Bars * scale;
        var isOutside = point.Z <= 0 || point.X <= bars || point.Y <= -TOLERANCE_THRESHOLD || point.X >= screen.X - bars || point.Y >= screen.Y - bars;
        Object.SetActive(isOutside);
        if (!isOutside)
            return;
        var (least, most) = (fromLowerLeft * scale, screen - fromUpperRight * scale);
        var place = Vector2.Clamp(new(point.X, point.Y), least, most);
        // two arrows at one place stand side by side, towards the middle of the edge
        var isAtSide = place.X <= least.X || place.X >= most.X;
        var step = (isAtSide ? Vector2.UnitY * (place.Y < screen.Y / 2 ? 1 : -1) : Vector2.UnitX * (place.X < screen.X / 2 ? 1 : -1)) * (Size + 8) * scale;
        for (var before = 0; before < index; before++)
            if (all[before].Object is { ActiveSelf: true, Position: var other } && Vector2.Distance(new(other.X, other.Y), place) < Size * scale)
                place += step;
        Object.Position = new(place, 0);
        var way = new Vector2(point.X, point.Y) - place;
        arrow.LocalAngles = new(0, 0, MathF.Atan2(way.Y, way.X) * 180 / MathF.PI);
    }
}
