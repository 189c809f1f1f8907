namespace Vantor.RuntimeData;

/// <summary>The player's laundry.</summary>
public class PlayerCleaningData : PlayerWorkshopData<CleaningSlotData>;
