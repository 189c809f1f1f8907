namespace Vantor.UI;

/// <summary>A scrolling grid for any number of items. It works like a list in which each entry is a whole row or column of the grid, called a group.</summary>
public abstract class CustomFancyGridView<TItemData, TContext> : CustomFancyScrollRect<TItemData[], TContext> where TContext : FancyGridViewContext, new()
{
    /// <summary>Space between neighbouring cells in the same row or, if the grid scrolls sideways, in the same column.</summary>
    public float startAxisSpacing;

    /// <summary>Number of cells in each row or, if the grid scrolls sideways, in each column.</summary>
    public int startAxisCellCount = 4;

    public Vector2 cellSize = new(100);

    PooledTemplate<ReusableCell<TItemData[], TContext>>? cellGroupTemplate;

    protected int DataCount { get; private set; }

    protected override PooledTemplate<ReusableCell<TItemData[], TContext>> CellPrefab => cellGroupTemplate!;

    protected override float CellSize => Scroller.ScrollDirection == ScrollDirection.Horizontal ? cellSize.X : cellSize.Y;

    protected override void Initialize()
    {
        base.Initialize();
        Context.GetGroupCount = () => startAxisCellCount;
        Context.GetStartAxisSpacing = () => startAxisSpacing;
        Context.GetCellSize = () => Scroller.ScrollDirection == ScrollDirection.Horizontal ? cellSize.Y : cellSize.X;
        SetupCellTemplate();
    }

    /// <summary>Calls Setup with the type of the groups and the template of the cells. A group is a row or column of the grid.</summary>
    protected abstract void SetupCellTemplate();

    /// <summary>Sets the type of the groups, and the template of their cells.</summary>
    protected virtual void Setup<TGroup>(PooledTemplate<ReusableCell<TItemData, TContext>> cellTemplate)
        where TGroup : CustomFancyCellGroup<TItemData, TContext>, new()
    {
        Context.CellTemplate = cellTemplate;
        cellGroupTemplate = Groups<TGroup>.Template;
    }

    public virtual void UpdateContents(IReadOnlyList<TItemData> items)
    {
        DataCount = items.Count;
        TItemData[][] groups = [.. items.Chunk(startAxisCellCount)];
        UpdateContents(groups);
    }

    protected override void JumpTo(int itemIndex, float alignment = 0.5f) => base.JumpTo(itemIndex / startAxisCellCount, alignment);

    protected override void ScrollTo(int itemIndex, float duration, float alignment = 0.5f, Action? onComplete = null) =>
        base.ScrollTo(itemIndex / startAxisCellCount, duration, alignment, onComplete);

    protected override void ScrollTo(int itemIndex, float duration, Ease easing, float alignment = 0.5f, Action? onComplete = null) =>
        base.ScrollTo(itemIndex / startAxisCellCount, duration, easing, alignment, onComplete);

    /// <summary>Base class for the groups of a grid. A group is a row or column of cells.</summary>
    public abstract class DefaultCellGroup : CustomFancyCellGroup<TItemData, TContext>;

    /// <summary>Holds the template from which all groups of one type are created.</summary>
    static class Groups<TGroup> where TGroup : CustomFancyCellGroup<TItemData, TContext>, new()
    {
        public static readonly PooledTemplate<ReusableCell<TItemData[], TContext>> Template = new("Group",
            static parent => new SceneObject("Group", parent).Add<TGroup>());
    }
}

/// <summary>A grid in which one item can be selected.</summary>
public abstract class FancyGridView<TItemData> : CustomFancyGridView<TItemData, FancyGridContext>;
