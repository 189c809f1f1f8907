namespace Vantor.UI;

/// <summary>Shows three things about a collection: its story, its items and its highest possible net worth.</summary>
public class CollectionPanelLoreComponent : Component
{
    public ValueBar networthBar = null!;
    public Text collectionLoreText = null!;

    /// <summary>The parent of the item cells.</summary>
    public SceneObject contentItems = null!;
    public PooledTemplate<ItemCell> itemCellPrefab = null!;

    readonly List<ItemCell> items = [];

    /// <summary>Shows the collection that the player has selected. Does nothing if there is none.</summary>
    public void Fill()
    {
        var collection = GameData.Collections.selectedCollectionData;
        if (collection is null)
            return;

        collectionLoreText.Content = HelperCore.GetLocalizedCollectionLore(collection.collectionId);
        FillItems(collection);
        SetNetworth(collection);
    }

    /// <summary>Shows a cell for each item that belongs to the collection.</summary>
    public void FillItems(CollectionData collectionData)
    {
        foreach (var cell in items)
            cell.Object.Destroy();
        items.Clear();

        foreach (var slot in collectionData.slotsData)
        {
            var cell = ItemCell.Create(itemCellPrefab, contentItems);
            items.Add(cell);

            // a cell outside a scrolling list doesn't create its card by itself
            cell.SetContentVisible(true);
            var item = GameData.Items.CreateRuntimeItemById(slot.itemConfigId);
            cell.SetItem(item).Forget();
        }
    }

    public void SetNetworth(CollectionData collectionData)
    {
        networthBar.format = static () => StringTables.Get(TextTables.Collection, "statue_worth_added");

        // the bar is always full, because it shows the highest possible value
        var maxNetworth = collectionData.GetMaxPossibleNetworth();
        networthBar.SetValues(maxNetworth, maxNetworth);
    }
}
