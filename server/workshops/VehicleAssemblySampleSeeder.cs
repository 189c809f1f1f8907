namespace Vantor.Server;

/// <summary>
/// Gives sample players two vehicle frames for each type of assembly hall: one with all its parts, and one that lacks two parts. Sample players near the end of
/// the game are also assembling a vehicle.
/// </summary>
public sealed class VehicleAssemblySampleSeeder : ISampleSeeder
{
    const string AssembledFrameId = "camper_frame";

    public void AddSampleData(Player player, SamplePlayerProgress progress, Settings settings, DateTime now)
    {
        if (progress == SamplePlayerProgress.New)
            return;

        foreach (var frames in settings.Get<SettingsFrameItemsConfigScriptable>().Data.frameItems.GroupBy(static frame => frame.frameType))
            foreach (var (frame, missing) in frames.Zip((int[])[0, 2]))
            {
                AddItem(frame.id);
                foreach (var part in frame.parts.SelectMany(static part => Enumerable.Repeat(part.itemConfigId, part.amount)).Skip(missing))
                    AddItem(part);
            }

        if (progress == SamplePlayerProgress.Full)
            StartAssembly();

        void AddItem(string itemConfigId)
        {
            var item = ItemFactory.InitializeNewItem(new() { itemConfigId = itemConfigId, state = ItemState.NORMAL }, settings, now);
            player.Inventory.itemsData.Add(item);
        }

        void StartAssembly()
        {
            var building = player.City.buildingsData.Find(static building => building.buildingConfigId == "assemble_path")!;
            building.level = 2;
            var hall = player.Get<AssemblyHallsRecord>().GetOrAddState(player.GetUsableBuilding(BuildingType.ASSEMBLE, building.playerBuildingId, settings));
            hall.AddMissingSlotsUnlockedByLevel(building, BenefitType.SLOTS);
            var frame = ItemFactory.InitializeNewItem(new() { itemConfigId = AssembledFrameId, state = ItemState.NORMAL }, settings, now);
            (hall.slots[^1].frame, hall.slots[^1].assembleEndTime) = (frame, now.AddHours(4));
            hall.slots[^1].parts = [.. frame.itemConfig!.Data.assemblyItemData!.parts
                .Select(static part => new FramePart { itemConfigId = part.itemConfigId, amount = part.amount })];
        }
    }
}
