namespace Vantor.UI;

/// <summary>Data that all cells of the income list share.</summary>
public sealed class CityIncomeContext : FancyScrollRectContext
{
    public CityIncomeMenu Menu { get; set; } = null!;
}

/// <summary>Scrollable list of the city's sources of income.</summary>
public sealed class CityIncomeScrollView : CustomFancyScrollRect<CityIncomeData, CityIncomeContext>
{
    public float cellSize = 100;

    protected override float CellSize => cellSize;

    protected override PooledTemplate<FancyCell<CityIncomeData, CityIncomeContext>> CellPrefab => CityIncomeCell.Card;

    public void UpdateData(CityIncomeMenu menu, List<CityIncomeData> rows)
    {
        Context.Menu = menu;
        UpdateContents(rows);
    }
}
