namespace Vantor.UI;

/// <summary>
/// A scrolling row of slots in front of a 3D room. Each slot belongs to a place in the room,
/// such as a machine. The camera moves with the row, so that each slot stays above its place.
/// </summary>
public sealed class RoomSlotRow : Component
{
    readonly List<SceneObject> slotAnchors = [];

    /// <summary>The result of <see cref="GetArrangementState"/> when the slots were arranged last.</summary>
    (int SlotCount, int FrontRowSlotCount, Box2 VisibleBounds, Vector3 CameraPosition, float FieldOfView) arrangedState;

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

    /// <summary>The size of one unit of the user interface.</summary>
    float PixelsPerUnit => Object.WorldScale.X;

    /// <summary>Creates a row of slots that fills the free part of a page.</summary>
    /// <param name="firstSlotAnchor">The object in the 3D room above which the first slot appears.</param>
    public static RoomSlotRow Build(SceneObject parent, SceneObject firstSlotAnchor,
        VirtualCamera camera, float metresBetweenSlots, float slotMetresAboveAnchor)
    {
        var view = parent.AddChild("places").FillParent();
        // an invisible background, so that the player can drag the row anywhere
        view.Add<BoxGraphic>(static background => background.Style = BoxStyle.Plain with { FillColour = Colour.Transparent });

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
        {
            var number = slotAnchors.Count;
            slotAnchors.Add(new SceneObject($"place {number}", firstSlotAnchor) { LocalPosition = new(number * metresBetweenSlots, 0, 0) });
        }

        return slotAnchors[index];
    }

    /// <summary>Scrolls until a slot is in the middle, or as close to it as the end of the row allows.</summary>
    /// <param name="seconds">The duration of the animation. 0 scrolls at once.</param>
    public void ScrollToSlot(int index, float seconds = 0)
    {
        ArrangeSlots();
        var startOffset = scroll.ScrollOffset.X;
        this.TweenValue(static () => 0f, 1, SetProgress, seconds);

        // calculates the target in each frame, because the size of the row can change while it scrolls
        void SetProgress(float progress) => scroll.ScrollOffset = new(float.Lerp(startOffset, GetScrollOffset(index), progress), 0);
    }

    /// <summary>Returns how far the row must be scrolled to show a slot in the middle, or as close to it as the end of the row allows.</summary>
    float GetScrollOffset(int index)
    {
        var slotCentre = firstSlotCentre + index * metresBetweenSlots * unitsPerMetre;
        var maxOffset = MathF.Max(0, scroll.Content.Size.X - scroll.Rect.Size.X);
        return Math.Clamp(slotCentre - scroll.Rect.Size.X / 2, 0, maxOffset);
    }

    protected override void OnCreated() => scroll.Scrolled.Add(MoveCamera);

    protected override void OnDestroyed() => slotAnchors.ForEach(static place => place.Destroy());

    protected override void OnLateStep()
    {
        if (arrangedState != GetArrangementState())
            ArrangeSlots();
    }

    /// <summary>Returns all values that influence the positions of the slots, except how far the row is scrolled.</summary>
    (int SlotCount, int FrontRowSlotCount, Box2 VisibleBounds, Vector3 CameraPosition, float FieldOfView) GetArrangementState()
    {
        // scrolling only changes the camera's X coordinate
        var cameraPosition = camera.Object.Position with { X = 0 };
        return (CountSlots(), frontRowSlotCount, scroll.Rect.WorldBounds, cameraPosition, camera.VerticalFieldOfViewDegrees);
    }

    /// <summary>Returns the number of visible slots.</summary>
    int CountSlots()
    {
        var slots = SlotsParent.Children;
        var count = 0;
        for (var index = 0; index < slots.Count; index++)
            if (slots[index].IsActiveSelf)
                count++;
        return count;
    }

    /// <summary>Calculates the width of the scrollable row, and places all slots.</summary>
    void ArrangeSlots()
    {
        arrangedState = GetArrangementState();

        // the distance between two slots on the screen, which depends on how far away their places are
        var view = GetView();
        var distance = Vector3.Dot(GetVectorToRow(view), view.Direction);
        unitsPerMetre = GetPixelsPerMetre(view) * view.Right.X / distance / PixelsPerUnit;
        var slotDistance = metresBetweenSlots * unitsPerMetre;

        // the row is at least as wide as its visible part, and the slots are in its middle
        var count = CountSlots();
        var visibleWidth = scroll.Rect.WorldBounds.Width / PixelsPerUnit;
        var extraWidth = GetExtraWidth(view, distance, visibleWidth, slotDistance);
        var width = MathF.Max(visibleWidth, count * slotDistance + MathF.Abs(extraWidth));
        scroll.Content.SizeDelta = new(width, 0);
        firstSlotCentre = (width - (count - 1) * slotDistance + extraWidth) / 2;

        foreach (var slot in SlotsParent.Children)
            if (slot.IsActiveSelf)
            {
                slot.Rect!.PlaceAtAnchor(new(0, 1), slot.Rect.Size);
                slot.Rect.Pivot = new(0.5f);
            }

        MoveCamera();
    }

    /// <summary>
    /// Returns how much wider the scrollable row must be if the camera is turned to one side, because the slots on the nearer side then appear farther apart.
    /// The result is negative if the right side is nearer, and 0 if the camera looks straight ahead.
    /// </summary>
    float GetExtraWidth(in CameraView view, float distance, float visibleWidth, float slotDistance)
    {
        // from the middle of the screen to the middle of the outermost slot
        var reach = MathF.Max(0, visibleWidth - slotDistance) / 2;
        // how much nearer than the middle of the row that slot is, as a fraction of the distance
        var nearerFraction = reach / unitsPerMetre * view.Direction.X / distance;
        return reach * nearerFraction / (1 - MathF.Abs(nearerFraction));
    }

    CameraView GetView() => camera.GetView(World.Ui.ScreenSizeInPixels.X / World.Ui.ScreenSizeInPixels.Y);

    /// <summary>Returns how many pixels a metre takes up at a distance of one metre from the camera.</summary>
    float GetPixelsPerMetre(in CameraView view) => World.Ui.ScreenSizeInPixels.Y / 2 / MathF.Tan(view.VerticalFieldOfViewDegrees * MathF.PI / 360);

    /// <summary>
    /// Returns the vector from the camera to a point on the row of slots. This point appears halfway between the left and right edges of the screen.
    /// </summary>
    Vector3 GetVectorToRow(in CameraView view)
    {
        var toFirstSlot = firstSlotAnchor.Position + Vector3.UnitY * slotMetresAboveAnchor - view.Position;
        return toFirstSlot with { X = -toFirstSlot.Z * view.Right.Z / view.Right.X };
    }

    /// <summary>Moves the camera to the part of the room to which the row is scrolled, and then the slots to their places in this view.</summary>
    void MoveCamera()
    {
        var view = GetView();
        var toRow = GetVectorToRow(view);

        // the point of the scrollable row that is in the middle of the screen
        var distanceToMiddle = (World.Ui.ScreenSizeInPixels.X / 2 - scroll.Rect.WorldBounds.Min.X) / PixelsPerUnit;
        var middle = distanceToMiddle + scroll.ScrollOffset.X;
        var metresFromFirstSlot = (middle - firstSlotCentre) / unitsPerMetre;

        camera.Object.Position = view.Position with { X = firstSlotAnchor.Position.X + metresFromFirstSlot - toRow.X };
        PlaceSlots(view, toRow, middle, metresFromFirstSlot);
    }

    /// <summary>Moves each slot to the position on the screen at which the camera shows its place in the room.</summary>
    /// <param name="toRow">The vector from the camera to the point of the row in the middle of the screen.</param>
    /// <param name="middle">The same point in the scrollable row, in units of the user interface.</param>
    /// <param name="metresFromFirstSlot">The distance in the room between the first slot's place and this point.</param>
    void PlaceSlots(in CameraView view, Vector3 toRow, float middle, float metresFromFirstSlot)
    {
        var pixelsPerUnit = PixelsPerUnit;
        var screenHeight = World.Ui.ScreenSizeInPixels.Y;
        var rowTop = scroll.Rect.WorldBounds.Max.Y;
        var focalLengthInPixels = GetPixelsPerMetre(view);

        var slots = SlotsParent.Children;
        var placeNumber = 0;
        for (var index = 0; index < slots.Count; index++)
        {
            // hidden slots don't take up a place
            if (!slots[index].IsActiveSelf)
                continue;

            var isInFrontRow = placeNumber < frontRowSlotCount;
            var toPlace = toRow + new Vector3(placeNumber * metresBetweenSlots - metresFromFirstSlot, 0, isInFrontRow ? 0 : -backRowDistance);
            var pixelsPerMetre = focalLengthInPixels / Vector3.Dot(toPlace, view.Direction);
            var x = middle + Vector3.Dot(toPlace, view.Right) * pixelsPerMetre / pixelsPerUnit;
            var y = (screenHeight / 2 + Vector3.Dot(toPlace, view.Up) * pixelsPerMetre - rowTop) / pixelsPerUnit;
            slots[index].Rect!.AnchoredPosition = new(x, y);
            placeNumber++;
        }
    }
}
