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
        slots = newData.slots.ConvertAll(UpdateSlot);
        ForceOrderSlotsByNumber();
    }

    /// <summary>Returns the object for a stall. If the stall is already known, its object is kept and gets the new values.</summary>
    FleaMarketSlotData UpdateSlot(FleaMarketSlotData newSlot)
    {
        var knownSlot = slots.Find(slot => slot.slotNumber == newSlot.slotNumber);
        if (knownSlot is null)
            return newSlot;

        knownSlot.UpdateValues(newSlot);
        return knownSlot;
    }

    /// <summary>Calculates for each stall how the player can bargain there.</summary>
    public void Initialize(SettingsFleaMarketData settings) => slots.ForEach(slot => slot.Initialize(settings));

    public void ForceOrderSlotsByNumber() => slots = [.. slots.OrderBy(static slot => slot.slotNumber)];
}
