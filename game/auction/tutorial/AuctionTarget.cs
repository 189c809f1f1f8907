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

    /// <summary>Returns the items of the current storage unit at which a tutorial may point. There are none until the items have been created.</summary>
    List<ItemView> FindPossibleItems()
    {
        var gameplay = GameData.Gameplay;
        if (gameplay.auctionUnitModels.Count == 0 || !gameplay.GetCurrentUnit().itemViews.IsReady)
            return [];

        return gameplay.GetCurrentUnit().GetItemViews().FindAll(view => !view.IsDestroyed && (filter is null || filter(view)));
    }

    public override bool CanGetTarget() => FindPossibleItems().Count > 0;

    /// <summary>Returns the object of the chosen item. The target doesn't change as long as this item exists.</summary>
    public override SceneObject? GetTarget()
    {
        var itemViews = FindPossibleItems();
        var isChoiceValid = chosenItem is not null && itemViews.Contains(chosenItem);
        if (!isChoiceValid)
            chosenItem = ChooseItem(itemViews) ?? itemViews.FirstOrDefault();

        if (onlyClickThisItem)
            PreventTapsOnOtherItems();
        return chosenItem?.Object;
    }

    /// <summary>Lets the player tap no other item until <see cref="Release"/> is called.</summary>
    void PreventTapsOnOtherItems()
    {
        if (chosenItem?.itemData is { } item)
            Send(new TriggerOnlyAuctionItemClick([item.itemConfigId]));
    }

    /// <summary>Returns the item that the settings of this target describe, or null if the storage unit doesn't contain it.</summary>
    ItemView? ChooseItem(List<ItemView> itemViews)
    {
        if (itemTargetType == ItemTargetType.ANY_ITEM)
            return ChooseAnyItem(itemViews);

        // all other types stand for the items of certain tutorials, whose ids are in the tutorial settings
        var wantedItemId = itemTargetType == ItemTargetType.LOCAL_ITEM
            ? itemId
            : GameData.TutorialSettings.tutorialValues.GetItem(itemTargetType);
        return itemViews.Find(view => view.itemData?.itemConfigId == wantedItemId);
    }

    /// <summary>Chooses an item at random: one that is marked for tutorials or, if allowed, any other item except boxes and trash.</summary>
    ItemView? ChooseAnyItem(List<ItemView> itemViews)
    {
        var allowsUnmarkedItems = !getFTUEItem;
        var candidates = itemViews.FindAll(view =>
        {
            var isMarked = view.ftueItem;
            var isUsualItem = view.itemData is { isBox: false, isTrash: false };
            return isMarked || (allowsUnmarkedItems && isUsualItem);
        });
        return candidates.Count > 0 ? RandomUtils.GetRandomFromList(candidates) : null;
    }

    public override void Release()
    {
        if (chosenItem is not null && onlyClickThisItem)
            EventManager.InstanceOrNull?.DispatchEvent(new TriggerOnlyAuctionItemClick([]));
        chosenItem = null;
    }
}
