namespace Vantor.UI;

/// <summary>One entry of a menu of skins.</summary>
public sealed class SkinItemData
{
    public required SkinsMenu skinsMenu { get; init; }
    public required SkinType skinType { get; init; }

    /// <summary>The place that would wear it.</summary>
    public required string skinPlacement { get; init; }

    /// <summary>None for the basic look.</summary>
    public string? skinId { get; init; }

    /// <summary>Shows the basic look.</summary>
    public Picture? defaultIcon { get; init; }
}

public class SkinsContext : FancyGridViewContext
{
    /// <summary>The cell that showed each entry last.</summary>
    public Dictionary<SkinItemData, SkinCell> cellSkins = [];
}

/// <summary>The skins of one area.</summary>
public class SkinsScrollView : CustomFancyGridView<SkinItemData, SkinsContext>
{
    sealed class CellGroup : DefaultCellGroup;

    List<SkinItemData> currentItems = [];

    protected override void SetupCellTemplate() => Setup<CellGroup>(SkinCell.Template);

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
}
