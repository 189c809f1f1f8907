namespace Vantor;

/// <summary>A view with all details of one item: its card and its stories.</summary>
public partial class ItemFullView : Component
{
    public UIItemCard itemInfoView = null!;
    public ItemLoreView itemLoreView = null!;
    public GroupTransition itemInfoTransition = null!;

    GrowthOrigin growthOrigin = null!;

    /// <summary>Called once when the view closes.</summary>
    Action? onClose;

    /// <summary>Opens the view with the details of an item.</summary>
    /// <param name="showAlert">Marks the item as important.</param>
    /// <param name="useFullPrice">Shows the price of a clean, undamaged item.</param>
    /// <param name="hideItem">Shows only a dark outline of the item.</param>
    /// <param name="catalogSaveData">The catalog entry with the number of unlocked stories. Null to show no stories.</param>
    /// <param name="onClose">Called once when the player closes the view.</param>
    public void FillView(RuntimeItemData runtimeItemData,
        bool showAlert = false, bool useFullPrice = false, bool hideItem = false, CatalogSaveData? catalogSaveData = null, Action? onClose = null)
    {
        this.onClose = onClose;
        itemInfoView.Fill(runtimeItemData, showAlert, useFullPrice, hideItem).Forget();

        var unlockedStoryCount = catalogSaveData?.numLore ?? 0;
        var hasStories = unlockedStoryCount > 0 && runtimeItemData.itemConfig?.Data.HasLore() == true;
        itemLoreView.Object.SetActive(hasStories);
        if (hasStories)
            itemLoreView.Fill(runtimeItemData.itemConfig!, unlockedStoryCount);

        growthOrigin.SetToLastTap();
        itemInfoTransition.Show();
    }

    public void Close()
    {
        itemInfoTransition.Hide();
        var callback = onClose;
        onClose = null;
        callback?.Invoke();
    }
}
