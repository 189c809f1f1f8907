namespace Vantor.UI;

/// <summary>What the cells of the incomes share.</summary>
public sealed class CityIncomeContext : FancyScrollRectContext
{
    public CityIncomeMenu Menu { get; set; } = null!;
}

/// <summary>The city's sources of income, one below the other.</summary>
public sealed class CityIncomeScrollView : CustomFancyScrollRect<CityIncomeData, CityIncomeContext>
{
    public float cellSize = 100;

    protected override float CellSize => cellSize;

    protected override Template<FancyCell<CityIncomeData, CityIncomeContext>> CellPrefab => CityIncomeCell.Card;

    public void UpdateData(CityIncomeMenu menu, List<CityIncomeData> rows)
    {
        Context.Menu = menu;
        UpdateContents(rows);
    }
}
