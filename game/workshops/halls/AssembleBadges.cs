using static Vantor.RuntimeData.AssembleSlot;

namespace Vantor;

/// <summary>The badges of a vehicle hall. There are three halls, each for one kind of vehicle.</summary>
public abstract class VehicleHallBadgeBase(FrameType frameType) : BuildingBadge
{
    public override string BuildingIdPrefix => frameType == FrameType.VEHICLE ? "assemble" : RuntimeAssembleScriptable.GetHallName(frameType);

    public override void AddBadgeVisibilityChecks(SceneObject badgePanel)
    {
        AddCheck<AssembleHasCompletedItemNotificationComponent>(badgePanel, smallBadgeIcon: "check", largeBadgeType: NotificationIndicatorType.COMPLETE);
        AddCheck<AssembleHasEnoughToolsNotificationComponent>(badgePanel, smallBadgeIcon: "toolbox", largeBadgeType: NotificationIndicatorType.EXCLAMATION);
        AddCheck<AssembleHasItemNotificationComponent>(badgePanel, smallBadgeIcon: "toolbox", largeBadgeType: NotificationIndicatorType.EXCLAMATION);

        // these two reasons aren't important enough for a large badge
        AddCheck<AssembleHasAnotherToBuildNotificationComponent>(badgePanel, smallBadgeIcon: "toolbox", largeBadgeType: NotificationIndicatorType.NONE);
        AddCheck<AssembleMissingToolsNotificationComponent>(badgePanel, smallBadgeIcon: "tools", largeBadgeType: NotificationIndicatorType.NONE);
    }

    /// <summary>Adds a check for one reason to show a badge above the hall.</summary>
    void AddCheck<T>(SceneObject badgePanel, string smallBadgeIcon, NotificationIndicatorType largeBadgeType) where T : VehicleHallBadgeCheck, new() =>
        badgePanel.Add<T>(check =>
        {
            check.frameType = frameType;
            check.notificationIndicatorType = largeBadgeType;
            check.smallBadgeIcon = smallBadgeIcon;
        });
}

public sealed class VehicleHallBadge() : VehicleHallBadgeBase(FrameType.VEHICLE);

public sealed class AircraftHallBadge() : VehicleHallBadgeBase(FrameType.AIRCRAFT);

public sealed class WatercraftHallBadge() : VehicleHallBadgeBase(FrameType.WATERCRAFT);

/// <summary>The base of the checks that show a badge above a vehicle hall.</summary>
public abstract class VehicleHallBadgeCheck : BuildingBaseNotificationComponent
{
    public FrameType frameType;

    protected List<AssembleSlot> Slots => RuntimeAssembleScriptable.GetHall(frameType).Data.slots ?? [];

    /// <summary>The vehicle frames in the player's storage that fit this hall.</summary>
    protected List<RuntimeItemData> FramesInStorage => GameData.Inventory.itemsData
        .FindAll(item => item.Definition is { itemType: ItemType.FRAME, assemblyItemData: { } frame } && frame.frameType == frameType);

    /// <summary>The manager whom the player has hired for this hall, or had hired before.</summary>
    BaseManagerSaveData Manager
    {
        get
        {
            var buildingId = RuntimeAssembleScriptable.GetHall(frameType).Data.playerBuildingId;
            return GameData.Player.playerBuffs.GetAssembleSave(buildingId);
        }
    }

    /// <summary>Schedules another check for the end of the manager's contract, because the manager's discount on the required tools also ends then.</summary>
    protected void ScheduleCheckAtEndOfDiscount() => badge.ScheduleCheck(Manager.expirationDate);

    /// <summary>Returns whether the player has enough tools to start assembling a vehicle.</summary>
    protected bool HasEnoughTools()
    {
        var managerSettings = GameData.Get<SettingsBuffsScriptable>().Data.assembleManager.GetAssembleConfig(frameType)!;
        var toolCost = Array.Find(GameData.AssemblySettings.finalCost, static cost => cost.currencySubType == CurrencyType.TOOL);
        var requiredTools = Manager.GetGrantedDiscount(managerSettings).ReducePrice(toolCost?.price ?? 0);
        return GameData.Wallet.GetAmountMaterial(CurrencyType.TOOL) >= requiredTools;
    }

    /// <summary>Shows on the badge how many vehicles have this status, and a picture of the first one. Returns false if there are none.</summary>
    protected bool TryShowVehicleCount(AssembleStatus status)
    {
        var now = Now;
        var slots = Slots.FindAll(slot => slot.GetSlotStatus(now) == status);
        return TryShowItemCount(slots.ConvertAll(static slot => slot.frame!));
    }
}

/// <summary>Shows a badge while the player can reveal a finished vehicle.</summary>
public class AssembleHasCompletedItemNotificationComponent : VehicleHallBadgeCheck
{
    public override bool CheckActiveNotification()
    {
        foreach (var slot in Slots)
            if (slot.GetSlotStatus(Now) == AssembleStatus.ASSEMBLING)
                badge.ScheduleCheck(slot.assembleEndTime);

        return TryShowVehicleCount(AssembleStatus.WAITING_TO_REVEAL);
    }
}

/// <summary>Shows a badge while the player can start to assemble a vehicle.</summary>
public class AssembleHasEnoughToolsNotificationComponent : VehicleHallBadgeCheck
{
    public override bool CheckActiveNotification()
    {
        ScheduleCheckAtEndOfDiscount();
        return HasEnoughTools() && TryShowVehicleCount(AssembleStatus.READY_TO_START_ASSEMBLE);
    }
}

/// <summary>Shows a badge while the player only lacks tools to assemble a vehicle.</summary>
public class AssembleMissingToolsNotificationComponent : VehicleHallBadgeCheck
{
    public override bool CheckActiveNotification()
    {
        ScheduleCheckAtEndOfDiscount();
        return !HasEnoughTools() && TryShowVehicleCount(AssembleStatus.READY_TO_START_ASSEMBLE);
    }
}

/// <summary>Shows a badge while the storage contains a vehicle frame for a free slot, or a part that a vehicle lacks.</summary>
public class AssembleHasItemNotificationComponent : VehicleHallBadgeCheck
{
    public override bool CheckActiveNotification()
    {
        // the badge shows the number of vehicle frames for a free slot, if there are any
        var hasFreeSlot = Slots.Exists(static slot => !slot.HasItem());
        if (hasFreeSlot && TryShowItemCount(FramesInStorage))
            return true;

        // otherwise it shows the number of parts in the storage that a vehicle lacks
        var missingPartIds = FindMissingPartIds();
        if (missingPartIds.Count == 0)
            return false;

        var usefulParts = GameData.Inventory.itemsData
            .FindAll(item => item.Definition.itemType == ItemType.PART && missingPartIds.Contains(item.itemConfigId));
        return TryShowItemCount(usefulParts);
    }

    /// <summary>Returns the ids of all kinds of parts that the vehicles in this hall lack.</summary>
    HashSet<string> FindMissingPartIds()
    {
        var usedSlots = Slots.Where(static slot => slot.HasItem());
        var parts = usedSlots.SelectMany(static slot => slot.GetNecessaryAmountsAllParts());
        return parts.Where(static part => part.missing > 0).Select(static part => part.itemConfigId).ToHashSet();
    }
}

/// <summary>Shows a badge while the storage contains a vehicle frame for this hall, but no slot is free.</summary>
public class AssembleHasAnotherToBuildNotificationComponent : VehicleHallBadgeCheck
{
    public override bool CheckActiveNotification()
    {
        var areAllSlotsUsed = Slots.Count > 0 && Slots.TrueForAll(static slot => slot.HasItem());
        return areAllSlotsUsed && TryShowItemCount(FramesInStorage);
    }
}
