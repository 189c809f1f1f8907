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
    }
}
