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

    public void UpdateContent(CatalogItemData data)
    {
        catalogItemData = data;
        content.SetActive(true);

        var itemId = data.itemConfig.Data.id;
        var isFound = data.collectionSaveData is not null;
        itemCell.Fill(GameData.Items.CreateRuntimeItemById(itemId), useFullPrice: true, hideItem: !isFound).Forget();
        itemCell.SetGreyed(!isFound);
        itemCell.txtPrice?.Object.SetActive(isFound);
        if (!isFound)
            itemCell.txtName?.Content = StringTables.Get(TextTables.Catalog, "unknown_find");

        var isNew = isFound && !data.checkedNotify
            && NotificationHelper.CheckNotificationIsNew(itemId, CatalogMenuView.ADVISE_NEW_CATALOG_ITEM_KEY, addIfNew: false);
        noticeObj.SetActive(isNew);
    }

    public void DisableItem() => content.SetActive(false);

    /// <summary>Opens the item's large card, and removes the mark of a new item.</summary>
    public void OnClickButton()
    {
        if (catalogItemData is not { } data)
            return;

        data.callbackOpenItemView(data);

        data.checkedNotify = true;
        noticeObj.SetActive(false);
        var isFound = data.collectionSaveData is not null;
        if (isFound)
            NotificationHelper.MarkAsSeen(data.itemConfig.Data.id, CatalogMenuView.ADVISE_NEW_CATALOG_ITEM_KEY);
        Send(new TriggerCategoryCheckNotifications(data.itemConfig.Data.category));
    }
}
