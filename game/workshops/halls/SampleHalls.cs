namespace Vantor.Assemble;

/// <summary>Gives a hall that is looked at by itself, without a server, a place in every state; in the boatyard the finished boat is a golden one.</summary>
static class SampleHalls
{
    public static void Fill(RuntimeAssembleData hall, FrameType kind)
    {
        var (items, now) = (Containers.Get<DatabaseItemsScriptable>(), GameTimeController.GetServerCurrentTime());
        var frames = Containers.Get<SettingsFrameItemsConfigScriptable>().Data.frameItems.Where(frame => frame.frameType == kind).ToArray();
        hall.slots = [.. Enumerable.Range(1, 4).Select(number =>
        {
            var plan = frames[number % frames.Length];
            return number == 1 ? new AssembleSlot { slotNumber = 1 } : new()
            {
                slotNumber = number,
                frame = items.CreateRuntimeItemById(plan.id),
                parts = [.. plan.parts.Select(part => new FramePart { itemConfigId = part.itemConfigId, amount = number == 2 ? part.amount / 2 : part.amount })],
                goldenPurchased = number == 4 && kind == FrameType.WATERCRAFT,
                assembleEndTime = number switch { 3 => now.AddMinutes(50), 4 => now.AddSeconds(-5), _ => null },
            };
        })];
        hall.slots.ForEach(slot => slot.AdjustItemReference(items));
    }
}
