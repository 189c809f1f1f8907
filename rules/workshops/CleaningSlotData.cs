namespace Vantor.RuntimeData;

/// <summary>One machine of the laundry.</summary>
public class CleaningSlotData : WorkshopSlotData;
