namespace Vantor.UI;

/// <summary>Data that all cells of the income list share.</summary>
public sealed class IncomeCellsSharedData : ScrollListSharedData
{
    public CityIncomeMenu IncomeMenu { get; set; } = null!;
}

/// <summary>Scrollable list of the city's sources of income.</summary>
public sealed class CityIncomeScrollView : CustomFancyScrollRect<CityIncomeData, IncomeCellsSharedData>
{
    public float cellSize = 100;

    protected override float CellSize => cellSize;

    protected override PooledTemplate<ReusableCell<CityIncomeData, IncomeCellsSharedData>> CellPrefab => CityIncomeCell.CellTemplate;

    public void UpdateData(CityIncomeMenu menu, List<CityIncomeData> rows)
    {
        Context.IncomeMenu = menu;
        UpdateContents(rows);
    }
}
