namespace Vantor.UI;

/// <summary>A cell of the album that shows one item. A newly found item has a badge until the player taps it or closes the album.</summary>
public partial class CatalogCellView : Component
{
    public SceneObject content = null!, noticeObj = null!;

    /// <summary>The item's card: in colour once the item was found, a dark outline before.</summary>
    public UIItemCard itemCell = null!;

    CatalogItemData? catalogItemData;

    public void UpdateContent(CatalogItemData data)
    {
        catalogItemData = data;
        content.SetActive(true);
        var isKnown = data.collectionSaveData is not null;
        itemCell.Fill(GameData.Items.CreateRuntimeItemById(data.itemConfig.Data.id),
            useFullPrice: true, hideItem: !isKnown).Forget();
        itemCell.SetGreyed(!isKnown);
        itemCell.txtPrice?.Object.SetActive(isKnown);
        if (!isKnown)
            itemCell.txtName?.Content = StringTables.Get(TextTables.Catalog, "unknown_find");
        noticeObj.SetActive(isKnown && !data.checkedNotify
            && NotificationHelper.CheckNotificationIsNew(data.itemConfig.Data.id, CatalogMenuView.ADVISE_NEW_CATALOG_ITEM_KEY, addIfNew: false));
    }

    public void DisableItem() => content.SetActive(false);

    public void OnClickButton()
    {
        if (catalogItemData is not { } data)
            return;

        data.callbackOpenItemView(data);
        data.checkedNotify = true;
        if (data.collectionSaveData is not null)
            NotificationHelper.MarkAsSeen(data.itemConfig.Data.id, CatalogMenuView.ADVISE_NEW_CATALOG_ITEM_KEY);
        noticeObj.SetActive(false);
        Send(new TriggerCategoryCheckNotifications(data.itemConfig.Data.category));
    }
}
