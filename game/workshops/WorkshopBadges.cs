namespace Vantor;

/// <summary>What the badges of laundry, repair shop and college ask about.</summary>
public interface IWorkshopBadge
{
    static abstract IReadOnlyList<WorkshopSlotData> Slots { get; }

    /// <summary>Of the finds that fit.</summary>
    static abstract string Icon { get; }

    /// <summary>Whether a find could be worked on there.</summary>
    static abstract bool Fits(RuntimeItemData item);
}

/// <summary>Something is finished.</summary>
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

/// <summary>A find fits, and a place is free.</summary>
public abstract class HasItem<T> : BuildingBaseNotificationComponent where T : IWorkshopBadge
{
    protected HasItem() => (notificationIndicatorType, icon) = (NotificationIndicatorType.EXCLAMATION, T.Icon);

    // a rented place whose time is up goes as soon as the player comes in
    public override bool CheckActiveNotification() => T.Slots.Any(static slot => !slot.HasItem() && !(slot.rentedUntil <= Now)) && Show(Player.playerInventory.itemsData.FindAll(T.Fits));
}

/// <summary>Finds wait for a place.</summary>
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

/// <summary>What is dirty or broken will want to be appraised, too.</summary>
public sealed class CollegeHasItemButNotSlotNotificationComponent : BuildingBaseNotificationComponent
{
    public override bool CheckActiveNotification() => Show(Player.playerInventory.itemsData.FindAll(static item => item.AppraisalStatus == AppraisalStatus.UNAPPRAISED));
}
