namespace Vantor;

/// <summary>Gives a room that is looked at by itself, without a server, machines in every state.</summary>
static class SampleWorkshops
{
    const int Places = 4;

    public static void Fill<T>(PlayerWorkshopData<T> workshop, List<RuntimeItemData> items) where T : WorkshopSlotData, new()
    {
        var now = GameTimeController.GetServerCurrentTime();
        workshop.boughtSlots = 2;
        workshop.slots = [.. Enumerable.Range(1, Places).Select(number => new T { slotNumber = number })];
        foreach (var (slot, item, seconds) in workshop.slots.Skip(1).Zip(items, (int[])[900, 5, -10]))
            (slot.item, slot.endTime) = (item, now.AddSeconds(seconds));
        workshop.slots.OfType<CollegeSlotData>().ToList().ForEach(static slot => slot.appraisalResult = new() { finalStatus = AppraisalStatus.AUTHENTIC });
        workshop.slots.OfType<RepairShopSlotData>().ToList().ForEach(static slot => slot.chance = 0.55f);
    }

    /// <summary>The same for the scrapyard.</summary>
    public static void FillScrapyard(PlayerDismantle scrapyard)
    {
        var now = GameTimeController.GetServerCurrentTime();
        foreach (var slot in scrapyard.itemDismantle!.slots.Where(static slot => slot.HasItem()))
        {
            slot.startTime = now.AddMinutes(-10);
            slot.rewards = [new() { materialType = CurrencyType.TOOL, amount = 3 }, new() { materialType = CurrencyType.BRICK, amount = 4 }];
        }
        var frame = Containers.Get<DatabaseItemsScriptable>().CreateRuntimeItemById("roadster_frame");
        var parts = frame.Kind.assemblyItemData!.parts;
        scrapyard.frameDismantle = new()
        {
            slots =
            [
                new()
                {
                    slotNumber = 1,
                    item = frame,
                    startTime = now.AddMinutes(-20),
                    endTime = now.AddMinutes(20),
                    partsSalvaged = [.. parts.Select((part, index) => new PartSalvaged { part = part.itemConfigId, position = index, salvageAt = index < 2 ? now.AddMinutes(-index) : now.AddSeconds(20 * index - 30) })],
                },
            ],
        };
    }
}
