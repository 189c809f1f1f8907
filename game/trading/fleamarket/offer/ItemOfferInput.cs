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
        slotDropItem.InitializeSlot(0, ValidateSlot, canDragBack: false);
        slotDropItem.onClick.Add(OnMoreClick);
        removeItemButton.Clicked.Add(OnLessClick);
    }

    public void SetInventory(NewInventory inventory) => this.inventory = inventory;

    public override List<RuntimeItemData> GetValue() => selectedItems;

    protected override void OnMoreClick() => inventory.OpenOrHighlight();

    Task<bool> ValidateSlot(SlotDropItem slot, ItemCell itemCell)
    {
        if (selectedItems.Count >= maxValue || itemCell.runtimeItemData is not { } item)
            return Task.FromResult(false);

        selectedItems.Add(item);
        base.OnMoreClick();
        return Task.FromResult(true);
    }

    protected override void OnLessClick()
    {
        ResetItemCell();
        if (selectedItems.Count > 0)
            selectedItems.RemoveAt(selectedItems.Count - 1);
        base.OnLessClick();
    }

    /// <summary>Returns the chosen item from the slot to the inventory list.</summary>
    void ResetItemCell()
    {
        if (slotDropItem.GetItemCell().NullIfDestroyed() is { } cell)
        {
            cell.Object.Destroy();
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
