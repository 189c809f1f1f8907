namespace Vantor;

/// <summary>A target at which tutorials can point: an item of the current storage unit.</summary>
public class AuctionTarget : TargetObject
{
    public bool onlyClickThisItem;
    public ItemTargetType itemTargetType;

    /// <summary>True if only the item that the tutorial is about may be the target.</summary>
    public bool getFTUEItem;
    public string itemId = "";

    /// <summary>Checks whether an item may be the target; null allows all items.</summary>
    public Predicate<ItemView>? filter;

    ItemView? chosen;

    static RuntimeGameplayData Gameplay => DataContainers.Get<RuntimeGameplayScriptable>().Data;

    static List<ItemView> Views => Gameplay.auctionUnitModels.Count > 0 && Gameplay.GetCurrentUnit().itemViews.IsReady
        ? Gameplay.GetCurrentUnit().GetItemViews().FindAll(static view => !view.IsDestroyed) : [];

    public override bool CanGetTarget() => Views.Exists(view => filter is null || filter(view));

    /// <summary>Returns the object of the chosen item. The target doesn't change as long as this item exists.</summary>
    public override SceneObject? GetTarget()
    {
        var views = Views.FindAll(view => filter is null || filter(view));
        if (chosen.OrNull() is null || !views.Contains(chosen!))
            chosen = Choose(views) ?? views.FirstOrDefault();
        if (chosen?.itemData is { } item && onlyClickThisItem)
            Send(new TriggerOnlyAuctionItemClick([item.itemConfigId]));
        return chosen?.Object;
    }

    ItemView? Choose(List<ItemView> views)
    {
        if (itemTargetType != ItemTargetType.ANY_ITEM)
        {
            var wantedItemId = itemTargetType == ItemTargetType.LOCAL_ITEM ? itemId
                : DataContainers.Get<SettingsTutorialsConfigScriptable>().Data.tutorialValues.GetItem(itemTargetType);
            return views.Find(view => view.itemData?.itemConfigId == wantedItemId);
        }
        var candidates = views.FindAll(view => view.ftueItem || !getFTUEItem && view.itemData is { isBox: false, isTrash: false });
        return candidates.Count > 0 ? RandomUtils.GetRandomFromList(candidates) : null;
    }

    public override void Release()
    {
        if (chosen is not null && onlyClickThisItem)
            EventManager.InstanceOrNull?.DispatchEvent(new TriggerOnlyAuctionItemClick([]));
        chosen = null;
    }
}
