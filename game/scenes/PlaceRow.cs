namespace Vantor.UI;

/// <summary>A row of places in a room, such as machines, under a page that scrolls. The camera moves along the row just as far as the page
/// is scrolled, so that each slot stays over its place.</summary>
public sealed class PlaceRow : Component
{
    readonly List<SceneObject> places = [];
    (int Slots, Box2 Seen, Vector3 Eye, float FieldOfView) arrangedFor;

    // units of the layout: to the first slot's middle, and for each metre of the row
    float first, perMetre = 1;

    public ScrollView scroll = null!;

    /// <summary>Looks at the row from its front, towards -z; it may look down.</summary>
    public VirtualCamera camera = null!;

    /// <summary>Where the first place is. The others follow to the right.</summary>
    public SceneObject start = null!;

    /// <summary>Metres from one place to the next.</summary>
    public float spacing = 2;

    /// <summary>How high over its place the middle of a slot is seen.</summary>
    public float height = 1;

    /// <summary>Takes the slots in the order of their places. Hidden ones have none.</summary>
    public SceneObject Slots => scroll.Content.Object;

    /// <summary>Lays a row over the free part of a page.</summary>
    /// <param name="start">Where the first place is in the room.</param>
    public static PlaceRow Build(SceneObject parent, SceneObject start, VirtualCamera camera, float spacing, float height)
    {
        var view = parent.Child("places").Filling();
        view.Add<Shape>(static touched => touched.Style = BoxStyle.Plain with { Fill = Colour.Clear });
        var slots = view.Child("slots");
        slots.Add<Layer>();
        var scroll = view.Add<ScrollView>(one =>
        {
            one.Content = slots.Rect!;
            one.Horizontal = true;
            one.Vertical = false;
        });
        return view.Add<PlaceRow>(row =>
        {
            row.scroll = scroll;
            row.camera = camera;
            row.start = start;
            row.spacing = spacing;
            row.height = height;
        });
    }

    /// <summary>The place in the room below the slot of this number, counted from 0.</summary>
    public SceneObject PlaceAt(int index)
    {
        while (places.Count <= index)
            places.Add(new SceneObject($"place {places.Count}", start) { LocalPosition = new(places.Count * spacing, 0, 0) });
        return places[index];
    }

    /// <summary>Brings a place into view.</summary>
    public void Show(int index)
    {
        Arrange();
        scroll.Position = new(scroll.Position.X + (first + index * spacing * perMetre - scroll.Offset.X - scroll.Rect.Size.X / 2) / MathF.Max(1, scroll.Content.Size.X - scroll.Rect.Size.X), 1);
    }

    protected override void OnCreated() => scroll.Moved.Add(MoveCamera);

    protected override void OnDestroyed() => places.ForEach(static place => place.Destroy());

    protected override void OnLateStep()
    {
        var eye = camera.Object.Position;
        if (arrangedFor != (CountSlots(), scroll.Rect.World, eye with { X = 0 }, camera.FieldOfView))
            Arrange();
    }

    int CountSlots()
    {
        var (slots, count) = (Slots.Children, 0);
        for (var index = 0; index < slots.Count; index++)
            count += slots[index].ActiveSelf ? 1 : 0;
        return count;
    }

    void Arrange()
    {
        var (count, seen, eye, screen) = (CountSlots(), scroll.Rect.World, camera.Object.Position, World.Ui.ScreenSize);
        arrangedFor = (count, seen, eye with { X = 0 }, camera.FieldOfView);
        var scale = Object.WorldScale.X;
        var view = new View(eye, camera.Object.Forward, camera.FieldOfView);
        var way = start.Position + Vector3.UnitY * height - eye;
        // metres from the middle of the picture to its upper edge, as far away as the row is
        var half = MathF.Tan(view.FieldOfView * MathF.PI / 360) * Vector3.Dot(way, view.Direction);
        perMetre = screen.Y / 2 / half / scale;
        var step = spacing * perMetre;
        var width = MathF.Max(seen.Width / scale, count * step);
        scroll.Content.SizeDelta = new(width, 0);
        first = (width - (count - 1) * step) / 2;

        var pixel = screen.Y / 2 * (1 + Vector3.Dot(way, view.Up) / half);
        var at = new Vector2(first, (pixel - seen.Max.Y) / scale);
        foreach (var slot in Slots.Children)
            if (slot.ActiveSelf)
            {
                slot.Rect!.At(new(0, 1), slot.Rect.Size, at);
                slot.Rect.Pivot = new(0.5f);
                at.X += step;
            }
        MoveCamera();
    }

    void MoveCamera()
    {
        var seenMiddle = (World.Ui.ScreenSize.X / 2 - scroll.Rect.World.Min.X) / Object.WorldScale.X;
        camera.Object.Position = camera.Object.Position with { X = start.Position.X + (seenMiddle + scroll.Offset.X - first) / perMetre };
    }
}
