namespace Vantor.UI;

/// <summary>A cell of the album that shows one item. A newly found item has a badge until the player taps it or closes the album.</summary>
public partial class CatalogCellView : Component
{
    public SceneObject content = null!;

    /// <summary>The frame that marks a newly found item.</summary>
    public SceneObject noticeObj = null!;

    /// <summary>The item's card: in colour once the item was found, a dark outline before.</summary>
    public UIItemCard itemCell = null!;

    CatalogItemData? catalogItemData;

    /// <summary>Shows an item in this cell. An item that the player has never found is a grey outline without a name and a price.</summary>
    public void UpdateContent(CatalogItemData data)
    {
        catalogItemData = data;
        content.SetActive(true);

        var item = GameData.Items.CreateRuntimeItemById(data.itemConfig.Data.id);
        itemCell.Fill(item, useFullPrice: true, hideItem: !data.IsDiscovered).Forget();
        itemCell.SetGreyed(!data.IsDiscovered);
        itemCell.txtPrice?.Object.SetActive(data.IsDiscovered);
        if (!data.IsDiscovered)
            itemCell.txtName?.Content = StringTables.Get(TextTables.Catalog, "unknown_find");

        noticeObj.SetActive(IsNew(data));
    }

    /// <summary>Returns whether the player has found the item, but not looked at it in the album yet.</summary>
    static bool IsNew(CatalogItemData data)
    {
        if (!data.IsDiscovered || data.checkedNotify)
            return false;

        return NotificationHelper.CheckNotificationIsNew(data.itemConfig.Data.id, CatalogMenuView.ADVISE_NEW_CATALOG_ITEM_KEY, addIfNew: false);
    }

    public void DisableItem() => content.SetActive(false);

    /// <summary>Opens the item's large card, and removes the mark of a new item.</summary>
    public void OnClickButton()
    {
        if (catalogItemData is not { } data)
            return;

        data.callbackOpenItemView(data);
        RemoveMark(data);
    }

    /// <summary>Removes the mark of a new item, and updates the badge of its category.</summary>
    void RemoveMark(CatalogItemData data)
    {
        data.checkedNotify = true;
        noticeObj.SetActive(false);
        if (data.IsDiscovered)
            NotificationHelper.MarkAsSeen(data.itemConfig.Data.id, CatalogMenuView.ADVISE_NEW_CATALOG_ITEM_KEY);
        Send(new TriggerCategoryCheckNotifications(data.itemConfig.Data.category));
    }
}
