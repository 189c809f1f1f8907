namespace Vantor.UI;

/// <summary>An entry in a list of skins.</summary>
public sealed class SkinItemData
{
    public required SkinsMenu skinsMenu { get; init; }
    public required SkinType skinType { get; init; }

    /// <summary>The id of the area to which the skin would be applied.</summary>
    public required string skinPlacement { get; init; }

    /// <summary>The id of the skin; null for the entry that removes the skin from the area.</summary>
    public string? skinId { get; init; }

    /// <summary>The picture for the list entry that removes the current skin. Null for entries that show a skin.</summary>
    public Picture? defaultIcon { get; init; }
}

public class SkinsContext : FancyGridViewContext
{
    /// <summary>For each entry, the cell that showed it last.</summary>
    public Dictionary<SkinItemData, SkinCell> cellSkins = [];
}

/// <summary>The list of the skins for one area.</summary>
public class SkinsScrollView : CustomFancyGridView<SkinItemData, SkinsContext>
{
    List<SkinItemData> currentItems = [];

    protected override void SetupCellTemplate() => Setup<CellGroup>(SkinCell.CellTemplate);

    public void UpdateData(List<SkinItemData> items)
    {
        Context.cellSkins.Clear();
        currentItems = items;
        UpdateContents((IReadOnlyList<SkinItemData>)items);
        JumpTo(0, 0.5f);
    }

    public List<SkinCell> GetCellViews() => [.. currentItems.Select(item => Context.cellSkins.GetValueOrDefault(item)).OfType<SkinCell>()];

    public List<SkinItemData> GetItemsSource() => currentItems;

    public SkinItemData? GetSkinItemDataById(string? skinId) => currentItems.Find(item => item.skinId == skinId);

    sealed class CellGroup : DefaultCellGroup;
}
