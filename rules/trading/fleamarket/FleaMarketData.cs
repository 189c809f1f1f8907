namespace Vantor.RuntimeData;

/// <summary>A player's flea market, with its stalls.</summary>
public class FleaMarketData
{
    public string playerBuildingId = "";

    /// <summary>The stalls, sorted by their numbers.</summary>
    public List<FleaMarketSlotData> slots = [];
    public int boughtSlots;
    public DateTime nextResetAt;

    /// <summary>How often the player has paid for new offers today.</summary>
    public int dailyResets;

    /// <summary>Copies the values from a newer state. The objects of existing stalls are kept and updated.</summary>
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
