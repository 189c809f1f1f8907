namespace Vantor.RuntimeData;

/// <summary>One machine of the laundry, where dirty items are cleaned.</summary>
public class CleaningSlotData : WorkshopSlotData;
