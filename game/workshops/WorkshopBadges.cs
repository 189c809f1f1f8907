namespace Vantor;

/// <summary>What the badge of a workshop depends on: the workshop's slots, its icon and the items that it accepts.</summary>
public interface IWorkshopBadge
{
    static abstract IReadOnlyList<WorkshopSlotData> Slots { get; }

    /// <summary>The icon for the items that the workshop accepts.</summary>
    static abstract string Icon { get; }

    /// <summary>Returns true if the workshop can work on the item.</summary>
    static abstract bool Accepts(RuntimeItemData item);
}

/// <summary>Shows a badge while a finished item can be collected.</summary>
public abstract class CompletedItemCheck<T> : BuildingBaseNotificationComponent where T : IWorkshopBadge
{
    protected CompletedItemCheck() => (notificationIndicatorType, icon) = (NotificationIndicatorType.COMPLETE, "check");

    public override bool CheckActiveNotification()
    {
        var (now, finished) = (Now, new List<RuntimeItemData>());
        foreach (var slot in T.Slots)
            if (slot.IsReady(now))
                finished.Add(slot.item!);
            else if (slot.HasItem())
                badge.CheckAgainAt(slot.endTime);
        return ShowItems(finished);
    }
}

/// <summary>Shows a badge while the workshop has a free slot and the storage contains an item for it.</summary>
public abstract class FittingItemCheck<T> : BuildingBaseNotificationComponent where T : IWorkshopBadge
{
    protected FittingItemCheck() => (notificationIndicatorType, icon) = (NotificationIndicatorType.EXCLAMATION, T.Icon);

    // ignores expired rented slots, because they are removed when the player enters the workshop
    public override bool CheckActiveNotification() =>
        T.Slots.Any(static slot => !slot.HasItem() && !(slot.rentedUntil <= Now)) && ShowItems(Player.playerInventory.itemsData.FindAll(T.Accepts));
}

/// <summary>Shows a badge while the storage contains items for this workshop, even if no slot is free.</summary>
public abstract class ItemWithoutSlotCheck<T> : BuildingBaseNotificationComponent where T : IWorkshopBadge
{
    protected ItemWithoutSlotCheck() => icon = T.Icon;

    public override bool CheckActiveNotification() => ShowItems(Player.playerInventory.itemsData.FindAll(T.Accepts));
}

public sealed class CleaningBadge : BuildingBadge, IWorkshopBadge
{
    public override string BuildingName => "cleaning";

    public static IReadOnlyList<WorkshopSlotData> Slots => DataContainers.Get<RuntimeCleaningScriptable>().Data.slots;

    public static string Icon => "dirty";

    public static bool Accepts(RuntimeItemData item) => item.state == ItemState.DIRTY;

    public override void AddChecks(SceneObject panel)
    {
        panel.Add<CleaningHasCompletedItemNotificationComponent>();
        panel.Add<CleaningHasItemNotificationComponent>();
        panel.Add<CleaningHasItemButNotSlotNotificationComponent>();
    }
}

public sealed class CleaningHasCompletedItemNotificationComponent : CompletedItemCheck<CleaningBadge>;

public sealed class CleaningHasItemNotificationComponent : FittingItemCheck<CleaningBadge>;

public sealed class CleaningHasItemButNotSlotNotificationComponent : ItemWithoutSlotCheck<CleaningBadge>;

public sealed class RepairShopBadge : BuildingBadge, IWorkshopBadge
{
    public override string BuildingName => "repairshop";

    public static IReadOnlyList<WorkshopSlotData> Slots => DataContainers.Get<RuntimeRepairShopScriptable>().Data.slots;

    public static string Icon => "broken";

    public static bool Accepts(RuntimeItemData item) => item.state == ItemState.BROKEN;

    public override void AddChecks(SceneObject panel)
    {
        panel.Add<RepairHasCompletedItemNotificationComponent>();
        panel.Add<RepairshopHasItemNotificationComponent>();
        panel.Add<RepairshopHasItemButNotSlotNotificationComponent>();
    }
}

public sealed class RepairHasCompletedItemNotificationComponent : CompletedItemCheck<RepairShopBadge>;

public sealed class RepairshopHasItemNotificationComponent : FittingItemCheck<RepairShopBadge>;

public sealed class RepairshopHasItemButNotSlotNotificationComponent : ItemWithoutSlotCheck<RepairShopBadge>;

public sealed class CollegeBadge : BuildingBadge, IWorkshopBadge
{
    public override string BuildingName => "college";

    public static IReadOnlyList<WorkshopSlotData> Slots => DataContainers.Get<RuntimeCollegeScriptable>().Data.slots;

    public static string Icon => "unappraised";

    public static bool Accepts(RuntimeItemData item) => item is { state: ItemState.NORMAL, AppraisalStatus: AppraisalStatus.UNAPPRAISED };

    public override void AddChecks(SceneObject panel)
    {
        panel.Add<CollegeHasCompletedItemNotificationComponent>();
        panel.Add<CollegeHasItemNotificationComponent>();
        panel.Add<CollegeHasItemButNotSlotNotificationComponent>(static badge => badge.icon = Icon);
    }
}

public sealed class CollegeHasCompletedItemNotificationComponent : CompletedItemCheck<CollegeBadge>;

public sealed class CollegeHasItemNotificationComponent : FittingItemCheck<CollegeBadge>;

/// <summary>Shows a badge for all items that aren't appraised, including dirty and broken ones.</summary>
public sealed class CollegeHasItemButNotSlotNotificationComponent : BuildingBaseNotificationComponent
{
    public override bool CheckActiveNotification() =>
        ShowItems(Player.playerInventory.itemsData.FindAll(static item => item.AppraisalStatus == AppraisalStatus.UNAPPRAISED));
}
