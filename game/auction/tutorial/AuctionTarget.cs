namespace Vantor;

/// <summary>A target at which tutorials can point: an item of the current storage unit.</summary>
public class AuctionTarget : TargetObject
{
    public bool onlyClickThisItem;
    public ItemTargetType itemTargetType;

    /// <summary>True if a tutorial should point at an item that is marked for tutorials, and not at any other item.</summary>
    public bool getFTUEItem;
    public string itemId = "";

    /// <summary>Returns true for items at which a tutorial may point. Null allows all items.</summary>
    public Predicate<ItemView>? filter;

    ItemView? chosenItem;

    static List<ItemView> CurrentItemViews => GameData.Gameplay.auctionUnitModels.Count > 0 && GameData.Gameplay.GetCurrentUnit().itemViews.IsReady
        ? GameData.Gameplay.GetCurrentUnit().GetItemViews().FindAll(static view => !view.IsDestroyed) : [];

    public override bool CanGetTarget() => CurrentItemViews.Exists(view => filter is null || filter(view));

    /// <summary>Returns the object of the chosen item. The target doesn't change as long as this item exists.</summary>
    public override SceneObject? GetTarget()
    {
        var views = CurrentItemViews.FindAll(view => filter is null || filter(view));
        if (chosenItem.NullIfDestroyed() is null || !views.Contains(chosenItem!))
            chosenItem = ChooseItem(views) ?? views.FirstOrDefault();
        if (chosenItem?.itemData is { } item && onlyClickThisItem)
            Send(new TriggerOnlyAuctionItemClick([item.itemConfigId]));
        return chosenItem?.Object;
    }

    ItemView? ChooseItem(List<ItemView> views)
    {
        if (itemTargetType != ItemTargetType.ANY_ITEM)
        {
            var wantedItemId = itemTargetType == ItemTargetType.LOCAL_ITEM ? itemId
                : GameData.TutorialSettings.tutorialValues.GetItem(itemTargetType);
            return views.Find(view => view.itemData?.itemConfigId == wantedItemId);
        }

        var candidates = views.FindAll(view => view.ftueItem || !getFTUEItem && view.itemData is { isBox: false, isTrash: false });
        return candidates.Count > 0 ? RandomUtils.GetRandomFromList(candidates) : null;
    }

    public override void Release()
    {
        if (chosenItem is not null && onlyClickThisItem)
            EventManager.InstanceOrNull?.DispatchEvent(new TriggerOnlyAuctionItemClick([]));
        chosenItem = null;
    }
}
