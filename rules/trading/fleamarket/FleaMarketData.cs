namespace Vantor.RuntimeData;

/// <summary>A player's flea market. Its slots are stalls at which sellers offer things in exchange for others.</summary>
public class FleaMarketData
{
    public string playerBuildingId = "";

    /// <summary>The stalls of the flea market, sorted by their numbers.</summary>
    public List<FleaMarketSlotData> slots = [];
    public int boughtSlots;
    public DateTime nextResetAt;

    /// <summary>How often the player has paid today to get new offers.</summary>
    public int dailyResets;

    /// <summary>Copies the values from newer data. The objects of existing stalls are kept and only get the new values.</summary>
    public void UpdateValues(FleaMarketData newData)
    {
        playerBuildingId = newData.playerBuildingId;
        boughtSlots = newData.boughtSlots;
        nextResetAt = newData.nextResetAt;
        dailyResets = newData.dailyResets;
        slots = newData.slots.ConvertAll(slot =>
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
