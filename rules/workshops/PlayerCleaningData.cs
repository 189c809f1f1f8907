namespace Vantor.RuntimeData;

/// <summary>The player's laundry, where dirty items are cleaned.</summary>
public class PlayerCleaningData : PlayerWorkshopData<CleaningSlotData>;
