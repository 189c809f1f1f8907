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
    public SceneObject GetOrCreateSlotAnchor(int index)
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
        this.TweenValue(read: static () => 0f, to: 1, write: ShowProgress, seconds);

        void ShowProgress(float progress)
        {
            // calculated in each frame, because the size of the row can change while it scrolls
            var targetOffset = GetScrollOffset(index);
            scroll.ScrollOffset = new(float.Lerp(startOffset, targetOffset, progress), 0);
        }
    }

    /// <summary>Returns how far the row must be scrolled to show a slot in the middle, or as close to it as the end of the row allows.</summary>
    float GetScrollOffset(int index)
    {
        var slotCentre = firstSlotCentre + index * metresBetweenSlots * unitsPerMetre;
        var maxOffset = MathF.Max(0, scroll.Content.Size.X - scroll.Rect.Size.X);
        return Math.Clamp(slotCentre - scroll.Rect.Size.X / 2, 0, maxOffset);
    }

    protected override void OnCreated() => scroll.Scrolled.Add(MoveCameraAndSlots);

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

    /// <summary>Sets the width of the scrollable row, and places all slots.</summary>
    void ArrangeSlots()
    {
        // OnLateStep arranges the slots again as soon as this state changes
        arrangedState = GetArrangementState();
        UpdateRowWidth();
        foreach (var slot in SlotsParent.Children)
            if (slot.IsActiveSelf)
                MeasurePositionFromUpperLeftCorner(slot.Rect!);
        MoveCameraAndSlots();
    }

    /// <summary>Lets the position of a slot mean the distance from the row's upper left corner to the middle of the slot.</summary>
    static void MeasurePositionFromUpperLeftCorner(AnchoredRect slot)
    {
        slot.PlaceAtAnchor(Anchor.TopLeft, slot.Size);
        slot.Pivot = Anchor.Centre;
    }

    /// <summary>Makes the scrollable row wide enough for its slots, and calculates where the first slot is in it.</summary>
    void UpdateRowWidth()
    {
        // a metre is smaller on the screen if the row is farther away, or if the camera is turned to one side
        var view = GetView();
        var distance = Vector3.Dot(GetVectorToRow(view), view.Direction);
        unitsPerMetre = GetFocalLengthInPixels(view) * view.Right.X / distance / PixelsPerUnit;
        var slotDistance = metresBetweenSlots * unitsPerMetre;

        // the row is at least as wide as its visible part. A negative extra width is on the right
        var slotCount = CountSlots();
        var visibleWidth = scroll.Rect.WorldBounds.Width / PixelsPerUnit;
        var extraWidthOnLeft = GetExtraWidthOnLeft(view, distance, visibleWidth, slotDistance);
        var rowWidth = MathF.Max(visibleWidth, slotCount * slotDistance + MathF.Abs(extraWidthOnLeft));
        scroll.Content.SizeDelta = new(rowWidth, 0);

        // without extra width, the slots are in the middle of the row
        var widthBetweenOuterSlots = (slotCount - 1) * slotDistance;
        firstSlotCentre = (rowWidth - widthBetweenOuterSlots + extraWidthOnLeft) / 2;
    }

    /// <summary>
    /// Returns how much wider the left side of the scrollable row must be. If the camera is turned to one side, the slots on the nearer side appear farther
    /// apart. The result is negative if the right side must be wider, and 0 if the camera looks straight ahead.
    /// </summary>
    float GetExtraWidthOnLeft(in CameraView view, float distance, float visibleWidth, float slotDistance)
    {
        // from the middle of the screen to the middle of the outermost slot
        var reach = MathF.Max(0, visibleWidth - slotDistance) / 2;
        // how much nearer than the middle of the row that slot is, as a fraction of the distance
        var nearerFraction = reach / unitsPerMetre * view.Direction.X / distance;
        return reach * nearerFraction / (1 - MathF.Abs(nearerFraction));
    }

    CameraView GetView() => camera.GetView(World.Ui.ScreenSizeInPixels.X / World.Ui.ScreenSizeInPixels.Y);

    /// <summary>Returns how many pixels a metre takes up on the screen if it is one metre away from the camera.</summary>
    float GetFocalLengthInPixels(in CameraView view)
    {
        var halfFieldOfView = view.VerticalFieldOfViewDegrees * MathF.PI / 360;
        return World.Ui.ScreenSizeInPixels.Y / 2 / MathF.Tan(halfFieldOfView);
    }

    /// <summary>
    /// Returns the vector from the camera to a point on the row of slots. This point appears halfway between the left and right edges of the screen.
    /// </summary>
    Vector3 GetVectorToRow(in CameraView view)
    {
        var toFirstSlot = firstSlotAnchor.Position + Vector3.UnitY * slotMetresAboveAnchor - view.Position;
        return toFirstSlot with { X = -toFirstSlot.Z * view.Right.Z / view.Right.X };
    }

    /// <summary>Moves the camera to the part of the room to which the row is scrolled, and then the slots to their places in this view.</summary>
    void MoveCameraAndSlots()
    {
        // both are distances to the point of the row that is in the middle of the screen
        var unitsFromRowStart = GetUnitsFromRowStart();
        var metresFromFirstSlot = (unitsFromRowStart - firstSlotCentre) / unitsPerMetre;

        // the camera moves sideways, until it shows this point of the room in the middle of the screen
        var view = GetView();
        var toRow = GetVectorToRow(view);
        var shownX = firstSlotAnchor.Position.X + metresFromFirstSlot;
        camera.Object.Position = view.Position with { X = shownX - toRow.X };
        PlaceSlots(view, toRow, unitsFromRowStart, metresFromFirstSlot);
    }

    /// <summary>Returns the distance from the left end of the scrollable row to the middle of the screen, in units of the user interface.</summary>
    float GetUnitsFromRowStart()
    {
        var leftEdge = scroll.Rect.WorldBounds.Min.X;
        var unitsFromLeftEdge = (World.Ui.ScreenSizeInPixels.X / 2 - leftEdge) / PixelsPerUnit;
        return unitsFromLeftEdge + scroll.ScrollOffset.X;
    }

    /// <summary>Moves each slot to the position on the screen at which the camera shows its place in the room.</summary>
    /// <param name="toRow">The vector from the camera to the point of the row that is in the middle of the screen.</param>
    /// <param name="unitsFromRowStart">The distance from the left end of the scrollable row to this point, in units of the user interface.</param>
    /// <param name="metresFromFirstSlot">The distance in the room from the first slot's place to this point.</param>
    void PlaceSlots(in CameraView view, Vector3 toRow, float unitsFromRowStart, float metresFromFirstSlot)
    {
        var pixelsPerUnit = PixelsPerUnit;
        var screenHeight = World.Ui.ScreenSizeInPixels.Y;
        var rowTop = scroll.Rect.WorldBounds.Max.Y;
        var focalLengthInPixels = GetFocalLengthInPixels(view);

        var slots = SlotsParent.Children;
        var placeNumber = 0;
        for (var index = 0; index < slots.Count; index++)
        {
            // hidden slots don't take up a place
            if (!slots[index].IsActiveSelf)
                continue;

            // where the slot's place appears, measured from the middle of the screen
            var toPlace = toRow + GetVectorToPlace(placeNumber, metresFromFirstSlot);
            var pixels = ProjectOntoScreen(view, toPlace, focalLengthInPixels);

            // the same point, measured from the upper left corner of the scrollable row
            var x = unitsFromRowStart + pixels.X / pixelsPerUnit;
            var y = (screenHeight / 2 + pixels.Y - rowTop) / pixelsPerUnit;
            slots[index].Rect!.AnchoredPosition = new(x, y);
            placeNumber++;
        }
    }

    /// <summary>Returns the vector in the room to the place of a slot, from a point of the front row.</summary>
    /// <param name="metresFromFirstSlot">The distance from the first slot's place to this point.</param>
    Vector3 GetVectorToPlace(int placeNumber, float metresFromFirstSlot)
    {
        var metresToRight = placeNumber * metresBetweenSlots - metresFromFirstSlot;
        var isInFrontRow = placeNumber < frontRowSlotCount;
        return new(metresToRight, 0, isInFrontRow ? 0 : -backRowDistance);
    }

    /// <summary>Returns where the camera shows a point, in pixels to the right of the middle of the screen and above it.</summary>
    /// <param name="toPoint">The vector from the camera to the point, in metres.</param>
    static Vector2 ProjectOntoScreen(in CameraView view, Vector3 toPoint, float focalLengthInPixels)
    {
        var distance = Vector3.Dot(toPoint, view.Direction);
        var pixelsPerMetre = focalLengthInPixels / distance;
        return new(Vector3.Dot(toPoint, view.Right) * pixelsPerMetre, Vector3.Dot(toPoint, view.Up) * pixelsPerMetre);
    }
}
