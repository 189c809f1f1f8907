namespace Vantor.UI;

/// <summary>One place on the sculptor's shelf. The first one holds nothing: it clears the square.</summary>
public sealed class SquareStatueItemData
{
    public required SelectStatueMenu selectStatueMenu { get; init; }
    public SettingsStatueBuildingScriptable? squareStatueSaveData { get; init; }
}

public class SquareStatueContext : FancyGridViewContext
{
    /// <summary>The cell that showed each statue last.</summary>
    public Dictionary<SquareStatueItemData, SquareStatueCell> cellSkins = [];
}

/// <summary>The sculptor's shelf, with a small cast of each statue.</summary>
public class SquareStatueScrollView : CustomFancyGridView<SquareStatueItemData, SquareStatueContext>
{
    sealed class CellGroup : DefaultCellGroup;

    List<SquareStatueItemData> currentItems = [];

    protected override void SetupCellTemplate() => Setup<CellGroup>(SquareStatueCell.Template);

    public void UpdateData(List<SquareStatueItemData> items)
    {
        Context.cellSkins.Clear();
        currentItems = items;
        UpdateContents((IReadOnlyList<SquareStatueItemData>)items);
        JumpTo(0, 0.5f);
    }

    public List<SquareStatueCell> GetCellViews() => [.. currentItems.Select(item => Context.cellSkins.GetValueOrDefault(item)).OfType<SquareStatueCell>()];

    public List<SquareStatueItemData> GetItemsSource() => currentItems;

    public SquareStatueItemData? GetSkinItemDataById(string statueId) => currentItems.Find(item => item.squareStatueSaveData?.Data.id == statueId);
}
