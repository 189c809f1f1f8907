namespace Vantor.UI;

/// <summary>A carousel: the player swipes from one object to the next, and the first follows after the last. A few cells are reused for all items.</summary>
public abstract class ObjectsScroll<TItem, TCell, TContext> : Component
    where TCell : ObjectScrollCell<TItem, TCell, TContext>
    where TContext : class
{
    /// <summary>Positions whose squared distance is smaller than this count as equal.</summary>
    const float SquaredTolerance = 1e-10f;

    /// <summary>If true, the player can move the carousel by swiping.</summary>
    public bool interactable = true;

    /// <summary>Parent of all cells. The carousel scrolls by moving this object.</summary>
    public SceneObject container = null!;

    public DirectionType directionType = DirectionType.Horizontal;
    public MovementType movementType;

    /// <summary>Number of cells, which is the number of items that exist at the same time. It is odd, so that the current item is in the middle.</summary>
    public int poolCellsCount = 5;

    /// <summary>Speed with which the carousel moves to an item: units per second for linear movement, otherwise fractions of the remaining distance per
    /// second.</summary>
    public float speed = 10;

    /// <summary>Distance between two items.</summary>
    public float spacing = 10;

    public float scrollSensitivity = 0.2f;

    /// <summary>How far a swipe must at least move the carousel to reach the next item, as a fraction of <see cref="spacing"/>.</summary>
    public float inertiaRate = 0.1f;

    public PooledTemplate<TCell> cellPrefab = null!;

    /// <summary>Invoked with the new <see cref="Index"/>.</summary>
    public CallbackList<int> OnIndexChange { get; } = new();

    /// <summary>Data that all cells share. Set it before the items.</summary>
    protected TContext? Context { get; set; }
    protected IReadOnlyList<TItem> items = [];
    protected readonly List<TCell> poolCellList = [];

    /// <summary>Indexes of the first and the last item that have a cell.</summary>
    int startIndexCheckRefresh, endIndexCheckRefresh;

    int FirstIndexWithCell => startIndexCheckRefresh;
    int LastIndexWithCell => endIndexCheckRefresh;

    /// <summary>Index of the item that is in the middle now, while the carousel may still be moving to <see cref="Index"/>.</summary>
    int currentIndex;

    /// <summary>Position of the container at which the item with the current <see cref="Index"/> is in the middle.</summary>
    Vector3 targetContainerPosition;

    /// <summary>True while a finger moves the carousel.</summary>
    protected bool IsPressed { get; private set; }

    /// <summary>How far the finger has moved the carousel, along <see cref="Axis"/>.</summary>
    float swipedDistance;

    /// <summary>How far the carousel must still move until the item with the current <see cref="Index"/> is in the middle.</summary>
    protected float RemainingDistance => Vector3.Distance(container.LocalPosition, targetContainerPosition);

    /// <summary>Index of the item that the carousel moves to. It can be negative or larger than the number of items, because the carousel has no end.</summary>
    public int Index { get; private set; }

    /// <summary><see cref="Index"/>, wrapped around so that it is a valid index in the list of items.</summary>
    public int NormalizedIndex { get; private set; }

    /// <summary>Direction from one item to the next.</summary>
    Vector3 Axis => directionType switch
    {
        DirectionType.Horizontal => Vector3.UnitX,
        DirectionType.Vertical => Vector3.UnitY,
        _ => throw new InvalidOperationException("DirectionType is invalid!"),
    };

    /// <summary>Returns the position of an item in the container.</summary>
    Vector3 GetPosition(int index) => Axis * (spacing * index);

    /// <summary>Returns the index of the item that is nearest to a position in the container.</summary>
    int GetIndexAt(Vector3 position) => (int)MathF.Round(Vector3.Dot(position, Axis) / spacing);

    /// <summary>Returns the index of the item that is nearest to the middle.</summary>
    int GetMiddleIndex() => GetIndexAt(-container.LocalPosition);

    /// <summary>Returns the cell of a visible item.</summary>
    TCell GetCell(int index) => poolCellList.GetItemNormalized(index);

    /// <summary>Replaces all items, and shows the first one. The task completes when all cells have loaded their contents.</summary>
    public virtual async Task UpdateItems(IReadOnlyList<TItem> newItems)
    {
        items = newItems;

        foreach (var cell in poolCellList)
            cell.Object.Destroy();
        poolCellList.Clear();
        CreatePoolCells();

        await JumpTo(0);
    }

    protected virtual void CreatePoolCells()
    {
        for (var index = 0; index < poolCellsCount; index++)
        {
            var cell = cellPrefab.Take(container);
            cell.Intialize(Context);
            poolCellList.Add(cell);
        }
    }

    /// <summary>Lets the carousel move to an item in the next frames. <see cref="Index"/> already changes now.</summary>
    protected virtual void SetTargetIndex(int index)
    {
        targetContainerPosition = -GetPosition(index);
        if (index == Index)
            return;

        Index = index;
        NormalizedIndex = HelperConvertAndFormat.NormalizeIndex(index, items.Count);
        OnIndexChange.Invoke(index);
    }

    /// <summary>Moves the carousel to an item without an animation. The task completes when all cells have loaded their contents.</summary>
    public virtual async Task JumpTo(int index)
    {
        SetItemInMiddle(index);
        SetTargetIndex(index);
        await Refresh();

        // the carousel may have been destroyed while its cells were loading
        if (!IsDestroyed)
            container.LocalPosition = targetContainerPosition;
    }

    /// <summary>Moves the carousel to an item with an animation.</summary>
    public virtual void ScrollTo(int index) => SetTargetIndex(index);

    public void Next() => ScrollTo(Index + 1);

    public void Previous() => ScrollTo(Index - 1);

    public TCell GetSelectedCell() => GetCell(Index);

    public List<TCell> GetCells() => [.. poolCellList];

    /// <summary>Stores which item is in the middle. This item and its neighbours have cells.</summary>
    void SetItemInMiddle(int index)
    {
        currentIndex = index;
        var neighboursOnEachSide = poolCellsCount / 2;
        startIndexCheckRefresh = index - neighboursOnEachSide;
        endIndexCheckRefresh = index + neighboursOnEachSide;
    }

    /// <summary>Shows the current items in all cells of the carousel again.</summary>
    public virtual Task Refresh()
    {
        if (items.Count == 0)
            return Task.CompletedTask;

        var tasks = new List<Task>();
        for (var index = FirstIndexWithCell; index <= LastIndexWithCell; index++)
            tasks.Add(RefreshItem(index));
        return Task.WhenAll(tasks);
    }

    /// <summary>Updates only those cells of the carousel that have to show another item now.</summary>
    protected virtual void RefreshIfNecessary()
    {
        if (items.Count == 0)
            return;

        for (var index = FirstIndexWithCell; index <= LastIndexWithCell; index++)
            if (DoesCellShowOtherItem(index))
                RefreshItem(index).Forget();
    }

    /// <summary>Returns whether the cell for an item still shows another one. The cell is then also at the position of the other one.</summary>
    bool DoesCellShowOtherItem(int index) => Vector3.DistanceSquared(GetCell(index).Object.LocalPosition, GetPosition(index)) >= SquaredTolerance;

    /// <summary>Moves a cell to an item's position, and shows the item in it.</summary>
    Task RefreshItem(int index)
    {
        var cell = GetCell(index);
        cell.Object.LocalPosition = GetPosition(index);
        return cell.FillCell(items.GetItemNormalized(index));
    }

    protected override void OnStep()
    {
        // a finger may disappear without ending its touch
        var touches = World.Input.Touches;
        if (touches.Count == 0)
            IsPressed = false;

        var isTouched = touches.Count > 0 && interactable && CanSwipe(touches[0]);
        if (isTouched)
        {
            if (touches[0].State == TouchState.Began)
            {
                IsPressed = true;
                swipedDistance = 0;
            }

            // a touch that began on the interface holds the carousel, but doesn't move it
            if (!IsPressed)
                return;
            FollowFinger(touches[0]);
        }
        else
            MoveTowardsTarget();

        RearrangeCells();
    }

    /// <summary>Checks whether a touch may move the carousel. A swipe can't begin on a button or another part of the interface, but it may continue
    /// there.</summary>
    bool CanSwipe(in Touch touch) => IsPressed || !World.Ui.Input.IsOverInterface(touch.Position);

    void MoveTowardsTarget() => container.LocalPosition = GetNextPosition(container.LocalPosition, targetContainerPosition);

    /// <summary>Returns the position of the container in the next frame, while no finger moves the carousel.</summary>
    protected virtual Vector3 GetNextPosition(Vector3 position, Vector3 targetContainerPosition)
    {
        var step = speed * World.Time.DeltaSeconds;
        return movementType switch
        {
            MovementType.Linear => MoveTowards(position, targetContainerPosition, maxDistance: step),
            MovementType.Lerp => Vector3.Lerp(position, targetContainerPosition, Math.Clamp(step, 0, 1)),
            _ => throw new InvalidOperationException("MovementType is invalid!"),
        };
    }

    /// <summary>Moves the container with the finger, and chooses the next item when the finger is lifted.</summary>
    void FollowFinger(in Touch touch)
    {
        if (touch.State == TouchState.Moved)
        {
            // only the movement along the carousel counts
            var movement = new Vector3(touch.Delta / World.Ui.PixelsPerUnit, 0) * Axis;
            movement *= GameTime.StepSeconds * scrollSensitivity;
            container.LocalPosition += movement;
            swipedDistance += Vector3.Dot(movement, Axis);
        }
        else if (touch.State is TouchState.Ended or TouchState.Cancelled)
        {
            IsPressed = false;
            SetTargetIndex(GetIndexAfterSwipe());
        }
    }

    /// <summary>Returns the index of the nearest item. If this is the item at which the swipe began, a short swipe already leads to its neighbour.</summary>
    int GetIndexAfterSwipe()
    {
        // a tap doesn't change the item, even if the carousel is still moving to it
        var isTap = MathF.Abs(swipedDistance) <= spacing * inertiaRate;
        if (isTap)
            return Index;

        var nearestIndex = GetMiddleIndex();
        if (nearestIndex != Index)
            return nearestIndex;

        // the distance is negative if the next item has come closer
        return swipedDistance < 0 ? Index + 1 : Index - 1;
    }

    /// <summary>When another item has reached the middle, moves cells from one end of the carousel to the other.</summary>
    void RearrangeCells()
    {
        var middleIndex = GetMiddleIndex();
        if (middleIndex == currentIndex)
            return;

        SetItemInMiddle(middleIndex);
        RefreshIfNecessary();
    }

    /// <summary>Returns the position that is at most the given distance away from the first position, in the direction of the second.</summary>
    static Vector3 MoveTowards(Vector3 from, Vector3 to, float maxDistance)
    {
        var difference = to - from;
        var length = difference.Length();
        return length <= maxDistance ? to : from + difference * (maxDistance / length);
    }

    public enum DirectionType
    {
        Vertical = 0,
        Horizontal = 1,
    }

    public enum MovementType
    {
        /// <summary>Moves with constant speed.</summary>
        Linear = 0,

        /// <summary>Moves by a fraction of the remaining distance in each frame, and therefore becomes slower.</summary>
        Lerp = 1,
    }
}
