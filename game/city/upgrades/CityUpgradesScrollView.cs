namespace Vantor.UI;

/// <summary>Buildings that can rise, one below the other.</summary>
public sealed class CityUpgradesScrollView : CustomFancyScrollRect<BuildingSaveData>
{
    public float cellSize = 100;

    protected override float CellSize => cellSize;

    protected override Template<FancyCell<BuildingSaveData, FancyScrollRectContext>> CellPrefab => CityUpgradesCell.Card;

    public void UpdateData(List<BuildingSaveData> buildings) => UpdateContents(buildings);
}
