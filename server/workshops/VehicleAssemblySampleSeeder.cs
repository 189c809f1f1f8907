namespace Vantor.Server;

/// <summary>
/// Gives sample players two vehicle frames for each type of vehicle hall: one with all its parts, and one that lacks two parts. Sample players near the end of
/// the game are also assembling a vehicle.
/// </summary>
public sealed class VehicleAssemblySampleSeeder : ISampleSeeder
{
    const string AssembledFrameId = "camper_frame";

    public void AddSampleData(Player player, SamplePlayerProgress progress, Settings settings, DateTime now)
    {
        if (progress == SamplePlayerProgress.New)
            return;

        // the first frame of each type has all its parts, and the second one lacks two
        int[] missingPartCounts = [0, 2];
        var allFrames = settings.Get<SettingsFrameItemsConfigScriptable>().Data.frameItems;
        foreach (var framesOfType in allFrames.GroupBy(static frame => frame.frameType))
            foreach (var (frame, missingPartCount) in framesOfType.Zip(missingPartCounts))
                AddFrameWithParts(player, frame, missingPartCount, settings, now);

        if (progress == SamplePlayerProgress.Full)
            StartAssembly(player, settings, now);
    }

    /// <summary>Adds a vehicle frame and its parts to the player's storage, except for some missing parts.</summary>
    static void AddFrameWithParts(Player player, FrameItemData frame, int missingPartCount, Settings settings, DateTime now)
    {
        var partIds = frame.parts.SelectMany(static part => Enumerable.Repeat(part.itemConfigId, part.amount));
        string[] itemConfigIds = [frame.id, .. partIds.Skip(missingPartCount)];
        foreach (var itemConfigId in itemConfigIds)
            player.Inventory.itemsData.Add(CreateItem(itemConfigId, settings, now));
    }

    static RuntimeItemData CreateItem(string itemConfigId, Settings settings, DateTime now) =>
        ItemFactory.InitializeNewItem(new() { itemConfigId = itemConfigId, state = ItemState.NORMAL }, settings, now);

    /// <summary>Puts a vehicle with all its parts into the last slot of the hall for cars. It is finished after four hours.</summary>
    static void StartAssembly(Player player, Settings settings, DateTime now)
    {
        var hall = UpgradeCarHall(player, settings);
        var slot = hall.slots[^1];

        var frame = CreateItem(AssembledFrameId, settings, now);
        var requiredParts = frame.itemConfig!.Data.assemblyItemData!.parts;
        slot.frame = frame;
        slot.parts = [.. requiredParts.Select(static part => new FramePart { itemConfigId = part.itemConfigId, amount = part.amount })];
        slot.assembleEndTime = now.AddHours(4);
    }

    /// <summary>Raises the hall for cars to level 2, at which it has two slots.</summary>
    static VehicleHallState UpgradeCarHall(Player player, Settings settings)
    {
        var building = player.City.buildingsData.Find(static building => building.buildingConfigId == "assemble_path")!;
        building.level = 2;

        var upgradedBuilding = player.GetUsableBuilding(BuildingType.ASSEMBLE, building.playerBuildingId, settings);
        var hall = player.Get<VehicleHallsRecord>().GetOrAddState(upgradedBuilding);
        hall.AddMissingSlotsUnlockedByLevel(upgradedBuilding, BenefitType.SLOTS);
        return hall;
    }
}
