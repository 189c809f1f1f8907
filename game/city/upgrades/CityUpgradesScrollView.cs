namespace Vantor.UI;

/// <summary>Scrollable list of buildings that can be upgraded.</summary>
public sealed class CityUpgradesScrollView : CustomFancyScrollRect<BuildingSaveData>
{
    public float cellSize = 100;

    protected override float CellSize => cellSize;

    protected override PooledTemplate<ReusableCell<BuildingSaveData, ScrollListSharedData>> CellPrefab => CityUpgradesCell.CellTemplate;

    public void UpdateData(List<BuildingSaveData> buildings) => UpdateContents(buildings);
}
