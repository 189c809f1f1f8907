namespace Vantor.UI;

/// <summary>An entry in the list of statues. The first entry has no statue, and removes the one that stands on the square.</summary>
public sealed class SquareStatueItemData
{
    public required SelectStatueMenu selectStatueMenu { get; init; }
    public SettingsStatueBuildingScriptable? squareStatueSaveData { get; init; }
}

public class SquareStatueContext : FancyGridViewContext
{
    /// <summary>For each entry, the cell that showed it last.</summary>
    public Dictionary<SquareStatueItemData, SquareStatueCell> cellSkins = [];
}

/// <summary>The list of statues that the player can choose for a statue square.</summary>
public class SquareStatueScrollView : CustomFancyGridView<SquareStatueItemData, SquareStatueContext>
{
    List<SquareStatueItemData> currentItems = [];

    protected override void SetupCellTemplate() => Setup<CellGroup>(SquareStatueCell.CellTemplate);

    public void UpdateData(List<SquareStatueItemData> items)
    {
        // scrolls first, because a cell that moved to the start afterwards could still get the picture of its previous statue
        JumpTo(0, 0.5f);

        Context.cellSkins.Clear();
        currentItems = items;
        UpdateContents((IReadOnlyList<SquareStatueItemData>)items);
    }

    public List<SquareStatueCell> GetCellViews() => [.. currentItems.Select(item => Context.cellSkins.GetValueOrDefault(item)).OfType<SquareStatueCell>()];

    public List<SquareStatueItemData> GetItemsSource() => currentItems;

    public SquareStatueItemData? GetSkinItemDataById(string statueId) => currentItems.Find(item => item.squareStatueSaveData?.Data.id == statueId);

    sealed class CellGroup : DefaultCellGroup;
}
