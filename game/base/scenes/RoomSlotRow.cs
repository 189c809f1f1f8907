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

    /// <summary>Additional free space to the left of the first slot, in units of the user interface.</summary>
    public float spaceOnLeft;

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

    /// <summary>Scrolls to a slot if a part of it is outside the visible area. The task ends when the slot is visible.</summary>
    /// <param name="index">The number of visible slots before this one.</param>
    public Task ScrollToSlotIfHidden(SceneObject slot, int index, float seconds)
    {
        var visibleArea = scroll.Rect.WorldBounds;
        var slotBounds = slot.Rect!.WorldBounds;
        var isCompletelyVisible = slotBounds.Min.X >= visibleArea.Min.X && slotBounds.Max.X <= visibleArea.Max.X;
        if (isCompletelyVisible)
            return Task.CompletedTask;

        ScrollToSlot(index, seconds);
        return Wait.Seconds(seconds);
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
                AttachToUpperLeftCorner(slot.Rect!);
        MoveCameraAndSlots();
    }

    /// <summary>Attaches the middle of a slot to the row's upper left corner. <see cref="PlaceSlots"/> sets its distance from there.</summary>
    static void AttachToUpperLeftCorner(AnchoredRect slot)
    {
        slot.PlaceAtAnchor(Anchor.TopLeft, slot.Size);
        slot.Pivot = Anchor.Centre;
    }

    /// <summary>Makes the scrollable row wide enough for its slots, and calculates where the first slot is in it.</summary>
    void UpdateRowWidth()
    {
        var view = GetView();
        var cameraDistance = Vector3.Dot(GetVectorToFocus(view), view.Direction);
        unitsPerMetre = GetUnitsPerMetre(view, cameraDistance);

        var slotCount = CountSlots();
        var slotDistance = metresBetweenSlots * unitsPerMetre;
        var visibleWidth = scroll.Rect.WorldBounds.Width / PixelsPerUnit;

        // the slots need this much free space at the left end of the row or, if it is negative, at the right end
        var extraSpaceOnLeft = spaceOnLeft + GetExtraSpaceOnLeft(view, cameraDistance, visibleWidth, slotDistance);
        var neededWidth = slotCount * slotDistance + MathF.Abs(extraSpaceOnLeft);
        var rowWidth = MathF.Max(visibleWidth, neededWidth);
        scroll.Content.SizeDelta = new(rowWidth, 0);

        // apart from the extra space, the slots are in the middle of the row
        var widthBetweenOuterSlots = (slotCount - 1) * slotDistance;
        firstSlotCentre = (rowWidth - widthBetweenOuterSlots) / 2 + extraSpaceOnLeft / 2;
    }

    /// <summary>Returns the size of a metre on the screen. It is smaller if the row is farther away, or if the camera is turned to one side.</summary>
    float GetUnitsPerMetre(in CameraView view, float cameraDistance)
    {
        var pixelsPerMetre = GetFocalLengthInPixels(view) * view.Right.X / cameraDistance;
        return pixelsPerMetre / PixelsPerUnit;
    }

    /// <summary>
    /// Returns how much more space the slots on the left need than those on the right. If the camera is turned to the right, the slots on the left are nearer,
    /// and so appear farther apart. If the camera is turned to the left, the result is negative.
    /// </summary>
    float GetExtraSpaceOnLeft(in CameraView view, float cameraDistance, float visibleWidth, float slotDistance)
    {
        var middleToLeftmostSlot = MathF.Max(0, visibleWidth - slotDistance) / 2;

        // how much nearer to the camera the leftmost visible slot is than the middle of the row. 0.2 means 20 % nearer
        var metresToLeftmostSlot = middleToLeftmostSlot / unitsPerMetre;
        var nearerFraction = metresToLeftmostSlot * view.Direction.X / cameraDistance;

        // what is 20 % nearer appears 25 % farther from the middle of the screen, because 0.2 / (1 - 0.2) = 0.25
        return middleToLeftmostSlot * nearerFraction / (1 - MathF.Abs(nearerFraction));
    }

    CameraView GetView() => camera.GetView(World.Ui.ScreenSizeInPixels.X / World.Ui.ScreenSizeInPixels.Y);

    /// <summary>Returns how many pixels a metre takes up on the screen if it is one metre away from the camera.</summary>
    float GetFocalLengthInPixels(in CameraView view)
    {
        var halfFieldOfView = view.VerticalFieldOfViewDegrees * MathF.PI / 360;
        return World.Ui.ScreenSizeInPixels.Y / 2 / MathF.Tan(halfFieldOfView);
    }

    /// <summary>
    /// Returns the vector from the camera to the focus. The focus is the point of the row of slots that appears halfway between the left and right edges of the
    /// screen.
    /// </summary>
    Vector3 GetVectorToFocus(in CameraView view)
    {
        var toFirstSlot = firstSlotAnchor.Position + Vector3.UnitY * slotMetresAboveAnchor - view.Position;
        return toFirstSlot with { X = -toFirstSlot.Z * view.Right.Z / view.Right.X };
    }

    /// <summary>Moves the camera to the part of the room to which the row is scrolled, and then the slots to their places in this view.</summary>
    void MoveCameraAndSlots()
    {
        // the focus is the point of the row that is in the middle of the screen. Measure where it is on the row, and then in the room
        var unitsFromRowStart = GetUnitsFromRowStart();
        var metresFromFirstSlot = (unitsFromRowStart - firstSlotCentre) / unitsPerMetre;
        var focusX = firstSlotAnchor.Position.X + metresFromFirstSlot;

        // move the camera sideways until it shows the focus there
        var view = GetView();
        var cameraToFocus = GetVectorToFocus(view);
        camera.Object.Position = view.Position with { X = focusX - cameraToFocus.X };

        PlaceSlots(view, cameraToFocus, metresFromFirstSlot, unitsFromRowStart);
    }

    /// <summary>Returns how far the middle of the screen is from the left end of the scrollable row, in units of the user interface.</summary>
    float GetUnitsFromRowStart()
    {
        var leftEdge = scroll.Rect.WorldBounds.Min.X;
        var unitsFromLeftEdge = (World.Ui.ScreenSizeInPixels.X / 2 - leftEdge) / PixelsPerUnit;
        return unitsFromLeftEdge + scroll.ScrollOffset.X;
    }

    /// <summary>Moves each slot to the position on the screen at which the camera shows its place in the room.</summary>
    /// <param name="metresFromFirstSlot">How far the focus is to the right of the first slot in the room.</param>
    /// <param name="unitsFromRowStart">How far the focus is from the left end of the scrollable row, in units of the user interface.</param>
    void PlaceSlots(in CameraView view, Vector3 cameraToFocus, float metresFromFirstSlot, float unitsFromRowStart)
    {
        var focalLengthInPixels = GetFocalLengthInPixels(view);
        var pixelsPerUnit = PixelsPerUnit;
        var middleOfScreen = World.Ui.ScreenSizeInPixels.Y / 2;
        var topOfRow = scroll.Rect.WorldBounds.Max.Y;

        var slots = SlotsParent.Children;
        var placeNumber = 0;
        for (var index = 0; index < slots.Count; index++)
        {
            // hidden slots don't take up a place
            if (!slots[index].IsActiveSelf)
                continue;

            var cameraToPlace = cameraToFocus + GetVectorToPlace(placeNumber, metresFromFirstSlot);
            var pixelsFromMiddle = ProjectOntoScreen(view, cameraToPlace, focalLengthInPixels);
            slots[index].Rect!.AnchoredPosition = ConvertToRowPosition(pixelsFromMiddle);
            placeNumber++;
        }

        // returns how far a point of the screen is to the right of the row's upper left corner and above it, in units of the user interface
        Vector2 ConvertToRowPosition(Vector2 pixelsFromMiddle)
        {
            var unitsToRight = unitsFromRowStart + pixelsFromMiddle.X / pixelsPerUnit;
            var pixelsAboveRow = middleOfScreen + pixelsFromMiddle.Y - topOfRow;
            return new(unitsToRight, pixelsAboveRow / pixelsPerUnit);
        }
    }

    /// <summary>Returns the vector from the focus to the place of a slot in the room. The focus is in the front row.</summary>
    /// <param name="metresFromFirstSlot">How far the focus is to the right of the first slot.</param>
    Vector3 GetVectorToPlace(int placeNumber, float metresFromFirstSlot)
    {
        var firstSlotToPlace = placeNumber * metresBetweenSlots;
        var isInFrontRow = placeNumber < frontRowSlotCount;
        return new(firstSlotToPlace - metresFromFirstSlot, 0, isInFrontRow ? 0 : -backRowDistance);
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
