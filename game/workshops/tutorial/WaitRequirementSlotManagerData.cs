namespace Vantor.Tutorial.Requirements;

/// <summary>A requirement of a tutorial. It is fulfilled when no slot of the workshop contains an item.</summary>
public class WaitRequirementSlotManagerData : WaitRequirementsBase
{
    SlotDataManager? slots;

    /// <summary>The container with the data of the workshop.</summary>
    public BaseScriptableObject workshopContainer = DataContainers.Get<RuntimeCollegeScriptable>();

    public override void Initialize(WaitRequirements requirements) => slots = FindSlots();

    SlotDataManager? FindSlots()
    {
        if (workshopContainer is not IGetReference<SlotDataManager?> container)
            throw new InvalidOperationException($"{workshopContainer.GetType().Name} has no places");
        container.GetReference(out var slots);
        return slots;
    }

    protected override bool CheckRequirementIsComplete() => (this.slots ??= FindSlots()) is { } slots && !slots.HasAnyItem();
}
