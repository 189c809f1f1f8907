namespace Vantor;

/// <summary>The slots, the icon and the accepted items of a workshop, for its badges.</summary>
public interface IWorkshopBadge
{
    static abstract IReadOnlyList<WorkshopSlotData> Slots { get; }

    /// <summary>The icon for the items that the workshop accepts.</summary>
    static abstract string Icon { get; }

    /// <summary>Returns true if the workshop can work on the item.</summary>
    static abstract bool Fits(RuntimeItemData item);
}

/// <summary>Shows a badge while a finished item can be collected.</summary>
public abstract class HasCompletedItem<T> : BuildingBaseNotificationComponent where T : IWorkshopBadge
{
    protected HasCompletedItem() => (notificationIndicatorType, icon) = (NotificationIndicatorType.COMPLETE, "check");

    public override bool CheckActiveNotification()
    {
        var (now, finished) = (Now, new List<RuntimeItemData>());
        foreach (var slot in T.Slots)
            if (slot.IsReady(now))
                finished.Add(slot.item!);
            else if (slot.HasItem())
                badge.LookAgainAt(slot.endTime);
        return Show(finished);
    }
}

/// <summary>Shows a badge while a slot is free and the storage holds an item for it.</summary>
public abstract class HasItem<T> : BuildingBaseNotificationComponent where T : IWorkshopBadge
{
    protected HasItem() => (notificationIndicatorType, icon) = (NotificationIndicatorType.EXCLAMATION, T.Icon);

    // an expired rented slot doesn't count, because it is removed when the player enters
    public override bool CheckActiveNotification() => T.Slots.Any(static slot => !slot.HasItem() && !(slot.rentedUntil <= Now)) && Show(Player.playerInventory.itemsData.FindAll(T.Fits));
}

/// <summary>Shows a badge while the storage holds items for this workshop, even if no slot is free.</summary>
public abstract class HasItemButNotSlot<T> : BuildingBaseNotificationComponent where T : IWorkshopBadge
{
    protected HasItemButNotSlot() => icon = T.Icon;

    public override bool CheckActiveNotification() => Show(Player.playerInventory.itemsData.FindAll(T.Fits));
}

public sealed class CleaningBadge : BuildingBadge, IWorkshopBadge
{
    public override string Building => "cleaning";

    public static IReadOnlyList<WorkshopSlotData> Slots => Containers.Get<RuntimeCleaningScriptable>().Data.slots;

    public static string Icon => "dirty";

    public static bool Fits(RuntimeItemData item) => item.state == ItemState.DIRTY;

    public override void AddTests(SceneObject panel)
    {
        panel.Add<CleaningHasCompletedItemNotificationComponent>();
        panel.Add<CleaningHasItemNotificationComponent>();
        panel.Add<CleaningHasItemButNotSlotNotificationComponent>();
    }
}

public sealed class CleaningHasCompletedItemNotificationComponent : HasCompletedItem<CleaningBadge>;

public sealed class CleaningHasItemNotificationComponent : HasItem<CleaningBadge>;

public sealed class CleaningHasItemButNotSlotNotificationComponent : HasItemButNotSlot<CleaningBadge>;

public sealed class RepairShopBadge : BuildingBadge, IWorkshopBadge
{
    public override string Building => "repairshop";

    public static IReadOnlyList<WorkshopSlotData> Slots => Containers.Get<RuntimeRepairShopScriptable>().Data.slots;

    public static string Icon => "broken";

    public static bool Fits(RuntimeItemData item) => item.state == ItemState.BROKEN;

    public override void AddTests(SceneObject panel)
    {
        panel.Add<RepairHasCompletedItemNotificationComponent>();
        panel.Add<RepairshopHasItemNotificationComponent>();
        panel.Add<RepairshopHasItemButNotSlotNotificationComponent>();
    }
}

public sealed class RepairHasCompletedItemNotificationComponent : HasCompletedItem<RepairShopBadge>;

public sealed class RepairshopHasItemNotificationComponent : HasItem<RepairShopBadge>;

public sealed class RepairshopHasItemButNotSlotNotificationComponent : HasItemButNotSlot<RepairShopBadge>;

public sealed class CollegeBadge : BuildingBadge, IWorkshopBadge
{
    public override string Building => "college";

    public static IReadOnlyList<WorkshopSlotData> Slots => Containers.Get<RuntimeCollegeScriptable>().Data.slots;

    public static string Icon => "unappraised";

    public static bool Fits(RuntimeItemData item) => item is { state: ItemState.NORMAL, AppraisalStatus: AppraisalStatus.UNAPPRAISED };

    public override void AddTests(SceneObject panel)
    {
        panel.Add<CollegeHasCompletedItemNotificationComponent>();
        panel.Add<CollegeHasItemNotificationComponent>();
        panel.Add<CollegeHasItemButNotSlotNotificationComponent>(static test => test.icon = Icon);
    }
}

public sealed class CollegeHasCompletedItemNotificationComponent : HasCompletedItem<CollegeBadge>;

public sealed class CollegeHasItemNotificationComponent : HasItem<CollegeBadge>;

/// <summary>Shows a badge for all items that aren't appraised, including dirty and broken ones.</summary>
public sealed class CollegeHasItemButNotSlotNotificationComponent : BuildingBaseNotificationComponent
{
    public override bool CheckActiveNotification() => Show(Player.playerInventory.itemsData.FindAll(static item => item.AppraisalStatus == AppraisalStatus.UNAPPRAISED));
}
