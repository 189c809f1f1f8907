namespace Vantor;

/// <summary>The data that a workshop's badge needs: the workshop's slots, its icon, and the items that it accepts.</summary>
public interface IWorkshopBadge
{
    static abstract IReadOnlyList<WorkshopSlotData> Slots { get; }

    /// <summary>The icon for the items that the workshop accepts.</summary>
    static abstract string ItemIconName { get; }

    /// <summary>Returns true if the workshop can work on the item.</summary>
    static abstract bool AcceptsItem(RuntimeItemData item);
}

/// <summary>Shows a badge while a finished item can be collected.</summary>
public abstract class FinishedItemBadgeCheck<T> : BuildingBaseNotificationComponent where T : IWorkshopBadge
{
    protected FinishedItemBadgeCheck() => (notificationIndicatorType, smallBadgeIcon) = (NotificationIndicatorType.COMPLETE, "check");

    public override bool CheckActiveNotification()
    {
        var (now, finished) = (Now, new List<RuntimeItemData>());
        foreach (var slot in T.Slots)
            if (slot.IsReady(now))
                finished.Add(slot.item!);
            else if (slot.HasItem())
                badge.ScheduleCheck(slot.endTime);
        return ShowItemCount(finished);
    }
}

/// <summary>Shows a badge while the workshop has a free slot and the storage contains an item for it.</summary>
public abstract class ItemForFreeSlotBadgeCheck<T> : BuildingBaseNotificationComponent where T : IWorkshopBadge
{
    protected ItemForFreeSlotBadgeCheck() => (notificationIndicatorType, smallBadgeIcon) = (NotificationIndicatorType.EXCLAMATION, T.ItemIconName);

    // ignores expired rented slots, because they are removed when the player enters the workshop
    public override bool CheckActiveNotification() =>
        T.Slots.Any(static slot => !slot.HasItem() && !(slot.rentedUntil <= Now)) && ShowItemCount(Player.playerInventory.itemsData.FindAll(T.AcceptsItem));
}

/// <summary>Shows a badge while the storage contains items for this workshop, even if no slot is free.</summary>
public abstract class WaitingItemBadgeCheck<T> : BuildingBaseNotificationComponent where T : IWorkshopBadge
{
    protected WaitingItemBadgeCheck() => smallBadgeIcon = T.ItemIconName;

    public override bool CheckActiveNotification() => ShowItemCount(Player.playerInventory.itemsData.FindAll(T.AcceptsItem));
}

public sealed class LaundryBadge : BuildingBadge, IWorkshopBadge
{
    public override string BuildingName => "cleaning";

    public static IReadOnlyList<WorkshopSlotData> Slots => DataContainers.Get<RuntimeCleaningScriptable>().Data.slots;

    public static string ItemIconName => "dirty";

    public static bool AcceptsItem(RuntimeItemData item) => item.state == ItemState.DIRTY;

    public override void AddNotificationChecks(SceneObject panel)
    {
        panel.Add<CleaningHasCompletedItemNotificationComponent>();
        panel.Add<CleaningHasItemNotificationComponent>();
        panel.Add<CleaningHasItemButNotSlotNotificationComponent>();
    }
}

public sealed class CleaningHasCompletedItemNotificationComponent : FinishedItemBadgeCheck<LaundryBadge>;

public sealed class CleaningHasItemNotificationComponent : ItemForFreeSlotBadgeCheck<LaundryBadge>;

public sealed class CleaningHasItemButNotSlotNotificationComponent : WaitingItemBadgeCheck<LaundryBadge>;

public sealed class RepairShopBadge : BuildingBadge, IWorkshopBadge
{
    public override string BuildingName => "repairshop";

    public static IReadOnlyList<WorkshopSlotData> Slots => DataContainers.Get<RuntimeRepairShopScriptable>().Data.slots;

    public static string ItemIconName => "broken";

    public static bool AcceptsItem(RuntimeItemData item) => item.state == ItemState.BROKEN;

    public override void AddNotificationChecks(SceneObject panel)
    {
        panel.Add<RepairHasCompletedItemNotificationComponent>();
        panel.Add<RepairshopHasItemNotificationComponent>();
        panel.Add<RepairshopHasItemButNotSlotNotificationComponent>();
    }
}

public sealed class RepairHasCompletedItemNotificationComponent : FinishedItemBadgeCheck<RepairShopBadge>;

public sealed class RepairshopHasItemNotificationComponent : ItemForFreeSlotBadgeCheck<RepairShopBadge>;

public sealed class RepairshopHasItemButNotSlotNotificationComponent : WaitingItemBadgeCheck<RepairShopBadge>;

public sealed class CollegeBadge : BuildingBadge, IWorkshopBadge
{
    public override string BuildingName => "college";

    public static IReadOnlyList<WorkshopSlotData> Slots => DataContainers.Get<RuntimeCollegeScriptable>().Data.slots;

    public static string ItemIconName => "unappraised";

    public static bool AcceptsItem(RuntimeItemData item) => item is { state: ItemState.NORMAL, AppraisalStatus: AppraisalStatus.UNAPPRAISED };

    public override void AddNotificationChecks(SceneObject panel)
    {
        panel.Add<CollegeHasCompletedItemNotificationComponent>();
        panel.Add<CollegeHasItemNotificationComponent>();
        panel.Add<CollegeHasItemButNotSlotNotificationComponent>(static badge => badge.smallBadgeIcon = ItemIconName);
    }
}

public sealed class CollegeHasCompletedItemNotificationComponent : FinishedItemBadgeCheck<CollegeBadge>;

public sealed class CollegeHasItemNotificationComponent : ItemForFreeSlotBadgeCheck<CollegeBadge>;

/// <summary>Shows a badge for all items that aren't appraised, including dirty and broken ones.</summary>
public sealed class CollegeHasItemButNotSlotNotificationComponent : BuildingBaseNotificationComponent
{
    public override bool CheckActiveNotification() =>
        ShowItemCount(Player.playerInventory.itemsData.FindAll(static item => item.AppraisalStatus == AppraisalStatus.UNAPPRAISED));
}
