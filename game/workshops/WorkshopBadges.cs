namespace Vantor;

/// <summary>Laundry, repair shop and college say the same three things: something is finished, a find fits, finds wait for a place.</summary>
public abstract class WorkshopBadge<TData> : BuildingBadge where TData : new()
{
    public override void AddTests(SceneObject panel)
    {
        panel.Add<WorkshopHasCompletedItem>(test => (test.findSlots, test.notificationIndicatorType) = (FindSlots, NotificationIndicatorType.COMPLETE));
        panel.Add<WorkshopHasItem>(test => (test.findSlots, test.fits, test.icon, test.notificationIndicatorType) = (FindSlots, Fits, Icon, NotificationIndicatorType.EXCLAMATION));
        panel.Add<WorkshopHasItemButNoSlot>(test => (test.fits, test.icon) = (Fits, Icon));
    }

    protected abstract string Icon { get; }

    protected abstract IEnumerable<WorkshopSlotData> FindSlots();

    protected abstract bool Fits(RuntimeItemData item);
}

public class WorkshopHasCompletedItem : BuildingBaseNotificationComponent
{
    public Func<IEnumerable<WorkshopSlotData>> findSlots = null!;

    public override bool CheckActiveNotification()
    {
        var (now, finished) = (Now, new List<RuntimeItemData>());
        foreach (var slot in findSlots())
            if (slot.IsReady(now))
                finished.Add(slot.item!);
            else if (slot.HasItem())
                badge.LookAgainAt(slot.endTime);
        return Show(finished);
    }
}

public class WorkshopHasItem : BuildingBaseNotificationComponent
{
    public Func<IEnumerable<WorkshopSlotData>> findSlots = null!;
    public Predicate<RuntimeItemData> fits = null!;

    public override bool CheckActiveNotification() => findSlots().Any(static slot => !slot.HasItem()) && Show(Player.playerInventory.itemsData.FindAll(fits));
}

public class WorkshopHasItemButNoSlot : BuildingBaseNotificationComponent
{
    public Predicate<RuntimeItemData> fits = null!;

    public override bool CheckActiveNotification() => Show(Player.playerInventory.itemsData.FindAll(fits));
}

public sealed class CleaningBadge : WorkshopBadge<PlayerCleaningData>
{
    public override string Building => "cleaning";

    protected override string Icon => "dirty";

    protected override IEnumerable<WorkshopSlotData> FindSlots() => Containers.Get<RuntimeCleaningScriptable>().Data.slots;

    protected override bool Fits(RuntimeItemData item) => item.state == ItemState.DIRTY;
}

public sealed class RepairShopBadge : WorkshopBadge<PlayerRepairShopData>
{
    public override string Building => "repairshop";

    protected override string Icon => "broken";

    protected override IEnumerable<WorkshopSlotData> FindSlots() => Containers.Get<RuntimeRepairShopScriptable>().Data.slots;

    protected override bool Fits(RuntimeItemData item) => item.state == ItemState.BROKEN;
}

public sealed class CollegeBadge : WorkshopBadge<PlayerCollegeData>
{
    public override string Building => "college";

    protected override string Icon => "question";

    protected override IEnumerable<WorkshopSlotData> FindSlots() => Containers.Get<RuntimeCollegeScriptable>().Data.slots;

    protected override bool Fits(RuntimeItemData item) => item is { state: ItemState.NORMAL, AppraisalStatus: AppraisalStatus.UNAPPRAISED };
}
