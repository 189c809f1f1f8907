namespace Vantor;

/// <summary>The data that a workshop's badge needs: the workshop's slots, its icon, and the items that it accepts.</summary>
public interface IWorkshopBadge
{
    static abstract IReadOnlyList<WorkshopSlotData> BuildingSlots { get; }

    /// <summary>The icon for the items that the workshop accepts.</summary>
    static abstract string AcceptedItemsIconName { get; }

    /// <summary>Returns true if the workshop can work on the item.</summary>
    static abstract bool BuildingAcceptsItem(RuntimeItemData item);
}

/// <summary>Shows a badge while a finished item can be collected.</summary>
public abstract class FinishedItemBadgeCheck<T> : BuildingBaseNotificationComponent where T : IWorkshopBadge
{
    protected FinishedItemBadgeCheck()
    {
        notificationIndicatorType = NotificationIndicatorType.COMPLETE;
        smallBadgeIcon = "check";
    }

    public override bool CheckActiveNotification()
    {
        var now = Now;
        var finishedItems = new List<RuntimeItemData>();
        foreach (var slot in T.BuildingSlots)
        {
            // checks the badge again when the work on an unfinished item ends
            if (slot.IsReady(now))
                finishedItems.Add(slot.item!);
            else if (slot.HasItem())
                badge.ScheduleCheck(slot.endTime);
        }

        return TryShowItemCount(finishedItems);
    }
}

/// <summary>Shows a badge while the workshop has a free slot and the storage contains an item for it.</summary>
public abstract class ItemForEmptySlotBadgeCheck<T> : BuildingBaseNotificationComponent where T : IWorkshopBadge
{
    protected ItemForEmptySlotBadgeCheck()
    {
        notificationIndicatorType = NotificationIndicatorType.EXCLAMATION;
        smallBadgeIcon = T.AcceptedItemsIconName;
    }

    public override bool CheckActiveNotification()
    {
        var hasUsableSlot = T.BuildingSlots.Any(IsSlotUsable);
        return hasUsableSlot && TryShowItemCount(GameData.Inventory.itemsData.FindAll(T.BuildingAcceptsItem));
    }

    static bool IsSlotUsable(WorkshopSlotData slot)
    {
        // an expired rented slot is removed when the player enters the workshop
        var isRentExpired = slot.rentedUntil <= Now;
        return !slot.HasItem() && !isRentExpired;
    }
}

/// <summary>Shows a badge while the storage contains items for this workshop, even if no slot is free.</summary>
public abstract class ItemInStorageBadgeCheck<T> : BuildingBaseNotificationComponent where T : IWorkshopBadge
{
    protected ItemInStorageBadgeCheck() => smallBadgeIcon = T.AcceptedItemsIconName;

    public override bool CheckActiveNotification() => TryShowItemCount(GameData.Inventory.itemsData.FindAll(T.BuildingAcceptsItem));
}

public sealed class LaundryBadge : BuildingBadge, IWorkshopBadge
{
    public override string BuildingIdPrefix => "cleaning";

    public static IReadOnlyList<WorkshopSlotData> BuildingSlots => GameData.Laundry.slots;

    public static string AcceptedItemsIconName => "dirty";

    public static bool BuildingAcceptsItem(RuntimeItemData item) => item.state == ItemState.DIRTY;

    public override void AddBadgeVisibilityChecks(SceneObject badgePanel)
    {
        badgePanel.Add<CleaningHasCompletedItemNotificationComponent>();
        badgePanel.Add<CleaningHasItemNotificationComponent>();
        badgePanel.Add<CleaningHasItemButNotSlotNotificationComponent>();
    }
}

public sealed class CleaningHasCompletedItemNotificationComponent : FinishedItemBadgeCheck<LaundryBadge>;

public sealed class CleaningHasItemNotificationComponent : ItemForEmptySlotBadgeCheck<LaundryBadge>;

public sealed class CleaningHasItemButNotSlotNotificationComponent : ItemInStorageBadgeCheck<LaundryBadge>;

public sealed class RepairShopBadge : BuildingBadge, IWorkshopBadge
{
    public override string BuildingIdPrefix => "repairshop";

    public static IReadOnlyList<WorkshopSlotData> BuildingSlots => GameData.RepairShop.slots;

    public static string AcceptedItemsIconName => "broken";

    public static bool BuildingAcceptsItem(RuntimeItemData item) => item.state == ItemState.BROKEN;

    public override void AddBadgeVisibilityChecks(SceneObject badgePanel)
    {
        badgePanel.Add<RepairHasCompletedItemNotificationComponent>();
        badgePanel.Add<RepairshopHasItemNotificationComponent>();
        badgePanel.Add<RepairshopHasItemButNotSlotNotificationComponent>();
    }
}

public sealed class RepairHasCompletedItemNotificationComponent : FinishedItemBadgeCheck<RepairShopBadge>;

public sealed class RepairshopHasItemNotificationComponent : ItemForEmptySlotBadgeCheck<RepairShopBadge>;

public sealed class RepairshopHasItemButNotSlotNotificationComponent : ItemInStorageBadgeCheck<RepairShopBadge>;

public sealed class CollegeBadge : BuildingBadge, IWorkshopBadge
{
    public override string BuildingIdPrefix => "college";

    public static IReadOnlyList<WorkshopSlotData> BuildingSlots => GameData.College.slots;

    public static string AcceptedItemsIconName => "unappraised";

    public static bool BuildingAcceptsItem(RuntimeItemData item) => item is { state: ItemState.NORMAL, AppraisalStatus: AppraisalStatus.UNAPPRAISED };

    public override void AddBadgeVisibilityChecks(SceneObject badgePanel)
    {
        badgePanel.Add<CollegeHasCompletedItemNotificationComponent>();
        badgePanel.Add<CollegeHasItemNotificationComponent>();
        badgePanel.Add<CollegeHasItemButNotSlotNotificationComponent>(static badge => badge.smallBadgeIcon = AcceptedItemsIconName);
    }
}

public sealed class CollegeHasCompletedItemNotificationComponent : FinishedItemBadgeCheck<CollegeBadge>;

public sealed class CollegeHasItemNotificationComponent : ItemForEmptySlotBadgeCheck<CollegeBadge>;

/// <summary>Shows a badge with the number of items that aren't appraised yet, including dirty and broken ones.</summary>
public sealed class CollegeHasItemButNotSlotNotificationComponent : BuildingBaseNotificationComponent
{
    public override bool CheckActiveNotification() =>
        TryShowItemCount(GameData.Inventory.itemsData.FindAll(static item => item.AppraisalStatus == AppraisalStatus.UNAPPRAISED));
}
