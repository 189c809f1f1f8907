using static Vantor.RuntimeData.AssembleSlot;

namespace Vantor;

/// <summary>The badges of a vehicle hall. There are three halls, each for one kind of vehicle.</summary>
public abstract class VehicleHallBadgeBase(FrameType frameType) : BuildingBadge
{
    public override string BuildingIdPrefix => frameType == FrameType.VEHICLE ? "assemble" : RuntimeAssembleScriptable.GetHallName(frameType);

    public override void AddBadgeVisibilityChecks(SceneObject badgePanel)
    {
        badgePanel.Add<AssembleHasCompletedItemNotificationComponent>(badge =>
            (badge.frameType, badge.notificationIndicatorType, badge.smallBadgeIcon) = (frameType, NotificationIndicatorType.COMPLETE, "check"));
        badgePanel.Add<AssembleHasEnoughToolsNotificationComponent>(badge =>
            (badge.frameType, badge.notificationIndicatorType, badge.smallBadgeIcon) = (frameType, NotificationIndicatorType.EXCLAMATION, "toolbox"));
        badgePanel.Add<AssembleHasItemNotificationComponent>(badge =>
            (badge.frameType, badge.notificationIndicatorType, badge.smallBadgeIcon) = (frameType, NotificationIndicatorType.EXCLAMATION, "toolbox"));
        badgePanel.Add<AssembleHasAnotherToBuildNotificationComponent>(badge => (badge.frameType, badge.smallBadgeIcon) = (frameType, "toolbox"));
        badgePanel.Add<AssembleMissingToolsNotificationComponent>(badge => (badge.frameType, badge.smallBadgeIcon) = (frameType, "tools"));
    }
}

public sealed class VehicleHallBadge() : VehicleHallBadgeBase(FrameType.VEHICLE);

public sealed class AircraftHallBadge() : VehicleHallBadgeBase(FrameType.AIRCRAFT);

public sealed class WatercraftHallBadge() : VehicleHallBadgeBase(FrameType.WATERCRAFT);

public abstract class VehicleHallBadgeCheck : BuildingBaseNotificationComponent
{
    public FrameType frameType;

    protected List<AssembleSlot> Slots => RuntimeAssembleScriptable.GetHall(frameType).Data.slots ?? [];

    /// <summary>The number of tools that the player needs to start assembling a vehicle.</summary>
    protected int RequiredTools
    {
        get
        {
            var manager = GameData.Player.playerBuffs.GetAssembleSave(RuntimeAssembleScriptable.GetHall(frameType).Data.playerBuildingId);
            badge.ScheduleCheck(manager.expirationDate);
            return manager.GetGrantedDiscount(GameData.Get<SettingsBuffsScriptable>().Data.assembleManager.GetAssembleConfig(frameType)!)
                .ReducePrice(Array.Find(GameData.AssemblySettings.finalCost,
                    static cost => cost.currencySubType == CurrencyType.TOOL)?.price ?? 0);
        }
    }

    protected List<RuntimeItemData> FramesInStorage => GameData.Inventory.itemsData
        .FindAll(item => item.Definition is { itemType: ItemType.FRAME, assemblyItemData: { } frame } && frame.frameType == frameType);

    protected bool ShowFramesOfSlots(IEnumerable<AssembleSlot> slots) => ShowItemCount(slots.Select(static slot => slot.frame!).ToList());
}

/// <summary>Shows a badge while the player can reveal a finished vehicle.</summary>
public class AssembleHasCompletedItemNotificationComponent : VehicleHallBadgeCheck
{
    public override bool CheckActiveNotification()
    {
        var now = Now;
        foreach (var slot in Slots)
            if (slot.GetSlotStatus(now) == AssembleStatus.ASSEMBLING)
                badge.ScheduleCheck(slot.assembleEndTime);
        return ShowFramesOfSlots(Slots.Where(slot => slot.GetSlotStatus(now) == AssembleStatus.WAITING_TO_REVEAL));
    }
}

public class AssembleHasEnoughToolsNotificationComponent : VehicleHallBadgeCheck
{
    public override bool CheckActiveNotification() =>
        GameData.Wallet.GetAmountMaterial(CurrencyType.TOOL) >= RequiredTools
        && ShowFramesOfSlots(Slots.Where(static slot => slot.GetSlotStatus(Now) == AssembleStatus.READY_TO_START_ASSEMBLE));
}

public class AssembleMissingToolsNotificationComponent : VehicleHallBadgeCheck
{
    public override bool CheckActiveNotification() =>
        GameData.Wallet.GetAmountMaterial(CurrencyType.TOOL) < RequiredTools
        && ShowFramesOfSlots(Slots.Where(static slot => slot.GetSlotStatus(Now) == AssembleStatus.READY_TO_START_ASSEMBLE));
}

/// <summary>Shows a badge while the storage contains a vehicle frame for a free slot, or a part that a vehicle lacks.</summary>
public class AssembleHasItemNotificationComponent : VehicleHallBadgeCheck
{
    public override bool CheckActiveNotification()
    {
        if (Slots.Exists(static slot => !slot.HasItem()) && ShowItemCount(FramesInStorage))
            return true;

        var missingPartIds = Slots.Where(static slot => slot.HasItem())
            .SelectMany(static slot => slot.GetNecessaryAmountsAllParts())
            .Where(static part => part.missing > 0)
            .Select(static part => part.itemConfigId).ToHashSet();
        return missingPartIds.Count > 0
            && ShowItemCount(GameData.Inventory.itemsData.FindAll(item => item.Definition.itemType == ItemType.PART
                && missingPartIds.Contains(item.itemConfigId)));
    }
}

public class AssembleHasAnotherToBuildNotificationComponent : VehicleHallBadgeCheck
{
    public override bool CheckActiveNotification() => Slots.Count > 0 && Slots.TrueForAll(static slot => slot.HasItem()) && ShowItemCount(FramesInStorage);
}
