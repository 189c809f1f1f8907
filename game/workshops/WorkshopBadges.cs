namespace Vantor;

/// <summary>What the badge of a workshop depends on: the workshop's slots, its icon and the items that it accepts.</summary>
public interface IWorkshopBadge
{
    static abstract IReadOnlyList<WorkshopSlotData> Slots { get; }

    /// <summary>The icon for the items that the workshop accepts.</summary>
    static abstract string Icon { get; }

    /// <summary>Returns true if the workshop can work on the item.</summary>
    static abstract bool AcceptsItem(RuntimeItemData item);
}

/// <summary>Shows a badge while a finished item can be collected.</summary>
public abstract class CompletedItemBadgeCheck<T> : BuildingBaseNotificationComponent where T : IWorkshopBadge
{
    protected CompletedItemBadgeCheck() => (notificationIndicatorType, smallBadgeIcon) = (NotificationIndicatorType.COMPLETE, "check");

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
public abstract class FittingItemBadgeCheck<T> : BuildingBaseNotificationComponent where T : IWorkshopBadge
{
    protected FittingItemBadgeCheck() => (notificationIndicatorType, smallBadgeIcon) = (NotificationIndicatorType.EXCLAMATION, T.Icon);

    // ignores expired rented slots, because they are removed when the player enters the workshop
    public override bool CheckActiveNotification() =>
        T.Slots.Any(static slot => !slot.HasItem() && !(slot.rentedUntil <= Now)) && ShowItemCount(Player.playerInventory.itemsData.FindAll(T.AcceptsItem));
}

/// <summary>Shows a badge while the storage contains items for this workshop, even if no slot is free.</summary>
public abstract class ItemWithoutSlotBadgeCheck<T> : BuildingBaseNotificationComponent where T : IWorkshopBadge
{
    protected ItemWithoutSlotBadgeCheck() => smallBadgeIcon = T.Icon;

    public override bool CheckActiveNotification() => ShowItemCount(Player.playerInventory.itemsData.FindAll(T.AcceptsItem));
}

public sealed class CleaningBadge : BuildingBadge, IWorkshopBadge
{
    public override string BuildingName => "cleaning";

    public static IReadOnlyList<WorkshopSlotData> Slots => DataContainers.Get<RuntimeCleaningScriptable>().Data.slots;

    public static string Icon => "dirty";

    public static bool AcceptsItem(RuntimeItemData item) => item.state == ItemState.DIRTY;

    public override void AddNotificationChecks(SceneObject panel)
    {
        panel.Add<CleaningHasCompletedItemNotificationComponent>();
        panel.Add<CleaningHasItemNotificationComponent>();
        panel.Add<CleaningHasItemButNotSlotNotificationComponent>();
    }
}

public sealed class CleaningHasCompletedItemNotificationComponent : CompletedItemBadgeCheck<CleaningBadge>;

public sealed class CleaningHasItemNotificationComponent : FittingItemBadgeCheck<CleaningBadge>;

public sealed class CleaningHasItemButNotSlotNotificationComponent : ItemWithoutSlotBadgeCheck<CleaningBadge>;

public sealed class RepairShopBadge : BuildingBadge, IWorkshopBadge
{
    public override string BuildingName => "repairshop";

    public static IReadOnlyList<WorkshopSlotData> Slots => DataContainers.Get<RuntimeRepairShopScriptable>().Data.slots;

    public static string Icon => "broken";

    public static bool AcceptsItem(RuntimeItemData item) => item.state == ItemState.BROKEN;

    public override void AddNotificationChecks(SceneObject panel)
    {
        panel.Add<RepairHasCompletedItemNotificationComponent>();
        panel.Add<RepairshopHasItemNotificationComponent>();
        panel.Add<RepairshopHasItemButNotSlotNotificationComponent>();
    }
}

public sealed class RepairHasCompletedItemNotificationComponent : CompletedItemBadgeCheck<RepairShopBadge>;

public sealed class RepairshopHasItemNotificationComponent : FittingItemBadgeCheck<RepairShopBadge>;

public sealed class RepairshopHasItemButNotSlotNotificationComponent : ItemWithoutSlotBadgeCheck<RepairShopBadge>;

public sealed class CollegeBadge : BuildingBadge, IWorkshopBadge
{
    public override string BuildingName => "college";

    public static IReadOnlyList<WorkshopSlotData> Slots => DataContainers.Get<RuntimeCollegeScriptable>().Data.slots;

    public static string Icon => "unappraised";

    public static bool AcceptsItem(RuntimeItemData item) => item is { state: ItemState.NORMAL, AppraisalStatus: AppraisalStatus.UNAPPRAISED };

    public override void AddNotificationChecks(SceneObject panel)
    {
        panel.Add<CollegeHasCompletedItemNotificationComponent>();
        panel.Add<CollegeHasItemNotificationComponent>();
        panel.Add<CollegeHasItemButNotSlotNotificationComponent>(static badge => badge.smallBadgeIcon = Icon);
    }
}

public sealed class CollegeHasCompletedItemNotificationComponent : CompletedItemBadgeCheck<CollegeBadge>;

public sealed class CollegeHasItemNotificationComponent : FittingItemBadgeCheck<CollegeBadge>;

/// <summary>Shows a badge for all items that aren't appraised, including dirty and broken ones.</summary>
public sealed class CollegeHasItemButNotSlotNotificationComponent : BuildingBaseNotificationComponent
{
    public override bool CheckActiveNotification() =>
        ShowItemCount(Player.playerInventory.itemsData.FindAll(static item => item.AppraisalStatus == AppraisalStatus.UNAPPRAISED));
}
