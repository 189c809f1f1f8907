namespace Vantor;

/// <summary>The input for an item that the player chooses from the inventory.</summary>
public sealed class ItemOfferInput : CustomOfferInput<List<RuntimeItemData>>
{
    public SlotDropItem slotDropItem = null!;
    public Button removeItemButton = null!;

    NewInventory inventory = null!;

    readonly List<RuntimeItemData> selectedItems = [];

    protected override void OnCreated()
    {
        base.OnCreated();
        slotDropItem.InitializeSlot(slotNumber: 0, ValidateSlot, canDragBack: false);
        slotDropItem.onClick.Add(OnMoreClick);
        removeItemButton.Clicked.Add(OnLessClick);
    }

    public void SetInventory(NewInventory inventory) => this.inventory = inventory;

    public override List<RuntimeItemData> GetValue() => selectedItems;

    /// <summary>The item that the player offers. Fails if there is none.</summary>
    public RuntimeItemData OfferedItem => GetValue()[0];

    /// <summary>Lets the player choose an item in the inventory. The amount changes only when the player has put the item into the slot.</summary>
    protected override void OnMoreClick() => inventory.OpenOrHighlight();

    Task<bool> ValidateSlot(SlotDropItem slot, ItemCell itemCell) => Task.FromResult(TryAddItem(itemCell.runtimeItemData));

    /// <summary>Adds an item to the offer. Returns false if there is no item, or if the offer already contains the highest allowed number of items.</summary>
    bool TryAddItem(RuntimeItemData? item)
    {
        var isFull = selectedItems.Count >= maxValue;
        if (isFull || item is null)
            return false;

        selectedItems.Add(item);
        ChangeAmount(1);
        return true;
    }

    /// <summary>Removes the item from the offer.</summary>
    protected override void OnLessClick()
    {
        ResetItemCell();
        if (selectedItems.Count > 0)
            selectedItems.RemoveAt(selectedItems.Count - 1);
        ChangeAmount(-1);
    }

    /// <summary>Returns the chosen item from the slot to the inventory list.</summary>
    void ResetItemCell()
    {
        var cell = slotDropItem.GetItemCell().NullIfDestroyed();
        if (cell is not null)
        {
            cell.Object.Destroy();

            // adds the item to the inventory's list again
            inventory.ResetItems();
        }

        slotDropItem.MakeNonOccupied();
    }

    public override void ResetInput()
    {
        ResetItemCell();
        selectedItems.Clear();
        base.ResetInput();
    }

    protected override void Refresh()
    {
        base.Refresh();
        removeItemButton.Object.SetActive(selectedItems.Count > minValue);
    }
}
