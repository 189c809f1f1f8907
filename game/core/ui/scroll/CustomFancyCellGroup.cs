namespace Vantor.UI;

/// <summary>A row or column of a grid, with its cells.</summary>
public abstract class CustomFancyCellGroup<TItemData, TContext> : ReusableCell<TItemData[], TContext>, IPooled where TContext : FancyGridViewContext, new()
{
    protected virtual ReusableCell<TItemData, TContext>[] Cells { get; private set; } = [];

    PooledTemplate<ReusableCell<TItemData, TContext>> CellTemplate => (PooledTemplate<ReusableCell<TItemData, TContext>>)Context.CellTemplate;

    public override void Initialize()
    {
        Cells = InstantiateCells();
        foreach (var cell in Cells)
        {
            cell.SetContext(Context);
            cell.Initialize();
        }
    }

    protected virtual ReusableCell<TItemData, TContext>[] InstantiateCells()
    {
        var cells = new ReusableCell<TItemData, TContext>[Context.GetGroupCount()];
        for (var index = 0; index < cells.Length; index++)
            cells[index] = CellTemplate.Take(Object);
        return cells;
    }

    public override void UpdateContent(TItemData[] contents)
    {
        // Index is the number of this row or column
        var firstItemIndex = Index * Cells.Length;
        for (var index = 0; index < Cells.Length; index++)
        {
            var cell = Cells[index];
            cell.Index = firstItemIndex + index;

            // the last row or column of a grid may have fewer items than cells
            var hasItem = index < contents.Length;
            cell.SetVisible(hasItem);
            if (hasItem)
                cell.UpdateContent(contents[index]);
        }
    }

    public override void UpdatePosition(float position)
    {
        foreach (var cell in Cells)
            cell.UpdatePosition(position);
    }

    public virtual void OnTakenFromPool() { }

    /// <summary>Returns the cells of this row or column to their own pool, because the next grid that reuses the row may need other cells.</summary>
    public virtual void OnReturnedToPool()
    {
        foreach (var cell in Cells)
            CellTemplate.Return(cell);
        Cells = [];
    }
}
