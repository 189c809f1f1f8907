namespace Vantor.UI;

/// <summary>One slot of a collection in a list. It shows the item, greyed until it is placed, and a button that places it.</summary>
public partial class SlotCollection : Component
{
    const string NETWORTH_FORMAT = "<sprite=5> {0}";

    /// <summary>The item's grey cell, which is shown until the player has placed the item in the slot.</summary>
    public ItemCell itemCellEmpty = null!;

    /// <summary>The item's coloured cell, which is shown after the player has placed the item in the slot.</summary>
    public ItemCell itemCellAdded = null!;
    public Text itemNetworth = null!;
    public Image itemIcon = null!;
    public Colour enableColor = Colour.White, disableColor = new(0.5f, 0.5f, 0.5f);
    public SceneObject addItemObj = null!, floatingPosition = null!;

    /// <summary>The question mark above the slot, which is hidden while the player holds an item over the slot.</summary>
    public GroupTransition balloonGroup = null!;

    static readonly PictureStyle disabledMaterial = PictureStyle.Fit with { Greyness = 1 };

    Action<SlotCollection>? callbackAddItem;
    string collectionId = "";
    CollectionSlotData? collectionSlotData;
    RuntimeItemData? item;

    public bool addedItem { get; private set; }

    public string GetCollectionId() => collectionId;

    public int GetSlotNumber() => collectionSlotData?.slotNumber ?? 0;

    public CollectionSlotData? GetCollectionSlotData() => collectionSlotData;

    /// <summary>Returns the object over which floating texts about this slot appear.</summary>
    public SceneObject GetFloatingPosition() => floatingPosition;

    public SceneObject GetAddItemObject() => addItemObj;

    public bool GetHasItemToAdd() => addItemObj.IsActiveSelf;

    /// <summary>Shows a slot of a collection.</summary>
    /// <param name="addedItem">True if the slot already contains its item.</param>
    /// <param name="callbackAddItem">Called when the player taps the button that places the item.</param>
    public void SetSlotCollection(string collectionId, CollectionSlotData collectionSlotData, bool addedItem, Action<SlotCollection>? callbackAddItem)
    {
        ResetSlot();
        this.collectionId = collectionId;
        this.collectionSlotData = collectionSlotData;
        this.addedItem = addedItem;
        this.callbackAddItem = callbackAddItem;
        item = GameData.Items.CreateRuntimeItemById(collectionSlotData.itemConfigId);
        itemNetworth.Content = TextFormat.FillPlaceholders(NETWORTH_FORMAT, HelperConvertAndFormat.FormatNumber(item.Definition.networth));
        UpdateSlotState();
    }

    public void UpdateSlotState()
    {
        if (item is null)
            return;

        var canPlaceItem = !addedItem && GameData.Inventory.ContainsNormalStateItem(item.itemConfigId);
        addItemObj.SetActive(canPlaceItem);
        itemCellAdded.Object.SetActive(addedItem);
        itemCellEmpty.Object.SetActive(!addedItem);

        var visibleCell = addedItem ? itemCellAdded : itemCellEmpty;
        visibleCell.SetItem(item).Forget();
    }

    /// <summary>Shows that the player has placed the item in this slot.</summary>
    public void OnAddItemThisSlot()
    {
        addedItem = true;
        itemCellAdded.itemUI?.CollectionElementsSetup(item!);
        UpdateSlotState();
    }

    public void OnAddItemCollection() => UpdateSlotState();

    public void ResetSlot()
    {
        addedItem = false;
        balloonGroup.SetState(true);
        SetItemActive(false);
    }

    /// <summary>Shows the slot's icon in colour, or dark and grey.</summary>
    public void SetItemActive(bool enable)
    {
        itemIcon.Tint = enable ? enableColor : disableColor;
        itemIcon.Style = enable ? PictureStyle.Fit : disabledMaterial;
    }

    /// <summary>Shows the slot's icon in colour while the player holds the missing item over the slot.</summary>
    public void OnCandidateAddItem() => SetCandidate(isHeld: true);

    public void OnCancelAddItem() => SetCandidate(isHeld: false);

    void SetCandidate(bool isHeld)
    {
        balloonGroup.DoTween(!isHeld);
        SetItemActive(isHeld);
    }

    public void OnClickToAdd() => callbackAddItem?.Invoke(this);
}
