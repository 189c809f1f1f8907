namespace Vantor.UI;

/// <summary>
/// A scrolling row of slots in front of a 3D room. Each slot belongs to a place in the room,
/// such as a machine. The camera moves with the row, so that each slot stays above its place.
/// </summary>
public sealed class RoomSlotRow : Component
{
    readonly List<SceneObject> slotAnchors = [];
    (int Slots, int InFront, Box2 Seen, Vector3 Eye, float FieldOfView) arrangedState;

    // the position of the middle of the first slot, in units of the user interface
    float firstSlotCentre;

    // the size of one metre of the 3D room on the screen, in units of the user interface
    float unitsPerMetre = 1;

    public ScrollView scroll = null!;

    /// <summary>The camera that shows the 3D room. It looks towards -z, but may be turned down and slightly to one side.</summary>
    public VirtualCamera camera = null!;

    /// <summary>The object that marks the place of the first slot in the 3D room. The places of the other slots follow to the right.</summary>
    public SceneObject firstSlotAnchor = null!;

    /// <summary>The distance between two neighbouring places in the room, in metres.</summary>
    public float metresBetweenSlots = 2;

    /// <summary>The middle of each slot appears this many metres above the slot's place in the 3D room.</summary>
    public float slotMetresAboveAnchor = 1;

    /// <summary>How many places stand in the front row. The others stand behind them.</summary>
    public int frontRowSlotCount = int.MaxValue;

    /// <summary>The distance between the front row of slots and the row behind it, in metres.</summary>
    public float backRowDistance;

    /// <summary>The parent of the slots, which are in the order of their places. Hidden slots don't take up a place.</summary>
    public SceneObject SlotsParent => scroll.Content.Object;

    /// <summary>Creates a row of slots that fills the free part of a page.</summary>
    /// <param name="firstSlotAnchor">The object in the 3D room above which the first slot appears.</param>
    public static RoomSlotRow Build(SceneObject parent, SceneObject firstSlotAnchor,
        VirtualCamera camera, float metresBetweenSlots, float slotMetresAboveAnchor)
    {
        var view = parent.AddChild("places").FillParent();
        view.Add<BoxGraphic>(static touched => touched.Style = BoxStyle.Plain with { FillColour = Colour.Transparent });
        var slots = view.AddChild("slots");
        slots.Add<CachedUiLayer>();
        var scroll = view.Add<ScrollView>(scrollView =>
        {
            scrollView.Content = slots.Rect!;
            scrollView.ScrollsHorizontally = true;
            scrollView.ScrollsVertically = false;
        });
        return view.Add<RoomSlotRow>(row =>
        {
            row.scroll = scroll;
            row.camera = camera;
            row.firstSlotAnchor = firstSlotAnchor;
            row.metresBetweenSlots = metresBetweenSlots;
            row.slotMetresAboveAnchor = slotMetresAboveAnchor;
        });
    }

    /// <summary>Removes all slots, so that new ones can be added.</summary>
    public void RemoveSlots()
    {
        foreach (var slot in SlotsParent.Children.ToArray())
            slot.Destroy();
        arrangedState = default;
    }

    /// <summary>Returns the object that marks the place of a slot in the 3D room. The first slot has the index 0.</summary>
    public SceneObject GetSlotAnchor(int index)
    {
        while (slotAnchors.Count <= index)
            slotAnchors.Add(
                new SceneObject($"place {slotAnchors.Count}", firstSlotAnchor) { LocalPosition = new(slotAnchors.Count * metresBetweenSlots, 0, 0) });
        return slotAnchors[index];
    }

    /// <summary>Scrolls until a slot is in the middle, or as close to it as the end of the row allows.</summary>
    public void ScrollToSlot(int index, float seconds = 0)
    {
        ArrangeSlots();
        var startOffset = scroll.ScrollOffset.X;
        this.TweenValue(static () => 0f, 1, progress => scroll.ScrollOffset = new(float.Lerp(startOffset, GetScrollOffset(index), progress), 0), seconds);
    }

    float GetScrollOffset(int index) =>
        Math.Clamp(firstSlotCentre + index * metresBetweenSlots * unitsPerMetre - scroll.Rect.Size.X / 2, 0,
            MathF.Max(0, scroll.Content.Size.X - scroll.Rect.Size.X));

    protected override void OnCreated() => scroll.Scrolled.Add(MoveCamera);

    protected override void OnDestroyed() => slotAnchors.ForEach(static place => place.Destroy());

    protected override void OnLateStep()
    {
        var eye = camera.Object.Position;
        if (arrangedState != (CountSlots(), frontRowSlotCount, scroll.Rect.WorldBounds, eye with { X = 0 }, camera.VerticalFieldOfViewDegrees))
            ArrangeSlots();
    }

    int CountSlots()
    {
        var slots = SlotsParent.Children;
        var count = 0;
        for (var index = 0; index < slots.Count; index++)
            count += slots[index].IsActiveSelf ? 1 : 0;
        return count;
    }

    void ArrangeSlots()
    {
        var count = CountSlots();
        var visibleBounds = scroll.Rect.WorldBounds;
        var scale = Object.WorldScale.X;
        var view = GetView();
        arrangedState = (count, frontRowSlotCount, visibleBounds, view.Position with { X = 0 }, camera.VerticalFieldOfViewDegrees);
        var distance = Vector3.Dot(GetVectorToRow(view), view.Direction);
        unitsPerMetre = GetPixelsPerMetre(view) * view.Right.X / distance / scale;
        var slotDistance = metresBetweenSlots * unitsPerMetre;

        // if the camera is turned to one side, the slots on the nearer side appear farther apart, so the scrollable content must be wider
        var reach = MathF.Max(0, visibleBounds.Width / scale - slotDistance) / 2;
        var nearer = reach / unitsPerMetre * view.Direction.X / distance;
        var spread = reach * nearer / (1 - MathF.Abs(nearer));
        var width = MathF.Max(visibleBounds.Width / scale, count * slotDistance + MathF.Abs(spread));
        scroll.Content.SizeDelta = new(width, 0);
        firstSlotCentre = (width - (count - 1) * slotDistance + spread) / 2;
        foreach (var slot in SlotsParent.Children)
            if (slot.IsActiveSelf)
            {
                slot.Rect!.PlaceAtAnchor(new(0, 1), slot.Rect.Size);
                slot.Rect.Pivot = new(0.5f);
            }

        MoveCamera();
    }

    CameraView GetView() => camera.GetView(World.Ui.ScreenSizeInPixels.X / World.Ui.ScreenSizeInPixels.Y);

    /// <summary>Returns how many pixels a metre takes up at a distance of one metre from the camera.</summary>
    float GetPixelsPerMetre(in CameraView view) => World.Ui.ScreenSizeInPixels.Y / 2 / MathF.Tan(view.VerticalFieldOfViewDegrees * MathF.PI / 360);

    /// <summary>
    /// Returns the vector from the camera to a point on the row of slots. This point appears halfway between the left and right edges of the screen.
    /// </summary>
    Vector3 GetVectorToRow(in CameraView view)
    {
        var toRow = firstSlotAnchor.Position + Vector3.UnitY * slotMetresAboveAnchor - view.Position;
        return toRow with { X = -toRow.Z * view.Right.Z / view.Right.X };
    }

    void MoveCamera()
    {
        var view = GetView();
        var visibleBounds = scroll.Rect.WorldBounds;
        var scale = Object.WorldScale.X;
        var screen = World.Ui.ScreenSizeInPixels;
        var toRow = GetVectorToRow(view);
        var focus = GetPixelsPerMetre(view);
        var middle = (screen.X / 2 - visibleBounds.Min.X) / scale + scroll.ScrollOffset.X;
        var metres = (middle - firstSlotCentre) / unitsPerMetre;
        camera.Object.Position = view.Position with { X = firstSlotAnchor.Position.X + metres - toRow.X };

        var slots = SlotsParent.Children;
        var number = 0;
        for (var index = 0; index < slots.Count; index++)
            if (slots[index].IsActiveSelf)
            {
                var place = toRow + new Vector3(number * metresBetweenSlots - metres, 0, number < frontRowSlotCount ? 0 : -backRowDistance);
                var toPixels = focus / Vector3.Dot(place, view.Direction);
                slots[index].Rect!.AnchoredPosition = new(middle + Vector3.Dot(place, view.Right) * toPixels / scale,
                    (screen.Y / 2 + Vector3.Dot(place, view.Up) * toPixels - visibleBounds.Max.Y) / scale);
                number++;
            }
    }
}
