namespace Vantor.RuntimeData;

/// <summary>A player's flea market.</summary>
public class FleaMarketData
{
    public string playerBuildingId = "";

    /// <summary>By their numbers.</summary>
    public List<FleaMarketSlotData> slots = [];
    public int boughtSlots;
    public DateTime nextResetAt;

    /// <summary>How often new offers were paid for today.</summary>
    public int dailyResets;

    /// <summary>Takes over a newer state; stalls that are still there remain the same objects.</summary>
    public void UpdateValues(FleaMarketData newer)
    {
        (playerBuildingId, boughtSlots, nextResetAt, dailyResets) = (newer.playerBuildingId, newer.boughtSlots, newer.nextResetAt, newer.dailyResets);
        slots = newer.slots.ConvertAll(slot =>
        {
            if (slots.Find(one => one.slotNumber == slot.slotNumber) is not { } known)
                return slot;
            known.UpdateValues(slot);
            return known;
        });
        ForceOrderSlotsByNumber();
    }

    public void Initialize(SettingsFleaMarketData settings) => slots.ForEach(slot => slot.Initialize(settings));

    public void ForceOrderSlotsByNumber() => slots = [.. slots.OrderBy(static slot => slot.slotNumber)];
}
