namespace Vantor.Trigger;

public class ItemClickTrigger : MatchingEventTrigger<ItemClickTriggerSettings, OnAuctionItemClicked>
{
    /// <summary>The ids of the items that fire the trigger. Null for any item.</summary>
    List<string>? clickedItems;

    public override ITrigger Initialize(ItemClickTriggerSettings settings)
    {
        clickedItems = settings.GetClickedItems();
        if (clickedItems is not null && settings.onlyClickThisItems)
            EventManager.Instance.DispatchEvent(new TriggerOnlyAuctionItemClick([.. clickedItems]));
        return base.Initialize(settings);
    }

    protected override bool MatchesEvent(OnAuctionItemClicked clicked) =>
        clickedItems is null || clickedItems.Contains(clicked.itemView.itemData!.itemConfigId);
}
