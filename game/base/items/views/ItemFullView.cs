namespace Vantor;

/// <summary>A view with all details of one item: its card and its stories.</summary>
public partial class ItemFullView : Component
{
    public UIItemCard itemInfoView = null!;
    public ItemLoreView itemLoreView = null!;
    public GroupTransition itemInfoTransition = null!;

    /// <summary>Called once when the view closes.</summary>
    Action? onClose;

    /// <summary>Opens the view with the details of an item.</summary>
    /// <param name="catalogSaveData">The catalog entry with the number of unlocked stories. Null to show no stories.</param>
    public void FillView(RuntimeItemData runtimeItemData,
        bool showAlert = false, bool useFullPrice = false, bool hideItem = false, CatalogSaveData? catalogSaveData = null, Action? onClose = null)
    {
        this.onClose = onClose;
        itemInfoView.Fill(runtimeItemData, showAlert, useFullPrice, hideItem).Forget();
        var hasLore = catalogSaveData is { numLore: >= 1 } && runtimeItemData.itemConfig?.Data.HasLore() == true;
        itemLoreView.Object.SetActive(hasLore);
        if (hasLore)
            itemLoreView.Fill(runtimeItemData.itemConfig!, catalogSaveData!.numLore);
        itemInfoTransition.DoTween(true);
    }

    public void Close()
    {
        itemInfoTransition.DoTween(false);
        var callback = onClose;
        onClose = null;
        callback?.Invoke();
    }
}
