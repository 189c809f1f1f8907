namespace Vantor.UI;

/// <summary>A carousel: the player swipes from one object to the next, and the first follows after the last. A few cells are reused for all items.</summary>
public abstract class ObjectsScroll<TItem, TCell, TContext> : Component
    where TCell : ObjectScrollCell<TItem, TCell, TContext>
    where TContext : class
{
    /// <summary>If true, the player can move the carousel by swiping.</summary>
    public bool interactable = true;

    /// <summary>Parent of all cells. The carousel scrolls by moving this object.</summary>
    public SceneObject container = null!;

    public DirectionType directionType = DirectionType.Horizontal;
    public MovementType movementType;
    public int poolCellsCount = 5;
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

    int startIndexCheckRefresh, endIndexCheckRefresh;
    int currentIndex;
    Vector3 targetContainerPosition;
    bool isPressed;

    /// <summary>Index of the item that the carousel moves to. It can be negative or larger than the number of items, because the carousel has no end.</summary>
    public int Index { get; private set; }

    /// <summary><see cref="Index"/>, wrapped around so that it is a valid index in the list of items.</summary>
    public int NormalizedIndex { get; private set; }

    Vector3 Axis => directionType switch
    {
        DirectionType.Horizontal => Vector3.UnitX,
        DirectionType.Vertical => Vector3.UnitY,
        _ => throw new InvalidOperationException("DirectionType is invalid!"),
    };

    Vector3 GetPosition(int index) => Axis * (spacing * index);

    int GetIndexAt(Vector3 position) => (int)MathF.Round(Vector3.Dot(position, Axis) / spacing);

    TCell GetCell(int index) => poolCellList.GetItemNormalized(index);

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

    protected virtual void SetTargetIndex(int index)
    {
        targetContainerPosition = -GetPosition(index);
        if (index == Index)
            return;

        (Index, NormalizedIndex) = (index, HelperConvertAndFormat.NormalizeIndex(index, items.Count));
        OnIndexChange.Invoke(index);
    }

    /// <summary>Moves the carousel to an item without an animation. The task completes when all cells have loaded their contents.</summary>
    public virtual async Task JumpTo(int index)
    {
        currentIndex = index;
        UpdateVisibleRange();
        SetTargetIndex(index);
        await Refresh();
        if (!IsDestroyed)
            container.LocalPosition = targetContainerPosition;
    }

    public virtual void ScrollTo(int index) => SetTargetIndex(index);

    public void Next() => ScrollTo(Index + 1);

    public void Previous() => ScrollTo(Index - 1);

    public TCell GetSelectedCell() => GetCell(Index);

    public List<TCell> GetCells() => [.. poolCellList];

    void UpdateVisibleRange() => (startIndexCheckRefresh, endIndexCheckRefresh) = (currentIndex - poolCellsCount / 2, currentIndex + poolCellsCount / 2);

    /// <summary>Shows the current items in all cells of the carousel again.</summary>
    public virtual Task Refresh()
    {
        var tasks = new List<Task>();
        for (var index = startIndexCheckRefresh; items.Count > 0 && index <= endIndexCheckRefresh; index++)
            tasks.Add(RefreshItem(index));
        return Task.WhenAll(tasks);
    }

    /// <summary>Updates only those cells of the carousel that have to show another item now.</summary>
    protected virtual void RefreshIfNecessary()
    {
        for (var index = startIndexCheckRefresh; items.Count > 0 && index <= endIndexCheckRefresh; index++)
            if (Vector3.DistanceSquared(GetCell(index).Object.LocalPosition, GetPosition(index)) >= 1e-10f)
                RefreshItem(index).Forget();
    }

    Task RefreshItem(int index)
    {
        var cell = GetCell(index);
        cell.Object.LocalPosition = GetPosition(index);
        return cell.FillCell(items.GetItemNormalized(index));
    }

    protected override void OnStep()
    {
        if (MoveContainer())
            RearrangeCells();
    }

    /// <summary>Moves the container with the finger or, without a swipe, towards the item with the current Index.
    /// Returns false without moving it while a finger that first touched the interface is outside it.</summary>
    bool MoveContainer()
    {
        var touches = World.Input.Touches;
        // ends the swipe if the finger has disappeared without ending its touch
        isPressed &= touches.Count > 0;
        if (interactable && touches.Count > 0 && (isPressed || !World.Ui.Input.IsOverInterface(touches[0].Position)))
            return FollowFinger(touches[0]);

        container.LocalPosition = movementType switch
        {
            MovementType.Linear => MoveTowards(container.LocalPosition, targetContainerPosition, speed * World.Time.DeltaSeconds),
            MovementType.Lerp => Vector3.Lerp(container.LocalPosition, targetContainerPosition, Math.Clamp(speed * World.Time.DeltaSeconds, 0, 1)),
            _ => throw new InvalidOperationException("MovementType is invalid!"),
        };
        return true;
    }

    bool FollowFinger(in Touch touch)
    {
        if (touch.State == TouchState.Began)
            isPressed = true;
        if (!isPressed)
            return false;

        if (touch.State == TouchState.Moved)
            container.LocalPosition += new Vector3(touch.Delta / World.Ui.PixelsPerUnit, 0) * Axis * (GameTime.StepSeconds * scrollSensitivity);
        if (touch.State is not (TouchState.Ended or TouchState.Cancelled))
            return true;

        isPressed = false;
        var index = GetIndexAt(-container.LocalPosition);
        var distance = Vector3.Dot(GetPosition(index) + container.LocalPosition, Axis);
        if (index == Index && MathF.Abs(distance) > spacing * inertiaRate)
            index += distance < 0 ? 1 : -1;
        SetTargetIndex(index);
        return true;
    }

    void RearrangeCells()
    {
        var index = GetIndexAt(-container.LocalPosition);
        if (index == currentIndex)
            return;

        currentIndex = index;
        UpdateVisibleRange();
        RefreshIfNecessary();
    }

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
        Linear = 0,
        Lerp = 1,
    }
}
