namespace Vantor.RuntimeData;

/// <summary>The player's workshop for one kind of vehicle.</summary>
public class RuntimeAssembleData
{
    public string playerBuildingId = "";
    public int boughtSlots;
    public List<AssembleSlot>? slots = [];

    /// <summary>No frame stands in any place.</summary>
    public bool IsEmpty => slots is not null && slots.TrueForAll(static slot => string.IsNullOrEmpty(slot.frame?.itemConfigId));
}
